/** Something open that the back gesture closes. */
export interface BackTarget {
  /** Closed also when the client switches to another table by itself. */
  readonly temporary: boolean;
  back(): void;
}

/** The stack of open things that the back gesture closes, last opened first. */
export class BackList {
  private readonly _targets: BackTarget[] = [];

  get size(): number {
    return this._targets.length;
  }

  add(target: BackTarget): void {
    if (!this._targets.includes(target)) this._targets.push(target);
  }

  remove(target: BackTarget): void {
    const index = this._targets.indexOf(target);
    if (index >= 0) this._targets.splice(index, 1);
  }

  /** The others stay for when they are the ones to choose. */
  back(chosen: (target: BackTarget) => boolean = () => true): BackTarget | undefined {
    const target = this._targets.findLast(chosen);
    if (!target) return undefined;
    this.remove(target);
    target.back();
    return target;
  }

  closeTemporary(): void {
    for (const target of this._targets.toReversed()) {
      // Closing one may have closed others with it.
      if (!target.temporary || !this._targets.includes(target)) continue;
      this.remove(target);
      target.back();
    }
  }
}
