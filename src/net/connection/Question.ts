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

  /** Gives how long the answer may have been under way; nothing when nobody has asked. */
  answered(): number | undefined {
    this._open = false;
    if (!this._askedAt) return undefined;
    const [date, runtime] = this._askedAt;
    return Math.max(Date.now() - date, performance.now() - runtime);
  }

  /** No answer comes any more. */
  drop(): void {
    this._open = false;
  }
}
