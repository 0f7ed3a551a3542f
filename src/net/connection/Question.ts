/**
 * When something was asked: one clock stands still while the device sleeps, the other may be set. Of several questions under
 * way the first counts, as an answer doesn't say to which it belongs.
 */
export class Question {
  private _askedAt: readonly [date: number, runtime: number] | undefined;
  private _open = false;

  get open(): boolean {
    return this._open;
  }

  ask(): void {
    if (!this._open) this._askedAt = [Date.now(), performance.now()];
    this._open = true;
  }

  /** Nothing when nobody has asked. */
  get elapsed(): number | undefined {
    if (!this._askedAt) return undefined;
    const [date, runtime] = this._askedAt;
    return Math.max(Date.now() - date, performance.now() - runtime);
  }

  /** Gives how long the answer may have been under way. */
  answered(): number | undefined {
    this._open = false;
    return this.elapsed;
  }

  /** No answer comes any more. */
  drop(): void {
    this._open = false;
  }
}
