/*
 * Defines the settings of the tables on offer. One builder works out complete settings from a few
 * values, and the lists below it are short rows that are mapped through it. Special settings in a
 * row replace what the builder worked out. Amounts are in cents, written with an underscore before
 * the last two digits, so 2_00 is two dollars. Ids are a fixed start plus the position in the
 * list, so the order of the rows matters.
 */
import { PLAY_MONEY } from '../accounts/wallets';
import type { Cents } from '../money';
import { openFaceTable, pineapple } from '../ofc/games';
import { GAMES, type GameRules, NO_LIMIT_HOLDEM } from '../rules/GameRules';
import type { RakeStep } from '../rules/pots';
import type { TableSettings } from '../table/TableSettings';

/** The rake is 5 cents of each dollar. Its maximum depends on the number of players. */
const RAKE: readonly RakeStep[] = [
  { players: 2, part: 5, per: 1_00, most: 50 },
  { players: 3, part: 5, per: 1_00, most: 1_00 },
  { players: 5, part: 5, per: 1_00, most: 3_00 },
];

/**
 * Any part of the settings. What is given here wins over the builder's own values.
 */
type More = Partial<TableSettings>;

/**
 * A big blind of 2_00 gives a small blind of 1_00 and buy-ins from 80_00 to 200_00. For 25 the
 * small blind is 10, because half would not be a whole cent. The extra settings must stay last to
 * win: Hydra's maximum becomes 125_00 instead of 50_00. Pass the big blind as the argument, since
 * one in the extra settings would not change the small blind or the buy-ins. The rake looks at the
 * wallet in the extra settings, so play money has none.
 */
export const table = (
  id: number,
  name: string,
  big: Cents,
  seats: number,
  company: number,
  more: More = {},
): TableSettings => ({
  id: String(id),
  name,
  wallet: 'USD',
  rules: NO_LIMIT_HOLDEM,
  seats,
  small: big === 25 ? 10 : big / 2,
  big,
  minBuyIn: big * 40,
  maxBuyIn: big * 100,
  rake: more.wallet === PLAY_MONEY ? [] : RAKE,
  company,
  chatty: true,
  ...more,
});

/**
 * A copy that differs only in its limit, so the lobby lists it under the same game as no-limit
 * hold'em.
 */
const FIXED_LIMIT_HOLDEM: GameRules = { ...NO_LIMIT_HOLDEM, limit: 'LIMIT' };
/**
 * Five to ten big blinds at a table with a big blind of 1_00, where the builder alone would ask
 * for 40_00 to 100_00.
 */
const SHORT_STACKS = { minBuyIn: 5_00, maxBuyIn: 10_00 };

/** The name, the big blind, the seats, the number of house players, and special settings. */
const LIVELY: [string, Cents, number, number, More?][] = [
  ['Orion', 50, 6, 4, { rules: GAMES.OMAHA }],
  ['Pegasus', 1_00, 6, 4, { rules: FIXED_LIMIT_HOLDEM }],
  ['Hydra', 50, 10, 8, { ante: 10, tags: ['deep'], maxBuyIn: 125_00 }],
  ['Taurus', 1_00, 6, 4, { straddle: true }],
  ['Vela', 1_00, 6, 3],
  ['Pavo', 10, 6, 4, { tags: ['beginners'] }],
  ['Lepus', 10, 6, 2, { tags: ['fast'], turn: 8000 }],
  ['Octans', 10, 6, 0, { tags: ['beginners'] }],
  ['Phoenix', 50, 6, 4, { boards: 2 }],
  ['Triangulum', 1_00, 6, 4, { rules: GAMES.OMAHA, boards: 3 }],
  ['Scutum', 50, 6, 4, { insurance: true }],
  ['Fornax', 50, 6, 4, { bombPots: { period: 3, blinds: 3 }, tags: ['&name_fornax'] }],
  ['Corona', 1_00, 6, 4, { cap: 20_00 }],
  ['Aquila', 50, 9, 6, { jackpotFee: 10, forcedShowdown: true, tags: ['&name_aquila'] }],
  ['Chamaeleon', 50, 6, 4, { anonymous: true }],
  ['Sagitta', 1_00, 4, 3, { allInOrFold: true, ...SHORT_STACKS }],
  ['Volans', 50, 6, 3, { flipOut: true, cap: 2_00 }],
  ['Ara', 50, 6, 4, { burn: true }],
  ['Libra', 50, 9, 6, { rules: GAMES.OMAHA_HIGH_LOW }],
  ['Cepheus', 1_00, 6, 4, { rules: GAMES.OMAHA5CARD }],
  ['Pisces', 50, 6, 3, { rules: GAMES.OMAHA5CARD_HIGH_LOW, wallet: 'EUR' }],
  ['Hercules', 2_00, 6, 4, { rules: GAMES.OMAHA6CARD }],
  ['Auriga', 50, 6, 3, { rules: GAMES.OMAHA6CARD_HIGH_LOW }],
  ['Centaurus', 1_00, 5, 3, { rules: GAMES.OMAHA7CARD }],
  ['Eridanus', 50, 5, 3, { rules: GAMES.OMAHA7CARD_HIGH_LOW }],
  ['Sextans', 50, 6, 4, { rules: GAMES.TEXAS_6PLUS, ante: 25 }],
  ['Lynx', 50, 6, 3, { rules: GAMES.OMAHA6PLUS }],
  ['Cancer', 20, 6, 4, { rules: GAMES.REVERSE_HOLDEM }],
  ['Crux', 20, 6, 4, { rules: GAMES.POKER3X4 }],
  ['Pictor', 50, 6, 4, { rules: GAMES.DRAW5CARD }],
  ['Corvus', 50, 5, 3, { rules: GAMES.POKER32CARD }],
  ['Columba', 50, 5, 3, { rules: GAMES.MASTOURA }],
  ['Grus', 1_00, 6, 4, { rules: GAMES.BADUGI }],
  ['Indus', 20, 6, 4, { rules: GAMES.TEEN_PATTI, small: 20 }],
  ['Lupus', 20, 6, 4, { rules: GAMES.SEKA21, small: 20 }],
  ['Delphinus', 10_00, 6, 4, { rules: GAMES.OMAHA, wallet: PLAY_MONEY, tags: ['beginners'] }],
];

