// Shows the whole table from one state.
import { CardConstants } from '../../../controls/cards/CardConstants';
import { TimeTracer } from '../../../core/log/TimeTracer';
import { BigMath } from '../../../core/math/BigMath';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { InteractionIds as Ids } from '../../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import type { Card, GameState, Seat, Seats } from '../../../sessions/table/state/records';
import { DistributorActions } from '../../contracts/DistributorActions';
import { SeatConstants } from '../../contracts/SeatConstants';
import type { PokerSeatMobile } from '../../seats/PokerSeatMobile';
import type { Release } from '../Pacing';
import { clearSeat } from '../subjects/closing';
import { drawTourneyRegisterState } from '../subjects/dependents';
import { parseByIn, showAnnonymMessage } from '../subjects/joining';
import { offerSitIn } from '../subjects/sitIn';
import { leavesOut } from '../subjects/players';
import { putQuestions } from '../subjects/questions';
import { beginRestore, endRestore, restoreEvents, seatStateOf } from '../subjects/restore';
import { changeBadBeatJackpot, changeChooseMultiBoards, changeMultiBoardsChosen, winnerLabel } from './hands';
import type { PokerTable } from './PokerTable';
import { refreshRakeButtonState, refreshTotalPot, showBoardsCount, showHandStrength } from './readouts';
import { offersSeats } from './seating';
import { handName, openHandText } from './texts';
import { funcActionsComplete, isOut } from './turns';

const TRACE = 'st';
/**
 * A seat whose last action is one of these is shown as disabled after a restore.
 */
const OUT_OF_HAND: readonly unknown[] = [PokerActions.AB_FOLD, PokerActions.AB_SIT_OUT];

/**
 * One card that isn't a back is enough, whether its value is in upper or lower case. Missing or
 * empty lists give false.
 */
export const checkCardsForOpened = (cards: readonly Card[] | null | undefined): boolean =>
  !!cards?.some(({ value }) => value.toLowerCase() !== CardConstants.BACK);

/**
 * Rebuilds the table between beginRestore and endRestore. The board and the seats come before the
 * winners, because stateWinners marks cards that must already be there. Turns and questions come
 * last, so that the cleanup in the middle can't end them.
 */
export function parseGameState(game: PokerTable, state: GameState, release: Release): void {
  const { details, status } = game.session;
  const { boostAnimation } = game;
  beginRestore(game, Ids.MESSAGE_ENABLE_PERMISSION_ANONIM_BOOST);
  if (game.needShowAnonymousMessage) showAnnonymMessage(game);
  TimeTracer.cut(TRACE, 'state cleaner');

  stateBoard(game, state.board);
  statePots(game, state.pots);
  game.stateSeat(state.seats);
  stateWinners(game, state.winners);
  restoreEvents(game, state);
  if (details.isHistory && state.knockoutPayouts) {
    game.bountyDistributor?.distribute(DistributorActions.KNOCKOUT_HISTORY, state.knockoutPayouts);
  }

  refreshRakeButtonState(game);
  // This ends whatever turn was running before. It must stay ahead of stateActive, which shows the
  // turn of the new state.
  funcActionsComplete(game);
  refreshTotalPot(game);
  // The total has to be drawn first. It counts the bets, and stateWinnings moves them to the win
  // stacks, where they would be missing from the sum.
  if (details.isHistory && state.winners) stateWinnings(game, state.winners);
  stateOwnButtons(game);
  if (boostAnimation) boostAnimation.waitForClose = false;
  game.refreshWaitingListButtons();
  drawTourneyRegisterState(game);
  game.stateActive(state.active, state.actions);
  statePending(game, state);

  TimeTracer.cut(TRACE, 'apply game state');
  // If the player waits for a boost game, the animation is opened and the release isn't called
  // here. The wallet mode is updated in both cases.
  endRestore(game, () => {
    if (details.boostPoker && status.waitingForBoostGame && boostAnimation) boostAnimation.open();
    else release();
    game.updateWalletMode();
  });
}

