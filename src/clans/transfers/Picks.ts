import type { MemberRow } from '../../sessions/clan/records';

/** The members that the player has ticked, in that order. Rows come anew with every answer, so they are known by id. */
export class Picks {
  private _ids: string[];

  constructor(rows: readonly MemberRow[] = []) {
    this._ids = rows.map(({ id }) => id);
  }

  toggle({ id }: MemberRow): void {
    this._ids = this._ids.includes(id) ? this._ids.filter(other => other !== id) : [...this._ids, id];
  }

  /** Those of the rows that are ticked. Who is not among the rows is ticked no longer. */
  keepIn(rows: readonly MemberRow[]): MemberRow[] {
    const found = this._ids.flatMap(id => rows.find(row => row.id === id) ?? []);
    this._ids = found.map(({ id }) => id);
    return found;
  }
}
