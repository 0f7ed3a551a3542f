/*
 * Maps the actions of the session options to functions that act on one table. The caller looks up
 * the action and runs the function for each open table, passing the action on so that the table's
 * own session options can decide whether it applies.
 */
import { QVLog } from '../../core/log/QVLog';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import type { ITableSession } from '../../sessions/table/ITableSession';
import { recordOf, type Change } from '../../sessions/table/state/records';

type Command = (table: ITableSession, action: string) => void;

const sitIn: Command = (table, action) => table.sessionOptions.checkSitIn(action);

const sitOut: Command = (table, action) => table.sessionOptions.checkSitOut(action);

/**
 * Sits out first, then leaves the waiting lists, and asks to close the table only at the end,
 * while the earlier requests still have their table.
 */
const stop: Command = (table, action) => {
  const { details, requests, sessionOptions } = table;
  sessionOptions.checkSitOut(action);
  // Leaving the group's list needs the group id. Without one, a warning is logged and the other
  // steps still run.
  if (details.groupMyWaitingListEntries) {
    if (details.groupId) requests.leaveTableGroupWaitingList(details.groupId);
    else QVLog.warn(`Can't remove player from group waiting list. TableId:${String(table)}`, table);
  }
  // Otherwise, the player would automatically get the next free seat.
  const list = table.getWaitingList();
  // `me` is defined only if the player is on this list, so no needless request is sent.
  if (list && recordOf<Change<'getWaitingList'>>(list).me !== undefined) requests.actionLeaveWaitingList();
  sessionOptions.checkCloseTable();
};

/** The session options, and what each does at every open table. */
export const SESSION_COMMANDS: ReadonlyMap<string, Command> = new Map([
  [A.AB_SESSION_OPTIONS_SIT_IN_ALL, sitIn],
  [A.AB_SESSION_OPTIONS_SIT_IN_CASH, sitIn],
  [A.AB_SESSION_OPTIONS_SIT_IN_TOURN, sitIn],
  [A.AB_SESSION_OPTIONS_RESUME_CASH, sitIn],
  [A.AB_SESSION_OPTIONS_SIT_OUT_ALL, sitOut],
  [A.AB_SESSION_OPTIONS_SIT_OUT_CASH, sitOut],
  [A.AB_SESSION_OPTIONS_SIT_OUT_CASH_BB, sitOut],
  [A.AB_SESSION_OPTIONS_SIT_OUT_TOURN, sitOut],
  [A.AB_SESSION_OPTIONS_STOP_CASH, stop],
]);
