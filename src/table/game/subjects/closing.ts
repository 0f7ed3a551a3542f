// Clearing and closing a table.
import { AppInfo } from '../../../core/environment/AppInfo';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { DataService } from '../../../data/DataService';
import { Frame } from '../../../display/stage/Frame';
import { SimpleMessageBuilder } from '../../../format/SimpleMessageBuilder';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { DataKeyTable } from '../../../net/vocabulary/keys/DataKeyTable';
import { GameDetailsKeyGroups } from '../../../net/vocabulary/keys/GameDetailsKeys';
import { ExternalProtocol } from '../../../net/vocabulary/protocol/ExternalProtocol';
import { ProtocolData } from '../../../net/vocabulary/protocol/ProtocolData';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import { STAYS, TIME_LONG } from '../../../net/vocabulary/views/toastTimes';
import { recordOf, type Change } from '../../../sessions/table/state/records';
import type { ITableSession } from '../../../sessions/table/ITableSession';
import type { TableSeatMobile } from '../../seats/TableSeatMobile';
import type { TableCore } from '../TableCore';
import { pushDetails } from './dependents';
import { closeDialog, isOpen, toast } from './messages';

/** A table waits this long for the server to confirm that the player has left. */
const LEAVE_FRAMES = 10;

/** True if the player still plays here. The last players of a tournament keep their seats after its end. */
const plays = ({ session: { details, status } }: TableCore) =>
  status.mySeat > -1 && (details.isHistory || !status.meRanked || status.rematchAccepted);

export function stateCleaner(game: TableCore): void {
  game.actionsManager?.setButtons();
  game.actionsManager?.setWaitingTableInfo();
  game.destroyMetronome();
  for (const seat of game.seats.active) seat.clear();
  game.timeBank?.stop();
  game.timeBank?.visibility.process('game', false);
  closeDialog(game, Ui.DIALOG_REMATCH);
  // Keep the result of players who are out or have won. Only they close it.
  if (plays(game)) closeDialog(game, Ui.DIALOG_TOURNAMENT_RESULT);
}

export function dataCleaner(game: TableCore): void {
  for (const seat of game.seats.active) {
    clearSeat(seat, false, false);
    seat.state = SeatState.EMPTY;
  }
  game.setComplexInfoData(ProtocolData.CURR_HAND, 0);
  game.setComplexInfoData(ProtocolData.LAST_HAND, 0);
  pushDetails(game, GameDetailsKeyGroups.ANY, true);
  game.clearDataWatchers();
}

export function clearSeat(seat: TableSeatMobile, own: boolean, available: boolean): void {
  seat.clear(true);
  seat.mainSeat = own;
  seat.available = available;
  seat.lastAction = null;
  seat.uuid = seat.nick = seat.netIcon = '';
  seat.knockoutValue = 0;
  seat.disabled = true;
  seat.state = SeatState.OPEN;
  seat.noteIcon = '';
  seat.animation = false;
  seat.setBalance(0);
  // Remove the cap, because the next player may sit down without chips.
  seat.setCap(0);
  seat.playerHud = null;
  seat.reconnecting = seat.reserved = false;
}

export function funcShowTableClosedMessage(game: TableCore): void {
  const reason = game.session.closeReason;
  forgetShutdown(game);
  game.interaction.hideMessages();
  game.interaction.hideDialogs(Ui.DIALOG_MESSAGE, Ui.DIALOG_TOURNAMENT_RESULT);
  toast(
    game,
    reason ? 'warning' : 'info',
    reason || '{locale|STR_TABLE_INFO_TABLE_IS_CLOSED}',
    STAYS,
    Ui.MESSAGE_CLOSE,
  );
  game.setComplexInfoData(ProtocolData.TABLE_IS_CLOSED, true);
}

/** Ends the game. The table stays visible. */
export function softCloseTable(game: TableCore): void {
  game.clearDistributors();
  game.stateCleaner();
  game.dataCleaner();
  funcShowTableClosedMessage(game);
}

