// The dealer's actions: cards, boards, pots, winnings, and clearing the table.
import { BigMath } from '../../../../core/math/BigMath';
import { PokerProtocol as P } from '../../../../net/vocabulary/protocol/PokerProtocol';
import { SeatState } from '../../../../net/vocabulary/tables/SeatState';
import { ActionsConstants as C } from '../../state/ActionsConstants';
import { drop, put, required, type Change, type Seat } from '../../state/records';
import {
  addChips,
  copyOf,
  eachSeat,
  mirror,
  removeBet,
  seatAt,
  takeIntoBet,
  type Handlers,
  type Keeper,
} from '../keeping';
import { vacate } from '../seats';
import { clearActive } from './playerActions';
import { setFoldNextRound } from './seatOptions';

type Street = Change<'getDealingBoard'>;

/**
 * With a truthy round, the new cards go behind those the seat already holds, and the seat must
 * hold some by then. Without one, they replace the old hand. A seat with two cards that is dealt
 * one more in round 1 ends up with three.
 */
function changeDealingCards(keeper: Keeper, { seats, round }: Change<'getDealingCards'>): void {
  const { status } = keeper.main;
  status.isSeka = false;
  for (const { id, cards } of seats.seat) {
    const seat = seatAt(keeper, id);
    seat.cards = [...(round ? required(seat.cards, `cards at seat ${id}`) : []), ...(cards ?? [])];
    mirror(keeper, seat);
  }
  status.dealingState = C.PRE_FLOP;
}

function changeDealingFlop({ main, state }: Keeper, { cards, board: number = 0 }: Street): void {
  // The board's number is also its index in the list. A missing number means board 0. The cards
  // replace whatever that board held, while the later streets add to it.
  (state.board ??= [])[number] = { card: cards ?? [], number };
  main.status.dealingState = C.FLOP;
}

/**
 * Builds the handlers for the turn and the river, which differ only in the dealing state that they
 * set. The flop or a split must have created the board before, because the cards are pushed into
 * the existing lists.
 */
const dealStreet =
  (street: string) =>
  ({ main, state }: Keeper, { cards, board = 0 }: Street) => {
    // A negative board counts as board 0, and so does a stored board without a number. A message
    // with board -1 therefore adds its cards to the first board.
    required(state.board, 'board').forEach(({ card, number }) => {
      if ((number || 0) === Math.max(0, board)) card.push(...(cards ?? []));
    });
    main.status.dealingState = street;
  };

/** Splits the board. Each new board starts with a copy of the cards that were already dealt. */
function changeBoardsNumberChanged({ main, state }: Keeper, change: Change<'getBoardsNumberChanged'>): void {
  const boards = (state.board ??= []);
  // Read this before the loop, which overwrites board 0.
  const shared = boards[0]?.card ?? [];
  main.status.boards = state.numberOfBoards = change.number;
  for (let number = 0; number < change.number; number++) {
    // Each board needs its own list, because dealStreet pushes into it; with a shared list, the
    // turn of one board would appear on all. A split into two after a flop of three cards gives
    // boards 0 and 1, both with cardsBeforeSplit 3.
    boards[number] = { card: copyOf(shared), number, cardsBeforeSplit: shared.length };
  }
}

/**
 * Takes over the new cards of a draw. A card whose id is still in the hand only gets the new
 * value, and one that was removed before is added again. A seat without cards is left alone.
 */
export function changeChangedCards(keeper: Keeper, change: Change<'getChangedCards'>): void {
  const seat = seatAt(keeper, change.seat);
  if (!seat.cards) return;
  for (const card of change.cards ?? []) {
    const held = seat.cards.find(({ id }) => id === card.id);
    if (held) held.value = card.value;
    else seat.cards.push(card);
  }
  // Put each new card where the replaced one was.
  seat.cards.sort((one, other) => one.id - other.id);
  mirror(keeper, seat);
}

export function changeDiscardAllCards(keeper: Keeper): void {
  Object.assign(keeper.main.status, { myHandStrength: '', showWinners: false });
  eachSeat(keeper, seat => {
    // A seat that had cards keeps an empty list, and a seat without the field stays without it.
    if (seat.cards) seat.cards = [];
    drop(seat, 'combination');
  });
}

