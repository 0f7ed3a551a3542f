import { Interfaces } from '../events/Interfaces';
import { QVLog } from '../log/QVLog';
import { dropAlarm, setAlarm, type Alarm } from './alarms';

/** A tick that comes this much too early belongs to the time when the page was frozen. */
const EARLY_MS = 30;

/** Calls a handler at an interval, for a number of times or endlessly. */
export class UpdateTimer implements Alarm {
  params: unknown[] | null;

  private _delay: number;
  private readonly _repeatCount: number;
  private _currentRepeatCount = 0;
  private _handler: ((...args: any[]) => unknown) | undefined;
  private _context: unknown;
  private _interval: ReturnType<typeof setInterval> | undefined;
  /** Time of the next tick. A late tick doesn't change it, so the intervals keep their rhythm. */
  private _due = 0;
  private readonly _onInterval = () => this.tick();

  constructor(
    delay: number,
    repeatCount = 0,
    handler: (...args: any[]) => unknown,
    context?: unknown,
    params: unknown[] | null = null,
  ) {
    this._delay = delay;
    this._repeatCount = repeatCount;
    this._handler = handler;
    this._context = context;
    this.params = params;
  }

  get delay(): number {
    return this._delay;
  }

  set delay(value: number) {
    if (value === this._delay) return;
    this._delay = value;
    if (this.running) {
      this.stop();
      this.run();
    }
  }

  /** 0 means endless. */
  get repeatCount(): number {
    return this._repeatCount;
  }

  get currentRepeatCount(): number {
    return this._currentRepeatCount;
  }

  get running(): boolean {
    return this._interval !== undefined;
  }

  get due(): number {
    return this._due;
  }

  ring(): void {
    clearInterval(this._interval);
    this._interval = setInterval(this._onInterval, this._delay);
    this.tick();
  }

  /** Counts from 0 again. A running interval keeps its rhythm. */
  start(): void {
    this._currentRepeatCount = 0;
    if (!this.running && this._repeatCount >= 0) this.run();
  }

  stop(): void {
    dropAlarm(this);
    clearInterval(this._interval);
    this._interval = undefined;
  }

  /** Restarts the interval, so that the next tick comes after the full delay. */
  reset(): void {
    this.stop();
    this.start();
  }

  destructor(): void {
    this.stop();
    this._handler = this._context = undefined;
    this.params = null;
  }

  private run(): void {
    if (!this._handler) return;
    this._due = performance.now() + this._delay;
    this._interval = setInterval(this._onInterval, this._delay);
    setAlarm(this);
  }

  private tick(): void {
    this._currentRepeatCount++;
    if (this._repeatCount && this._currentRepeatCount >= this._repeatCount) {
      this.stop();
    } else {
      const now = performance.now();
      const late = now - this._due;
      if (late + EARLY_MS < 0) {
        const elapsed = this._delay + late;
        QVLog.warn(`Skip UpdateTimer ${Number(this._interval)} | ${this._delay} | ${elapsed}`, this);
        return;
      }
      // Browsers drop fractions of the delay, so ticks come a little early. Restart the rhythm then, because
      // the differences would add up.
      this._due = this._delay + (late < 0 ? now : now - (late % this._delay));
    }
    this._handler?.apply(this._context, this.params ?? []);
  }
}

Interfaces.mark(UpdateTimer, 'IDestructor');
