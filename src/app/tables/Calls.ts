import type { HubTable } from '../../sessions/hub/connections';
import { awaitsMeUntil } from '../../sessions/table/questions';

/** Which table comes to the front by itself: the most urgent of those that wait for the player and haven't been there since. */
export class Calls {
  private readonly _answered = new Set<HubTable>();

  /** Forgets what the player has looked at. */
  clear(): void {
    this._answered.clear();
  }

  /** None while the shown table waits for the player, too. One that he leaves all the same doesn't call him back. */
  next(tables: readonly HubTable[], shown: HubTable): HubTable | undefined {
    const ends = new Map<HubTable, number>();
    for (const table of tables) {
      const end = awaitsMeUntil(table);
      if (end === undefined) this._answered.delete(table);
      else ends.set(table, end);
    }
    if (ends.has(shown)) {
      this._answered.add(shown);
      return undefined;
    }
    const calling = [...ends.keys()].filter(table => !this._answered.has(table));
    return calling.toSorted((a, b) => ends.get(a)! - ends.get(b)!)[0];
  }
}
