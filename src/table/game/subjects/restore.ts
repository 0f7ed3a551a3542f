// Steps that all kinds of tables use to show a state. Each kind has its own order of steps between them.
import { QVLog } from '../../../core/log/QVLog';
import { RenderManager } from '../../../display/stage/RenderManager';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { InteractionIds as Ids } from '../../../net/vocabulary/views/InteractionIds';
import type { GameState, Seat } from '../../../sessions/table/state/records';
import type { Release } from '../Pacing';
import type { TableCore } from '../TableCore';
import { firstOpenBuyChips } from './joining';
import { stateBan } from './limits';
import { stateSessionStatistic } from './players';
import { showAlert } from './messages';
import { putQuestions } from './questions';
import { refreshWaitingTableInfo } from './tournament';

const OUTDATED_MESSAGES = [
  Ids.MESSAGE_RESEATING,
  Ids.MESSAGE_SHUTDOWN,
  Ids.MESSAGE_REBUY,
  // The ban may have ended while the connection was down. If not, the state contains it.
  Ids.MESSAGE_BAN,
];
const SEAT_STATES: readonly unknown[] = Object.values(SeatState);

/** Hides outdated messages, including those in `outdated`, and clears the table. */
export function beginRestore(game: TableCore, ...outdated: string[]): void {
  const { status, serverTime } = game.session;
  for (const id of [...OUTDATED_MESSAGES, ...outdated]) game.interaction.hideMessage(id);
  game.stateCleaner();
  game.setComplexInfoData('runtimeOffset', serverTime.runtimeOffset);
  game.setComplexInfoData('lastHand', status.lastHand);
  game.setComplexInfoData('currHand', status.currentHand);
}

export const seatStateOf = ({ playerInfo, status }: Seat): string => {
  if (!playerInfo) return SeatState.OPEN;
  return status && SEAT_STATES.includes(status) ? status : SeatState.ACTIVE;
};

/**
 * Shows the tournament, the statistics, bans and questions. Questions after the turn are shown by the caller.
 */
export function restoreEvents(game: TableCore, state: GameState): void {
  // Only a state from the server proves that the password was correct.
  if (!state.handMade) game.interaction.hideDialog(Ids.DIALOG_PASSWORD);
  if (state.tournamentInfo) game.stateTournamentInfo(state.tournamentInfo);
  if (state.sessionStatistics) stateSessionStatistic(game, state.sessionStatistics);
  if (state.ban) stateBan(game, state.ban);
  putQuestions(game, state, false);
}

/** Makes the new state visible and releases it. */
export function endRestore(game: TableCore, release: Release): void {
  const { details } = game.session;
  game.note?.update();
  const noteButton = game.optional<{ enabled: boolean }>('buttonNote');
  if (noteButton && details.anonymous) noteButton.enabled = false;
  game.updateSeatPositionDependents();
  QVLog.info(`Table '${details.tableId}' apply game state!`, game);
  refreshWaitingTableInfo(game);
  RenderManager.release();
  release();
  game.tableCompleted();
  firstOpenBuyChips(game);
  if (!details.isHistory) for (const text of game.session.unseenAlerts.splice(0)) showAlert(game, text);
}
