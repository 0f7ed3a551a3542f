import { Interfaces } from '../events/Interfaces';
import { SimpleCall } from '../events/SimpleCall';
import { Delay } from '../time/Delay';
import { ArrayCollection } from './ArrayCollection';

/** `to` is the first row after the range. */
export interface RowRange {
  readonly from: number;
  readonly to: number;
}

declare module '../events/Interfaces' {
  interface Markers {
    /** Has its rows fetched range by range; raises "start" and "complete" with a `RowRange`. */
    ILoadingList: { requestUpdate(from: number, to: number, delay?: number): void };
  }
}

const SETTLE_TIME = 500;

/** A list whose view asks for ranges of rows: whoever fills it hears "refresh" and tells when the rows are there. */
export class LoadingArrayCollection<T = any> extends ArrayCollection<T> {
  private _wait: Delay | undefined;

  override destructor(): void {
    super.destructor();
    this._wait?.destructor();
  }

  /** With any delay, only the range that stood for half a second is fetched. */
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
