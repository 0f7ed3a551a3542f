// Players who sit down, buy chips and leave.
import { BigMath } from '../../../core/math/BigMath';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import type { Change } from '../../../sessions/table/state/records';
import type { Release } from '../Pacing';
import { takeOfferedSeat } from '../subjects/joining';
import * as shared from '../subjects/seating';
import { refreshWaitingTableInfo } from '../subjects/tournament';
import { flashing } from './playerActions';
import type { PokerTable } from './PokerTable';

/** True if free seats are offered to the player. */
export const offersSeats = (game: PokerTable): boolean =>
  !game.session.details.boostPoker && shared.choosesSeats(game);

/**
 * The callback reacts to who came or left. An arrival calls setHandStrength without a text. The
 * buttons are rebuilt after a departure, but after an arrival only with boostPoker, where a
 * departure also sends actionObserve. With boostPoker, `others` stays false even when `own` is
 * true.
 */
export function changeNewPlayer(game: PokerTable, change: Change<'getNewPlayer'>): void {
  const { boostPoker } = game.session.details;
  const own = change.available && shared.choosesSeats(game);
  shared.changeNewPlayer(game, change, { own, others: own && !boostPoker }, (came, left) => {
    if (came) game.buttons.setHandStrength();
    if (left || (came && boostPoker)) game.buttons.setButtons();
    if (left && boostPoker) game.session.requests.actionObserve();
    game.refreshWaitingListButtons();
  });
}

/** Takes a seat that the server offers to the player. */
export const changeTakeSeat = (game: PokerTable, offer: INode, release: Release): Promise<void> =>
  takeOfferedSeat(game, XPath.number(offer, '@seat', -1), release);

/**
 * Both seat changes run inside the callback given to flashing. Clearing `reserved` matters beyond
 * this file's own code: endTurn in turns.ts skips reserved seats, so a seat left reserved would
 * keep its clock and state when turns end.
 */
export function changeChipsRebuy(game: PokerTable, { seat: id, amount }: Change<'getChipsReBuy'>): void {
  const seat = game.seatAt(id);
  flashing(seat, () => {
    seat.reserved = false;
    seat.addBalance(amount);
  });
  if (seat === game.ownSeat && game.session.details.boostPoker) refreshWaitingTableInfo(game);
}

export function changeActiveSeats(game: PokerTable, change: Change<'getActiveSeats'>): void {
  const { cap } = game.session.details;
  // The list is taken as complete: a seat missing from it becomes disabled, and a listed one is
  // enabled again.
  for (const seat of game.seats.active) seat.disabled = !change.seat.includes(seat.seatIndex);
  if (cap <= 0) return;
  for (const id of change.seat) {
    const seat = game.seatAt(id);
    // With a cap of 100, a balance of 250 is split into 100 and 150, while a balance of 60 moves
    // over completely and leaves 0. The amount must be computed before the balance is reduced.
    const inPlay = Math.min(cap, seat.balance);
    seat.addCap(inPlay);
    seat.subtractBalance(inPlay);
  }
}

export function changeTournamentPlayerMerged(
  game: PokerTable,
  change: Change<'getTournamentPlayerMerged'>,
): void {
  // Both amounts are optional and count as 0 when missing, so a merge without a bounty leaves
  // knockoutValue untouched.
  const { sourceKnockoutBounty: bounty = 0, sourceStack = 0 } = change;
  const seat = game.seatAt(change.seat);
  if (bounty > 0) seat.knockoutValue = BigMath.sum(seat.knockoutValue, bounty);
  seat.addBalance(sourceStack);
}
