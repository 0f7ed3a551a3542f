/*
 * Plays tournaments of different kinds until enough of them have ended, and then lets the Book
 * check them. Each round picks its kinds by the seed and starts a Phone with them and one ordinary
 * table. The Book exists before the first move, so it accompanies the whole walk, while
 * muddleThrough drives the Regular towards the goal.
 */
import { afterEach } from 'vitest';
import { customTable } from '../../practice/lobby/games';
import { customTournament } from '../../practice/tournaments/kinds';
import type { TournamentKind } from '../../practice/tournaments/Tournament';
import { FormatService } from '../../src/format/FormatService';
import { FormatsPoker } from '../../src/wording/FormatsPoker';
import { Book } from './Book';
import { Phone } from './Phone';
import { Regular } from './Regular';
import { isLong, rounds } from './rounds';
import { muddleThrough } from './troubles';

/** Number of tournaments that are played until they end. */
const COUNT = isLong ? 12 : 1;
const RICH = 1_000_000_00;
const QUICK = {
  handsPerLevel: 4,
  breaks: { every: 2, length: 5000 },
  chips: 1500,
  arrival: 300,
  seating: 1000,
};
/** Small tables and a field that doesn't fill them, so that there is always a table with too few players. */
const FIELD: Partial<TournamentKind> = {
  type: 'SCHEDULED_TOURNAMENT',
  seats: 3,
  players: { least: 10, most: 10 },
  company: 7,
};
/**
 * Whatever follows FIELD overrides it, as the four seats of the rebuys do. Ten players need four
 * tables of three seats or three tables of four; either way, two of twelve seats stay empty.
 */
const KINDS: Partial<TournamentKind>[] = [
  { id: '1', name: 'Sit-and-go' },
  { id: '2', name: 'Knock-out', ...FIELD, knockout: { bounty: 3_33, percent: 50 } },
  {
    id: '3',
    name: 'Rebuys',
    ...FIELD,
    seats: 4,
    rebuy: { cost: 10_00, fee: 1_00, chips: 500, count: 3, levels: 3 },
    addon: { cost: 7_77, fee: 0, chips: 1000 },
  },
  { id: '4', name: 'Three entries', ...FIELD, entries: { type: 'MULTI_ENTRY', most: 3 } },
  { id: '5', name: 'Final table', ...FIELD, finalSeats: 6 },
  { id: '6', name: 'Fast-fold', ...FIELD, fastFold: true },
];

let phone: Phone | undefined;
afterEach(() => phone?.end());

rounds('tournaments', 1, async (random, seed, diary) => {
  for (const formatter of FormatsPoker.links()) FormatService.register(formatter);
  // The kind comes after QUICK, so it could replace the quick settings. Seed 1 plays the
  // knock-out, and a long run adds the rebuys. Seed 5 takes the last kind and wraps round to the
  // first.
  const tournaments = (isLong ? [0, 1] : [0]).map(step =>
    customTournament({ ...QUICK, ...KINDS[(seed + step) % KINDS.length] }),
  );
  phone = await Phone.start(
    { seed: `soak ${seed}`, tables: [customTable({ company: 3, wallet: 'EUR' })], tournaments },
    random,
    diary,
  );
  const { account, practice } = phone;
  for (const wallet in account.cash) account.cash[wallet] = RICH;
  const book = new Book(phone);
  const player = new Regular(phone, random);
  // A long run starts with two tournaments but waits for twelve to end. The goal therefore relies
  // on the world adding new ones and keeping those that have ended in its list.
  await muddleThrough(
    phone,
    random,
    player,
    () => practice.world.tournaments.filter(({ end }) => end).length >= COUNT,
  );
  // The last result may still be on its way.
  await phone.pass(5000);
  book.check();
  await phone.pass(1000);
  if (isLong) console.info(tournaments.map(({ name }) => name).join(), player.referee.seen);
});
