/*
 * Checks the x positions that faceX and backX calculate for rows of cards. Each case starts from
 * the same left-aligned row of three open cards and overrides only the measures it is about.
 */
import { expect, test } from 'vitest';
import { backX, faceX, type RowMeasures } from './cardRow';

const row = (measures: Partial<RowMeasures>): RowMeasures => ({
  cardWidth: 50,
  padding: 20,
  backPadding: -1,
  align: 'left',
  stageScale: 1,
  resizable: true,
  small: false,
  disorderly: false,
  cardsInSubstack: 0,
  substackGap: 0,
  backs: [false, false, false],
  ...measures,
});

// The centred row is 20 * 2 + 50 = 90 wide, so it reaches 46 to each side with its margin of 1. A
// left limit of -40 shifts it by 6, from -45 to -39. If both edges are exceeded, the right one
// wins: 40 - 46 = -6 gives -51.
test.each<[string, Partial<RowMeasures>, number[]]>([
  ['side by side', { padding: 0 }, [0, 50, 100]],
  ['with gaps', { padding: -4 }, [0, 54, 108]],
  ['on a small stage', { padding: 10, stageScale: 0.5 }, [0, 5, 10]],
  ['small ones on a small stage', { padding: 10, stageScale: 0.5, small: true }, [0, 10, 20]],
  ['centred', { align: 'center' }, [-45, -25, -5]],
  ['from the right', { align: 'right' }, [-50, -70, -90]],
  ['in pairs', { cardsInSubstack: 2, substackGap: 7 }, [0, 20, 47]],
  ['at the left edge', { align: 'center', limits: { left: -40, right: 500 } }, [-39, -19, 1]],
  ['too wide for both edges', { align: 'center', limits: { left: -40, right: 40 } }, [-51, -31, -11]],
])('positions of open cards: %s', (_, measures, places) => {
  expect([0, 1, 2].map(index => faceX(row(measures), index))).toEqual(places);
});

test('card backs have their own distance, which also moves the open cards behind them', () => {
  // Two backs with steps of 10 come first, so the open card at index 2 is at 20 * 2 - 10 * 2 = 20.
  const mixed = row({ backPadding: 10, backs: [true, true, false, false] });
  expect([backX(mixed, 0, 4), backX(mixed, 1, 4), faceX(mixed, 2, 4), faceX(mixed, 3, 4)]).toEqual([
    -80, -70, 20, 40,
  ]);
});

test('a moving card gets its final position', () => {
  // The explicit length of 3 replaces the count of cards already in the row, which is 0 here.
  expect(faceX(row({ align: 'center', backs: [] }), 2, 3)).toBe(faceX(row({ align: 'center' }), 2));
});
