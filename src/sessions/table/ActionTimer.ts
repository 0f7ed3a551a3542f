import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { Timer } from '../../core/time/Timer';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';

const SHORT_TURN_MS = 20_000;
const BANK_LEAD_MS = 5000;
const CHANGE_DELAY_MS = 500;
const DISARMED = Infinity;

/**
 * Times the player's turn on the local monotonic clock. Raises "action" when the time bank may be offered,
 * when the player must be warned and when the time is over. Raises "change" when a turn begins or ends.
 */
export class ActionTimer extends EventCaller {
  static readonly TIME_LARGE = 5000;
  static readonly TIME_SMALL = 3000;
  static readonly REFRESH_INTERVAL = 50;

  tableId = '';
  gameType = '';
  /** True if the time bank is in use or has been asked for. */
  bankActive = false;
  /** True if the player has asked for the time bank in this turn, and the server has not granted it yet. */
  bankAsked = false;

  private _delay = 0;
  private _minimum = 0;
  private _maximum = 0;
  private _currentTime = 0;
  private _running = false;
  private _tickActive = false;
  private _bankUsed = false;
  private _bankTime = 0;
  private _bankDisabled = false;
  private _warningIntervals: readonly number[] | undefined;
  private _timeTick = DISARMED;
  private _timeBank = DISARMED;
  private _timeWarnings: number[] = [];
  private readonly _timer = new Timer(ActionTimer.REFRESH_INTERVAL);
  private readonly _changeTimer = new UpdateTimer(CHANGE_DELAY_MS, 1, () =>
    this.callEvent(SimpleCall.CHANGE),
  );

  constructor() {
    super();
    this._timer.addEvent(SimpleCall.TIMER, () => this.refresh(true));
  }

  /** The length of the whole turn. */
  get delay(): number {
    return this._delay;
  }

  get startTime(): number {
    return this._minimum;
  }

  get stopTime(): number {
    return this._maximum;
  }

  /** The time that is left. */
  get currentTime(): number {
    return this._currentTime;
  }

  get running(): boolean {
    return this._running;
  }

  get tickActive(): boolean {
    return this._tickActive;
  }

  get bankUsed(): boolean {
    return this._bankUsed;
  }

  get bankTime(): number {
    return this._bankTime;
  }

  /** True if the player may ask for the time bank now. */
  get bankDue(): boolean {
    return this._running && !this._bankUsed && !this._bankDisabled && this._timeBank === DISARMED;
  }

  /** Returns the part of the turn that is left, from 0 to 1. */
  getProgress(): number {
    return this._delay ? this._currentTime / this._delay : 0;
  }

  /** Sets the warning times, counted back from the end of the turn. */
  setWarningIntervals(intervals: readonly number[] | undefined): void {
    this._warningIntervals = intervals;
  }

  /** Starts a turn. `serverStart` and `serverNow` are on the server's clock. */
  setDelay(
    time: number,
    serverStart: number,
    serverNow: number,
    bankTime = 0,
    bankUsed = false,
    bankDisabled = false,
  ): void {
    const now = performance.now();
    const intervals = this._warningIntervals;
    const lead = intervals?.[0] ?? warningLead(time);
    this._delay = time;
    this._running = true;
    this.bankAsked = false;
    this._tickActive = this._bankUsed = bankUsed;
    this._bankTime = bankTime;
    this._bankDisabled = bankDisabled;
    this._minimum = now - (serverNow - serverStart || 0);
    const end = (this._maximum = this._minimum + (time || 0));
    this._timeWarnings = (intervals ?? []).map(interval => end - interval);
    this._timeTick = bankUsed ? DISARMED : end - lead;
    this._timeBank = bankUsed ? DISARMED : end - (intervals ? BANK_LEAD_MS : lead);
    if (time > 0) {
      this._timer.reset();
      this._timer.start();
    }
    this.refresh(false);
    this._changeTimer.reset();
    this.writeTimerInfo(true);
  }

  stop(): void {
    if (!this._running && !this.bankAsked) return;
    this._running = this._tickActive = this._bankUsed = this.bankActive = this.bankAsked = false;
    this._bankTime = 0;
    this._timer.stop();
    this._changeTimer.stop();
    this.writeTimerInfo(false);
    this.callEvent(SimpleCall.CHANGE);
  }

  override destructor(): void {
    super.destructor();
    this.stop();
    this._timer.destructor();
    this._changeTimer.destructor();
  }

  private refresh(events: boolean): void {
    const now = performance.now();
    this._currentTime = Math.max(0, Math.round(this._maximum - now));
    if (now >= this._timeBank) {
      this._timeBank = DISARMED;
      if (events && !this._bankDisabled) this.raise(PokerActions.AT_TIME_BANK);
    }
    if (now >= this._timeTick) {
      this._timeTick = DISARMED;
      if (events) this.raise(PokerActions.AT_TIME_TICK);
      this._tickActive = true;
    }
    for (let i = 0; i < this._timeWarnings.length; i++) {
      if (now < this._timeWarnings[i]!) continue;
      this._timeWarnings[i] = DISARMED;
      if (events) this.raise(PokerActions.AT_TIME_ATTENTION);
    }
    if (now < this._maximum) return;
    this._timer.stop();
    if (events) this.raise(PokerActions.AT_TIME_OUT);
    if (this._bankUsed) this.bankActive = false;
    this._running = false;
    this.callEvent(SimpleCall.CHANGE);
    this.writeTimerInfo(false);
  }

  private raise(action: string): void {
    this.callEvent(SimpleCall.ACTION, { action });
  }

  /**
   * Tells the queue of turns how urgent this table is. That queue may run in another window. The settings are
   * saved a moment later, so that a turn that the client answers itself is never announced.
   */
  private writeTimerInfo(active: boolean): void {
    const { tableId, gameType, stopTime, running } = this;
    const windowId = (globalThis as { name?: string }).name ?? '';
    const record = { tableId, windowId, gameType, active, stopTime, running, performance: performance.now() };
    AppSettings.setRecord(InGameSettings.ACTION_TIMER + tableId, JSON.stringify(record));
  }
}

function warningLead(time: number): number {
  const quarter = time / 4;
  const { TIME_SMALL, TIME_LARGE } = ActionTimer;
  return time < SHORT_TURN_MS && quarter < TIME_SMALL ? TIME_SMALL : Math.max(quarter, TIME_LARGE);
}
