/*
 * Runs screen changes for a page: hides the target, asks it to start unless it already exists, and
 * shows it just before the slide. The inherited switcher decides when each step runs, and the
 * owner holds the input lock meanwhile.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import type { IScreensPage } from './IScreensPage';
import type { PokerMobileScreen } from './PokerMobileScreen';
import { Switcher, type SwitchResult } from './Switcher';
import type { SwitchPageType } from './SwitchPageType';
import { WaitingType } from './WaitingType';

const SWITCHING = WaitingType.WAITING_TYPE_SCREEN_SWITCHING;

const describe = (screen: PokerMobileScreen | null) =>
  screen ? `${screen.toClassName()}[${screen.created}]` : 'empty';

/** Switches the screens of a page. */
export class ScreenSwitcher extends Switcher<PokerMobileScreen> {
  constructor(private readonly _owner: Pick<IScreensPage, 'setWaiting'>) {
    super('screen');
  }

  override stop(): SwitchResult<PokerMobileScreen> | undefined {
    const result = super.stop();
    if (!result) return undefined;
    this._owner.setWaiting(SWITCHING, false, false, 'Interrupt switch');
    // The target is hidden until the slide, so an interruption while the stage settles would
    // otherwise leave a created target invisible.
    const staying = result.created ? result.to : result.from;
    if (staying) staying.visible = true;
    return result;
  }

  protected slidingOf(screen: PokerMobileScreen | null): PokerMobileScreen | undefined {
    return screen ?? undefined;
  }

  protected prepare(from: PokerMobileScreen | null, to: PokerMobileScreen, type: SwitchPageType): boolean {
    to.visible = false;
    const screens = `from '${describe(from)}' to '${describe(to)}'`;
    QVLog.info(`[application] Switch screens ${screens} [${type}][${this._switchIndex}]`, this);
    this.callEvent(SimpleCall.INIT, to);
    // True lets the switcher continue at once. Otherwise it waits for the created or failed event
    // that follows `start`, with the input locked if `fastInit` is false.
    if (to.created) return true;
    if (!to.fastInit) this._owner.setWaiting(SWITCHING, true, true, 'Wait to create screen');
    from?.pause();
    to.start();
    return false;
  }

  protected reveal(_from: PokerMobileScreen | null, to: PokerMobileScreen): void {
    to.visible = true;
  }
}
