// Applies the players' actions at an open-face table to the kept state.
import { BigMath } from '../../core/math/BigMath';
import type { CardRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { copyOf, mirror, seatAt, takeIntoBet, type Keeper } from '../table/handlers/keeping';
import type { ITableSession } from '../table/ITableSession';
import { ActionsConstants as C } from '../table/state/ActionsConstants';
import {
  drop,
  put,
  recordOf,
  turnOf,
  type Change,
  type GameState,
  type Seat,
  type Seats,
} from '../table/state/records';

type LayOut = Change<'getPlayerActionLayOut'>;

/** Values of the sit-out setting. */
const [PLAYING, OUT, TIMED_OUT] = [0, 1, 2];

const isMine = ({ main }: Keeper, seat: Seat) => seat.id === main.status.mySeat;

/**
 * Sets the sit-out setting. The flag is the same for the player's own choice and for a time-out, which ends with
 * their next move.
 */
export function setSitOutFlag(
  { main: { actionsStates } }: Keeper,
  flags: readonly string[],
  timedOut = actionsStates.getGameSetting(C.GS_SIT_OUT) === TIMED_OUT,
): void {
  // The default for `timedOut` reads the setting before it is overwritten, so a repeated flag from
  // the server doesn't turn a time-out into the player's own choice.
  const out = timedOut ? TIMED_OUT : OUT;
  actionsStates.setGameSetting(C.GS_SIT_OUT, flags.includes('SitOutNextHand') ? out : PLAYING);
}

/** Returns the seats that a call for the next round asks: without a list, all players who don't sit out. */
export const seatsAsked = ({ seats }: Change<'getMutualActions'>, { seat: all }: Seats): number[] =>
  seats.length
    ? [...seats]
    : all.filter(({ playerInfo, status }) => playerInfo && status !== SeatState.OUT).map(({ id }) => id);

/**
 * The turn is deleted with its last seat, so callers can take its presence as a sign that someone
 * still has to answer.
 */
function leaveMutualTurn(state: GameState, seat: number): void {
  const turn = state.mutualActions;
  if (!turn) return;
  turn.seats = turn.seats.filter(id => id !== seat);
  if (!turn.seats.length) delete state.mutualActions;
}

/**
 * Each of these turns belongs to one seat, so the seat's whole turn goes, while the turns of the
 * others stay as they are.
 */
function leaveSynchronousTurns(state: GameState, seat: number): void {
  const others = state.synchronousActions?.filter(turn => turn.seat !== seat);
  put(state, 'synchronousActions', others?.length ? others : undefined);
}

/** Adds cards to a hand. A card that is sent again moves to the end. */
export const mergeHandCards = (
  held: readonly CardRecord[] | null | undefined,
  cards: readonly CardRecord[],
): CardRecord[] => [...(held ?? []).filter(({ id }) => !cards.some(card => card.id === id)), ...cards];

export function changePlayerActionSitIn(keeper: Keeper, change: Change<'getPlayerAction'>): void {
  const { status, actionsStates, details } = keeper.main;
  const seat = seatAt(keeper, change.seat);
  if (isMine(keeper, seat)) {
    status.meOut = false;
    actionsStates.setGameSetting(C.GS_SIT_OUT, PLAYING);
    if (!details.isHistory) status.autoNewRound = false;
  }
  // Without a status the seat no longer counts as sitting out, so `seatsAsked` includes it again.
  drop(seat, 'lastAction', 'status', 'timedOut');
  mirror(keeper, seat);
}

export function changePlayerActionSitOut(keeper: Keeper, change: Change<'getPlayerAction'>): void {
  const { main, state } = keeper;
  const { status } = main;
  const seat = seatAt(keeper, change.seat);
  status.activeSeats = status.activeSeats.filter(id => id !== seat.id);
  mirror(keeper, Object.assign(seat, { lastAction: change.action, status: SeatState.OUT }));
  // The player's own sit-out also stops the clock and, if the table was marked to be stopped, asks
  // to leave it.
  if (isMine(keeper, seat)) {
    status.meOut = true;
    main.actionTimer.stop();
    main.actionsStates.setGameSetting(C.GS_SIT_OUT, OUT);
    if (main.sessionOptions.stopThisTable) main.requests.actionLeaveTable();
  }
  // At a tournament table a seat that sits out keeps its open turns. Elsewhere nobody waits for it
  // any longer.
  if (main.tournamentId) return;
  leaveMutualTurn(state, seat.id);
  leaveSynchronousTurns(state, seat.id);
  if (state.active?.seat === seat.id) drop(state, 'active', 'actions');
}

export function changePlayerActionTimedOut(keeper: Keeper, change: Change<'getPlayerActionTimedOut'>): void {
  const seat = seatAt(keeper, change.seat);
  seat.timedOut = true;
  // The setting becomes TIMED_OUT rather than OUT, which `setSitOutFlag` relies on to tell the two
  // apart. Without `sitOut`, only the seat's mark changes and the timer runs on.
  if (change.sitOut && isMine(keeper, seat)) {
    keeper.main.actionTimer.stop();
    keeper.main.actionsStates.setGameSetting(C.GS_SIT_OUT, TIMED_OUT);
  }
  mirror(keeper, seat);
}

export function changePlayerActionLayOut(keeper: Keeper, change: LayOut): void {
  const { main, state } = keeper;
  const { status, details, serverTime } = main;
  const seat = seatAt(keeper, change.seat);
  // In a live game the move ends at the current server time. A history keeps the stop time that it
  // brings.
  if (!details.isHistory) change.stopTime = serverTime.time;
  status.activeSeats = status.activeSeats.filter(id => id !== seat.id);

  // Read the start before the seat leaves its turn, because leaving may delete the turn. The
  // default of -1 means that no start is known, and the seat's time then stays unchanged.
  const { startTime = -1 } = state.mutualActions ?? turnOf(state, seat.id) ?? {};
  if (state.mutualActions) leaveMutualTurn(state, seat.id);
  else leaveSynchronousTurns(state, seat.id);
  // With 30000 left, a start at 1000 and a stop at 5000, the seat keeps 26000. An overrun ends at
  // 0.
  if (startTime >= 0 && change.stopTime >= 0 && seat.time !== undefined)
    seat.time = Math.max(0, seat.time - (change.stopTime - startTime));

  seat.lastAction = copyOf(change.action);
  layCards(seat, change);
  // The provisional moves end here, since the cards now lie in the layout.
  drop(seat, 'timedOut', 'moves');
  drop(state, 'active', 'actions');
  if (isMine(keeper, seat)) {
    main.actionTimer.stop();
    status.meDeadHandWarning = status.meInFantasy = false;
  }
  mirror(keeper, seat);
}

/**
 * Merges the move into what the seat has laid out already, matching rows by name. A hand can thus
 * grow over several deals. The dead mark is only set here, never cleared.
 */
function layCards(seat: Seat, { action, layOut: told }: LayOut): void {
  const layOut = (seat.layOut ??= {});
  const rows = (layOut.hands ??= []);
  if (action.discarded) layOut.discarded = mergeHandCards(layOut.discarded, action.discarded);
  if (action.dead || told.dead) layOut.dead = true;
  for (const hand of action.hands ?? []) {
    const row = rows.find(({ name }) => name === hand.name);
    if (!row) {
      rows.push(copyOf(hand));
      continue;
    }
    // Empty or zero figures leave the earlier ones in place, unlike in `changeCombinationChange`,
    // where a zero overwrites.
    if (hand.strength) row.strength = hand.strength;
    if (hand.points) row.points = hand.points;
    if (hand.royalty) row.royalty = hand.royalty;
    row.cards = mergeHandCards(row.cards, hand.cards ?? []);
  }
}

export function changePlayerActionMoveCards(
  keeper: Keeper,
  change: Change<'getPlayerActionMoveCards'>,
): void {
  const seat = seatAt(keeper, change.seat);
  const held = (seat.moves ??= { move: [] });
  const { move: moves, deadHands } = change.moves;
  // The dead hands are replaced with each change, while the moves below are merged by card.
  put(held, 'deadHands', deadHands);
  for (const move of moves) {
    // Keeps one move per card. If cards 4 and 7 are held, a new move of 7 replaces index 1, and a
    // move of 9 is appended at index 2.
    const index = held.move.findIndex(({ id }) => id === move.id);
    held.move[index < 0 ? held.move.length : index] = { ...move };
  }
  mirror(keeper, seat);
  if (isMine(keeper, seat)) keeper.main.status.meDeadHandWarning = warnsOfDeadHand(change.moves);
}

/** True if the server warns of a dead hand. An empty attribute is read as one empty name. */
export const warnsOfDeadHand = (moves: Seat['moves']): boolean => !!moves?.deadHands?.some(Boolean);

/**
 * True if the player's last move gives a dead hand. Its answer may still wait in the queue, behind the animations of
 * other seats.
 */
export function isWarnedOfDeadHand(session: ITableSession): boolean {
  // The status changes only when a move is applied, so the latest waiting move of this player
  // takes precedence over it. Earlier waiting moves are superseded.
  const { mySeat, meDeadHandWarning } = session.status;
  const last = session
    .pendingChanges('PlayerActionMoveCards')
    .map(item => recordOf<Change<'getPlayerActionMoveCards'>>(item))
    .findLast(({ seat }) => seat === mySeat);
  return last ? warnsOfDeadHand(last.moves) : meDeadHandWarning;
}

export function changePlayerActionPostCap(keeper: Keeper, change: Change<'getPlayerActionPostCap'>): void {
  const seat = seatAt(keeper, change.seat);
  // Ends the order before the check for chips, so it doesn't stay open if the seat has none.
  if (seat.id === keeper.main.status.mySeat) keeper.main.orders.end('newRound');
  const chips = seat.playerInfo?.chips;
  if (!chips) return;
  // Takes back the old bet before the new amount goes in: a bet of 20 and an amount of 50 are
  // passed as -20 and 50. A seat that sits out only has its old bet taken back.
  if (chips.bet && chips.bet > 0) takeIntoBet(keeper, seat, -chips.bet);
  if (seat.status !== SeatState.OUT) {
    takeIntoBet(keeper, seat, change.amount);
    // Must follow `takeIntoBet`, because the cap is copied from the new bet.
    put(chips, 'cap', chips.bet);
  }
  const { status } = keeper.main;
  status.activeSeats = status.activeSeats.filter(id => id !== seat.id);
  leaveMutualTurn(keeper.state, seat.id);
  mirror(keeper, seat);
}

/** Adds chips to a seat. The cap includes bet and stack at a tournament table, but only the bet at a cash table. */
export function credit(keeper: Keeper, seat: Seat, amount: number, target: 'bet' | 'stackSize'): void {
  const { details, status } = keeper.main;
  const chips = seat.playerInfo?.chips;
  if (!chips) return;
  chips[target] = BigMath.sum(chips[target], amount);
  chips.cap = details.isTournament ? BigMath.sum(chips.cap, amount) : chips[target];
  // Computed from the updated chips, so it has to come after the credit.
  if (isMine(keeper, seat)) status.myMoneyInPlay = BigMath.sum(chips.stackSize, chips.bet);
  mirror(keeper, seat);
}

export function changeCombinationChange(keeper: Keeper, change: Change<'getCombinationChange'>): void {
  const seat = seatAt(keeper, change.seat);
  if (change.dead) (seat.layOut ??= {}).dead = true;
  for (const { name, strength, royalty, cards } of change.hands ?? []) {
    // Only rows that are already laid out are updated. A name without a row is skipped, not added.
    const row = seat.layOut?.hands?.find(hand => hand.name === name);
    if (!row) continue;
    // Compared with undefined, so that a strength or royalty of 0 replaces an older value.
    if (strength !== undefined) row.strength = strength;
    if (royalty !== undefined) row.royalty = royalty;
    // The list replaces the cards of the row, whereas `layCards` merges them.
    if (cards) row.cards = cards;
  }
  mirror(keeper, seat);
}
