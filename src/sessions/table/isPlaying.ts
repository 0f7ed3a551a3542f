import { NetworkServices } from '../../services/NetworkServices';

/**
 * True if the player has a game that goes on without them when they leave the client, or a table whose server doesn't know yet that
 * they have left it.
 */
export function isPlaying(): boolean {
  const { leaving, lobby, tables } = NetworkServices.networks;
  const holdsSeat = tables.some(
    ({ closed, entryId, leaveUnheard, opened, status }) =>
      leaveUnheard || (!closed && (status.mySeat >= 0 || (!opened && !!entryId))),
  );
  return !!lobby?.myGames.hasActive || leaving.size > 0 || holdsSeat;
}
