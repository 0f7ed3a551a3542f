// Sends requests for the player's actions and dialog results.
import { PokerInteraction as Ui } from '../../net/dialogs/PokerInteraction';
import { DialogState } from '../../net/vocabulary/views/DialogState';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import { isWarnedOfDeadHand } from '../../sessions/ofc/playerActions';
import { ActionsConstants } from '../../sessions/table/state/ActionsConstants';
import { SeatConstants } from '../../table/contracts/SeatConstants';
import { toggleDialog } from '../../table/game/subjects/messages';
import { funcRemoveSitOut } from '../../table/game/subjects/preferences';
import { redirect } from '../../table/game/subjects/seatActions';
import type { ActionRecord } from '../../table/game/TableCore';
import type { ChineseTable } from './ChineseTable';

const HIDING_ACTIONS: readonly string[] = A.CP_HIDE_ACTIONS;

/**
 * Splits the action, performs it, and then ends the player's turn on screen if the action is one
 * of those that hide the buttons.
 */
export function parseAction(game: ChineseTable, action: string): void {
  // The action may have closed the table.
  if (!game.actionsManager || !game.net) return;
  const { details } = game.session;
  // The part before the first bar selects the branch, the second part is its argument. Without a
  // bar the argument is an empty string. The check against HIDING_ACTIONS below uses the whole
  // action, not this id.
  const [id, argument = ''] = action.split('|');
  if (id === A.AB_SEAT_ACTION) {
    // A hand that needs the warning returns early. The buttons and the turn then stay as they are
    // until answerLayOutQuestion receives an OK.
    if (argument !== A.SAB_LAY_OUT) game.ownSeat?.seatAction(argument);
    else if (isWarnedOfDeadHand(game.session)) return askToLayOut(game);
    else sendLayOut(game);
    funcRemoveSitOut(game);
  } else if (id === A.SCORING_INFO) toggleScoring(game);
  else if (id === A.ROYALTY_INFO)
    toggleDialog(game, Ui.DIALOG_ROYALTY_INFO, () => Ui.royaltyInfo(details.royalty));
  // Sitting in during the player's own turn doesn't end the turn.
  if (HIDING_ACTIONS.includes(action) && !game.ownSeat?.placeCardsActive) endActions(game);
}

/**
 * Ends only what the table shows and counts: timer, ticking and buttons. The placeCardsActive flag
 * of the seat is cleared elsewhere, in sendLayOut or funcActionsComplete.
 */
function endActions(game: ChineseTable): void {
  game.session.actionTimer.stop();
  game.destroyMetronome();
  game.buttons.setButtons();
  game.activeActions = false;
}

function askToLayOut({ interaction }: ChineseTable): void {
  interaction.showDialog(
    Ui.question(Ui.QUESTION_LAYOUT, '{locale|STR_QST_CONFIRM_LAYOUT}'),
    Ui.QUESTION_LAYOUT,
  );
}

function sendLayOut(game: ChineseTable): void {
  const seat = game.ownSeat;
  if (!seat?.placeCardsActive) return;
  // Both flags fall before the request is sent, so a second call stops at the check above and no
  // more single moves are reported. It also lets parseAction go on to endActions, which it skips
  // while placeCardsActive is set.
  seat.placeCardsActive = game.sendMoveCards = false;
  game.session.send(seat.getCardsLayOut());
}

export function answerLayOutQuestion(game: ChineseTable, { question, action }: ActionRecord): void {
  // The question may carry more parts after a bar, so only the first part is compared. Any answer
  // but OK leaves the turn running.
  if (String(question ?? '').split('|')[0] !== Ui.QUESTION_LAYOUT || action !== Ui.ACTION_OK) return;
  // The turn may have ended, and there may be other buttons.
  if (!game.ownSeat?.placeCardsActive) return;
  sendLayOut(game);
  endActions(game);
}

function toggleScoring(game: ChineseTable): void {
  // Characters other than letters, digits and underscores are removed to form the text key. For
  // example, "2-4" gives STR_24 and STR_INFO_24.
  const scoring = game.session.details.scoring?.replace(/\W/g, '');
  const title = `{locale|STR_INFO_SCORING_TITLE|{locale|STR_${scoring}}}`;
  const describe = () => Ui.warning(`{locale|STR_INFO_${scoring}}`, title, DialogState.INFORMATION);
  toggleDialog(game, Ui.DIALOG_MESSAGE, describe, Ui.MESSAGE_SCORING);
}

export function takeSeatReport(game: ChineseTable, { action, cards }: ActionRecord): void {
  const moved = action === SeatConstants.ACTION_MOVE_CARDS;
  if (moved) funcRemoveSitOut(game);
  // The conditions are checked from left to right. A move is sent only while the server wants
  // reports, and the seat waits for an answer only if send reports success.
  if (moved && cards && game.sendMoveCards && game.session.send(cards)) game.ownSeat?.awaitAnswer();
  // The lay-out button depends on the cards in the rows, so it is renewed after every move, even
  // if nothing was sent.
  if (moved || action === SeatConstants.ACTION_RENEW_LAYOUT_BUTTON) game.buttons.renewLayOutState();
}

export function answerNewRound(game: ChineseTable, result: ActionRecord): void {
  const { status, details, actionsStates, requests, gameState, orders } = game.session;
  const { action } = result;
  // A redirect leaves the dialog open and places no order, so the question still counts as
  // unanswered.
  if (action === 'redirect') return redirect(result);
  game.interaction.hideDialog(Ui.DIALOG_NEW_ROUND);
  // The table may be redrawn before the server receives the answer.
  orders.place('newRound', gameState?.mutualActions?.startTime);
  // The order placed above makes changeMutualActions skip the question for the same start time.
  // Closing the dialog counts as sitting out. Only 'play' changes the automatic start, which is
  // stored as 0 or 1.
  if (action === 'play') {
    status.autoNewRound = !!result.saveAutoNewRound;
    actionsStates.setGameSetting(ActionsConstants.GS_DONT_SHOW_DIALOG_NEW_ROUND, Number(status.autoNewRound));
    requests.actionPostCap(details.cap);
  } else if (action === 'sitOut' || action === Ui.ACTION_CLOSE) requests.actionSitOut(false);
}
