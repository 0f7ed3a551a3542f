// The tournaments of the site.
import { PLAY_MONEY } from '../accounts/wallets';
import { pineapple } from '../ofc/games';
import { GAMES, NO_LIMIT_HOLDEM } from '../rules/GameRules';
import type { TournamentKind } from './Tournament';
import { type Draw, type Payment, ticketFor } from './TournamentSettings';

/**
 * What a tournament changes from the defaults of `customTournament`.
 */
type More = Partial<TournamentKind>;

/**
 * In milliseconds, for levels and breaks.
 */
const MINUTE = 60_000;
/**
 * In minutes, not in milliseconds like `MINUTE`, because `startsIn` counts minutes: `7 * DAY` is
 * 10,080.
 */
const DAY = 24 * 60;
const ALL_WAYS: readonly Payment[] = ['BALANCE', 'TOURNAMENT_MONEY', 'TICKET', 'COMP_POINTS'];

/** Large prizes are more frequent than usual, so that developers can see them. */
export const DRAWS: readonly Draw[] = [
  [100, 100, [100]],
  [25, 400, [80, 12, 8]],
  [10, 1000, [80, 20]],
  [5, 2000, [100]],
  [3, 3000, [100]],
  [2, 3500, [100]],
];

/** Returns settings for tests. The default is a sit-and-go for six players. */
export const customTournament = (more: More = {}): TournamentKind => {
  // Read ahead of the object because the number of players depends on it. With only `seats: 3`,
  // the tournament takes exactly three players.
  const { seats = 6 } = more;
  // The type follows from the given keys, and draws win over a start time. The test is for the
  // presence of `startsIn`, not its value, so `startsIn: 0` still makes a scheduled tournament.
  // `more` is spread last and replaces whole values: a given `players` must contain both `least`
  // and `most`.
  return {
    id: '9101',
    name: 'Test',
    type: more.draws
      ? 'WINDFALL_TOURNAMENT'
      : 'startsIn' in more
        ? 'SCHEDULED_TOURNAMENT'
        : 'SITANDGO_TOURNAMENT',
    wallet: 'USD',
    rules: NO_LIMIT_HOLDEM,
    buyIn: 5_00,
    fee: 50,
    seats,
    players: { least: seats, most: seats },
    chips: 500,
    level: 0.75 * MINUTE,
    lateLevels: 0,
    company: 0,
    description: '',
    ...more,
  };
};

const kind = (id: number, name: string, description: string, more: More) =>
  customTournament({ id: String(id), name, description, ...more });

/**
 * A constant of its own, because both the list and the first tickets use it. The six late levels
 * of 12 minutes keep registration open for 72 minutes of play.
 */
const EVENING_STAR = kind(2002, 'Evening Star', 'Deep stacks and slow levels for a long evening.', {
  buyIn: 50_00,
  fee: 4_00,
  seats: 9,
  players: { least: 6, most: 90 },
  chips: 10_000,
  level: 12 * MINUTE,
  startsIn: 8 * DAY,
  lateLevels: 6,
  company: 17,
  payments: ALL_WAYS,
});

/**
 * Must be defined before the list, which makes a ticket for it while the module loads. `seats`
 * stays at the default of six, so the 18 players fill three tables. The late levels and the rebuy
 * levels are both two, which is 180,000 ms of play.
 */
const NOVA = kind(
  2005,
  'Nova',
  'Three tables, rebuys in the first two levels, an add-on, and a deal at the end.',
  {
    players: { least: 12, most: 18 },
    chips: 1500,
    level: 1.5 * MINUTE,
    startsIn: 1,
    lateLevels: 2,
    company: 14,
    payments: ALL_WAYS,
    rebuy: { cost: 5_00, fee: 0, chips: 1500, count: 3, levels: 2 },
    addon: { cost: 5_00, fee: 0, chips: 2500 },
    breaks: { every: 6, length: MINUTE },
    dealMaking: true,
  },
);

/**
 * Kinds without `startsIn` or `draws` become sit-and-go tournaments, and those with more than one
 * table must give `players` themselves, because the default is a single full table. The windfalls
 * at the end split their price into 93% buy-in and 7% fee, in cents: a price of 5 gives 465 and
 * 35, together 5.00. Their tags and level lengths are picked by position, so a new price needs a
 * new item in both arrays, and the new id must not collide with another.
 */
