import type { HubTable } from '../../sessions/hub/connections';
import type { WaitingTable } from '../../sessions/table/WaitingTables';

/** In less time nobody gets there and answers. */
const REACH_MS = 1500;

export interface Call extends WaitingTable {
  /** The table comes to the front by itself. Otherwise it calls with a button. */
  readonly comes: boolean;
}

/**
 * The most urgent table, if it is out of sight. It comes by itself if there is news, and the player is free: nothing waits for
 * him in front.
 */
export function findCall(
  waiting: readonly WaitingTable[],
  front?: HubTable,
  isFree = false,
): Call | undefined {
  const now = performance.now();
  const first = waiting.find(({ table, end }) => table === front || end - now > REACH_MS);
  if (!first || first.table === front) return undefined;
  const comes =
    isFree && waiting.every(({ table }) => table !== front) && waiting.some(({ isNews }) => isNews);
  return { ...first, comes };
}
