// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { stretched } from './QuickSeatHeader';
import { nearestGroup, withinLossLimit } from './wizardChoices';

// Spaces separate the groups. In the third row, 3 and 9 are equally far from 6, and the later
// group wins.
it.each([
  ['2 3|4|5 6 7|9', '6', 2],
  ['2 3|4|5', '7|8|9|10', 1],
  ['3 9', '6', 1],
  ['2 6', '', 0],
])('among the seats %s, the group nearest to "%s" has the index %d', (groups, previous, index) =>
  expect(
    nearestGroup(
      groups.split(' ').map(value => ({ value })),
      previous,
    ),
  ).toBe(index),
);

// A limit of 5 is below even the smallest stake, and then all the stakes stay.
it.each([
  [30, 2],
  [5, 3],
  [undefined, 3],
])('a loss limit of %s leaves %d stakes', (left, count) =>
  expect(
    withinLossLimit(
      [10, 20, 50].map(amount => ({ amount, value: amount, labelFormat: '' })),
      left,
    ),
  ).toHaveLength(count),
);

// 100 is raised to the minimum of 136, and 200 stays. At 500, the 200 beyond the limit of 300 add
// only 118.
it('a header resists more and more to a pull', () =>
  expect([100, 200, 500].map(wanted => stretched(wanted, 136, 300))).toEqual([136, 200, 418]));
