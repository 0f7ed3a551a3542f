/*
 * Counts down to a fixed deadline and shows the remaining time in whole seconds. Timer ticks only
 * trigger a new reading of the clock, so late or missed ticks don't lengthen the pause.
 */
import { Label } from '../../../controls/labels/Label';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { Timer } from '../../../core/time/Timer';
import { Background } from '../../../framework/components/Background';

const REFRESH_INTERVAL = 100;

/** Shows the seconds until the next throw. Raises "timerComplete" at the end. */
export class ThrowableCoolDown extends Background {
  private readonly field = new Label();
  private readonly timer = new Timer(REFRESH_INTERVAL);
  private deadline = 0;

  override destructor(): void {
    this.timer.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { theme, skin } = this;
    const look = { theme, format: `${skin}.text`, maxChars: 2, align: 'center', vAlign: 'center' };
    this.addChild(Object.assign(this.field, look, { label: '9', clickable: false }));
    this.timer.addEvent(SimpleCall.TIMER, this.refresh, this);
  }

  /**
   * The remaining time is the delay less what has already passed: a delay of 5000 with times 1000
   * and 3000 leaves 3000. If nothing remains, the timer isn't started, and `refresh` ends the
   * countdown at once.
   */
  startTimeBank(delay: number, startTime: number, currentTime: number): void {
    const remaining = delay - (currentTime - startTime);
    this.deadline = performance.now() + remaining;
    this.timer.reset();
    if (remaining > 0) this.timer.start();
    this.refresh();
  }

  /**
   * A deadline of 0 marks the idle state, in which `refresh` ignores further ticks.
   */
  stop(): void {
    this.deadline = 0;
    this.timer.stop();
    this.callEvent(SimpleCall.TIMER_COMPLETE);
  }

  setTimeLabel(seconds: number): void {
    this.field.label = String(seconds);
  }

  override drawLayout(): void {
    super.drawLayout();
    const padding = this._configurator?.padding('padding');
    this.field.setSize(this.width, this.height);
    this.field.setPosition(this.conv(padding?.left), this.conv(padding?.top));
  }

  private refresh(): void {
    if (!this.deadline) return;
    const left = Math.max(0, this.deadline - performance.now());
    // Rounds to the nearest second, so 4600 ms shows 5, and the last half second shows 0 before
    // the end is reported.
    this.setTimeLabel(Math.round(left / 1000));
    if (!left) this.stop();
  }
}