function stateOwnButtons(game: PokerTable): void {
  const seat = game.ownSeat;
  if (!seat) return;
  // Draws the hand name that restoreCombinations stored while the seats were being restored.
  showHandStrength(game);
  if (isOut(seat)) offerSitIn(game);
  else if (game.session.details.boostPoker && seat.lastAction?.name === PokerActions.AB_FOLD) {
    game.buttons.setBoostButtons(false);
  }
}

/** Shows everything that the table waits for, except for a single turn. */
function statePending(game: PokerTable, state: GameState): void {
  putQuestions(game, state, true);
  if (state.badBeatJackpot) changeBadBeatJackpot(game, state.badBeatJackpot);
  if (state.chooseMultiBoards) changeChooseMultiBoards(game, state.chooseMultiBoards);
  // This runs after the vote has been restored, so if the state has both, the finished choice
  // hides the label of the vote.
  if (state.multiBoardsChosen) changeMultiBoardsChosen(game);
  if (state.synchronousActions) game.changeSynchronousActions(state.synchronousActions);
}

/** Shows the boards. Each board contains the cards dealt before the split. They are only shown once. */
function stateBoard(game: PokerTable, boards: GameState['board']): void {
  showBoardsCount(game);
  if (!boards) return;
  // The first board with a positive number decides for all boards. If there is none, no cards
  // count as shared.
  const split = boards.find(({ cardsBeforeSplit = 0 }) => cardsBeforeSplit > 0)?.cardsBeforeSplit ?? 0;
  // With two boards and 3 cards before the split, places 0 to 2 come from board 0 only, and later
  // places go to each board. On a single board the limit is Infinity, so every card of board 0
  // goes to the common row.
  const shared = game.session.status.boards > 1 ? split : Infinity;
  // toSorted returns a new array, so the boards in the state keep their order.
  for (const { number, card: cards } of boards.toSorted((one, other) => one.number - other.number)) {
    cards.forEach(({ value }, place) => {
      if (place >= shared) game.dealerCards.pushToBoard(value, number);
      else if (number === 0) game.dealerCards.pushToBoard(value);
    });
  }
}

/** Shows the pots. The pots of all boards are combined. */
function statePots(game: PokerTable, pots: GameState['pots']): void {
  if (!pots) return;
  game.dealerChipsStack.push(pots.rake ?? 0);
  // A table without a separate jackpot stack puts the fee on the dealer's stack.
  (game.jackpotChipsStack ?? game.dealerChipsStack).push(pots.jackpotFee ?? 0);
  for (const pot of pots.pot) if (pot) game.pots.single.main.pushToPot(pot.amount, pot.id);
}

export function stateSeat(game: PokerTable, seats: Seats): void {
  const { session, dealerChipControl: button } = game;
  const { details, status } = session;
  const waiting = !!details.boostPoker && status.waitingForBoostGame;
  // While the player waits for a boost game the dealer button isn't touched. Otherwise a missing
  // dealer sends it home.
  if (!waiting) {
    if (seats.dealer === undefined) button.homePosition();
    else button.refresh(seats.dealer);
  }
  // This must be done before the loop below, because restoreCombinations checks `mainSeat` to find
  // the player's own hand.
  for (const seat of game.seats.active) seat.mainSeat = seat === game.ownSeat;
  // Seat 0 is a valid place, so the check is for 0 or more. A missing place counts as -1.
  if (seats.sitMe || (seats.placeMe ?? -1) >= 0) session.completeJoinState();
  // The field is removed from the received state itself, so using the same object again doesn't
  // complete the join through it.
  delete seats.placeMe;
  game.funcMeToFavoriteSeat();

  seats.seat.forEach((record, id) => {
    const seat = game.seatAt(id);
    const mine = id === status.mySeat;
    // A restored seat appears in its final state, without animations. It is cleared before the
    // record is applied, so nothing of the previous occupant remains.
    seat.animation = false;
    clearSeat(seat, mine, !!record.available && offersSeats(game));
    if (status.showWinners || checkCardsForOpened(record.cards)) seat.cardSize = CardConstants.SIZE_NORMAL;
    restoreOccupant(seat, record, leavesOut(game) && !record.activeInHand);
    restoreCombinations(game, seat, record);
    if (mine) restoreReservation(game, seat, record);
    // While waiting for a boost game only the player's own seat is visible, unless the winners are
    // being shown.
    seat.visible = mine || !waiting || status.showWinners;
  });
}

