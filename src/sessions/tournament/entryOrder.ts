import type { INode } from '../../core/xml/INode';
import { NetworkServices } from '../../services/NetworkServices';
import type { Order } from '../LineOrders';
import type { TournamentLobbyConnection } from './TournamentLobbyConnection';

/** On a tournament's own line only an order can be refused for its password. */
const PASSWORD_ERRORS = ['022', '023'];

export const [ENTERED, LEFT] = ['TournamentPlayerRegistered', 'TournamentPlayerUnregistered'] as const;

/** The order to enter a tournament or a windfall, or to give up the entries `leaving`. */
export function entryOrder(
  network: TournamentLobbyConnection,
  gameId: string,
  leaving: readonly string[] = [],
): Omit<Order, 'tell'> {
  const before = network.entryIds;
  const { lobby } = NetworkServices.networks;
  return {
    name: gameId,
    paid: true,
    answer: leaving.length ? LEFT : ENTERED,
    // The lobby also tells of other games.
    isOwn: ({ $ }: INode) => {
      const { tournamentId = gameId, windfallId = tournamentId } = $ ?? {};
      return [tournamentId, windfallId].includes(gameId);
    },
    refusals: network.orders === lobby?.orders ? [] : PASSWORD_ERRORS,
    list: network.entriesList,
    look: () => {
      network.updateInfo();
      void NetworkServices.networks.lobby?.refreshMyGames();
    },
    hasWorked: () => {
      const { entryIds } = network;
      return leaving.length
        ? leaving.some(id => !entryIds.includes(id))
        : entryIds.some(id => !before.includes(id));
    },
  };
}
