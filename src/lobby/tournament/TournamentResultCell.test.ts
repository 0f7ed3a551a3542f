// @vitest-environment happy-dom
import { beforeAll, expect, it } from 'vitest';
import { useControls } from '../../controls/testControls';
import { ComplexFormat } from '../../format/ComplexFormat';
import { openTexts } from '../../wording/testTexts';
import { TournamentResultCell } from './TournamentResultCell';

// The expected texts come from the real wording, so it has to be loaded before the first row runs.
useControls();
beforeAll(openTexts);

// The values stand in the order of the fields in the key. A place of 0 falls back to the plain
// rank, and an amount of 0 counts as no prize, so the stack decides between "Playing" and "-".
it.each<[string, unknown[], string]>([
  ['rank:prize', ['9', { placeFrom: 3, placeTo: 3 }], '3'],
  ['rank:prize', ['9', { placeFrom: 4, placeTo: 6 }], '4-6'],
  ['rank:prize', ['9', { placeFrom: 0 }], '9'],
  ['prizeAmount:stack:prize', [undefined, 1500, undefined], 'Playing'],
  ['prizeAmount:stack:prize', [undefined, 1500, { amount: 5, mode: 'USD' }], '$5'],
  ['prizeAmount:stack:prize', [undefined, 0, { amount: 0 }], '-'],
  ['deal', [false], ''],
  ['nick', ['Ann'], 'Ann'],
])('formats %s of %j as "%s"', (field, values, text) => {
  expect(ComplexFormat.getLabel(new TournamentResultCell().formatData(values, field.split(':'), 0))).toBe(
    text,
  );
});
