import type { HubTable } from '../../sessions/hub/connections';
import { LAST_CALL_MS, type WaitingTable } from '../../sessions/table/WaitingTables';

/** So long it takes to notice that the table in front waits. */
const NOTICE_MS = 700;

/** Which table comes to the front by itself: the most urgent of those that wait for the player. */
export class Calls {
  /** From when to when the player has seen that tables wait. */
  private readonly _seen = new Map<HubTable, { since: number; last: number }>();
  private _turn: HubTable | undefined;

  clear(): void {
    this._seen.clear();
    this._turn = undefined;
  }

  /** None while the shown table waits for the player, too. */
  next(waiting: readonly WaitingTable[], shown: HubTable): WaitingTable | undefined {
    const tables = waiting.map(({ table }) => table);
    for (const table of this._seen.keys()) if (!tables.includes(table)) this._seen.delete(table);
    if (this._turn && !tables.includes(this._turn)) this.clear();
    if (tables.includes(shown)) {
      const now = performance.now();
      this._seen.set(shown, { since: this._seen.get(shown)?.since ?? now, last: now });
      if (shown.actionTimer.running) this._turn = shown;
      return undefined;
    }
    return waiting.some(each => this.calls(each)) ? waiting[0] : undefined;
  }

  /** Who chooses a table himself has seen in the strip which others wait. */
  choose(waiting: readonly WaitingTable[], shown: HubTable | undefined): void {
    const last = performance.now();
    for (const { table } of waiting)
      if (table !== shown && !this._seen.has(table)) this._seen.set(table, { since: last - NOTICE_MS, last });
  }

  /**
   * Whoever knowingly leaves a table that waits isn't called back before another one calls, the next turn is played, or the
   * time runs out.
   */
  private calls({ table, end }: WaitingTable): boolean {
    const { since, last } = this._seen.get(table) ?? { since: 0, last: 0 };
    const lastCall = end - LAST_CALL_MS;
    return last - since < NOTICE_MS || (last < lastCall && lastCall <= performance.now());
  }
}
