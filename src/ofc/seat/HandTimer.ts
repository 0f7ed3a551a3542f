import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import { GroundLabel } from '../../framework/components/GroundLabel';

const SKINS = { active: 'handTimerActive', timebank: 'handTimerTimebank', default: 'handTimer' };

/** Remaining seconds in another player's turn. */
export class HandTimer extends GroundLabel {
  static readonly REFRESH_INTERVAL = 100;
  static readonly ACTIVE = 'active';
  static readonly TIMEBANK = 'timebank';
  static readonly DEFAULT = 'default';

  active = false;

  /** End of the turn, as in `performance.now()`. 0 if there is no turn. */
  private _offset = 0;
  private readonly ticker = new Timer(HandTimer.REFRESH_INTERVAL);

  constructor() {
    super();
    this.ticker.addEvent(SimpleCall.TIMER, this.eventListenerTimer, this);
  }

  override destructor(): void {
    this.ticker.destructor();
    super.destructor();
  }

  setTimeLabel(seconds: number): void {
    if (this.labelParams?.[0] !== seconds) this.labelParams = [seconds];
  }

  /** Starts the countdown. `startTime` and `currentTime` are server times. */
  startTimeBank(delay: number, startTime: number, currentTime: number, timeBank = false): void {
    this._offset = performance.now() + delay - (currentTime - startTime);
    this.setLook(timeBank ? HandTimer.TIMEBANK : HandTimer.ACTIVE);
    this.ticker.reset();
    this.ticker.start();
    this.eventListenerTimer();
  }

  /** Stops the countdown. The last value stays visible. */
  stop(): void {
    if (this._offset) this.refresh();
    this._offset = 0;
    this.setLook(HandTimer.DEFAULT);
    this.ticker.stop();
  }

  private eventListenerTimer(): void {
    if (!this.refresh()) this.stop();
  }

  /** Updates the text and returns the remaining milliseconds. */
  private refresh(): number {
    const left = Math.max(0, this._offset - performance.now());
    this.setTimeLabel(Math.round(left / 1000));
    return left;
  }

  private setLook(look: keyof typeof SKINS): void {
    this.skin = SKINS[look];
    this.format = `${SKINS[look]}Text`;
  }
}
