/** In milliseconds. A flick is shorter, a swipe starts later. */
const MINIMAL_REMOVE_TIME = 190;
/** A swipe starts after this distance. Half of it is enough for a flick. */
const MINIMAL_REMOVE_OFFSET = 20;
const DISMISS_OFFSET = 70;
const SLIDE_AWAY = 60;

export interface SwipeEnd {
  readonly choice?: 'apply' | 'cancel';
  /** The position that the notice slides to. */
  readonly offset?: number;
}

/** One press on a notice: a tap, a flick or a swipe. Offsets to the left are positive. */
export class NoticeSwipe {
  offset = 0;
  private _startX = NaN;

  constructor(
    private readonly _pressX: number,
    private readonly _pressTime: number,
    public canApply: boolean,
    private readonly _canCancel: boolean,
  ) {}

  get swiping(): boolean {
    return !Number.isNaN(this._startX);
  }

  move(x: number, time: number): void {
    const begins =
      time - this._pressTime > MINIMAL_REMOVE_TIME && Math.abs(x - this._pressX) > MINIMAL_REMOVE_OFFSET;
    if (this.swiping) this.offset = this._startX - x;
    else if (begins && this._canCancel) this._startX = x;
  }

  release(x: number, time: number): SwipeEnd {
    const way = this._pressX - x;
    if (time - this._pressTime <= MINIMAL_REMOVE_TIME && Math.abs(way) > MINIMAL_REMOVE_OFFSET / 2) {
      return this._canCancel ? { choice: 'cancel', offset: SLIDE_AWAY * Math.sign(way) } : {};
    }
    if (!this.swiping && this.canApply) return { choice: 'apply' };
    if (Math.abs(this.offset) > DISMISS_OFFSET)
      return { choice: 'cancel', offset: SLIDE_AWAY * Math.sign(this.offset) };
    return this.offset ? { offset: 0 } : {};
  }
}
