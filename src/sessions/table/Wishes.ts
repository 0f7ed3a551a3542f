export interface Wish {
  /** To stay in, or to sit out after the hand or at the next big blind. */
  readonly sits: 'in' | 'out' | 'outAtBlind';
  /** True to wait for the big blind. */
  readonly waits: boolean;
}

/**
 * The player's latest choices for the seat, until the server must have received them. After a lost
 * connection, the session repeats those that the server may have missed.
 */
export class Wishes {
  private _open: Partial<Wish> = {};

  /**
   * `_onArrival` calls back when the last request has arrived. If the connection is lost first, it never
   * does.
   */
  constructor(private readonly _onArrival: (then: () => void) => void) {}

  /** Keeps a choice. Callers send it first. */
  add(wish: Partial<Wish>): void {
    const open = (this._open = { ...this._open, ...wish });
    this._onArrival(() => {
      // A newer choice is still under way.
      if (open === this._open) this._open = {};
    });
  }

  /** Returns the open choices and forgets them. The caller repeats them if necessary. */
  takeAll(): Partial<Wish> {
    const open = this._open;
    this._open = {};
    return open;
  }
}
