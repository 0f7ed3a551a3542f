import type { HubTable } from '../../sessions/hub/connections';
import { REACH_MS, type WaitingTable } from '../../sessions/table/WaitingTables';

export interface Call extends WaitingTable {
  /** The table comes to the front by itself. Otherwise it calls with a button. */
  readonly comes: boolean;
}

/**
 * The table that needs the player most, if it is out of sight. One that has no more than `within` milliseconds left comes by itself
 * if there is news of it, or, where it has a turn, of another such one: nobody is called away from a turn, and who pays or answers
 * something only in the last moment.
 */
export function findCall(waiting: readonly WaitingTable[], front?: HubTable, within = 0): Call | undefined {
  const now = performance.now();
  const inTime = waiting.filter(({ table, end }) => table === front || end - now > REACH_MS);
  // What comes after the one in front takes nobody from there: he would be led back at once.
  const place = inTime.findIndex(({ table }) => table === front);
  const ahead = place < 0 ? inTime : inTime.slice(0, place);
  // In a turn he is told of a question that is over sooner.
  const first = ahead[0] ?? inTime.find(({ end }) => end < inTime[0]!.end);
  if (!first) return undefined;
  // Of turns that end together one may be due already.
  const late = within ? ahead.filter(({ due, isLeft }) => due - now <= within && !isLeft) : [];
  const news = late.find(({ isNews }) => isNews);
  // Where another turn has to be played before, that is as urgent.
  const { due } = news ?? first;
  return { ...(news && !late[0]!.isTurn ? news : first), due, comes: !!news };
}
