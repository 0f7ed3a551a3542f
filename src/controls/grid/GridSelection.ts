import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { isEqual } from '../../core/utils/isEqual';
import type { Row } from '../contracts/listMarkers';
import { MultiSelection } from '../lists/MultiSelection';

const NO_LIMITS = { minSelected: 0, maxSelected: -1 };

// Servers send ids as numbers or as texts.
// oxlint-disable-next-line eqeqeq
const alike = (a: unknown, b: unknown) => a == b;

/**
 * Returns the current index of a row, or -1 if it is gone. Looks for the same id first, then for the same
 * object, then for the same fields.
 */
export function getIndexOf(provider: ArrayCollection, item: Row, idField = ''): number {
  const rows: (Row | null | undefined)[] = provider.toArray();
  const hasId = (row: Row | null | undefined): row is Row =>
    !!idField && !!row && Object.hasOwn(row, idField);
  let index = hasId(item) ? rows.findIndex(row => hasId(row) && alike(row[idField], item[idField])) : -1;
  if (index < 0) index = rows.indexOf(item);
  if (index >= 0) return index;
  const fields = Object.keys(item);
  return rows.findIndex(row => row && fields.every(field => alike(row[field], item[field])));
}

interface Owner {
  readonly dataProvider: ArrayCollection | null;
  readonly idField: string;
}

/** Selected rows of a grid. Finds them again after the data has changed. */
export class GridSelection {
  /** If several rows are selected, the one that was clicked last. */
  index = -1;
  /** Kept when its row is removed, so that the row is selected again if it returns. */
  item: Row | null = null;
  several = new MultiSelection<Row>(NO_LIMITS);
  private _multi = false;

  constructor(
    private readonly _owner: Owner,
    private readonly _itemChanged: () => void,
  ) {}

  get multi(): boolean {
    return this._multi;
  }

  set multi(value: boolean) {
    if (value === this._multi) return;
    this._multi = value;
    if (value) this.replace([this.index]);
  }

  has(row: number): boolean {
    return this._multi ? this.several.has(row) : row === this.index;
  }

  /** Selects a row. If there is no such row, keeps the selected item. */
  select(index: number): void {
    if (index === this.index) return;
    this.index = index;
    if (index < 0 || this.holds(index)) this.selectItem(this.rowAt(index));
  }

  /** Selects a row like a click by the player. */
  pick(index: number): void {
    if (this._multi && this.has(index)) this.several.remove(index);
    else if (this._multi) this.add(index);
    this.index = index;
    this.selectItem(this.rowAt(index));
  }

  add(index: number): void {
    if (this.holds(index)) this.several.add(index, this.rowAt(index)!);
  }

  replace(indices: readonly number[]): void {
    this.several = new MultiSelection(NO_LIMITS);
    if (this._multi) for (const index of indices) this.add(index);
  }

  /** Finds the selected item in a new provider: by id if it has one, otherwise by the same object. */
  carryOver(): void {
    const { idField, dataProvider } = this._owner;
    const id = this.item?.[idField];
    const rows: (Row | null)[] = dataProvider?.toArray() ?? [];
    if (id) this.select(rows.findIndex(row => alike(row?.[idField], id)));
    else if (!this.item || !rows.includes(this.item)) this.select(-1);
  }

  /** Updates the selection after the rows have changed. */
  lookUp(): void {
    const { idField, dataProvider: provider } = this._owner;
    if (!provider) return;
    if (this._multi) return this.replace(this.several.items.map(item => getIndexOf(provider, item, idField)));
    this.index = -1;
    if (this.item) this.select(getIndexOf(provider, this.item, idField));
  }

  private selectItem(item: Row | null): void {
    if (isEqual(item, this.item)) return;
    this.item = item;
    this._itemChanged();
  }

  private holds(index: number): boolean {
    return index >= 0 && index < (this._owner.dataProvider?.length ?? 0);
  }

  private rowAt(index: number): Row | null {
    return this.holds(index) ? (this._owner.dataProvider!.getItemAt(index) ?? null) : null;
  }
}
