/*
 * Checks the sorting and width helpers of a grid against tables of inputs and exact results,
 * without creating a grid. The width cases build their columns with `column`, and a run with
 * random limits shows that the loop in `fitColumns` ends.
 */
import { expect, test } from 'vitest';
import { readSorting, sortKeys } from './columnSort';
import { fitColumns, percentsByWidth, type Column } from './columnWidths';

const column = (percentWidth: number, more: Partial<Column> = {}) => ({
  percentWidth,
  width: 0,
  minWidth: 15,
  maxWidth: 10000,
  ...more,
});

// In "one held and released", the first column gets 10 percent of 300, which is 30, and is held at
// 60. The second would get 240 and is held at 100. That leaves 200 for the first, so it is
// released.
test.each<[string, number, Column[], number[] | undefined, boolean?]>([
  ['the last column gets the remainder', 301, [column(50), column(50)], [151, 150], true],
  [
    'one column at its minimum',
    200,
    [column(20, { minWidth: 60 }), column(30), column(50)],
    [60, 53, 87],
    true,
  ],
  ['a fixed one', 480, [column(0, { width: 80 }), column(1), column(3)], [80, 100, 300], true],
  [
    'one held and released',
    300,
    [column(10, { minWidth: 60 }), column(90, { maxWidth: 100 })],
    [200, 100],
    true,
  ],
  ['all held', 100, [column(1, { minWidth: 80 }), column(1, { minWidth: 80 })], [80, 80], false],
  ['fixed ones too wide', 50, [column(0, { width: 80 }), column(1)], undefined],
])('fitting columns: %s', (_name, width, columns, widths, fills) => {
  expect(fitColumns(width, columns)).toEqual(widths && { widths, fills });
});

test('fitting ends with any limits, and a filled row has the exact width', () => {
  let seed = 7;
  // The fixed seed gives the same columns in every run, so a failure can be repeated.
  const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below;
  for (let round = 0; round < 3000; round++) {
    const columns = Array.from({ length: 2 + random(5) }, () =>
      column(1 + random(60), { minWidth: random(150), maxWidth: 20 + random(200) }),
    );
    // No column here has a fixed width, so the result can't be undefined. A minimum may exceed its
    // maximum.
    const { widths, fills } = fitColumns(500, columns)!;
    if (fills) expect(widths.reduce((a, b) => a + b)).toBe(500);
  }
});

test('percentages keep their total', () => {
  // Each share is 100 * 70 / 210, rounded to 33.33. The last column takes the rest, 100 - 66.66.
  expect(percentsByWidth([20, 30, 50].map(percent => column(percent, { width: 70 })))).toEqual([
    33.33, 33.33, 33.34,
  ]);
});

// The single entry `false` doesn't match two fields and is ignored as a list, but it still changes
// the default of `ascending` to "true".
test.each([
  [{}, ['true,false', 'true,false']],
  [{ descending: 'always_true|false' }, ['true,true', 'false,true']],
  [{ ascending: 'always_true|always_false' }, ['false,false', 'true,true']],
  [{ descending: false }, ['true,true', 'true,true']],
])('the directions of two fields with %o', (lists, directions) => {
  const keys = sortKeys({
    sortFields: 'a|b',
    descending: '',
    ascending: '',
    comparator: '',
    caseInsensitive: '',
    ...lists,
  });
  expect(keys.map(key => key.descends.join())).toEqual(directions);
});

test.each([
  ['nick|false', { column: 1, descendingMode: false }],
  ['nick|level|true', { column: 2, descendingMode: true }],
  ['gone|true', undefined],
])('the stored sorting %s', (record, found) => {
  // "nick|level" has to be tried as a whole first, or its part "nick" would select column 1.
  expect(readSorting(record, ['', 'nick', 'nick|level'])).toEqual(found);
});
