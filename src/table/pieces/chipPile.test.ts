/*
 * Checks which chips are chosen for an amount and where they are placed, both in one mixed column
 * and in a column for each value.
 */
import { expect, test } from 'vitest';
import { countChips, pileChips, type PileStyle } from './chipPile';

const STYLE: PileStyle = {
  values: [1, 5, 25, 100],
  stackLimit: 10,
  columnMax: 0,
  step: 4,
  columnGap: 40,
  chipWidth: 40,
  chipHeight: 45,
};

// A limit cuts off the lowest values, because the chips are listed from the highest. The extra
// lowest chip appears only if there would be none: 0.5 gives one chip, but 1.5 does not give two.
test.each([
  [287, 10, [100, 100, 25, 25, 25, 5, 5, 1, 1]],
  [287, 4, [100, 100, 25, 25]],
  [287, 0, []],
  [0.5, 10, [1]],
  [1.5, 10, [1]],
  [1e12, 2, [100, 100]],
])('chips for %d in a column of at most %d', (amount, stackLimit, values) => {
  expect(pileChips(amount, false, { ...STYLE, stackLimit }).map(chip => chip.value)).toEqual(values);
});

test('calculates cents exactly', () => {
  // In floating point 0.3 / 0.1 is slightly below 3 and would be floored to 2.
  expect(countChips(0.3, [0.01, 0.1])).toEqual([[0.1, 3]]);
});

test.each([
  [0, { 1: -60, 5: -20, 25: 20, 100: 60 }],
  [2, { 25: -20, 100: 20 }],
])('with at most %d columns, the highest values are on the right', (columnMax, centres) => {
  const pile = pileChips(287, true, { ...STYLE, columnMax });
  // Adding half the chip width turns the left edge into the centre of the column.
  expect(Object.fromEntries(pile.map(({ value, x }) => [value, x + 20]))).toEqual(centres);
  expect(pile.at(-1)!.y).toBe(-26);
});

test('columns without a limit still have a maximum height', () => {
  expect(pileChips(1e12, true, { ...STYLE, stackLimit: 0 }).length).toBeLessThan(100);
});
