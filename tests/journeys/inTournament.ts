// Steps in a tournament, for all journeys that need one.
import { isDeepStrictEqual } from 'node:util';
import { customTournament } from '../../practice/tournaments/kinds';
import type { Tournament, TournamentKind } from '../../practice/tournaments/Tournament';
import type { PlayOptions } from './driver/play';
import type { Player } from './driver/Player';
import { accountOf, atRest } from './logIn';

export const FOR_EVER = 3_600_000;

/** Options of a journey with a single tournament, "Test". Nothing happens there because of the time. */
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

/** Makes the server register the player, who is in the lobby. */
export async function register(player: Player): Promise<Tournament> {
  const tournament = player.practice.world.tournaments[0]!;
  await atRest(player, '#homeCash');
  tournament.register(accountOf(player));
  return tournament;
}

/** Starts the tournament. Its table opens automatically, and the first hand begins. The player has seat 0. */
export async function start(player: Player, prepare?: (tournament: Tournament) => void): Promise<Tournament> {
  const tournament = await register(player);
  tournament.begin();
  await player.see('#tournamentStatus');
  await player.gone('#homeCash');
  prepare?.(tournament);
  tournament.nextLevel();
  return tournament;
}

/** Options for journeys that measure times. The test can stop the page's clock. */
export const HELD_CLOCK: PlayOptions = {
  before: player => {
    // After a stop, this clock runs all missed timers. A real browser skips them.
    player.expectFault('Skip UpdateTimer');
    return player.page.clock.install();
  },
};

export const STEP = 100;

/**
 * Runs `act` while the page's clock advances step by step, even on a slow computer. Returns each new result
 * of `look` with its time. The player's touches take only little time on this clock.
 */
export async function watch<T>(
  { page }: Player,
  act: () => unknown,
  length: number,
  look: () => Promise<T>,
): Promise<{ at: number; seen: T }[]> {
  const changes: { at: number; seen: T }[] = [];
  await page.clock.pauseAt(await page.evaluate(() => Date.now() + 3000));
  let step = STEP / 10;
  const acting = Promise.resolve(act()).then(() => (step = STEP));
  for (let at = 0; at <= length; at += step) {
    await page.clock.runFor(step);
    const seen = await look();
    if (!isDeepStrictEqual(seen, changes.at(-1)?.seen)) changes.push({ at, seen });
  }
  await page.clock.resume();
  await acting;
  return changes;
}
