// Shows the actions of players.
import { BigMath } from '../../../core/math/BigMath';
import { GameTypes } from '../../../net/vocabulary/tables/GameTypes';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { PokerActions as A } from '../../../net/vocabulary/views/PokerActions';
import type { Change, TableAction } from '../../../sessions/table/state/records';
import { ActionSounds } from '../../actions/ActionSounds';
import type { PokerSeatMobile } from '../../seats/PokerSeatMobile';
import type { Release } from '../Pacing';
import { offerSitIn } from '../subjects/sitIn';
import { refreshWaitingTableInfo } from '../subjects/tournament';
import type { PlayerAction, PokerTable } from './PokerTable';
import { refreshTotalPot, yieldToCombination } from './readouts';
import { handName } from './texts';
import { funcActionsComplete, funcSeatComplete, isOut, keepsButtons, stopTimeBank } from './turns';

/** Only this pause makes a step of a Teen Patti replay visible. */
export const REPLAY_PAUSE = 1000;

/**
 * changePlayerActionWithBet treats these actions differently: they are silent and leave the
 * current turn open.
 */
const ANTES: readonly string[] = [A.AB_POST_ANTE, A.AB_POST_BOMB_POT_ANTE];
/**
 * Maps the name of an action to its hint. Other names give undefined, so funcSeatPostChips sets no
 * hint for them.
 */
const STRADDLES: Readonly<Record<string, string>> = {
  PostStraddle: 'STRADDLE',
  PostRestraddle: 'RESTRADDLE',
};

export const isTeenPattiReplay = ({ session: { details } }: PokerTable): boolean =>
  details.isHistory && details.gameType === GameTypes.TEEN_PATTI;

/** Runs `change` with animations for this seat. */
export function flashing(seat: PokerSeatMobile, change: () => void): void {
  // The flag is on only while `change` runs, so `change` must do its work synchronously.
  // Afterwards the flag is false, whatever it was before.
  seat.animation = true;
  change();
  seat.animation = false;
}

export const showAction = (seat: PokerSeatMobile, action: TableAction | null | undefined): void =>
  flashing(seat, () => (seat.lastAction = action));

/** Moves chips from the stack or from the cap to the bet. A negative amount moves them back. */
function takeChips(game: PokerTable, seat: PokerSeatMobile, amount: number): void {
  // On a table with a cap the bet reduces the cap and not the stack. What is left of the cap
  // returns to the stack at the end of the hand.
  if (game.session.details.cap > 0) seat.subtractCap(amount);
  else seat.subtractBalance(amount);
}

export function funcSeatPostChips(game: PokerTable, { seat: id, action }: PlayerAction, sound = true): void {
  const seat = game.seatAt(id);
  // Dead chips are paid together with the live bet. An action with an amount of 10 and 5 dead
  // moves 15 chips.
  const amount = BigMath.sum(action.amount, action.dead);
  const straddle = game.session.details.straddle && STRADDLES[action.name];
  if (straddle) seat.setStraddleHint(straddle, amount);
  seat.bet(amount);
  takeChips(game, seat, amount);
  showAction(seat, action);
  if (sound) ActionSounds.play(action, seat, game.audioPlayer);
}

/** Shows a bet. Antes have no sound and don't end a turn. */
export function changePlayerActionWithBet(game: PokerTable, change: PlayerAction): void {
  const ante = ANTES.includes(change.action.name);
  if (!ante) funcActionsComplete(game);
  funcSeatPostChips(game, change, !ante);
  // The total includes the bets in front of the seats, so it is calculated after the chips have
  // been posted.
  refreshTotalPot(game);
}

export function changePlayerActionNoBet(game: PokerTable, change: PlayerAction, release: Release): void {
  const seat = game.seatAt(change.seat);
  showAction(seat, change.action);
  ActionSounds.play(change.action, seat, game.audioPlayer);
  // Ending the turn waits together with the release. In a Teen Patti replay the action therefore
  // stays visible for the whole pause, and elsewhere the wait is 0.
  game.pacing.wait(isTeenPattiReplay(game) ? REPLAY_PAUSE : 0, () => {
    funcActionsComplete(game);
    release();
  });
}

/**
 * A fold without a seat, or with a negative one, only ends the turn.
 */
export function changePlayerActionFold(game: PokerTable, { seat: id = -1, action }: PlayerAction): void {
  funcActionsComplete(game);
  if (id < 0) return;
  const seat = game.seatAt(id);
  // For the player's own fold the hand strength and the buttons go first. The boost buttons then
  // appear only if the player isn't sitting out.
  if (seat === game.ownSeat) {
    game.buttons.setHandStrength('');
    game.buttons.hideButtons(false, keepsButtons(game));
    if (game.session.details.boostPoker && !isOut(seat)) game.buttons.setBoostButtons(false);
  }
  seat.disabled = true;
  showAction(seat, action);
  seat.foldCards();
  ActionSounds.play(action, seat, game.audioPlayer);
}

