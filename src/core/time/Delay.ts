import { Interfaces } from '../events/Interfaces';
import { QVLog } from '../log/QVLog';
import { dropAlarm, setAlarm, type Alarm } from './alarms';
import { DeferredCall, type IDelay } from './DeferredCall';

/** Longer timeouts end immediately, because platforms can't store them. */
const LONGEST_TIMEOUT = 2 ** 31 - 1;

/** Calls a function once after a time. Can be paused and resumed. */
export class Delay extends DeferredCall implements Alarm {
  private _remaining: number;
  private _startTime = 0;
  private _timer: ReturnType<typeof setTimeout> | undefined;

  static wait(
    milliseconds: number,
    func: (...args: any[]) => unknown,
    context?: unknown,
    args?: readonly unknown[] | null,
    delays?: IDelay[] | null,
  ): Delay {
    return new Delay(milliseconds, func, context, args, delays);
  }

  static stop(milliseconds: number): Promise<void> {
    return new Promise(resolve => setTimeout(resolve, milliseconds));
  }

  constructor(
    milliseconds: number,
    func: (...args: any[]) => unknown,
    context?: unknown,
    args?: readonly unknown[] | null,
    delays?: IDelay[] | null,
  ) {
    super(func, context, args, delays);
    this._remaining = milliseconds;
    this.resume();
  }

  /** Remaining milliseconds at the last start or pause. */
  get remaining(): number {
    return this._remaining;
  }

  get running(): boolean {
    return this._timer !== undefined;
  }

  get due(): number {
    return this._startTime + this._remaining;
  }

  ring(): void {
    this.stop();
  }

  pause(): void {
    if (!this.running) return;
    this._remaining -= Math.floor(performance.now()) - this._startTime;
    this.cancel();
  }

  resume(): void {
    if (this.running) {
      const state = `args:${this.argsText}; startTime:${this._startTime}`;
      QVLog.warn(`trying to resume already running timer ${state}`, this);
      return;
    }
    if (this.destroyed) {
      QVLog.error(`Trying to resume already destructed timer; startTime:${this._startTime}`, this);
      return;
    }
    this._startTime = Math.floor(performance.now());
    if (this._remaining > 0) {
      this._timer = setTimeout(
        () => {
          this.cancel();
          this.complete();
        },
        Math.min(this._remaining, LONGEST_TIMEOUT),
      );
      setAlarm(this);
    } else this.complete();
  }

  /** Calls the function now if the delay is running. Cancels the call if it is paused. */
  stop(): void {
    if (this.running) {
      this.cancel();
      this.complete();
    } else this.destructor();
  }

  override destructor(): void {
    this.cancel();
    super.destructor();
  }

  override toString(): string {
    return '[- Delay -]';
  }

  private cancel(): void {
    dropAlarm(this);
    clearTimeout(this._timer);
    this._timer = undefined;
  }
}

// Removed, because only the owner of the list may destroy a delay.
Interfaces.unmark(Delay, 'IDestructor');
