// The players' actions, and how they end turns.
import { BigMath } from '../../../../core/math/BigMath';
import { SeatState } from '../../../../net/vocabulary/tables/SeatState';
import { ActionsConstants as C } from '../../state/ActionsConstants';
import { drop, put, required, type Change, type Seat } from '../../state/records';
import { addChips, mirror, seatAt, takeIntoBet, type Handlers, type Keeper } from '../keeping';
import {
  hideWaiting,
  mayWaitForBigBlind,
  offerWaiting,
  setFoldNextRound,
  setSitOutNextBlind,
} from './seatOptions';

type Action = Change<'getPlayerAction'>;
type CardsAction = Change<'getPlayerActionChangeCards'>;

const isMine = (keeper: Keeper, seat: Seat) => seat.id === keeper.getMySeat();

/**
 * The timer stops in any case, but the prepared action and the bet input are cleared only if it
 * was the player's turn. This is read from activeSeats, so call it before changing that list.
 */
function endOwnTurn({ main }: Keeper): void {
  main.actionTimer.stop();
  if (!main.status.activeSeats.includes(main.status.mySeat)) return;
  main.quickAction.clear();
  main.gameBets.clear();
}

export function clearActive(keeper: Keeper): void {
  const { status } = keeper.main;
  // This must come first: it looks for the player's seat in activeSeats, which is emptied below.
  endOwnTurn(keeper);
  status.activeSeat = -1;
  status.activeSeats = [];
  drop(keeper.state, 'active', 'actions', 'synchronousActions');
}

/** Ends the turn of a seat. Players who act at the same time keep their turns. */
function endTurn(keeper: Keeper, seat: Seat): void {
  const { main, state } = keeper;
  const { status } = main;
  // Handlers that finish with endTurn rely on this call and don't mirror the seat themselves, so
  // they must change the seat before.
  mirror(keeper, seat);
  // If seats 2, 5 and 7 act at the same time and 5 is done, 2 and 7 remain. When the last of them
  // is done, or when state.active is set, everything is cleared.
  const others = state.synchronousActions?.filter(turn => turn.seat !== seat.id) ?? [];
  if (!others.length || state.active) return clearActive(keeper);
  // Do this while the seat is still in activeSeats; after the filter below, the prepared action
  // and the bet input would survive.
  if (isMine(keeper, seat)) endOwnTurn(keeper);
  state.synchronousActions = others;
  status.activeSeats = status.activeSeats.filter(id => id !== seat.id);
  if (status.activeSeat === seat.id) status.activeSeat = -1;
}

/** Moves chips into the bet. They also count towards the cap of the hand. */
function stake(keeper: Keeper, seat: Seat, amount: number): void {
  // The cap shrinks by what is staked: 30 chips lower it by 30. A negative amount, as for an
  // uncalled bet, raises it again.
  if (keeper.main.details.tableWithCap) addChips(keeper, seat, { cap: -amount });
  takeIntoBet(keeper, seat, amount);
}

/**
 * Dead chips leave the stack together with the live ones: an amount of 10 with 5 dead makes 15.
 */
const amountOf = ({ action }: Action) => BigMath.sum(action.amount, action.dead);

/** Applies an action that only moves chips or marks the seat. */
export function changePlayerAction(keeper: Keeper, change: Action): void {
  const seat = seatAt(keeper, change.seat);
  seat.lastAction = change.action;
  stake(keeper, seat, amountOf(change));
  // The dead part is already in the bet. It is also noted separately until the bet moves into a
  // pot, where changePotsChange deletes the note.
  if (change.action.dead) seat.deadBet = BigMath.sum(seat.deadBet, change.action.dead);
  // Once the player has acted, the choice to wait for the big blind is withdrawn, along with the
  // permission for it.
  if (isMine(keeper, seat)) {
    hideWaiting(keeper);
    delete keeper.state.seats.mayWaitForBB;
  }
  delete seat.timedOut;
  endTurn(keeper, seat);
}

/**
 * Takes a seat out of the hand. The player's own cards stay, marked as folded, while those of
 * others are removed.
 */
export function changePlayerActionFold(keeper: Keeper, change: Action): void {
  const { status, details } = keeper.main;
  const seat = seatAt(keeper, change.seat);
  seat.lastAction = change.action;
  if (isMine(keeper, seat)) {
    // Cards that were burned earlier are already marked as folded. Filter them out before the next
    // line marks the rest, or nothing would be left. With five cards, two of them burned, three
    // stay.
    if (details.burnCards) seat.cards = required(seat.cards, 'cards to fold').filter(card => !card.folded);
    for (const card of seat.cards ?? []) card.folded = true;
    status.meInGame = false;
    setFoldNextRound(keeper, -1);
  } else delete seat.cards;
  status.seatsInGame = status.seatsInGame.filter(id => id !== seat.id);
  drop(seat.playerInfo?.chips, 'cap');
  drop(seat, 'combination', 'lowCombination', 'activeInHand', 'timedOut');
  endTurn(keeper, seat);
}