export function changePlayerActionShow(game: PokerTable, change: PlayerAction, release: Release): void {
  const seat = game.seatAt(change.seat);
  funcActionsComplete(game);
  showAction(seat, change.action);
  // The seat receives the release and decides when the next change may run. If the change has no
  // cards, an empty list is opened.
  seat.openCards(change.show?.cards ?? [], handName(change.show?.combination), release);
  yieldToCombination(game);
}

export function changePlayerActionMuck(game: PokerTable, { seat: id, action, muck }: PlayerAction): void {
  const seat = game.seatAt(id);
  const { isHistory } = game.session.details;
  funcActionsComplete(game);
  // A replay opens mucked cards if they are known. Otherwise the cards are cleared, and the action
  // is shown only at a live table.
  if (isHistory && muck?.cards) return seat.openCards(muck.cards);
  seat.cards.clear();
  if (!isHistory) showAction(seat, action);
}

export function changePlayerUncalledBet(game: PokerTable, { seat: id, action }: PlayerAction): void {
  const seat = game.seatAt(id);
  const { amount = 0 } = action;
  // With a bet of 100 and 30 uncalled, the rest is 70. The bet is rebuilt with 70 chips, and
  // takeChips gets -30, which returns 30 to the stack or the cap.
  const rest = BigMath.sum(seat.chips.value, -amount);
  funcActionsComplete(game);
  seat.chips.clear();
  // A returned amount larger than the visible bet would make the rest negative, so the bet stops
  // at 0.
  seat.chips.push(Math.max(rest, 0));
  takeChips(game, seat, -amount);
  refreshTotalPot(game);
}

/** Disconnected players stay in the hand with the chips that they have already bet. */
export function changePlayerAllIn(game: PokerTable, { seat: id, action }: PlayerAction): void {
  const seat = game.seatAt(id);
  funcActionsComplete(game);
  showAction(seat, action);
  // The total pot adds up bets without looking at the state, so this player's chips still count.
  // The cap in the pot label ignores seats that are OUT.
  seat.state = SeatState.OUT;
}

export function changePlayerActionBuyInsurance(game: PokerTable, { seat: id, action }: PlayerAction): void {
  const seat = game.seatAt(id);
  // Only this seat is completed, because the decision belongs to one player and not to the turn of
  // the whole table.
  funcSeatComplete(game, seat);
  // The seat shows the answer instead of the received action. A missing `accept` counts as a
  // rejection.
  showAction(seat, { name: action.accept ? A.AB_ACCEPT_ALL_IN_CASHOUT : A.AB_REJECT_ALL_IN_CASHOUT });
}

/** Shows a vote about running it more than once. */
export function changePlayerVote(game: PokerTable, { seat: id, action }: PlayerAction): void {
  const seat = game.seatAt(id);
  funcSeatComplete(game, seat);
  showAction(seat, action);
}

export function changePlayerActionSitIn(game: PokerTable, { seat: id, action }: PlayerAction): void {
  const seat = game.seatAt(id);
  seat.disabled = false;
  seat.state = SeatState.ACTIVE;
  showAction(seat, action);
  if (seat !== game.ownSeat) return;
  // The buttons are left alone during a turn, and they are not set while the tournament is still
  // registering.
  if (!game.activeActions && !game.session.details.tiStatus.registering) game.buttons.setButtons();
  refreshWaitingTableInfo(game);
}

export function changePlayerActionSitOut(game: PokerTable, { seat: id, action }: PlayerAction): void {
  const seat = game.seatAt(id);
  seat.stopDelay();
  seat.state = SeatState.OUT;
  seat.disabled = true;
  showAction(seat, action);
  // The rest concerns the player's own buttons, sounds and messages, so other seats are finished
  // here.
  if (seat !== game.ownSeat) return;
  // The hand may have ended with this player's timeout. Then no other turn resets this.
  game.activeActions = false;
  game.buttons.setQuickButtons();
  if (!game.session.details.tiStatus.registering) offerSitIn(game);
  game.destroyMetronome();
  refreshWaitingTableInfo(game);
}

export function changePlayerActionTimedOut(
  game: PokerTable,
  change: Change<'getPlayerActionTimedOut'>,
): void {
  const seat = game.seatAt(change.seat);
  seat.stopDelay();
  seat.reconnecting = false;
  // The delay has to stop at the seat of any player, but the metronome and the time bank belong to
  // the player's own turn.
  if (seat !== game.ownSeat) return;
  game.destroyMetronome();
  stopTimeBank(game);
}

export function changePlayerActionReconnected(game: PokerTable, change: PlayerAction): void {
  const seat = game.seatAt(change.seat);
  seat.reconnecting = false;
  // Only LIMIT changes back to ACTIVE. A player who was sitting out is still out after
  // reconnecting.
  if (seat.state === SeatState.LIMIT) seat.state = SeatState.ACTIVE;
}

export const changePlayerActionPlain = (game: PokerTable, { seat, action }: PlayerAction): void =>
  showAction(game.seatAt(seat), action);

export const changeLastActionChange = (game: PokerTable, change: Change<'getLastActionChange'>): void =>
  showAction(game.seatAt(change.seat), change.lastAction);