export const TOURNAMENTS: readonly TournamentKind[] = [
  kind(2001, 'Morning Star', '6-max with eight-minute levels.', {
    buyIn: 10_00,
    fee: 1_00,
    players: { least: 4, most: 60 },
    chips: 5000,
    level: 8 * MINUTE,
    startsIn: 7 * DAY,
    lateLevels: 4,
    company: 11,
  }),
  EVENING_STAR,
  kind(2003, 'Comet', 'Starts as soon as six players have registered.', {
    company: 3,
    payments: ALL_WAYS,
    dealMaking: true,
  }),
  kind(2004, 'Meteor', 'Heads-up, with a rematch as often as you both like.', {
    wallet: PLAY_MONEY,
    buyIn: 500_00,
    fee: 0,
    seats: 2,
    chips: 1000,
    rematch: true,
  }),
  kind(2020, 'Ananas', 'Three-handed open-face. The point value rises with each level.', {
    rules: pineapple('OFC_PINEAPPLE_OH'),
    seats: 3,
    company: 2,
    chips: 1000,
  }),
  NOVA,
  kind(2006, 'Milky Way', '500 players, and you can still register.', {
    buyIn: 2_00,
    fee: 20,
    seats: 9,
    players: { least: 100, most: 600 },
    chips: 2000,
    level: 2 * MINUTE,
    startsIn: 0,
    lateLevels: 6,
    company: 500,
    entries: { type: 'RE_ENTRY', most: 3 },
  }),
  kind(
    2007,
    'Hunter',
    'Half of each bounty is paid out, half is added to your own bounty. Some knockouts win the jackpot.',
    {
      company: 4,
      knockout: { bounty: 5_00, percent: 50, jackpot: { fee: 50, percent: 40 } },
    },
  ),
  kind(2008, 'Moon', 'The top two win a ticket to Nova.', {
    buyIn: 2_00,
    fee: 20,
    company: 4,
    satellite: ticketFor(NOVA),
  }),
  kind(2009, 'Eclipse', 'For friends only: the password is "eclipse".', {
    rules: GAMES.OMAHA,
    seats: 4,
    company: 2,
    password: 'eclipse',
  }),
  kind(2010, 'Pleiades', 'Up to three entries at once.', {
    buyIn: 1_00,
    fee: 10,
    players: { least: 18, most: 36 },
    chips: 1000,
    level: MINUTE,
    startsIn: 3,
    lateLevels: 3,
    company: 21,
    entries: { type: 'MULTI_ENTRY', most: 3 },
    payments: ALL_WAYS,
  }),
  kind(2011, 'Polaris', '$250 guaranteed.', {
    buyIn: 1_00,
    fee: 10,
    players: { least: 9, most: 45 },
    chips: 1500,
    level: MINUTE,
    startsIn: 2,
    lateLevels: 2,
    company: 12,
    guarantee: 250_00,
  }),
  kind(2012, 'Sunset', 'Ends after three levels. Prizes are split by chip counts.', {
    company: 4,
    chips: 1500,
    finish: 3,
  }),
  kind(2013, 'Orion', 'Shootout: the winners of three tables meet at the final table.', {
    seats: 3,
    players: { least: 9, most: 9 },
    company: 7,
    shootout: true,
  }),
  kind(2014, 'Perseids', 'Fast fold: fold and go straight to the next hand.', {
    players: { least: 12, most: 12 },
    company: 10,
    chips: 1500,
    level: MINUTE,
    fastFold: true,
  }),
  kind(2015, 'Southern Cross', 'Two tables of six, and a final table when nine players are left.', {
    players: { least: 10, most: 10 },
    company: 7,
    chips: 300,
    finalSeats: 9,
  }),
  ...[1, 5, 20].map((price, at) =>
    kind(2101 + at, `Windfall ${price}`, '', {
      buyIn: price * 93,
      fee: price * 7,
      seats: 3,
      draws: DRAWS,
      tags: ['tile_quick,#Turbo', 'tile_classic', 'tile_big'][at]!,
      level: [0.5, 0.75, 1][at]! * MINUTE,
      jackpot: 'Rainbow Jackpot',
      payments: ALL_WAYS,
    }),
  ),
];

/** The first tickets of every account. */
export const FIRST_TICKETS = [ticketFor(NOVA), ticketFor(EVENING_STAR)];
