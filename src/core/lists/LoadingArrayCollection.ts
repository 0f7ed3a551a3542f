import { Interfaces } from '../events/Interfaces';
import { SimpleCall } from '../events/SimpleCall';
import { Delay } from '../time/Delay';
import { ArrayCollection } from './ArrayCollection';

/** Range of rows. `to` is the first row after the range. */
export interface RowRange {
  readonly from: number;
  readonly to: number;
}

declare module '../events/Interfaces' {
  interface Markers {
    /** List that loads its rows in ranges. Raises "start" and "complete" with a `RowRange`. */
    ILoadingList: { requestUpdate(from: number, to: number, delay?: number): void };
  }
}

const SETTLE_TIME = 500;

/**
 * List whose view requests ranges of rows. The owner listens to "refresh", loads the rows and reports when
 * they are there.
 */
export class LoadingArrayCollection<T = any> extends ArrayCollection<T> {
  private _wait: Delay | undefined;

  override destructor(): void {
    super.destructor();
    this._wait?.destructor();
  }

  /** Requests a range. With any delay, waits half a second and then requests only the latest range. */
  requestUpdate(from: number, to: number, delay = 0): void {
    this.callEvent(SimpleCall.START, { from, to });
    if (!delay) this.callEvent(SimpleCall.REFRESH, { from, to });
    else if (!this.destroyed) {
      this._wait?.destructor();
      this._wait = Delay.wait(SETTLE_TIME, this.requestUpdate, this, [from, to]);
    }
  }

  requestUpdateComplete(from: number, to: number): void {
    this.callEvent(SimpleCall.COMPLETE, { from, to });
  }
}

Interfaces.mark(LoadingArrayCollection, 'ILoadingList');
