import type { HubTable } from '../../sessions/hub/connections';
import type { WaitingTable } from '../../sessions/table/WaitingTables';

/** Which table comes to the front by itself: the most urgent of those that wait for the player. */
export class Calls {
  /** They were in front while they waited. Whoever leaves one all the same isn't called back before the next turn is played. */
  private readonly _seen = new Set<HubTable>();
  private _turn: HubTable | undefined;

  clear(): void {
    this._seen.clear();
    this._turn = undefined;
  }

  /** None while the shown table waits for the player, too. */
  next(waiting: readonly WaitingTable[], shown: HubTable): HubTable | undefined {
    const tables = waiting.map(({ table }) => table);
    for (const table of this._seen) if (!tables.includes(table)) this._seen.delete(table);
    if (this._turn && !tables.includes(this._turn)) this.clear();
    if (tables.includes(shown)) {
      this._seen.add(shown);
      if (shown.actionTimer.running) this._turn = shown;
      return undefined;
    }
    return tables.find(table => !this._seen.has(table));
  }
}
