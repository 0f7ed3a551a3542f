import type { HubTable } from '../../sessions/hub/connections';
import { awaitsMeUntil } from '../../sessions/table/questions';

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
  next(tables: readonly HubTable[], shown: HubTable): HubTable | undefined {
    const ends = new Map<HubTable, number>();
    for (const table of tables) {
      const end = awaitsMeUntil(table);
      if (end === undefined) this._seen.delete(table);
      else ends.set(table, end);
    }
    if (this._turn && !ends.has(this._turn)) this.clear();
    if (ends.has(shown)) {
      this._seen.add(shown);
      if (shown.actionTimer.running) this._turn = shown;
      return undefined;
    }
    const calling = [...ends.keys()].filter(table => !this._seen.has(table));
    return calling.toSorted((a, b) => ends.get(a)! - ends.get(b)!)[0];
  }
}
