/** Cursor that moves through several lists in a circle. The owner may change the lists. */
export class JackpotIterator<T> {
  indexArray = 0;
  /**
   * Starts before the first item, so that the first next() raises it to 0.
   */
  private _indexValue = -1;
  private _onSwitch: ((index: number) => void) | undefined;

  constructor(readonly arrays: T[][] = []) {}

  get array(): T[] {
    return this.arrays[this.indexArray] ?? [];
  }

  get size(): number {
    return this.arrays.reduce((sum, { length }) => sum + length, 0);
  }

  get empty(): boolean {
    return !this.size;
  }

  onSwitchArray(callback: (index: number) => void): void {
    this._onSwitch = callback;
  }

  reset(): void {
    this.indexArray = 0;
    this._indexValue = -1;
  }

  next(): T | undefined {
    if (this.empty) return undefined;
    if (++this._indexValue >= this.array.length) {
      // If the other lists are empty, the list stays the same and the index 0 below wraps round to
      // its start.
      this.switchArray(1);
      this._indexValue = 0;
    }
    return this.array[this._indexValue];
  }

  prev(): T | undefined {
    if (this.empty) return undefined;
    const first = this._indexValue <= 0;
    if (first) this.switchArray(-1);
    // Goes one past the end, because the return line steps back first: from index 0 into a list of
    // 2, the index becomes 2, then 1. The second condition handles a list that has shrunk below
    // the cursor.
    if (first || this._indexValue > this.array.length) this._indexValue = this.array.length;
    return this.array[--this._indexValue];
  }

  private switchArray(side: number): void {
    const { length } = this.arrays;
    // The current list is not tried, so the callback runs only on a real change.
    for (let step = 1; step < length; step++) {
      const index = (this.indexArray + side * step + length) % length;
      if (!this.arrays[index]!.length) continue;
      this.indexArray = index;
      return this._onSwitch?.(index);
    }
  }
}