export function changeShowCards(keeper: Keeper, { combination, cards }: Change<'getShowCards'>): void {
  const { status } = keeper.main;
  // The message names no seat; it is about the player's own.
  const seat = seatAt(keeper, status.mySeat);
  status.myHandStrength = combination;
  (seat.combination ??= []).push({ strength: combination });
  seat.cards = cards;
}

/**
 * Builds the handlers for the high and the low hand. A message without a strength drops the seat's
 * whole list, for every board.
 */
const changeStrength =
  (list: 'combination' | 'lowCombination', own: 'myHandStrength' | 'myHandLowStrength') =>
  (keeper: Keeper, { seat: id, combination }: Change<'getCombinationChange'>) => {
    const seat = seatAt(keeper, id);
    if (!combination.strength) return drop(seat, list);
    if (id === keeper.main.status.mySeat) keeper.main.status[own] = combination.strength;
    const held = (seat[list] ??= []);
    // The list has one entry per board, and a missing board means 0. With entries for boards 0 and
    // 1, a message for board 1 replaces the second entry; one for board 2 finds nothing (-1) and
    // is appended at index 2.
    const index = held.findIndex(({ board = 0 }) => board === (combination.board ?? 0));
    held[index < 0 ? held.length : index] = combination;
    if (index < 0 || list === 'lowCombination') mirror(keeper, seat);
  };

/**
 * Moves bets into the pots: the amount that a pot gains is the amount that removeBet gets for the
 * seat. A pot's id is its index, which takeFee relies on. A pot of 40 with a change of 10 becomes
 * 50.
 */
function changePotsChange(keeper: Keeper, { pots }: Change<'getPotsChange'>): void {
  const { pot: held } = (keeper.state.pots ??= { pot: [] });
  for (const { pot: id, change, seat: seatId } of pots) {
    const seat = seatAt(keeper, seatId);
    held[id] = { id, amount: BigMath.sum(held[id]?.amount, change) };
    removeBet(keeper, seat, change);
    delete seat.deadBet;
    mirror(keeper, seat);
  }
}

/**
 * Moves a fee out of the pots into a running total, kept both in the pots and in the status. A
 * rake of 5 from a pot of 100 leaves 95 and raises the total by 5. The pots must still exist, so
 * this has to come before the winners are paid.
 */
function takeFee(
  { main, state }: Keeper,
  fee: 'rake' | 'jackpotFee',
  taken: Change<'getRakeChange'>['rake'],
): void {
  const pots = required(state.pots, 'pots');
  for (const { pot: id, change } of taken) {
    const pot = required(pots.pot[id], `pot ${id}`);
    pot.amount = BigMath.sum(pot.amount, -change);
    main.status[fee] = pots[fee] = BigMath.sum(pots[fee], change);
  }
}

/**
 * Pays the winners. Insured players get the insurance instead. In a replay, the winnings stay in front of the seats.
 */
function changeWinners(keeper: Keeper, change: Change<'getWinners'>): void {
  const { main, state } = keeper;
  const { insurances, winners } = change;
  // A seat must not be paid twice. With an insurance for seat 3 and wins for seats 3 and 5, seat 3
  // gets only the insurance and seat 5 its win.
  const uninsured = winners.filter(({ seat }) => !insurances.some(paid => paid.seat === seat));
  main.status.showWinners = true;
  for (const { seat: id, amount } of [...insurances, ...uninsured]) {
    const seat = seatAt(keeper, id);
    addChips(keeper, seat, main.details.isHistory ? { bet: amount } : { stack: amount });
    mirror(keeper, seat);
  }
  if (main.details.isHistory) state.winners = copyOf(change);
  // The chips are at the seats now, so the pots must not count them again.
  delete state.pots;
  if (main.status.meInGame) setFoldNextRound(keeper, -1);
}

function changeJackpotPayout(keeper: Keeper, { jackpotWinner }: Change<'getJackpotPayout'>): void {
  for (const { seat: id, paidAmount } of jackpotWinner) {
    const seat = seatAt(keeper, id);
    // Only a replay moves chips here. At a live table, the seats are just mirrored.
    if (keeper.main.details.isHistory) takeIntoBet(keeper, seat, paidAmount);
    mirror(keeper, seat);
  }
  delete keeper.state.pots;
}

