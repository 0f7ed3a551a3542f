// Players who sit down, buy chips and leave.
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { Change } from '../../sessions/table/state/records';
import type { Release } from '../../table/game/Pacing';
import { takeOfferedSeat } from '../../table/game/subjects/joining';
import * as shared from '../../table/game/subjects/seating';
import type { ChineseTable } from './ChineseTable';

/** Shows the buttons of an observer: to join if a seat is free, otherwise to join a waiting list. */
export function offerJoining(game: ChineseTable): void {
  game.refreshWaitingListButtons();
  if (!game.ownSeat && game.isAnySeatAvailable()) game.buttons.setButtons([{ name: 'JoinGame' }]);
}

export function changeNewPlayer(game: ChineseTable, change: Change<'getNewPlayer'>): void {
  const free = change.available && shared.choosesSeats(game);
  shared.changeNewPlayer(game, change, { own: free, others: free }, (came, left) => {
    if (came || left) game.buttons.setButtons();
    offerJoining(game);
  });
}

/** Takes a seat that the server offers to the player. */
export const changeTakeSeat = (game: ChineseTable, offer: INode, release: Release): Promise<void> =>
  takeOfferedSeat(game, XPath.number(offer, '@seat', 0), release);

export function changeChipsRebuy(game: ChineseTable, { seat: id, amount }: Change<'getChipsReBuy'>): void {
  const seat = game.seatAt(id);
  seat.reserved = false;
  if (game.session.details.isTournament) seat.addCap(amount);
  else seat.addBalance(amount);
}
