/** Minimum and maximum number of selected items. A maximum of -1 means no limit. */
export interface SelectionLimits {
  readonly minSelected: number;
  readonly maxSelected: number;
}

/** Selected items of a list with their indices, in the order of selection. */
export class MultiSelection<T = unknown> {
  readonly indices: number[] = [];
  readonly items: T[] = [];

  constructor(private readonly _limits: SelectionLimits) {}

  has(index: number): boolean {
    return this.indices.includes(index);
  }

  add(index: number, item: T): void {
    if (this.has(index)) return;
    this.indices.push(index);
    this.items.push(item);
  }

  remove(index: number): void {
    const place = this.indices.indexOf(index);
    if (place < 0) return;
    this.indices.splice(place, 1);
    this.items.splice(place, 1);
  }

  /** True if the limits allow the player to select or deselect this item. */
  canToggle(index: number): boolean {
    const { minSelected, maxSelected } = this._limits;
    const count = this.indices.length;
    return this.has(index) ? count > minSelected : maxSelected === -1 || count < maxSelected;
  }
}
