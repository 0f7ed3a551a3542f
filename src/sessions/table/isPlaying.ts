import { NetworkServices } from '../../services/NetworkServices';

/**
 * True if the player has a game that continues without them when they leave the client, or if a server
 * doesn't know yet that they have left its table.
 */
export function isPlaying(): boolean {
  const { leaving, lobby, tables } = NetworkServices.networks;
  const holdsSeat = tables.some(
    ({ closed, entryId, leaveUnheard, opened, status }) =>
      leaveUnheard || (!closed && (status.mySeat >= 0 || (!opened && !!entryId))),
  );
  return !!lobby?.myGames.hasActive || leaving.size > 0 || holdsSeat;
}
