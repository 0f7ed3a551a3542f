/*
 * Checks how an image is cropped, padded and aligned for an area, using a table of cases that run
 * through one test body. A case names a stored image, a scale type, an alignment and an area,
 * followed by the three expected rectangles. The images differ in how they are stored on the page:
 * plain, rotated or trimmed.
 */
import { expect, test } from 'vitest';
import { fitImage, type FillType, type StoredImage } from './scaleTypes';

const wide: StoredImage = {
  frame: { x: 10, y: 20, width: 100, height: 50 },
  rotated: false,
  orig: { width: 100, height: 50 },
};
/**
 * Only the stored region swaps its sides. The untrimmed size stays 100 x 50, because it describes
 * the upright image.
 */
const turned: StoredImage = { ...wide, frame: { x: 10, y: 20, width: 50, height: 100 }, rotated: true };
/** Transparent margins were trimmed: 8 on the left, 4 at the top and 2 on the right. */
const trimmed: StoredImage = {
  frame: { x: 10, y: 20, width: 90, height: 46 },
  rotated: false,
  orig: { width: 100, height: 50 },
  trim: { x: 8, y: 4, width: 90, height: 46 },
};

type Case = [string, StoredImage, string, FillType, [number, number], number[], number[], number[]];

// image, scale type, alignment, area; region on the page, untrimmed size, trim
test.each<Case>([
  ['whole and centred', wide, 'fit', null, [50, 50], [10, 20, 100, 50], [100, 100], [0, 25, 100, 50]],
  ['never enlarged', wide, 'fit', null, [200, 100], [10, 20, 100, 50], [200, 100], [50, 25, 100, 50]],
  ['cropped and padded 1:1', wide, 'none', null, [60, 60], [30, 20, 60, 50], [60, 60], [0, 5, 60, 50]],
  ['covers', wide, 'proportional', null, [50, 50], [35, 20, 50, 50], [50, 50], [0, 0, 50, 50]],
  ['covers, left part', wide, 'proportional', 'left', [50, 50], [10, 20, 50, 50], [50, 50], [0, 0, 50, 50]],
  [
    'bottom and left have priority',
    wide,
    'none',
    ['top', 'bottom', 'right', 'left'],
    [60, 40],
    [10, 30, 60, 40],
    [60, 40],
    [0, 0, 60, 40],
  ],
  ['full height', wide, 'fitVertical', 'right', [50, 100], [85, 20, 25, 50], [25, 50], [0, 0, 25, 50]],
  [
    'rotated, top left part',
    turned,
    'none',
    ['top', 'left'],
    [60, 40],
    [20, 20, 40, 60],
    [60, 40],
    [0, 0, 60, 40],
  ],
  ['trimmed, middle', trimmed, 'proportional', null, [50, 50], [27, 20, 50, 46], [50, 50], [0, 4, 50, 46]],
  [
    'trimmed, left part',
    trimmed,
    'proportional',
    'left',
    [50, 50],
    [10, 20, 42, 46],
    [50, 50],
    [8, 4, 42, 46],
  ],
])('%s', (_name, image, scaleType, fillType, [width, height], frame, orig, trim) => {
  // For the trimmed image in the middle, the window is 50 wide and starts 25 pixels into the
  // image. The trimmed margin covers 8 of these, so 17 stored pixels are skipped and the region
  // starts at x 27. Aligned left, the margin stays visible and only 42 stored pixels fit.
  const fitted = fitImage(image, width, height, scaleType, fillType);
  expect(
    [fitted.frame, fitted.orig, fitted.trim].map(({ x, y, width, height }) => [x, y, width, height]),
  ).toEqual([frame, [0, 0, ...orig], trim]);
});