/** Removes cards and marks from the table. At a cash table, a seat that sits out keeps its last action as a label. */
function clearTable(keeper: Keeper, clearSeat?: (seat: Seat) => void): void {
  eachSeat(keeper, seat => {
    drop(seat, 'cards', 'combination', 'lowCombination', 'reservedChips', 'activeInHand', 'deadBet');
    // Being all-in ends with the hand. Any other status, such as sitting out, lasts.
    if (seat.status === 'all-in') delete seat.status;
    if (seat.status !== SeatState.OUT || keeper.main.details.isTournament) delete seat.lastAction;
    clearSeat?.(seat);
  });
  drop(keeper.state, 'board', 'winners', 'waitingForRebuy', 'numberOfBoards');
  clearActive(keeper);
}

/**
 * Ends a round without touching pots or bets, which clearHand does deal with.
 */
export function changeEndRound(keeper: Keeper): void {
  keeper.main.status.meInGame = false;
  keeper.main.status.seatsInGame = [];
  clearTable(keeper);
  if (keeper.history) keeper.history.myCards = [];
}

/** Clears the hand. At a fast-fold table, the next hand has other players. */
export function clearHand(keeper: Keeper): void {
  const { main, state } = keeper;
  const { boostPoker } = main.details;
  // This runs for each seat after the common fields are gone. An empty seat may have no chips
  // record, so chips can be undefined. In the last case, a leftover bet of 20 is passed on as -20,
  // which returns it to the stack.
  clearTable(keeper, seat => {
    const chips = seat.playerInfo?.chips;
    drop(seat, 'cardsSeen', 'timer', 'burnedCards');
    drop(chips, 'cap');
    if (boostPoker && seat.id !== state.seats.me) vacate(seat);
    else if (boostPoker) drop(chips, 'bet');
    // A negative bet means that an action was missed. Take its chips from the stack, too, so that the error doesn't
    // grow.
    else if (chips?.bet) takeIntoBet(keeper, seat, -chips.bet);
  });
  drop(state, 'pots', 'chooseMultiBoards', 'multiBoardsChosen');
  if (boostPoker) delete state.seats.dealer;
  main.status.myHandStrength = main.status.myHandLowStrength = '';
  main.gameBets.selectedCards = undefined;
}

export function changeNewRound({ state }: Keeper, { round }: Change<'getNewRound'>): void {
  // The round arrives as text. "0" isn't empty, so it gives 0; only a missing or empty text gives
  // undefined.
  put(state, 'round', round ? parseInt(round, 10) : undefined);
}

export const DEALER_CHANGES: Handlers = {
  [P.XML_DEALING_CARDS]: changeDealingCards,
  [P.XML_DEALING_FLOP]: changeDealingFlop,
  [P.XML_DEALING_TURN]: dealStreet(C.TURN),
  [P.XML_DEALING_RIVER]: dealStreet(C.RIVER),
  [P.XML_BOARDS_NUMBER_CHANGED]: changeBoardsNumberChanged,
  [P.XML_COMBINATION_CHANGE]: changeStrength('combination', 'myHandStrength'),
  [P.XML_LOW_COMBINATION_CHANGE]: changeStrength('lowCombination', 'myHandLowStrength'),
  [P.XML_POTS_CHANGE]: changePotsChange,
  [P.XML_RAKE_CHANGE]: (keeper, { rake }: Change<'getRakeChange'>) => takeFee(keeper, 'rake', rake),
  [P.XML_JACKPOT_FEE_CHANGE]: (keeper, { jackpotFee }: Change<'getJackpotFeeChange'>) =>
    takeFee(keeper, 'jackpotFee', jackpotFee),
  [P.XML_WINNERS]: changeWinners,
  [P.XML_JACKPOT_PAYOUT]: changeJackpotPayout,
  [P.AD_BAD_BEAT_JACKPOT]: ({ state }, jackpot: Change<'getBadBeatJackpot'>) =>
    (state.badBeatJackpot = copyOf(jackpot)),
  [P.XML_CHOOSE_MULTI_BOARDS]: ({ state }, vote: Change<'getChooseMultiBoards'>) =>
    (state.chooseMultiBoards = copyOf(vote)),
  // The vote is over for everybody, so all turns end at once, even those of players who haven't
  // answered.
  [P.XML_MULTI_BOARDS_CHOSEN]: (keeper, { boards }: Change<'getMultiBoardsChosen'>) => {
    keeper.main.status.boards = boards;
    delete keeper.state.chooseMultiBoards;
    clearActive(keeper);
  },
};
