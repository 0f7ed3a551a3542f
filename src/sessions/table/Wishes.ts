export interface Wish {
  /** To sit out after the hand or at the next big blind, or to stay in. */
  readonly sits: 'in' | 'out' | 'outAtBlind';
  /** For the big blind. */
  readonly waits: boolean;
}

/**
 * The player's last word on each choice for the seat, until the server must have heard it. What it has not heard when a line dies
 * is told again.
 */
export class Wishes {
  private _open: Partial<Wish> = {};

  /** `_onArrival` calls when what was just sent has arrived; never, if the line dies first. */
  constructor(private readonly _onArrival: (then: () => void) => void) {}

  /** It has just been told, if there is a line. */
  add(wish: Partial<Wish>): void {
    const open = (this._open = { ...this._open, ...wish });
    this._onArrival(() => {
      // What was said since is still under way.
      if (open === this._open) this._open = {};
    });
  }

  /** Whoever takes them tells them again where that is needed. */
  takeAll(): Partial<Wish> {
    const open = this._open;
    this._open = {};
    return open;
  }
}
