/** Open element that the back gesture closes. */
export interface BackTarget {
  /** True if the element is also closed when the client switches to another table automatically. */
  readonly temporary: boolean;
  back(): void;
}

/** List of open elements for the back gesture, which closes the last opened one first. */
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

  /** Closes the last opened element that matches `chosen`. All others stay in the list. */
  back(chosen: (target: BackTarget) => boolean = () => true): BackTarget | undefined {
    const target = this._targets.findLast(chosen);
    if (!target) return undefined;
    this.remove(target);
    target.back();
    return target;
  }

  closeTemporary(): void {
    for (const target of this._targets.toReversed()) {
      // Closing one element may have closed others.
      if (!target.temporary || !this._targets.includes(target)) continue;
      this.remove(target);
      target.back();
    }
  }
}
