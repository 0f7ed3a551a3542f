/*
 * Checks the finished texts for level changes and open hands. Both tables of cases pass the result
 * of a function from texts.ts through ComplexFormat.getLabel, so they compare what a label shows
 * and not the raw locale template. A changed translation can therefore fail a case just as a
 * changed function can.
 */
import { expect, it } from 'vitest';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { ComplexFormat } from '../../../format/ComplexFormat';
import { withTables } from '../../../sessions/table/testTable';
import type { GameDetails } from '../../contracts/tableInfo';
import { getStackLevelChangeMessage, openHandText } from './texts';

withTables();

// The rows with an empty text cover a small stake of 0 and a missing level. TEEN_PATTI has a small
// stake of 0 too, but its text depends on the boot alone.
it.each([
  ['TEXAS_HOLDEM', false, { lowStake: 10, highStake: 20 }, 'Blinds are now 10/20'],
  ['TEXAS_HOLDEM', false, { lowStake: 10, highStake: 20, ante: 2 }, 'Blinds are now 10/20, ante 2'],
  ['TEXAS_HOLDEM', true, { lowStake: 10, highStake: 20 }, 'Blinds are now 20'],
  ['TEXAS_HOLDEM', false, { lowStake: 0, highStake: 20 }, ''],
  ['TEXAS_HOLDEM', false, undefined, ''],
  ['TEEN_PATTI', false, { lowStake: 0, ante: 0, boot: 5 }, 'The boot is now 5'],
  ['SEKA21', false, { ante: 5 }, 'The ante is now 5'],
])('text for a new level of %s (button blind: %s) %o', (gameType, buttonBlind, currentLevel, text) => {
  const details = { gameType, buttonBlind, tournamentInfo: { currentLevel } } as GameDetails;
  expect(ComplexFormat.getLabel(getStackLevelChangeMessage(details))).toBe(text);
});

// A chance of 0 is still shown, because only an undefined one counts as missing. Without a
// strength the text has no leading comma. The last row expects both the tag and the locale pattern
// in a hand name to stay literal text.
it.each([
  [true, { strength: 'Flush', winProbability: 42 }, 'Flush, <b>42%</b>'],
  [true, { winProbability: 0, split: true }, '<b>0% tie</b>'],
  [false, { strength: 'Flush', winProbability: 42 }, 'Flush'],
  [true, { strength: '<img/>{locale|STR_OK}' }, '&lt;img&#x2f;&gt;{locale|STR_OK}'],
] as const)('names an open hand (chances shown: %s) %o', (shown, combination, text) => {
  // Each row writes the setting itself, so no row depends on the one before it.
  AppSettings.setRecord(PokerSettings.TABLE_SHOW_WIN_PROC, shown);
  expect(ComplexFormat.getLabel(openHandText(combination))).toBe(text);
});
