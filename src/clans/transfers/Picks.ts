import type { MemberRow } from '../../sessions/clan/records';

/**
 * The members that the player has selected, in this order. They are identified by id, because every answer
 * creates new rows.
 */
export class Picks {
  private _ids: string[];

  constructor(rows: readonly MemberRow[] = []) {
    this._ids = rows.map(({ id }) => id);
  }

  toggle({ id }: MemberRow): void {
    this._ids = this._ids.includes(id) ? this._ids.filter(other => other !== id) : [...this._ids, id];
  }

  /** Returns the selected rows. Drops selected members that have no row any more. */
  keepIn(rows: readonly MemberRow[]): MemberRow[] {
    const found = this._ids.flatMap(id => rows.find(row => row.id === id) ?? []);
    this._ids = found.map(({ id }) => id);
    return found;
  }
}
