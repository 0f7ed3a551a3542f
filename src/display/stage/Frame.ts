/*
 * Counts stage frames and then completes a deferred call. The constructor subscribes to
 * ENTER_FRAME, each event lowers the counter, and when it runs out `stop` leads to `complete`.
 */
import { DeferredCall, type IDelay } from '../../core/time/DeferredCall';
import { Resolution } from './Resolution';
import { ResolutionCall } from './ResolutionCall';

/** Calls a function once after a number of frames. */
export class Frame extends DeferredCall {
  private _frames: number;
  private _running = true;

  static wait(
    frames: number,
    func: (...args: any[]) => unknown,
    context?: unknown,
    args?: readonly unknown[] | null,
    delays?: IDelay[] | null,
  ): Frame {
    return new Frame(frames, func, context, args, delays);
  }

  static stop(frames: number): Promise<void> {
    return new Promise(resolve => void new Frame(frames, resolve));
  }

  constructor(
    frames: number,
    func: (...args: any[]) => unknown,
    context?: unknown,
    args?: readonly unknown[] | null,
    delays?: IDelay[] | null,
  ) {
    super(func, context, args, delays);
    this._frames = frames;
    // With a count of 0 or less there is no frame to wait for, so the call completes right here
    // and never subscribes.
    if (frames > 0) {
      Resolution.stage.addEvent(ResolutionCall.ENTER_FRAME, this.eventListenerEnterFrame, this);
    } else this.stop();
  }

  get running(): boolean {
    return this._running;
  }

  /** Calls the function immediately. */
  stop(): void {
    if (!this._running) return;
    // Cleared before `complete`, so that a nested call of `stop` returns at the guard instead of
    // completing twice.
    this._running = false;
    this.complete();
  }

  override destructor(): void {
    Resolution.stage?.removeEvent(ResolutionCall.ENTER_FRAME, this.eventListenerEnterFrame, this);
    this._frames = -1;
    this._running = false;
    super.destructor();
  }

  override toString(): string {
    return '[- Frame -]';
  }

  private eventListenerEnterFrame(): void {
    // With 2 frames, the first event leaves 1 and the second one reaches 0.
    if (this._running && --this._frames <= 0) this.stop();
  }
}
