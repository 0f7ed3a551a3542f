import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Sort } from '../../core/lists/Sort';
import type { SortField } from '../../core/lists/SortField';
import { readSorting } from './columnSort';
import type { DataGridColumnHeader } from './DataGridColumnHeader';

/** Sorts the rows. If there are no fields, removes the sorting and keeps the current order. */
export function sortRows(rows: ArrayCollection, fields: readonly SortField[]): void {
  if (!fields.length) {
    if (rows.sort) rows.sort = null;
    return;
  }
  const sort = (rows.sort ??= new Sort());
  // The refresh raises "change", which calls this function again.
  if (sort.fields?.length === fields.length && sort.fields.every((field, i) => field === fields[i])) return;
  sort.fields = fields;
  rows.refresh();
}

/** Selected sort header of a grid, and the text that is stored for it. */
export class GridSorting {
  private _header: DataGridColumnHeader | undefined;

  constructor(private readonly _headers: readonly DataGridColumnHeader[]) {}

  get fields(): readonly SortField[] {
    return this._header?.sorts ? this._header.getSortFieldsArray() : [];
  }

  get record(): string {
    return this._header?.sorts ? this._header.getSortRecord() : '';
  }

  /** If the text is empty, uses the default sorting. If it names no column, uses none. */
  set record(record: string) {
    this.keep(undefined);
    if (!record) {
      this._header = this._headers.find(header => header.applyDefaultSort());
      return;
    }
    const fields = this._headers.map(header => String(header.dataFields));
    const stored = readSorting(record, fields);
    if (!stored) return;
    this._header = this._headers[stored.column];
    this._header?.selectInMode(stored.descendingMode);
  }

  /** Deselects all other headers. */
  keep(kept: DataGridColumnHeader | undefined): void {
    this._header = kept?.selected ? kept : undefined;
    for (const header of this._headers) if (header !== this._header) header.selected = false;
  }
}
