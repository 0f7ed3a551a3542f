/*
 * Checks the arithmetic that turns an atlas frame into slice sizes, page regions and trims. Two
 * helpers flatten rectangles into arrays of x, y, width and height, so that a whole grid of slices
 * is compared at once. The cases cover plain cuts first, then rotation, then trimmed margins.
 */
import { expect, test } from 'vitest';
import {
  dataToRectangle,
  sliceSizes,
  sliceToRectangleFrame,
  sliceToRectangleTrim,
  type AtlasFrame,
} from './atlasFrames';

const values = (rectangle: { x: number; y: number; width: number; height: number } | undefined) =>
  rectangle && [rectangle.x, rectangle.y, rectangle.width, rectangle.height];
const slices = (frame: AtlasFrame) =>
  sliceSizes(frame).map((row, i) => row.map((_, j) => values(sliceToRectangleFrame(i, j, frame))));

test('an image that is stored rotated has its width and height swapped', () => {
  expect(values(dataToRectangle({ x: 2, y: 368, w: 136, h: 180 }, 2))).toEqual([2, 368, 180, 136]);
});

test('slices are next to each other on the page, or from top to bottom if the image is rotated', () => {
  const frame = { f: { x: 942, y: 454, w: 11, h: 8 }, l: { x: [4, 7] } };
  expect(sliceSizes(frame)[0]!.map(({ width, height }) => [width, height])).toEqual([
    [4, 8],
    [3, 8],
    [4, 8],
  ]);
  expect(slices(frame)).toEqual([
    [
      [942, 454, 4, 8],
      [946, 454, 3, 8],
      [949, 454, 4, 8],
    ],
  ]);
  // Rotated, the widths 4, 3 and 4 become heights, so y goes from 454 to 458 and 461 while x
  // stays.
  expect(slices({ ...frame, r: 2 })).toEqual([
    [
      [942, 454, 8, 4],
      [942, 458, 8, 3],
      [942, 461, 8, 4],
    ],
  ]);
});

test('slices of a rotated image start at its right edge', () => {
  // Upright, the image is 10 x 6 with a cut at y 2. Its top 2 rows are the 2 right columns of the stored 6 x
  // 10 image.
  const frame = { f: { x: 100, y: 50, w: 10, h: 6 }, l: { y: [2] }, r: 2 };
  expect(slices(frame)).toEqual([[[104, 50, 2, 10]], [[100, 50, 4, 10]]]);
});

test('slices do not include the margins that were trimmed', () => {
  const frame: AtlasFrame = {
    f: { x: 10, y: 20, w: 88, h: 60 },
    s: { w: 100, h: 82 },
    t: { x: 6, y: 20, w: 88, h: 60 },
    l: { x: [19, 66], y: [16, 48] },
  };
  // The first column is 0 to 19 in the untrimmed image. The left margin takes 6 of it, so 13
  // pixels are stored.
  expect(slices(frame)[1]).toEqual([
    [10, 20, 13, 28],
    [23, 20, 47, 28],
    [70, 20, 28, 28],
  ]);
  // Row 0 ends at y 16, but stored pixels begin at 20, so nothing of it is left.
  expect(slices(frame)[0]!.map(region => region![3])).toEqual([0, 0, 0]);
  expect(values(sliceToRectangleTrim(1, 0, frame))).toEqual([6, 4, 13, 28]);
  // This slice begins after the left and top margins, so its inset is 0. The bottom margin
  // shortens it from 34 to 32.
  expect(values(sliceToRectangleTrim(2, 1, frame))).toEqual([0, 0, 47, 32]);
  expect(sliceSizes(frame, 2)[0]![0]).toEqual({ width: 9.5, height: 8 });
});
