/*
 * Fills in the steps of the general `Switcher` for pages: the new page is built in `prepare` and
 * resumed just before the switch completes. The input lock for page creation is taken here. It's
 * released by `stop` on an interruption, and otherwise by the application when it hears the
 * switcher's events.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Await } from '../../display/stage/Await';
import { Resolution } from '../../display/stage/Resolution';
import type { IApplication } from '../../shell/pages/IApplication';
import { Switcher, type Sliding, type SwitchResult } from '../../shell/pages/Switcher';
import { WaitingType } from '../../shell/pages/WaitingType';
import type { View } from './View';

const SWITCHING = WaitingType.WAITING_TYPE_PAGE_SWITCHING;
const SWITCHES_BETWEEN_CLEANUPS = 10;

/** Switches the pages of the application. */
export class MobileApplication_Switcher extends Switcher<View> {
  constructor(private readonly _owner: Pick<IApplication, 'setWaiting'>) {
    super('page');
  }

  override stop(): SwitchResult<View> | undefined {
    const result = super.stop();
    if (result) this._owner.setWaiting(SWITCHING, false, false, 'Interrupt switch');
    return result;
  }

  protected slidingOf(view: View | null): Sliding | undefined {
    return view?.page;
  }

  protected prepare(from: View | null, to: View): boolean {
    to.create();
    // The page may have finished or failed immediately.
    if (!this.active) return false;
    // The lock is needed only when an old page is on screen and the new one isn't quick to build.
    // The very first page therefore takes no lock here.
    if (!to.page?.fastInit && from?.page) this._owner.setWaiting(SWITCHING, true, true, 'To create page');
    this.callEvent(SimpleCall.INIT, to);
    return false;
  }

  protected reveal(from: View | null): void {
    from?.bringToBack();
  }

  protected override afterSlide(): Promise<void> | undefined {
    // The remainder is 0 for multiples of ten, so switch 20 runs the collector and switch 23
    // returns here at once.
    if (this._switchIndex % SWITCHES_BETWEEN_CLEANUPS) return undefined;
    QVLog.info('[application] Run garbage collector on switch..', this);
    Resolution.stage.renderer.gc.run();
    return Await.stop();
  }

  protected override beforeComplete(to: View): void {
    to.resume();
  }
}
