import { SimpleCall } from '../../../core/events/SimpleCall';
import { Timer } from '../../../core/time/Timer';
import { MouseCall } from '../../../display/objects/MouseCall';
import { PickerItem, type PickerEntry } from './PickerItem';

export interface ThrowableEntry extends PickerEntry {
  /** The skin of the animation around the image. */
  readonly frame: string;
  readonly enabled: boolean;
  /** True if the item repeats its click while it is pressed. */
  readonly repeats?: boolean;
}

const TIMER_DELAY = 10;
const TIMER_SKIP_CALLS_COUNT = 5;
const TIMER_DELAY_FOR_SKIP = 200;

/** Item to throw, or a button that rotates the carousel. */
export class ThrowableItem extends PickerItem<ThrowableEntry> {
  constructor(entry: ThrowableEntry, theme: string, hitSize: number) {
    super(entry, theme, entry.frame, 'Items', hitSize);
  }

  protected override eventListenerDown(): void {
    if (!this.data.repeats) return super.eventListenerDown();
    this.awaitRelease();
    const timer = new Timer(TIMER_DELAY);
    this.whilePressed.add(() => timer.destructor());
    timer.addEvent(SimpleCall.TIMER, () => {
      const time = timer.currentCount * TIMER_DELAY;
      if (time >= TIMER_SKIP_CALLS_COUNT * TIMER_DELAY_FOR_SKIP || time % TIMER_DELAY_FOR_SKIP === 0)
        this.callEvent(MouseCall.CLICK);
    });
    timer.start();
  }
}
