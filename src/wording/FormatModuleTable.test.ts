/*
 * Checks the wording for cash tables by comparing the exact text from the format helper with the
 * one expected for given details and modifiers. The texts are opened once before the tests run,
 * and a few base records are spread and overridden so that a row shows just the field it is about.
 * A spy on the error log catches texts that look right but were produced with an error.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { QVLog } from '../core/log/QVLog';
import type { TableDetails } from './FormatModuleTable';
import { format, openTexts } from './testTexts';

/**
 * Kept in a constant because the second table of tests asserts on it. The info spy below just
 * keeps the output quiet.
 */
const errors = vi.spyOn(QVLog, 'error').mockImplementation(() => {});

vi.spyOn(QVLog, 'info').mockImplementation(() => {});

beforeAll(openTexts);
// Forgets the recorded calls but keeps the silent implementation, so one test's error cannot fail
// the next.
afterEach(() => errors.mockClear());

const holdem: TableDetails = {
  tableName: 'Lyra',
  gameType: 'TEXAS_HOLDEM',
  limitMode: 'NO_LIMIT',
  stacksLow: 1,
  stacksHigh: 2,
  mode: 'USD',
};
/**
 * All three limits are positive here, because a single one that is not removes the whole line of
 * limits. The ante of 5 must not show up in the expected text.
 */
const teenPatti = { ...holdem, gameType: 'TEEN_PATTI', blindsCount: 4, maxChaal: 10, maxPot: 100, ante: 5 };
const pineapple = { ...holdem, gameType: 'OFC_PINEAPPLE', pointScore: 3 };
const bombPot = { bombPot: true, bombPotSettings: { period: 2, rangeMin: 2, rangeMax: 5 } };

test.each<[details: TableDetails, text: string, ...modifiers: string[]]>([
  [holdem, "NL Hold'em $1/$2"],
  [{ ...holdem, pocket: null }, "NL Hold'em $1/$2"],
  [{ ...holdem, tableName: '' }, ''],
  [{ ...holdem, stacksHigh: 0 }, "NL Hold'em $1"],
  [{ ...holdem, stacksLow: 0, ante: 0.5, cap: 40 }, "NL Hold'em $2  Ante: $0.50  Cap: $40"],
  [{ ...holdem, cap: -1 }, "NL Hold'em $1/$2"],
  [
    { ...holdem, cap: 40, burnCards: true, burnCardsRound: 'TURN' },
    "NL Hold'em $1/$2\nCap: $40\nBurn card on the turn",
    'narrow',
  ],
  [{ ...holdem, ...bombPot, ante: 1 }, "NL Hold'em $1/$2  Bomb pot of 2-5 BB every 2 hands"],
  [{ ...holdem, burnCards: true, burnCardsRound: 'TURN' }, "NL Hold'em $1/$2 Burn card on the turn"],
  [{ ...holdem, gameType: 'TURKISH', ante: 5 }, 'Turkish Poker   Boot: $5'],
  [pineapple, 'Lyra\nPoint value: $3'],
  [teenPatti, 'Teen Patti $1/$2\nMax blind rounds: 4, Max chaal: $10, Max pot: $100'],
  [teenPatti, 'Teen Patti $1/$2\nMax blind rounds: 4, Max chaal: $10, \nMax pot: $100', 'Portrait'],
  [{ ...teenPatti, maxPot: 0 }, 'Teen Patti $1/$2'],
  [{ ...teenPatti, blindsCount: -1, maxChaal: -1, maxPot: -1 }, 'Teen Patti $1/$2'],
  [{ isTournament: true, tournamentName: 'Comet', cap: 5 }, 'Comet'],
  [
    {
      isTournament: true,
      tournamentName: 'Comet',
      bombPot: true,
      bombPotSettings: { period: 1, rangeMin: 3 },
    },
    'Comet  Bomb pot of 3 BB every hand',
  ],
])('a table with %j is described as %j', (details, text, ...modifiers) => {
  expect(format('tableInfo', details, ...modifiers)).toBe(text);
});

/**
 * The stakesSortSource key marks this as a lobby record. Its ante is a string, and the empty one
 * must count as no ante.
 */
const row = { mode: 'EUR', gameType: 'OMAHA', stakesSortSource: 1, stakesSortSource1: 2, ante: '' };

// The session rows sit on both sides of one hour: 3,600,001 minus a start of 1 is exactly an hour
// and stays 60:00, while one millisecond more gives 1:00:00.
test.each([
  ['$1/$2, Ante: 0.5, Cap $40', 'tableStakesValue', { ...holdem, ante: 0.5, cap: 40 }],
  ['1 €/2 €', 'tableStakesValue', row],
  ['1 €', 'tableStakesValue', { ...row, stakesSortSource1: undefined }],
  [', Cap 9 €', 'tableStakesValue', { ...row, gameType: 'TURKISH', capSortSource: 9 }],
  ['3 €', 'tableStakesValue', { ...row, gameType: 'SEKA21', ante: '3' }],
  ['Point value', 'tableStakesLabel', 'JOKER_PINEAPPLE_OH'],
  ['Play money', 'tableMode', 'PLAYMONEY'],
  ['EUR', 'tableMode', 'EUR'],
  ['#1234', 'tableHand', 1234, '#'],
  ['', 'tableHand', -1, '#'],
  ['$0', 'tableStateStacks', 0, 'USD', '', 'hud'],
  ['Discard [2]', 'tableGameButton', 'ChangeCards', { selectedCards: ['AS', 'KS'] }],
  ['Stand pat', 'tableGameButton', 'ChangeCards', { selectedCards: [] }],
  ['', 'tableGameButton', 'Fold'],
  ['60:00', 'tableSessionTime', { getTime: () => 3_600_001 }, 1],
  ['1:00:00', 'tableSessionTime', { getTime: () => 3_600_002 }, 1],
  ['', 'tableSessionTime', { getTime: () => 3_600_002 }, 'x'],
])('%j is %s of %j', (text, id, ...params) => {
  expect(format(id, ...params)).toBe(text);
  expect(errors).not.toHaveBeenCalled();
});

// Matches patterns instead of whole strings, so just the style name, the sign and the amount are
// fixed, not the markup around them.
test('shows losses and wins in different formats', () => {
  expect(format('tableStateStacks', -150, 'USD', '', 'hud')).toMatch(/hud.*minus.*>-\$150</);
  expect(format('tableStateStacks', '150', 'USD', '', 'hud')).toMatch(/hud.*plus.*>\$150</);
});
