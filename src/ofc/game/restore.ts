// Shows the whole open-face table from one state.
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { InteractionIds as Ids } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import type { GameState, Seat } from '../../sessions/table/state/records';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { SeatConstants } from '../../table/contracts/SeatConstants';
import type { Release } from '../../table/game/Pacing';
import { clearSeat } from '../../table/game/subjects/closing';
import { drawTourneyRegisterState } from '../../table/game/subjects/dependents';
import { parseByIn } from '../../table/game/subjects/joining';
import { offerSitIn } from '../../table/game/subjects/sitIn';
import { leavesOut } from '../../table/game/subjects/players';
import { putQuestions } from '../../table/game/subjects/questions';
import { beginRestore, endRestore, restoreEvents, seatStateOf } from '../../table/game/subjects/restore';
import { choosesSeats } from '../../table/game/subjects/seating';
import type { Showdown } from '../results/SeatResults';
import type { ChineseTable } from './ChineseTable';
import { offerJoining } from './seating';
import { changeSynchronousActions, stateActive } from './turns';

export function addScores(game: ChineseTable, showdown: Showdown, instantly: boolean): void {
  // Both seats receive the same showdown record, and each takes its own result from it.
  for (const id of [showdown.firstSeat, showdown.secondSeat]) game.seatAt(id).addScore(showdown, instantly);
}

/**
 * The order matters. Seats are restored first because this resets them, including
 * placeCardsActive. Scores, events and turns build on the restored seats. The release goes to
 * endRestore at the very end.
 */
export function parseGameState(game: ChineseTable, state: GameState, release: Release): void {
  const { interaction, session } = game;
  beginRestore(game);
  // The question may be about cards that are already laid out.
  interaction.hideDialog(Ids.DIALOG_MESSAGE, Ids.QUESTION_LAYOUT);
  // Without mutual actions nobody is asked for a cap any more, so an open question for the new
  // round is out of date.
  if (!state.mutualActions) interaction.hideDialog(Ids.DIALOG_NEW_ROUND);

  stateSeat(game, state);
  for (const showdown of state.showdowns ?? []) addScores(game, showdown, true);
  Object.assign(game.roundInfo, state.roundInfo);
  restoreEvents(game, state);
  if (session.details.isHistory) stateResults(game, state);

  if (game.ownSeat?.state === SeatState.OUT) offerSitIn(game);
  offerJoining(game);
  // The last argument suppresses sounds and the automatic sit-in, which belong to live turns only.
  changeSynchronousActions(game, state.synchronousActions ?? [], true);
  // Runs even without an active turn, because it recomputes activeActions. If the synchronous
  // turns above set placeCardsActive on the player's own seat, it stays true.
  stateActive(game, state.active, state.actions);
  putQuestions(game, state, true);
  drawTourneyRegisterState(game);
  endRestore(game, release);
}

/**
 * Called for recorded hands only. The winners also need the showWinners setting, while knockout
 * payouts don't.
 */
function stateResults(game: ChineseTable, { knockoutPayouts, winners }: GameState): void {
  if (knockoutPayouts)
    game.bountyDistributor?.distribute(DistributorActions.KNOCKOUT_HISTORY, knockoutPayouts);
  if (winners && game.session.status.showWinners)
    game.chipsDistributor.distribute(DistributorActions.WINS_DISTRIBUTE, winners, true);
}

function stateSeat(game: ChineseTable, { seats, street = 0 }: GameState): void {
  // Only a missing dealer sends the button home. Seat 0 is a valid dealer, so a plain truth test
  // would be wrong here.
  if (seats.dealer === undefined) game.dealerChipControl.homePosition();
  else game.dealerChipControl.refresh(seats.dealer);
  for (const seat of game.seats.active) seat.mainSeat = seat === game.ownSeat;
  game.funcMeToFavoriteSeat();
  // The position in the list is the seat id. It is written after the spread, so it replaces an id
  // in the record.
  seats.seat.forEach((record, id) => restoreSeat(game, { ...record, id, street }));
}

function restoreSeat(game: ChineseTable, record: Seat): void {
  const { details, buyIn } = game.session;
  const { playerInfo, status, lastAction, timer } = record;
  const seat = game.seatAt(record.id);
  const mine = seat === game.ownSeat;
  // A free seat is offered only if the server marks it as available and players may choose seats
  // at this table.
  clearSeat(seat, mine, !!record.available && choosesSeats(game));
  seat.placeCardsActive = false;
  seat.restoreState(record);
  // Without player information the seat has nobody who could be absent, whatever its status says.
  seat.absent = !!playerInfo && status === SeatConstants.STATUS_ABSENT;
  // An absent player is shown as OUT. The flag records the reason, so that PlayerActionReconnected
  // can make the seat ACTIVE again.
  seat.state = seat.absent ? SeatState.OUT : seatStateOf(record);
  if (lastAction) seat.lastAction = lastAction;
  const leftOut = leavesOut(game) && !record.activeInHand;
  seat.disabled = leftOut || lastAction?.name === PokerActions.AB_SIT_OUT;
  if (timer && mine) seat.reserved = !details.isTournament;
  // Later spreads win: values in buyChips replace those of the timer, and these replace the
  // general buy-in data.
  if (timer?.buyChips) parseByIn(game, { ...buyIn, ...timer, ...timer.buyChips });
  seat.visible = true;
}
