// What the journeys through tournaments have in common.
import { isDeepStrictEqual } from 'node:util';
import { customTournament } from '../../practice/tournaments/kinds';
import type { Tournament, TournamentKind } from '../../practice/tournaments/Tournament';
import type { PlayOptions } from './driver/play';
import type { Player } from './driver/Player';
import { accountOf, atRest } from './logIn';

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

/** For journeys that measure times: with this option the page's clock can be held. */
export const HELD_CLOCK: PlayOptions = {
  before: player => {
    // After a standstill this clock makes up for every tick at once; a browser leaves them out.
    player.expectFault('Skip UpdateTimer');
    return player.page.clock.install();
  },
};

export const STEP = 100;

/**
 * Does something, and lets the page's time go on step by step, however slow the machine is. Answers what has been seen,
 * each time that it changed, with the time at which it did. What the player's finger does takes little of that time.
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
