// Orders that are answered with a table that opens.
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';
import { NetworkServices } from '../../services/NetworkServices';
import { baseId } from '../games/tableIds';
import type { Order } from '../LineOrders';
import { isTournamentTable, keyOf, type MyTableRow } from './games/MyPokerGames';
import type { LobbyNetwork } from './LobbyNetwork';

/** Tables of tournaments open by themselves, and so does one to which the player is moved. */
export const isAskedFor = (table: { readonly tournamentId?: unknown; readonly prevId?: unknown }): boolean =>
  !table.tournamentId && !table.prevId;

const cashTables = ({ userTables }: LobbyNetwork) =>
  userTables.toArray().filter(row => !isTournamentTable(row));

/** The name of an order for seats: anywhere, or in a fast-fold pool or a group of tables. */
export const seatsIn = (pool = ''): string => `seats ${pool}`;

/** An order for seats, and for the chips with which they are taken. */
export function seatOrder(
  lobby: LobbyNetwork,
  pool?: string,
): Omit<Order, 'tell'> & { findSeat(): MyTableRow | undefined } {
  // The list of the player's tables may be older than a seat that was just taken.
  const seated = NetworkServices.networks.tables.filter(({ status }) => status.mySeat >= 0);
  const before = new Set([
    ...seated.flatMap(({ tableId }) => [tableId, baseId(tableId)]),
    ...cashTables(lobby).map(keyOf),
  ]);
  const isThere = (id: unknown, groupId: unknown) => !pool || [id, groupId].includes(pool);
  const findSeat = () =>
    cashTables(lobby).find(row => !before.has(keyOf(row)) && isThere(row.id, Reflect.get(row, 'groupId')));
  return {
    name: seatsIn(pool),
    paid: true,
    answer: PokerProtocol.AD_OPEN_TABLE,
    isOwn: ({ $ = {} }) => isAskedFor($) && isThere($.id, $.groupId),
    list: 'MyTables',
    look: () => lobby.refreshMyGames(),
    hasWorked: () => !!findSeat(),
    findSeat,
  };
}
