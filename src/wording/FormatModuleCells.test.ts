/*
 * Asks for the texts of the lobby lists by format id and compares whole strings, so both the
 * choice of text and the formatting of values are checked. The plain cases sit in one table of
 * rows, while cases that need a changed setting, a fixed clock or a loop over the games have their
 * own tests. The spy on the error log is shared: it is cleared before each test, and the table
 * test also requires that it stays unused.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { GameTypes } from '../net/vocabulary/tables/GameTypes';
import { TimeMeasures } from '../format/time/TimeMeasures';
import { format, openTexts } from './testTexts';

/**
 * Keeps errors out of the output and records them, so a test can tell a correct text from one that
 * came with a logged error.
 */
const errors = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
vi.spyOn(QVLog, 'info').mockImplementation(() => {});

beforeAll(openTexts);
beforeEach(() => {
  // Forgets the recorded calls only; the silent replacement stays in place for the next test.
  errors.mockClear();
});
afterEach(() => {
  // The countdown test installs a fake clock, which would otherwise stay active for later tests.
  vi.useRealTimers();
});

/**
 * A table with stakes 1000 and 2000, shown as $1K/$2K. Rows below spread it and change only the
 * fields that lead to another case.
 */
const table = {
  type: 'SINGLE_TABLE',
  game: 'OMAHA_POT_LIMIT',
  mode: 'USD',
  attrs: [''],
  ante: '',
  stakesSortSource: 1000,
  stakesSortSource1: 2000,
};
/**
 * Both ways of registering are present, so the buy-in is shown as $10 and not as a ticket.
 */
const tournament = {
  type: 'SCHEDULED_TOURNAMENT',
  mode: 'USD',
  registrationTypes: 'BALANCE|TICKET',
  buyInSort0Source: 10,
  playersSort0: 12,
  playersMin: 20,
};

// Each row holds the expected text, the format id and then the parameters, whose number varies
// with the id.
test.each([
  ['PL Omaha', 'cellGameInfo', table],
  ['Classic Pineapple OFC', 'cellGameInfo', { game: 'OFC_PINEAPPLE', fantasy: 'CLASSIC', isChina: true }],
  ['Pineapple OFC', 'cellGameInfo', { game: 'OFC_PINEAPPLE', fantasy: 'NONE|CLASSIC', isChina: true }],

  ['$1K/$2K', 'cellGameStakes', table],
  ['$1K', 'cellGameStakes', { ...table, stakesSortSource1: undefined }],
  [
    '$200, Ante: $20',
    'cellGameStakes',
    { ...table, attrs: ['BUTTON_BLIND'], stakesSortSource: 200, stakesSortSource1: undefined, ante: '20' },
  ],
  ['$5', 'cellGameStakes', { ...table, game: 'SEKA21', ante: '5' }],
  ['$3', 'cellGameStakes', { ...table, isChina: true, pointScoreSortSource: 3 }],
  ['', 'cellGameStakes', tournament],

  ['$10', 'cellTourneyBuyIn', tournament],
  ['Freeroll', 'cellTourneyBuyIn', { ...tournament, buyInSort0Source: 0 }],
  ['Ticket', 'cellTourneyBuyIn', { ...tournament, registrationTypes: 'ticket' }],

  ['', 'cellTourneyPrize', { ...tournament, type: 'LIVE_TOURNAMENT', tourneyPrizePoolSort0: 0 }],
  ['Ticket', 'cellTourneyPrize', { timeLimited: true, satellites: 'notMain', tourneyPrizePoolSort0: 0 }],
  ['$1.5K', 'cellTourneyPrize', { ...tournament, tourneyPrizePoolSort0: 1500 }],

  ['12/20', 'cellTourneyPlayers', tournament, 'red'],
  ["<font color='red'>12</font>/20", 'cellTourneyPlayers', { ...tournament, running: true }, 'red'],
  ['Player 7', 'cellTourneyPlayer', { nickname: null, anonym: 'Player 7' }],

  ['Add-on break', 'cellTourneyLevelInfo', 'OMAHA', { lowStake: 5, break: true, addonBreak: true }],
  ['Rebuys end', 'cellTourneyLevelInfo', 'OMAHA', { lateRegPeriodEnd: false, rebuyPeriodEnd: false }],
  [
    'Late registration ends\nBreak',
    'cellTourneyLevelInfo',
    'OMAHA',
    { lateRegPeriodEnd: true, rebuyPeriodEnd: false, break: true },
  ],
  ['50/100, Ante: 10', 'cellTourneyLevelInfo', 'OMAHA', { lowStake: 50, highStake: 100, ante: 10 }],
  ['Point value: 5', 'cellTourneyLevelInfo', 'JOKER_PINEAPPLE_OH', { pointScore: 5 }],
  ['10', 'cellTourneyLevelInfo', 'TEEN_PATTI', { lowStake: 50, ante: 10 }],
  ['', 'cellTourneyLevelInfo', 'OMAHA', {}],

  [
    "Prize: <font color='gold'>$30</font> (x3, buy-in $10)",
    'cellWindfallWin',
    { prizePool: 30, multiplier: 3, buyIn: 10, mode: 'USD' },
    'gold',
  ],
  [
    'Jackpot: $30 (buy-in $10)',
    'cellWindfallWin',
    { jackpotPrize: true, prizePool: 30, buyIn: 10, mode: 'USD' },
  ],
  ['Waiting for 2 players', 'cellWindfallInfo', { status: 'REGISTERING', seats: 3, players: 1 }],
  ['Waiting for 1 player', 'cellWindfallInfo', { status: 'REGISTERING', seats: 3, players: 2 }],
  ['Your rank: 2 of 3', 'cellWindfallInfo', { status: 'RUNNING', rank: 2, placeRemaining: 3 }],
])('%j is %s of %j', (text, id, ...params) => {
  expect(format(id, ...params)).toBe(text);
  expect(errors).not.toHaveBeenCalled();
});

