import type { GameCounts } from '../../net/dialogs/PokerInteraction.messages';
import { NetworkServices } from '../../services/NetworkServices';

const seatedTables = () =>
  NetworkServices.networks.tables.filter(({ closed, status }) => !closed && status.mySeat >= 0).length;

/** Whoever leaves the client now leaves a game. The list of games may be old, and counts no scheduled tournaments. */
export function isPlaying(): boolean {
  return !!NetworkServices.networks.lobby?.myGames.hasActive || seatedTables() > 0;
}

/** What the list of games says, and the tables at which the player sits without being in it. */
export function countGames(list: GameCounts): GameCounts {
  const { sngActive, sngRegistered, windfallsActive, windfallsRegistered, tablesActive } = list;
  const tournaments = sngActive - sngRegistered + windfallsActive - windfallsRegistered;
  return {
    sngActive,
    sngRegistered,
    windfallsActive,
    windfallsRegistered,
    tablesActive: Math.max(tablesActive, seatedTables() - tournaments),
  };
}
