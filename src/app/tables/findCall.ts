import type { HubTable } from '../../sessions/hub/connections';
import type { WaitingTable } from '../../sessions/table/WaitingTables';

/** In less time nobody gets there and answers. */
const REACH_MS = 1500;

export interface Call extends WaitingTable {
  /** The table comes to the front by itself. Otherwise it calls with a button. */
  readonly comes: boolean;
}

/**
 * The most urgent table, if it is out of sight. It comes by itself if there is news of one that has no more than `within`
 * milliseconds left: nobody is called away from a turn, and who pays or answers something only in the last moment.
 */
export function findCall(waiting: readonly WaitingTable[], front?: HubTable, within = 0): Call | undefined {
  const now = performance.now();
  const inTime = waiting.filter(({ table, end }) => table === front || end - now > REACH_MS);
  // A question in front keeps nobody from a turn elsewhere, also where it is over sooner.
  const isAsked = inTime[0]?.table === front && !inTime[0]?.isTurn;
  const first = (isAsked && inTime.find(({ isTurn }) => isTurn)) || inTime[0];
  if (!first || first.table === front) return undefined;
  const comes = inTime.some(({ table, end, isNews }) => isNews && table !== front && end - now <= within);
  return { ...first, comes };
}
