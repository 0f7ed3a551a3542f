import type { HubTable } from '../../sessions/hub/connections';
import type { WaitingTable } from '../../sessions/table/WaitingTables';

/** In less time nobody gets there and answers. */
const REACH_MS = 1500;

export interface Call extends WaitingTable {
  /** The table comes to the front by itself. Otherwise it calls with a button. */
  readonly comes: boolean;
}

/**
 * The table that needs the player most, if it is out of sight. One comes by itself if there is news of it and it has no more than
 * `within` milliseconds left, or if it has a turn and there is such news of another: nobody is called away from a turn, and who
 * pays or answers something only in the last moment.
 */
export function findCall(waiting: readonly WaitingTable[], front?: HubTable, within = 0): Call | undefined {
  const now = performance.now();
  const inTime = waiting.filter(({ table, end }) => table === front || end - now > REACH_MS);
  const [urgent] = inTime;
  // In a turn he is told of a question that is over sooner.
  const first = urgent?.table === front ? inTime.find(({ end }) => end < urgent!.end) : urgent;
  if (!first) return undefined;
  const news = inTime.find(({ table, end, isNews }) => isNews && table !== front && end - now <= within);
  return { ...(news && !first.isTurn ? news : first), comes: !!news };
}
