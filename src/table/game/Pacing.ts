import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';
import { QVTicker } from '../../core/time/QVTicker';
import type { INode } from '../../core/xml/INode';
import { Frame } from '../../display/stage/Frame';

/**
 * Lets the table show its next change. Only the first call counts, and only while this change is being shown.
 */
export type Release = () => void;

interface Queue {
  release(item: INode): void;
}

/** A table may start to show a change if the current frame is younger than this. */
const YOUNG_MS = 5;
/** If the last frame is older than this, the page is hidden and no frames come. */
const STANDSTILL_MS = 100;
const MOST_FRAMES = 3;

const NOTHING_HELD: Release = () => {};

/** The change that the table shows at the moment, and the timers of its steps. */
export class Pacing {
  private held = NOTHING_HELD;
  private readonly delays: IDelay[] = [];

  /** The release of the current change. Read it before an `await`: later it may belong to another change. */
  get release(): Release {
    return this.held;
  }

  hold(queue: Queue, item: INode): Release {
    const release = () => {
      if (this.held !== release) return;
      this.held = NOTHING_HELD;
      queue.release(item);
    };
    return (this.held = release);
  }

  /** Runs a step of the current change after a delay. `cancelWaits` cancels it. */
  wait(milliseconds: number, step: () => void = this.held): void {
    if (!(milliseconds > 0)) return step();
    this.delays.push(Delay.wait(milliseconds, this.releasing(step), null, null, this.delays));
  }

  waitFrames(frames: number, step: () => void = this.held): void {
    this.delays.push(Frame.wait(frames, this.releasing(step), null, null, this.delays));
  }

  /** Wraps a step so that the next change comes even if the step fails. The timer logs the error. */
  private releasing(step: () => void): () => void {
    const release = this.held;
    return () => {
      try {
        step();
      } catch (error) {
        release();
        throw error;
      }
    };
  }

  /** Runs a step early in a frame, so that several tables don't show their changes in the same frame. */
  waitForRoom(step: () => void, frames = MOST_FRAMES): void {
    const { frameAge } = QVTicker.instance;
    if (!frames || frameAge < YOUNG_MS || frameAge > STANDSTILL_MS) step();
    else this.waitFrames(1, () => this.waitForRoom(step, frames - 1));
  }

  /** Forgets the current change without a release, because the table leaves the session. */
  drop(): void {
    this.held = NOTHING_HELD;
    this.cancelWaits();
  }

  cancelWaits(): void {
    for (const delay of this.delays.splice(0)) delay.destructor();
  }
}
