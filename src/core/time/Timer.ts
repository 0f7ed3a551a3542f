/*
 * Counts interval ticks and raises an event for each until the wanted number is reached. A tick
 * comes from the platform's interval or from `ring`, and both end in the same step, which moves
 * the due time, counts and raises the events. The timer stays in the alarm set from start to stop.
 */
import { EventCaller } from '../events/EventCaller';
import { SimpleCall } from '../events/SimpleCall';
import { dropAlarm, setAlarm, type Alarm } from './alarms';

/**
 * Raises "timerTick" at an interval, and "timerComplete" after `repeatCount` ticks. With 0, it never ends.
 */
export class Timer extends EventCaller implements Alarm {
  /** Milliseconds between two ticks. A change applies from the next start. */
  delay: number;
  readonly repeatCount: number;

  private _currentCount = 0;
  private _interval: ReturnType<typeof setInterval> | undefined;
  private _due = 0;

  constructor(delay: number, repeatCount = 0) {
    super();
    this.delay = delay;
    this.repeatCount = repeatCount;
  }

  /** Ticks since the last `reset`. */
  get currentCount(): number {
    return this._currentCount;
  }

  get running(): boolean {
    return this._interval !== undefined;
  }

  get due(): number {
    return this._due;
  }

  ring(): void {
    clearInterval(this._interval);
    // The new interval must exist before the events go out. A listener that stops the timer then
    // clears it, while a later `run` would start it again.
    this.run();
    this.complete();
  }

  start(): void {
    if (this.running || this.finished || this.destroyed) return;
    this.run();
    setAlarm(this);
  }

  stop(): void {
    dropAlarm(this);
    clearInterval(this._interval);
    this._interval = undefined;
  }

  reset(): void {
    this._currentCount = 0;
    this.stop();
  }

  override destructor(): void {
    this.stop();
    super.destructor();
  }

  private get finished(): boolean {
    return this.repeatCount > 0 && this._currentCount >= this.repeatCount;
  }

  private run(): void {
    this._due = performance.now() + this.delay;
    this._interval = setInterval(() => this.complete(), this.delay);
  }

  private complete(): void {
    this._due = performance.now() + this.delay;
    this._currentCount++;
    this.callEvent(SimpleCall.TIMER);
    if (!this.finished) return;
    // Stopped first, so that a listener of the last event can call `reset` and `start`.
    this.stop();
    this.callEvent(SimpleCall.TIMER_COMPLETE);
  }
}
