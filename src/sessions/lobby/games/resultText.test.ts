import { beforeAll, expect, it } from 'vitest';
import { ComplexFormat } from '../../../format/ComplexFormat';
import { holdServices } from '../../../services/NetworkServices';
import { openTexts } from '../../../wording/testTexts';
import { resultText } from './resultText';

const table = (name: string, meRanked: boolean) => ({
  tournamentId: 'several',
  connected: true,
  details: { isMultiEntry: true, tableName: name },
  status: { mySeat: 2, meRanked },
});

beforeAll(() => {
  openTexts();
  holdServices({ networks: { tables: [table('Comet #1', true), table('Comet #4', false)] } } as never);
});

it.each([
  ['Comet: You finished in place 3.', 'Comet', 3],
  ['Comet: You are out before late registration ends.', 'Comet', 0],
  ['You are out before late registration ends.', '', 0],
  [
    'Comet: One of your entries is out before late registration ends. You play on at Comet #4.',
    'Comet',
    0,
    'several',
  ],
])('tells "%s"', (text, tournamentName, place, tournamentId = 'single') => {
  const ranked = { tournamentId, tournamentName, placeFrom: place, placeTo: place } as never;
  expect(ComplexFormat.getLabel(resultText(ranked))).toBe(text);
});
