import { NetworkServices } from '../../services/NetworkServices';

/** Whoever leaves the client now leaves a game. The list of games may be old, and counts no scheduled tournaments. */
export function isPlaying(): boolean {
  const { lobby, tables } = NetworkServices.networks;
  return !!lobby?.myGames.hasActive || tables.some(({ closed, status }) => !closed && status.mySeat >= 0);
}
