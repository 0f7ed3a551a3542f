// All steps of a hand, from the first card until the table is cleared.
import { request } from '../../../net/connection/request';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { InteractionIds } from '../../../net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import type { Change } from '../../../sessions/table/state/records';
import { DistributorActions as Play } from '../../contracts/DistributorActions';
import { foldRequest } from '../../contracts/foldRequest';
import type { Release } from '../Pacing';
import { clearSeat } from '../subjects/closing';
import { drawTourneyRegisterState } from '../subjects/dependents';
import { offerSitIn } from '../subjects/sitIn';
import { refreshWaitingTableInfo, showPausedMessage } from '../subjects/tournament';
import { flashing } from './playerActions';
import type { PokerTable } from './PokerTable';
import {
  refreshRakeButtonState,
  refreshTotalPot,
  showBoardsCount,
  showHandStrength,
  showRunTimes,
  yieldToCombination,
} from './readouts';
import { handName, openHandText } from './texts';
import { funcActionsComplete, isOut, NO_STRADDLE } from './turns';

/**
 * Passed to waitFrames in changeEndHand, which releases the next change only after this many
 * frames, unless a boost animation is in charge of the table.
 */
const FRAMES_BETWEEN_HANDS = 3;
/**
 * A seat in any other state counts as away when changeDealingCards decides whether a whole
 * tournament table is absent.
 */
const PLAYING: readonly string[] = [SeatState.ACTIVE, SeatState.LIMIT];
/**
 * Reports after which the amounts on the rake button and in the total pot have to be redrawn.
 */
const COLLECTED: readonly string[] = [Play.RAKE_DISTRIBUTE, Play.POTS_DISTRIBUTE, Play.FEE_DISTRIBUTE];
const FOLDED: readonly string[] = [Play.PLAYER_CARDS_FOLD, Play.PLAYER_CARDS_FOLD_BACK];

// ---------------------------------------------------------------- ends of animations

export function chipsMoved(game: PokerTable, report: string): void {
  // The labels are redrawn before the queue is released, so the next change doesn't start with old
  // amounts on the table.
  if (COLLECTED.includes(report)) {
    refreshRakeButtonState(game);
    refreshTotalPot(game);
  }
  // This ends the lock that changeJackpotPayout set. Other reports leave the lock as it is.
  if (report === Play.JACKPOT_POTS_DISTRIBUTE && game.jackpotIndicator) game.jackpotIndicator.lock = false;
  game.releaseQueue();
}

/** Releases the change after a card animation. Folds don't hold the queue. */
export function cardsMoved(game: PokerTable, report: string): void {
  const { details, status } = game.session;
  // The player's own straddle hint lasts until the hole cards have been dealt. Hints of other
  // seats stay until changeWinners removes them.
  if (report === Play.PLAYER_CARDS_DISTRIBUTE && details.straddle && status.meInGame) {
    game.ownSeat?.setStraddleHint(NO_STRADDLE);
  }
  if (!FOLDED.includes(report)) game.releaseQueue();
}

// ---------------------------------------------------------------- dealing

export function changeNewHand(game: PokerTable, hand: Change<'getNewHand'>, release: Release): void {
  // The release is called here only when no boost animation is opened. In the other case this
  // function returns without calling it.
  const { details } = game.session;
  const { dealerChipControl: button, boostAnimation } = game;
  game.interaction.hideDialog(InteractionIds.DIALOG_DEAL_MAKING);
  game.interaction.hideMessage(InteractionIds.MESSAGE_REBUY);
  // A negative dealer means that there is no position to show, so the button stays where it is.
  if (hand.dealer >= 0) {
    // On a boost table the button first goes home without animation and then moves to the new
    // dealer with animation. With dealer 3 the visible movement is from home to seat 3, not from
    // the last dealer.
    if (details.boostPoker) {
      button.animation = false;
      button.homePosition();
    }
    button.animation = true;
    button.newPosition(hand.dealer);
  }
  game.setComplexInfoData('currHand', hand.number);
  refreshWaitingTableInfo(game, false);
  if (details.isTournament) game.updateWalletMode();
  // The tournament may have left its fast-fold phase, while the animation still exists.
  if (details.boostPoker && boostAnimation && !boostAnimation.waitForClose) boostAnimation.open();
  else release();
}

/**
 * Ends the running turn and then starts the deal. There is no release parameter: the queue goes on
 * when cardsMoved gets the report of this animation.
 */
export function changeDealingCards(game: PokerTable, deal: Change<'getDealingCards'>): void {
  const { details, status } = game.session;
  funcActionsComplete(game);
  // True only in a tournament where no seat is ACTIVE or LIMIT. If three players are all OUT it is
  // true, and one ACTIVE player makes it false. In a cash game it is false even if everybody is
  // away.
  const allAway = details.isTournament && !game.seats.active.some(seat => PLAYING.includes(seat.state));
  // `mySeat` comes after the spread, so the value from the session wins over a field of the same
  // name in the change.
  game.cardsDistributor.distribute(Play.PLAYER_CARDS_DISTRIBUTE, { ...deal, mySeat: status.mySeat }, allAway);
}

