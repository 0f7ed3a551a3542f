import { beforeAll, expect, it } from 'vitest';
import { ComplexFormat } from '../../../format/ComplexFormat';
import { openTexts } from '../../../wording/testTexts';
import { resultText } from './resultText';

beforeAll(openTexts);

it.each([
  ['Comet: You finished in place 3.', 'Comet', 3],
  ['Comet: You are out before late registration ends.', 'Comet', 0],
  ['You are out before late registration ends.', '', 0],
])('tells "%s"', (text, tournamentName, place) => {
  const ranked = { tournamentName, placeFrom: place, placeTo: place } as never;
  expect(ComplexFormat.getLabel(resultText(ranked))).toBe(text);
});
