// What every table does alike when it is laid out from one state. The families keep their orders of the steps between.
import { QVLog } from '../../../core/log/QVLog';
import { RenderManager } from '../../../display/stage/RenderManager';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { InteractionIds as Ids } from '../../../net/vocabulary/views/InteractionIds';
import { canTakeAddon } from '../../../sessions/table/questions';
import type { GameState, Seat } from '../../../sessions/table/state/records';
import type { Release } from '../Pacing';
import type { TableCore } from '../TableCore';
import { firstOpenBuyChips } from './joining';
import { stateBan } from './limits';
import { changeReservedChipsChange, stateSessionStatistic } from './players';
import { showAlert } from './messages';
import { putQuestions } from './questions';
import { isAskedToRebuy, refreshWaitingTableInfo } from './tournament';

const OUTDATED_MESSAGES = [
  Ids.MESSAGE_RESEATING,
  Ids.MESSAGE_SHUTDOWN,
  Ids.MESSAGE_REBUY,
  // It may have been lifted while the line was down; one that holds is in the state.
  Ids.MESSAGE_BAN,
];
const SEAT_STATES: readonly unknown[] = Object.values(SeatState);

/** Hides what is out of date, `outdated` included, and wipes the table. */
export function beginRestore(game: TableCore, ...outdated: string[]): void {
  const { status, serverTime } = game.session;
  for (const id of [...OUTDATED_MESSAGES, ...outdated]) game.interaction.hideMessage(id);
  game.interaction.hideDialog(Ids.DIALOG_PASSWORD);
  game.stateCleaner();
  game.setComplexInfoData('runtimeOffset', serverTime.runtimeOffset);
  game.setComplexInfoData('lastHand', status.lastHand);
  game.setComplexInfoData('currHand', status.currentHand);
}

export const seatStateOf = ({ playerInfo, status }: Seat): string => {
  if (!playerInfo) return SeatState.OPEN;
  return status && SEAT_STATES.includes(status) ? status : SeatState.ACTIVE;
};

/** Shows what goes on beside the hand. What the player is asked once the turn is drawn is left to the families. */
export function restoreEvents(game: TableCore, state: GameState): void {
  if (state.tournamentInfo) game.stateTournamentInfo(state.tournamentInfo);
  if (state.sessionStatistics) stateSessionStatistic(game, state.sessionStatistics);
  if (state.ban) stateBan(game, state.ban);
  tellUnansweredPayment(game);
  putQuestions(game, state, false);
}

/** The answer was lost with the line: the player hears of it, also where he is asked again. */
function tellUnansweredPayment(game: TableCore): void {
  const { orders, status, details, buyIn, joining } = game.session;
  // A state from before the line was lost doesn't know.
  const { moneyBefore } = orders;
  if (moneyBefore === undefined || joining || details.isHistory) return;
  orders.moneyBefore = undefined;
  if (status.mySeat < 0) return game.session.tellOfPayment('{locale|STR_LOBBY_ORDER_NO_ANSWER}');
  if (status.meWaitingRebuyAmount > 0) return changeReservedChipsChange(game);
  // Those on their way are shown in the break, and an automatic add-on has been ordered again.
  const comes = status.pendingAddon || status.pendingRebuy || orders.open.length > 0;
  if (buyIn?.auto || comes) return;
  // In the break for add-ons nothing else can be bought.
  if (canTakeAddon(game.session) && !isAskedToRebuy(game)) return game.parseAction(Ids.ACTION_ADDON, false);
  // The seat of who sits out doesn't show it.
  const [before, after] = [moneyBefore, status.myMoneyInPlay].map(
    money => `{currency|${money}|${details.playMode}}`,
  );
  game.session.tellOfPayment(`{locale|STR_TABLE_INFO_CHIPS_UNANSWERED|${before}|${after}}`);
}

/** Shows what was drawn, and then lets the next change come. */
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