/** Stores the name of a hand. If there are several boards, separate messages name the hand for each board. */
function nameHand(
  { main }: Keeper,
  seat: Seat,
  { combination, lowCombination }: { combination?: string; lowCombination?: string },
): void {
  if (main.status.boards > 1) return;
  if (combination) seat.combination = [{ strength: combination }];
  if (lowCombination) seat.lowCombination = [{ strength: lowCombination }];
}

function changePlayerActionShow(keeper: Keeper, change: Action): void {
  const seat = seatAt(keeper, change.seat);
  const shown = required(change.show, 'shown cards');
  keeper.main.status.showWinners = true;
  stake(keeper, seat, amountOf(change));
  seat.cards = shown.cards;
  nameHand(keeper, seat, shown);
  delete seat.lastAction;
  endTurn(keeper, seat);
}

function changePlayerActionMuck(keeper: Keeper, change: Action): void {
  const seat = seatAt(keeper, change.seat);
  // Show mucked cards only in a replay.
  put(seat, 'cards', keeper.main.details.isHistory ? change.muck?.cards : undefined);
  delete seat.lastAction;
  endTurn(keeper, seat);
}

function changePlayerUncalledBet(keeper: Keeper, change: Action): void {
  const seat = seatAt(keeper, change.seat);
  // The negative amount sends the chips back from the bet to the stack. The turn isn't ended here.
  stake(keeper, seat, -(change.action.amount ?? 0));
  mirror(keeper, seat);
}

/** A player without a connection stays in the hand for the chips that they have already bet. */
function changePlayerAllIn(keeper: Keeper, change: Action): void {
  mirror(
    keeper,
    Object.assign(seatAt(keeper, change.seat), { lastAction: change.action, status: SeatState.OUT }),
  );
}

/**
 * Ends the turn of this voter only. The others keep theirs until they answer or the choice of
 * boards is announced.
 */
function changePlayerVote(keeper: Keeper, change: Action): void {
  endTurn(keeper, Object.assign(seatAt(keeper, change.seat), { lastAction: change.action }));
}

function changePlayerActionSitIn(keeper: Keeper, change: Action): void {
  const { status, details, actionsStates: states } = keeper.main;
  const seat = seatAt(keeper, change.seat);
  drop(seat, 'lastAction', 'status', 'timedOut');
  mirror(keeper, seat);
  // Everything below concerns the player's own options, not those of other seats.
  if (!isMine(keeper, seat)) return;
  if (details.boostPoker) status.waitingForBoostGame = true;
  status.meOut = false;
  states.setGameSetting(C.GS_SIT_OUT, 0);
  // 0 offers the choice, not yet taken; -1 withdraws it, as there is no hand to fold.
  setFoldNextRound(keeper, status.meInGame ? 0 : -1);
  setSitOutNextBlind(keeper, 0);
  // A value below 0 means that the choice isn't on offer. 0 or 1 is an answer that already stands,
  // so it isn't overwritten with the preference.
  if (states.getGameSetting(C.GS_WAIT_BB) < 0 && mayWaitForBigBlind(keeper)) offerWaiting(keeper);
}

function changePlayerActionSitOut(keeper: Keeper, change: Action): void {
  const { main } = keeper;
  const { status, actionsStates: states } = main;
  const seat = Object.assign(seatAt(keeper, change.seat), {
    lastAction: change.action,
    status: SeatState.OUT,
  });
  mirror(keeper, seat);
  if (!isMine(keeper, seat)) return;
  main.actionTimer.stop();
  status.waitingForBoostGame = false;
  status.meOut = true;
  states.setGameSetting(C.GS_SIT_OUT, 1);
  // The options, the end of the turn and the leaving below are for tables outside tournaments.
  if (main.tournamentId) return;
  setFoldNextRound(keeper, -1);
  setSitOutNextBlind(keeper, -1);
  endTurn(keeper, seat);
  if (main.sessionOptions.stopThisTable) main.requests.actionLeaveTable();
  // The server clears the wish to wait after each time.
  else if (states.getGameSetting(C.GS_WAIT_BB) < 0 && mayWaitForBigBlind(keeper)) offerWaiting(keeper);
}

/**
 * Clears the timeout mark at any seat. Only if the timeout also makes the player sit out do the
 * player's own options change.
 */