export function changeDealingBoard(game: PokerTable, street: Change<'getDealingBoard'>): void {
  // With several boards, a street without a board number goes to board 0. The spread comes last,
  // so a street for board 1 keeps its 1. With a single board the change is passed on untouched.
  const deal = game.session.status.boards > 1 ? { board: 0, ...street } : street;
  game.cardsDistributor.distribute(Play.DEALER_CARDS_DISTRIBUTE, deal);
}

export function changeCombinationChange(game: PokerTable, change: Change<'getCombinationChange'>): void {
  const { showWinners, boards } = game.session.status;
  const { combination } = change;
  const seat = game.seatAt(change.seat);
  const mine = seat === game.ownSeat;
  // Once the winners are shown the text describes the open hand. Before that it is just the name
  // of the hand's strength.
  const text = showWinners ? openHandText(combination) : handName(combination.strength);
  // A player who returns all-in has the hand name at the seat, even while others still play.
  if (showWinners || (mine && seat.showsCombination)) seat.setCombination(text, combination.board ?? 0);
  // One label can't describe several boards, so with two open boards the player's label gets an
  // empty text. That also replaces the stored `lastHandStrength`, because only a missing argument
  // falls back to it.
  if (mine) showHandStrength(game, showWinners && boards > 1 ? '' : text);
}

// ---------------------------------------------------------------- running it more than once

export function changeChooseMultiBoards(game: PokerTable, vote: Change<'getChooseMultiBoards'>): void {
  const { session } = game;
  // The defaults mean that no number has been chosen and nobody has asked. If both apply, the
  // label keeps its current text.
  const { chosenNumberOfBoards: chosen = 0, chooser = -1, votingSeats } = vote;
  const nick = game.seats.active[chooser]?.nick ?? '';
  if (chosen > 0) {
    // The request is accepted without asking when a vote is open and the player has already
    // selected this quick action.
    const agreed = votingSeats && session.quickAction.action === PokerActions.AB_RUN_MULTI_BOARDS;
    if (agreed) session.send(request(PokerActions.AB_ACCEPT_MULTI_BOARDS));
    // The number is part of the text key: with 2 chosen boards the key is
    // STR_PLAYER_REQUESTING_2_BOARDS.
    showRunTimes(game, `{locale|STR_PLAYER_REQUESTING_${chosen}_BOARDS|${nick}}`);
  } else if (chooser >= 0) {
    showRunTimes(game, `{locale|STR_PLAYER_REQUESTING_MULTI_BOARD|${nick}}`);
  }
}

export function changeMultiBoardsChosen(game: PokerTable): void {
  // The vote is over, so an empty text hides the label that changeChooseMultiBoards has filled.
  showRunTimes(game, '');
  funcActionsComplete(game);
  // Spectators and players who are out of the hand don't get buttons back.
  if (game.ownSeat && !game.session.status.meOut) game.buttons.setButtons();
}

export function changeBoardsNumberChanged(game: PokerTable, change: Change<'getBoardsNumberChanged'>): void {
  // The cards and pots must know the new number of boards before the chips are split between them.
  showBoardsCount(game);
  game.chipsDistributor.distribute(Play.SPLIT_BOARDS, change);
}

// ---------------------------------------------------------------- payout

export function changeBombingPots({ bombingPots }: PokerTable, change: unknown, release: Release): void {
  // Without the bomb pot control there is no animation to wait for, so the change is released at
  // once.
  if (bombingPots) bombingPots.distribute('bomb_pots', change);
  else release();
}

export function changeBadBeatJackpot(game: PokerTable, jackpot: Change<'getBadBeatJackpot'>): void {
  game.jackpotIndicator?.setJackpotValue(jackpot.wallet, jackpot.amount, jackpot.name);
}

/** Returns the index of the winner's label. With a single board, the second label is for the low hand. */
export const winnerLabel = (game: PokerTable, winner: Change<'getWinners'>['winners'][number]): number =>
  game.session.status.boards <= 1 && winner.lowCombination ? 1 : (winner.board ?? 0);

export function changeWinners(game: PokerTable, change: Change<'getWinners'>): void {
  const { details } = game.session;
  for (const winner of change.winners) {
    const seat = game.seatAt(winner.seat);
    if (details.gameType === GameTypes.TEEN_PATTI) seat.setCombination(handName(winner.combination));
    // On a single board a winner with a low hand gets label 1 and other winners usually 0. With
    // two boards the winner's own board number selects the label.
    flashing(seat, () => seat.setWinner(true, winnerLabel(game, winner)));
  }
  yieldToCombination(game);
  // The hints are removed from all seats, not just the active ones, so a player who has left
  // doesn't leave a hint behind.
  if (details.straddle || details.gameType === GameTypes.SEKA21) {
    for (const seat of game.seats.all) seat.setStraddleHint(NO_STRADDLE);
  }
  game.chipsDistributor.distribute(Play.WINS_DISTRIBUTE, change);
}