// The same record gives "PL Omaha" with the setting on and "Omaha" with it off, as the limit then
// drops out of the text key.
test('shows the limit of a windfall only if the settings say so', () => {
  const windfall = { type: 'WINDFALL_TOURNAMENT', gameType: 'OMAHA', limitType: 'POT_LIMIT' };
  expect(format('cellGameInfo', windfall)).toBe('PL Omaha');
  const setting = vi.spyOn(AppSettings, 'boolean').mockReturnValue(false);
  expect(format('cellGameInfo', windfall)).toBe('Omaha');
  // Gives the real setting back, since the spy sits on an object shared with the other tests.
  setting.mockRestore();
});

test('counts down the time until a table closes', () => {
  // Stops the clock at a round time, so the distance to the expiration date is exactly five
  // minutes however long the test runs.
  vi.useFakeTimers({ now: 1e12 });
  const expirationDate = 1e12 + 5 * TimeMeasures.MINUTE;
  expect(format('cellGameStakes', { ...table, expirationDate })).toBe('Closing: 5 minutes');
});

test('has a name for every game', () => {
  // GameTypes also holds lists such as CHINESE_GAMES, and only its string values are single games.
  for (const gameType of Object.values(GameTypes).filter(value => typeof value === 'string')) {
    const isChina = GameTypes.CHINESE_GAMES.includes(gameType);
    // Chinese games are combined with fantasy rules, the others with limits that become part of
    // the game name, such as OMAHA_POT_LIMIT.
    for (const limit of isChina ? ['NONE', 'UNLIMITED_PROGRESSIVE'] : ['LIMIT', 'NO_LIMIT', 'POT_LIMIT']) {
      const game = isChina ? gameType : `${gameType}_${limit}`;
      const windfall = { type: 'WINDFALL_TOURNAMENT', gameType, limitType: limit };
      const names = [
        format('cellGameInfo', { game, fantasy: limit, isChina }),
        format('cellGameInfo', windfall),
      ];
      // Looks for an element that is an empty string; the second argument names the game in the
      // failure message.
      expect(names, game).not.toContain('');
    }
  }
});
