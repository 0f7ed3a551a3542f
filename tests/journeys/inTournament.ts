// What the journeys through tournaments have in common.
import { customTournament } from '../../practice/tournaments/kinds';
import type { Tournament, TournamentKind } from '../../practice/tournaments/Tournament';
import type { PlayOptions } from './driver/play';
import type { Player } from './driver/Player';
import { atRest } from './logIn';

export const FOR_EVER = 3_600_000;

/** The options of a journey on a site with the one tournament "Test", in which nothing happens by the clock. */
export const inTournament = (kind: Partial<TournamentKind>, instant = false): PlayOptions => ({
  loggedIn: true,
  practice: {
    instant,
    times: { turn: FOR_EVER, buyIn: FOR_EVER / 4 },
    tournaments: [
      customTournament({
        level: FOR_EVER,
        seating: FOR_EVER,
        arrival: FOR_EVER,
        handsPerLevel: Infinity,
        ...kind,
      }),
    ],
  },
});

export const accountOf = ({ practice }: Player) => [...practice.world.accounts.all][0]!;

/** The server registers the player, who is in the lobby. */
export async function register(player: Player): Promise<Tournament> {
  const tournament = player.practice.world.tournaments[0]!;
  await atRest(player, '#homeCash');
  tournament.register(accountOf(player));
  return tournament;
}

/** The tournament starts, its table comes by itself, and the first hand is dealt. The player has seat 0. */
export async function start(player: Player, prepare?: (tournament: Tournament) => void): Promise<Tournament> {
  const tournament = await register(player);
  tournament.begin();
  await player.see('#tournamentStatus');
  await player.gone('#homeCash');
  prepare?.(tournament);
  tournament.nextLevel();
  return tournament;
}
