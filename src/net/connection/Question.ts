/**
 * When something was asked, by the clock that goes on while the device sleeps. Of several questions under way the first
 * counts, as an answer doesn't say to which it belongs.
 */
export class Question {
  private _askedAt = NaN;
  private _open = false;

  get open(): boolean {
    return this._open;
  }

  ask(): void {
    if (!this._open) this._askedAt = Date.now();
    this._open = true;
  }

  /** Gives how long the answer may have been under way; nothing when nobody has asked. */
  answered(): number | undefined {
    this._open = false;
    return Number.isNaN(this._askedAt) ? undefined : Math.max(0, Date.now() - this._askedAt);
  }

  /** No answer comes any more. */
  drop(): void {
    this._open = false;
  }
}