function changePlayerActionTimedOut(keeper: Keeper, change: Change<'getPlayerActionTimedOut'>): void {
  const seat = seatAt(keeper, change.seat);
  delete seat.timedOut;
  mirror(keeper, seat);
  if (!change.sitOut || !isMine(keeper, seat)) return;
  keeper.main.actionTimer.stop();
  setSitOutNextBlind(keeper, -1);
  // 2 tells this case from the 1 of a regular sit-out. changeGameFlagsChange treats both alike,
  // since it only checks for more than 0.
  keeper.main.actionsStates.setGameSetting(C.GS_SIT_OUT, 2);
}

/**
 * Compares ids only. Without a list of cards to remove, the hand stays complete.
 */
function removeCards(seat: Seat, gone: CardsAction['cards']): void {
  seat.cards = required(seat.cards, 'cards at the seat').filter(
    ({ id }) => !gone?.some(card => card.id === id),
  );
}

/** Discards cards. The player's own burned cards stay visible. */
function changePlayerActionDiscard(keeper: Keeper, change: CardsAction): void {
  const seat = seatAt(keeper, change.seat);
  const discarded = change.cards ?? [];
  if (keeper.main.details.burnCards && isMine(keeper, seat)) {
    seat.burnedCards = true;
    for (const card of required(seat.cards, 'cards at the seat')) {
      // A card must match in both id and value to be marked. It stays in the hand, and a later
      // fold filters it out.
      if (discarded.some(({ id, value }) => id === card.id && value === card.value)) card.folded = true;
    }
  } else removeCards(seat, discarded);
  endTurn(keeper, seat);
}

/** Keeps the old cards until the new ones replace them. */
export function changePlayerActionRedraw(keeper: Keeper, change: CardsAction): void {
  // The turn stays open, since only the label changes here.
  mirror(keeper, Object.assign(seatAt(keeper, change.seat), { lastAction: change.lastAction }));
}

/**
 * Remove the cards first, because the redraw handler mirrors the seat.
 */
export function changePlayerActionChangeCards(keeper: Keeper, change: CardsAction): void {
  removeCards(seatAt(keeper, change.seat), change.cards);
  changePlayerActionRedraw(keeper, change);
}

export function changePlayerActionSeeCards(keeper: Keeper, change: Action): void {
  const seat = seatAt(keeper, change.seat);
  // The mark is set for any seat, but only the player's own seat gets the cards.
  seat.cardsSeen = 1;
  if (!isMine(keeper, seat)) return;
  put(seat, 'cards', change.seeCards?.cards);
  mirror(keeper, seat);
}

/** In Seka, "open" means that a player shows their cards. It doesn't start the betting. */
export function changePlayerActionOpen(keeper: Keeper, change: Action): void {
  const seat = seatAt(keeper, change.seat);
  put(seat, 'cards', change.action.cards);
  nameHand(keeper, seat, change.action);
  // This mirrors the seat and ends the turn, so the cards and the name of the hand must be set
  // before.
  changePlayerAction(keeper, change);
}

/** Adds the prefix of player actions to the handlers' names. */
export const actions = (handlers: Handlers): Handlers =>
  Object.fromEntries(Object.entries(handlers).map(([name, handler]) => [`PlayerAction${name}`, handler]));

/**
 * Gives all these names the same handler: 'Call' becomes the key PlayerActionCall with
 * changePlayerAction.
 */
export const plainActions = (...names: string[]): Handlers =>
  actions(Object.fromEntries(names.map(name => [name, changePlayerAction])));

export const PLAYER_ACTIONS: Handlers = {
  ...plainActions(
    'Check',
    'Call',
    'Bet',
    'Raise',
    'PostSmallBlind',
    'PostBigBlind',
    'PostAnte',
    'PostBombPotAnte',
  ),
  ...plainActions('PostStraddle', 'PostRestraddle', 'SkipStraddle', 'SkipRestraddle'),
  ...actions({
    Fold: changePlayerActionFold,
    SitIn: changePlayerActionSitIn,
    SitOut: changePlayerActionSitOut,
    Show: changePlayerActionShow,
    Muck: changePlayerActionMuck,
    UncalledBet: changePlayerUncalledBet,
    AcceptMultiBoards: changePlayerVote,
    RejectMultiBoards: changePlayerVote,
    // Buying insurance only ends the turn. Its payout arrives with the winners.
    BuyInsurance: (keeper, change: Action) => endTurn(keeper, seatAt(keeper, change.seat)),
    Discard: changePlayerActionDiscard,
    TimedOut: changePlayerActionTimedOut,
    AllIn: changePlayerAllIn,
  }),
};