function restoreOccupant(seat: PokerSeatMobile, record: Seat, leftOut: boolean): void {
  const { playerInfo, status, lastAction } = record;
  seat.restoreState(record);
  seat.state = seatStateOf(record);
  // The all-in comes first as a fallback. If the record has a last action, the next step replaces
  // it.
  if (playerInfo && status === SeatConstants.STATUS_ALL_IN)
    seat.lastAction = { name: PokerActions.AB_ALL_IN };
  if (lastAction) seat.lastAction = lastAction;
  // A seat without a last action is disabled only if it was left out of the hand.
  seat.disabled = leftOut || OUT_OF_HAND.includes(lastAction?.name);
}

function restoreCombinations(game: PokerTable, seat: PokerSeatMobile, record: Seat): void {
  const open = game.session.status.showWinners || record.status === SeatConstants.STATUS_ALL_IN;
  for (const combination of record.combination ?? []) {
    // Open hands are named at the seat. Otherwise only the player's own hand is named, and the
    // text waits in `lastHandStrength` until stateOwnButtons draws it.
    if (open) seat.setCombination(openHandText(combination), combination.board);
    else if (seat.mainSeat) game.lastHandStrength = handName(combination.strength);
  }
}

function restoreReservation(game: PokerTable, seat: PokerSeatMobile, { timer }: Seat): void {
  if (!timer) return;
  const { details, buyIn } = game.session;
  if (!details.isTournament) seat.reserved = true;
  // Later spreads win: the values for buying chips replace those of the timer, which replace the
  // session's buy-in.
  if (timer.buyChips) parseByIn(game, { ...buyIn, ...timer, ...timer.buyChips });
}

function stateWinners(game: PokerTable, winners: GameState['winners']): void {
  if (!winners || !AppSettings.boolean(PokerSettings.TABLE_HL_WIN_COMBO)) return;
  const { dealerCards } = game;
  // All cards on the board and at the active seats are dimmed first. The loop over the winners
  // then highlights only the cards of the winning hands.
  for (const row of [dealerCards, ...game.seats.active.map(seat => seat.cards)]) {
    for (const card of row.cards) card.state = CardConstants.STATE_DISABLE;
  }
  for (const winner of winners.winners) {
    const { seat: id, board = 0, card: best } = winner;
    const seat = game.seatAt(id);
    seat.animation = false;
    seat.setWinner(true, winnerLabel(game, winner));
    for (const { value } of best ?? []) {
      // The winner's own cards are searched first and then the board that was won. A card found in
      // neither place is skipped.
      const card = seat.cards.getCardByValue(value) ?? dealerCards.getCardFromBoard(value, board);
      if (card) card.state = CardConstants.STATE_WIN;
    }
  }
}

/**
 * Moves won chips from the bet to the win stack. In a replay they arrive as a bet, where open cards would
 * cover them.
 */
function stateWinnings(game: PokerTable, { winners, insurances }: NonNullable<GameState['winners']>): void {
  // Payments of the insurance are not part of the pot, so calculate it from the winners.
  if (insurances.length) refreshTotalPot(game, BigMath.sum(0, 0, ...winners.map(({ amount }) => amount)));
  // A seat can be in both lists. The second time its bet has already been cleared, so the win
  // stack doesn't receive the same chips twice.
  for (const { seat } of [...winners, ...insurances]) {
    const { chips, win } = game.seatAt(seat);
    win.push(chips.value);
    chips.clear();
  }
}
