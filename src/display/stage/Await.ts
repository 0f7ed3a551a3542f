/*
 * Runs a deferred function once, when the stage raises its AWAIT event. Creating an instance
 * subscribes it at once, so `Resolution` needs a stage by then. The event leads to `stop`, which
 * completes the call, and the destructor ends the wait without completing it.
 */
import { DeferredCall, type IDelay } from '../../core/time/DeferredCall';
import { Resolution } from './Resolution';
import { ResolutionCall } from './ResolutionCall';

/** Calls a function once when the frame rate is stable. */
export class Await extends DeferredCall {
  private _running = true;

  static wait(
    func: (...args: any[]) => unknown,
    context?: unknown,
    args?: readonly unknown[] | null,
    delays?: IDelay[] | null,
  ): Await {
    return new Await(func, context, args, delays);
  }

  static stop(): Promise<void> {
    return new Promise(resolve => void new Await(resolve));
  }

  constructor(
    func: (...args: any[]) => unknown,
    context?: unknown,
    args?: readonly unknown[] | null,
    delays?: IDelay[] | null,
  ) {
    super(func, context, args, delays);
    Resolution.stage.addEvent(ResolutionCall.AWAIT, this.stop, this);
  }

  get running(): boolean {
    return this._running;
  }

  /** Calls the function immediately. */
  stop(): void {
    if (!this._running) return;
    // Cleared before `complete()`, so a repeated `stop`, even from inside the callback, returns at
    // the guard above.
    this._running = false;
    this.complete();
  }

  override destructor(): void {
    Resolution.stage.removeEvent(ResolutionCall.AWAIT, this.stop, this);
    this._running = false;
    super.destructor();
  }

  override toString(): string {
    return '[- Await -]';
  }
}
