import type { GameCounts } from '../../net/dialogs/PokerInteraction.messages';
import { NetworkServices } from '../../services/NetworkServices';
import type { ITableSession } from './ITableSession';

/** The seat that the player has just taken may wait behind the hand that is shown, or with the table that is still opening. */
export const holdsSeat = ({
  closed,
  entryId,
  opened,
  status,
}: Pick<ITableSession, 'closed' | 'entryId' | 'opened' | 'status'>): boolean =>
  !closed && (status.mySeat >= 0 || status.isTakingSeat || (!opened && !!entryId));

/** One that he gives up is still his. */
const seatedTables = () =>
  NetworkServices.networks.tables.filter(table => table.leaveUnheard || holdsSeat(table));

/** Tables that are gone here, but not yet left. */
const openLeaves = () => NetworkServices.networks.lobby?.openLeaves ?? 0;

/** Whoever leaves the client now leaves a game. The list of games may be old, and counts no scheduled tournaments. */
export function isPlaying(): boolean {
  return !!NetworkServices.networks.lobby?.myGames.hasActive || seatedTables().length + openLeaves() > 0;
}

/** What the list of games says, or the tables at which the player sits, where these are more. */
export function countGames({
  sngActive,
  sngRegistered,
  windfallsActive,
  windfallsRegistered,
  tablesActive,
}: GameCounts): GameCounts {
  const seated = seatedTables();
  const windfalls = seated.filter(({ windfallId }) => windfallId).length;
  const cash = seated.filter(({ tournamentId }) => !tournamentId).length;
  const others = seated.length - windfalls - cash;
  return {
    sngActive: Math.max(sngActive, sngRegistered + others),
    sngRegistered,
    windfallsActive: Math.max(windfallsActive, windfallsRegistered + windfalls),
    windfallsRegistered,
    tablesActive: Math.max(tablesActive, cash + openLeaves()),
  };
}