/** Lets the host remove the table. */
export function hardCloseTable(game: TableCore): void {
  if (game.closed) return;
  game.closeRequests.clear();
  game.closeFrame?.destructor();
  game.closeFrame = undefined;
  game.closed = true;
  game.removeNetworkEvents();
  game.external?.makeCall(ExternalProtocol.CLOSE_WINDOW);
}

/** Leaves the table on the server first, and then removes it. */
export function saveCloseTable(game: TableCore): void {
  const net = game.session;
  if (net.closed) return hardCloseTable(game);
  // The player may confirm twice before the table is closed.
  if (game.closeFrame) return;
  if (AppInfo.mobile) game.external?.makeCall(ExternalProtocol.CLOSE_PREPARE);
  // Set this before the request: without a connection, leaving closes the table immediately.
  game.closeFrame = Frame.wait(LEAVE_FRAMES, () => hardCloseTable(game));
  if (net.details.isHistory) game.callEvent(SimpleCall.ACTION, { action: PokerActions.MB_LEAVE_TABLE });
  else {
    game.closeRequests.clear();
    net.requests.actionLeaveTable();
  }
}

export function waitingListOf(game: TableCore): Change<'getWaitingList'> | undefined {
  const item = game.session.getWaitingList();
  return item && recordOf(item);
}

/**
 * Returns a warning about what the player loses. After leaving an open-face round, the current hand still
 * counts.
 */
const lossOf = ({ details, status }: ITableSession): string =>
  details.isOpenFace && !details.isHistory && status.meInGame ? '{locale|STR_WARN_LEAVE_ROUND}' : '';

/** Asks for confirmation if the player would lose a seat or a position on a waiting list. */
export function handleCloseRequest(game: TableCore, seatedBehind = false): void {
  const { closed, connectionReplaced, details, status } = game.session;
  // The table is open on another device. "LeaveTable" could give up the seat there.
  if (connectionReplaced) return hardCloseTable(game);
  const entries = details.groupMyWaitingListEntries || (Number.isFinite(waitingListOf(game)?.me) ? 1 : 0);
  const seated = seatedBehind || plays(game);
  if (closed || (!entries && !seated)) return saveCloseTable(game);
  const rematches = status.rematchAccepted && isOpen(game, Ui.DIALOG_REMATCH);
  // The title shows which table is meant, because another table may have come to the front.
  const title = details.tableName ?? '';
  game.interaction.showDialog({ ...Ui.leaveTable(entries, seated, rematches, lossOf(game.session)), title });
}

const pathOf = (game: TableCore, key: string) => DataService.join(game.session.dataRoot, key);

export function storeShutdown(game: TableCore, time: number, lastHand: boolean): void {
  DataService.setData(pathOf(game, DataKeyLobby.SHUTDOWN_TIME), time);
  DataService.setData(pathOf(game, DataKeyTable.IS_LAST_HAND), lastHand);
}

export function forgetShutdown(game: TableCore): void {
  DataService.clearData(pathOf(game, DataKeyLobby.SHUTDOWN_TIME));
}

/** Warns about the stored shutdown time. */
export function showShutdown(game: TableCore, id: string): void {
  const time = Number(DataService.getData(pathOf(game, DataKeyLobby.SHUTDOWN_TIME)) ?? 0);
  const lastHand = !!DataService.getData(pathOf(game, DataKeyTable.IS_LAST_HAND));
  const text = SimpleMessageBuilder.getShutDownLabel(time, game.session.serverTime.runtimeOffset, lastHand);
  toast(game, 'warning', text, TIME_LONG, id);
}

export function parseShutdownTable(
  game: TableCore,
  { time, lastHand = false }: Change<'getShutdownTable'>,
): void {
  storeShutdown(game, time || 0, lastHand);
  if (lastHand) showShutdown(game, Ui.MESSAGE_SHUTDOWN);
}
