/*
 * Compares finished English window titles with expected strings, going through the registered
 * formatters by id instead of calling the class. The app name, texts and formatters are set up
 * once before the tests, and the `format` helper turns non-breaking spaces into normal ones before
 * the comparison. Table cases override a few fields of shared base objects.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { AppInfo } from '../core/environment/AppInfo';
import { QVLog } from '../core/log/QVLog';
import { format, openTexts } from './testTexts';

vi.spyOn(QVLog, 'info').mockImplementation(() => {});

beforeAll(() => {
  AppInfo.appName = 'Tovra';
  openTexts();
});

const player = { exists: true, nick: 'mara_k' };
const balance = { total: 100, inPlay: 40, available: 60, wallet: 'USD' };

// The first item of a row is the expected title, and the rest are spread into the formatter as its
// parameters. The first row passes a balance too, but without an existing player the title stops
// after the app name.
test.each([
  ['Tovra Poker', { exists: false }, balance],
  ['Tovra Poker | Player: mara_k | Balance: $100', player, balance],
  ['Tovra Poker | Player: mara_k', player, balance, 'balanceIsHidden', 'ingame'],
  [
    'Tovra Poker | Player: mara_k | Balance: $100 (in play: $40  available: $60) | In play $40',
    player,
    balance,
    'additionalBalance',
    'ingame',
  ],
])('the title of the lobby is %j', (title, ...params) => {
  expect(format('windowTitleLobby', ...params)).toBe(title);
});

test('shows game and buy-in in the title of a tournament lobby', () => {
  const details = { exists: true, name: 'Comet', gameType: 'TEXAS_HOLDEM_NO_LIMIT' };
  const buyIn = { exists: true, buyIn: '11' };
  const title = format('windowTitleTournament', details, buyIn, { mode: 'USD' });
  expect(title).toBe("Comet  - $11 No-Limit Texas Hold'em");
  // Without the third argument there is no wallet to write the price in, so the title is empty.
  expect(format('windowTitleTournament', details, buyIn)).toBe('');
});

const cash = {
  tableName: 'Lyra',
  gameType: 'TEXAS_HOLDEM',
  limitMode: 'NO_LIMIT',
  stacksLow: 1,
  stacksHigh: 2,
  ante: 0,
  cap: 0,
  mode: 'USD',
};
const tournament = {
  ...cash,
  isTournament: true,
  tableNumber: 4,
  tournamentName: 'Comet',
  tournamentBuyIn: 11,
  tiStatus: { current: 'RUNNING' },
  tiCurrentLevel: { lowStake: 50, highStake: 100, ante: 10 },
};
/**
 * A period of 1 selects the "every hand" text, and without `rangeMax` the size is the single
 * number 2.
 */
const bombPot = { bombPot: true, bombPotSettings: { period: 1, rangeMin: 2 } };
const pineapple = { ...cash, gameType: 'OFC_PINEAPPLE', pointScore: 3, cap: 90, fantasy: 'CLASSIC' };

test.each([
  ["Lyra - $1/$2 NL Texas Hold'em - Hand: 7", cash, { currentHand: 7 }],
  ["Lyra - $1/$2, Ante $1, Cap $9 NL Texas Hold'em - Hand: -", { ...cash, ante: 1, cap: 9 }],
  ["Lyra - $1/$2, Bomb pot of 2 BB every hand NL Texas Hold'em - Hand: -", { ...cash, ...bombPot, ante: 1 }],
  ['Lyra - Ante $5 NL Seka 21 - Hand: -', { ...cash, gameType: 'SEKA21', ante: 5 }],
  ['Lyra - Point value $3 Cap $90 Pineapple (classic Fantasyland) - Hand: -', pineapple],
  ["4 Comet - $11 NL Texas Hold'em - 50/100 ante 10 - Hand: -", tournament],
  ["4 Comet - $11 NL Texas Hold'em - Break - Hand: -", { ...tournament, tiBreak: { active: true } }],
  [
    "4 Comet - Freeroll NL Texas Hold'em - Hand: -",
    { ...tournament, tournamentBuyIn: 0, tiCurrentLevel: null },
  ],
  [
    "4 Comet -  NL Texas Hold'em - Cancelled - Hand: -",
    { ...tournament, mode: undefined, tiStatus: { current: 'CANCELLING' } },
  ],
  ['The table is closed', cash, { closed: true }],
  ['', undefined],
])('the title of a table is %j', (title, details, status?: object) => {
  // Rows without a status get an empty object, because the formatter returns an empty title when
  // the status is undefined.
  expect(format('windowTitleTable', details, status ?? {})).toBe(title);
});