/**
 * The rows of LIVELY get ids from 1010, now up to 1045. Add new rows at the end, because one in
 * the middle moves the ids after it. The list can grow up to 1100, as 1101 belongs to a pool. A
 * row's own settings come last, so it can also switch off lively or offersBlinds.
 */
export const TABLES: readonly TableSettings[] = [
  table(1001, 'Andromeda', 2_00, 6, 5),
  table(1002, 'Lyra', 1_00, 6, 4),
  table(1003, 'Cygnus', 50, 9, 7),
  table(1004, 'Perseus', 10_00, 6, 3),
  table(1005, 'Gemini', 2_00, 2, 1),
  // This table is full, so that players can test the waiting list.
  table(1006, 'Draco', 25, 6, 6),
  table(1007, 'Argo', 1_00, 6, 3, { password: 'argo' }),
  table(1008, 'Carina', 1_00, 6, 4, { wallet: 'EUR' }),
  table(1009, 'Ursa', 20_00, 9, 6, { wallet: PLAY_MONEY }),
  ...LIVELY.map(([name, big, seats, company, more], at) =>
    table(1010 + at, name, big, seats, company, { lively: true, offersBlinds: true, ...more }),
  ),
];

/** The name, the value of a point, the seats and the game. */
const OPEN_FACE: [string, Cents, number, GameRules][] = [
  ['Tucana', 1_00, 3, pineapple()],
  ['Dorado', 50, 2, pineapple('OFC_PINEAPPLE', { games: 2, fantasy: 'CLASSIC_PROGRESSIVE' })],
  ['Musca', 50, 3, pineapple('OFC_PINEAPPLE_OH')],
  ['Vulpecula', 1_00, 3, pineapple('JOKER_PINEAPPLE', { royalty: 'RUSSIAN' })],
  ['Lacerta', 20, 2, pineapple('JOKER_PINEAPPLE_OH', { royalty: 'RUSSIAN' })],
  [
    'Monoceros Fantasy',
    20,
    3,
    pineapple('OFC_PINEAPPLE_OH', { fantasy: 'CLASSIC_PROGRESSIVE', generous: true }),
  ],
];

/**
 * Ids run from 1201 to 1206. House players take all seats but one, which leaves a seat free. The
 * value of a point goes in as the big blind, and the settings from openFaceTable then replace what
 * the builder made of it.
 */
export const OPEN_FACE_TABLES: readonly TableSettings[] = OPEN_FACE.map(([name, point, seats, rules], at) =>
  table(1201 + at, name, point, seats, seats - 1, { ...openFaceTable(point, rules), chatty: false }),
);

/** A quiet table for tests. It allows almost any buy-in, and the rake is one cent of every twenty. */
export const customTable = (settings: More = {}): TableSettings =>
  table(9001, 'Test', settings.big ?? 20, 6, 0, {
    minBuyIn: 1,
    maxBuyIn: 1000_00,
    rake: [{ players: 2, part: 1, per: 20, most: 3_00 }],
    chatty: false,
    ...settings,
  });

/**
 * No house players are set for the pool. The lobby reads fastFold as the highest number of entries
 * that one player can have, here 4.
 */
export const POOLS: readonly TableSettings[] = [
  table(1101, 'Shooting Star', 20, 6, 0, { fastFold: 4, chatty: false }),
];