/** Adds the won chips in front of each player to the stack. */
function funcAddBalance(game: PokerTable): void {
  // This reads the win stacks, so it has to run before they are cleared. changeEndHand empties the
  // player's own stack a few steps later.
  for (const seat of game.seats.active) {
    seat.win.structured = false;
    seat.addBalance(seat.win.value);
  }
}

export function changeJackpotPayout(game: PokerTable, payout: Change<'getJackpotPayout'>): void {
  funcAddBalance(game);
  game.stateCleaner();
  // The indicator stays locked while the jackpot chips are moving. chipsMoved unlocks it when it
  // gets the report of the distribution started below.
  if (game.jackpotIndicator) game.jackpotIndicator.lock = true;
  for (const { seat: id, cards } of payout.jackpotWinner) {
    const seat = game.seatAt(id);
    seat.setWinner(true);
    // A winner whose cards are not part of the change is only marked as winner.
    if (!cards) continue;
    seat.updateCards('badBeatJackpot');
    seat.openCards(cards);
  }
  game.chipsDistributor.distribute(Play.JACKPOT_POTS_DISTRIBUTE, payout);
}

// ---------------------------------------------------------------- end of the hand

export function changeEndHand(game: PokerTable, _change: unknown, release: Release): void {
  const { details, status } = game.session;
  const { interaction, ownSeat, boostAnimation } = game;
  const { boostPoker, isTournament } = details;
  game.cardsDistributor.clear();
  // With 120 in the win stack and 20 still in the bet, this step and the next one add 140 to the
  // balance. On a boost table only the 120 are added.
  funcAddBalance(game);
  // If the hand was cancelled, return the bets.
  if (!boostPoker) for (const seat of game.seats.active) seat.addBalance(seat.chips.value);
  // The values are copied because moveOn needs them after the table has been cleaned. Without
  // boost poker, or without an own seat, the list is empty.
  const ownCards = (boostPoker && ownSeat?.cards.cards.map(card => card.value)) || [];
  if (ownCards.length) for (const stack of [ownSeat?.chips, ownSeat?.win]) stack?.clear();
  if (isTournament) {
    interaction.hideMessage(InteractionIds.MESSAGE_REBUY);
    if (details.tiStatus.paused) showPausedMessage(game);
  }
  if (ownSeat) game.buttons.setHandStrength();
  game.setComplexInfoData('lastHand', status.lastHand);
  // No hand is running until changeNewHand sets the next number.
  game.setComplexInfoData('currHand', 0);
  funcActionsComplete(game);
  if (boostPoker) {
    interaction.hideDialog(InteractionIds.DIALOG_PLAYER_NOTE);
    boostAnimation?.close();
    game.dealerChipControl.animation = true;
    game.dealerChipControl.homePosition();
  }

  // By now everything that is needed later has been saved: wins and bets are in the balances, and
  // the player's cards are in `ownCards`.
  game.stateCleaner();
  drawTourneyRegisterState(game);
  showBoardsCount(game);
  refreshWaitingTableInfo(game);
  // Spectators get the waiting list buttons. A seated player is offered to sit in, but only while
  // out.
  if (!ownSeat) game.refreshWaitingListButtons();
  else if (isOut(ownSeat)) offerSitIn(game);
  if (isTournament) game.updateWalletMode();
  // This has to come after stateCleaner, because moveOn puts the player's cards back on the seat
  // for the fold animation.
  if (boostPoker) moveOn(game, ownCards);
  if (details.cap > 0 && !isTournament) returnCaps(game);
  // A boost table with an animation isn't released here. All other tables go on after the short
  // wait.
  if (!boostPoker || !boostAnimation) game.pacing.waitFrames(FRAMES_BETWEEN_HANDS, release);
}

/** Prepares a fast-fold table for the next hand: removes the opponents and folds the player's cards. */
function moveOn(game: PokerTable, ownCards: readonly string[]): void {
  const { ownSeat, boostAnimation } = game;
  // changeNewHand opens the animation only while this flag is false.
  if (boostAnimation) boostAnimation.waitForClose = false;
  for (const seat of game.seats.active) {
    // The player's seat is kept and only greyed out by its disabled state, while the other seats
    // are emptied.
    if (seat.mainSeat) seat.disabled = true;
    else clearSeat(seat, false, false);
  }
  // Spectators and players without cards at the end of the hand have nothing to fold.
  if (!ownSeat || !ownCards.length) return;
  // The cards are put back so that the distributor has something to fold. cardsMoved doesn't
  // release the queue for a fold, so this animation runs beside it.
  for (const value of ownCards) ownSeat.cards.push(value);
  game.cardsDistributor.distribute(
    Play.PLAYER_CARDS_FOLD,
    foldRequest(ownSeat.seatIndex, { noEvent: 'true' }),
  );
}

/**
 * On a table with a cap, bets come out of the cap, so the unused part goes back to the stack. A
 * balance of 500 with 80 left in the cap becomes 580. The cap is then 0 and can't be added twice.
 */
function returnCaps(game: PokerTable): void {
  for (const seat of game.seats.active) {
    seat.addBalance(seat.cap);
    seat.setCap(0);
  }
}
