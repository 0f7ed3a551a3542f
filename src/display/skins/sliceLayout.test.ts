/*
 * Checks the placing of slices along one axis, the drawn bounds of a skin and the choice of a
 * quality scale. The layout writes into spans supplied by the caller, so the tests create them
 * first and read the results afterwards.
 */
import { expect, test } from 'vitest';
import { Rectangle } from '../../core/geometry/Rectangle';
import { Size } from '../../core/geometry/Size';
import { layOutSlices, newSpans, pickQualityScale, skinBounds } from './sliceLayout';

function columns(widths: number[], length: number, scale = 1, pointer = -1, start = 0) {
  const spans = newSpans();
  layOutSlices(spans, [widths.map(width => new Size(width, 40))], true, start, length, scale, pointer);
  // There are always five spans, so the unused ones are cut off.
  return spans.slice(0, widths.length).map(({ start, length }) => [start, length]);
}

test.each([
  ['one slice fills', columns([7], 200), [[0, 200]]],
  [
    'the middle slice is stretched',
    columns([19, 2, 19], 200, 0.5),
    [
      [0, 10],
      [10, 180],
      [190, 10],
    ],
  ],
  [
    'caps overlap in a small area',
    columns([19, 2, 19], 15, 0.5),
    [
      [0, 10],
      [10, -5],
      [5, 10],
    ],
  ],
  [
    'the pointer is between the stretched parts',
    columns([19, 3, 44, 3, 19], 300),
    [
      [0, 19],
      [19, 109],
      [128, 44],
      [172, 109],
      [281, 19],
    ],
  ],
  [
    'the pointer does not overlap the first cap',
    columns([19, 3, 44, 3, 19], 300, 1, 40),
    [
      [0, 19],
      [19, 0],
      [19, 44],
      [63, 218],
      [281, 19],
    ],
  ],
  [
    'the pointer does not overlap the last cap',
    columns([19, 3, 44, 3, 19], 300, 1, 290),
    [
      [0, 19],
      [19, 218],
      [237, 44],
      [281, 0],
      [281, 19],
    ],
  ],
])('%s', (_name, spans, expected) => {
  // With the pointer at 40, its slice would start at 40 - 22 = 18, inside the cap of 19, so it
  // moves to 19. At 290 it is held at 300 - 19 - 44 = 237.
  expect(spans).toEqual(expected);
});

test('the layout of rows uses the heights', () => {
  const spans = newSpans();
  // The caps keep 10 and 12, and the middle row gets 59 - 22 = 37.
  layOutSlices(spans, [[new Size(5, 10)], [new Size(5, 3)], [new Size(5, 12)]], false, -2, 59, 1);
  expect(spans.slice(0, 3)).toEqual([
    { start: -2, length: 10 },
    { start: 8, length: 37 },
    { start: 45, length: 12 },
  ]);
});

test('outer bounds extend beyond the area', () => {
  const bounds = new Rectangle();
  skinBounds(bounds, { f: { w: 1, h: 1 }, ob: { l: 5, r: 5, t: 2, b: 7 } }, 100, 50, 1, 1);
  expect(bounds).toMatchObject({ x: -5, y: -2, width: 110, height: 59 });
});

test.each([
  [1.2, 1],
  [1.21, 1.5],
  [1.71, 2],
  [5, 2],
])('of the scales 1, 1.5 and 2, %s selects %s', (wanted, scale) => {
  // The limit between 1 and 1.5 is 1 + 0.42 * 0.5 = 1.21, and a value on the limit already selects
  // the larger scale.
  expect(pickQualityScale([1, 1.5, 2], wanted)).toBe(scale);
});
