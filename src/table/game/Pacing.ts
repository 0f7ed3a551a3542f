import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';
import { QVTicker } from '../../core/time/QVTicker';
import type { INode } from '../../core/xml/INode';
import { Frame } from '../../display/stage/Frame';

/** Lets the table's next item come. It works once, and only while its own item is being shown. */
export type Release = () => void;

interface Queue {
  release(item: INode): void;
}

/** So much of a frame may be over when a table begins to show a change. */
const YOUNG_MS = 5;
/** Frames don't come any more: nobody looks. */
const STANDSTILL_MS = 100;
const MOST_FRAMES = 3;

const NOTHING_HELD: Release = () => {};

/** Holds the paced item that the table is showing, and the timers that wait on its behalf. */
export class Pacing {
  private held = NOTHING_HELD;
  private readonly delays: IDelay[] = [];

  /** The release of the item in hand. Take it before anything is awaited: later it may be another item's. */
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

  /** Runs a step of the item in hand later, unless the table's animations are cleared first. */
  wait(milliseconds: number, step: () => void = this.held): void {
    if (!(milliseconds > 0)) return step();
    this.delays.push(Delay.wait(milliseconds, this.releasing(step), null, null, this.delays));
  }

  waitFrames(frames: number, step: () => void = this.held): void {
    this.delays.push(Frame.wait(frames, this.releasing(step), null, null, this.delays));
  }

  /** A step that fails lets the next item come. The wait logs the error. */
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

  /** Runs a step at the start of a frame's free time, so that one frame never bears the changes of several tables. */
  waitForRoom(step: () => void, frames = MOST_FRAMES): void {
    const { frameAge } = QVTicker.instance;
    if (!frames || frameAge < YOUNG_MS || frameAge > STANDSTILL_MS) step();
    else this.waitFrames(1, () => this.waitForRoom(step, frames - 1));
  }

  /** The table is no longer bound to the item's queue. */
  drop(): void {
    this.held = NOTHING_HELD;
    this.cancelWaits();
  }

  cancelWaits(): void {
    for (const delay of this.delays.splice(0)) delay.destructor();
  }
}
