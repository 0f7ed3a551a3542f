/*
 * Reads single pixels of a gallery entry with filters and compares them with exact colours.
 * Running the same points at two pixel ratios shows whether shadow and outline keep their size in
 * layout units.
 */
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { colorsAt, openBrowser, openGallery, PHONE } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

const FELT = 0x16806f;
const SQUARE = 0x5aa9ff;

test.each([1, 2])('filters use layout units at pixel ratio %d', async deviceScaleFactor => {
  const page = await openGallery(browser, 'text-filters', { ...PHONE, deviceScaleFactor });
  const scale = PHONE.viewport!.width / 720;
  /** Returns a position in layout units, from the corner of a row's square. The square is 100 wide. */
  const at = (row: number, x: number, y: number) => ({
    x: Math.round((60 + x) * scale),
    y: Math.round((60 + row * 200 + y) * scale),
  });
  // The square ends at 100. The shadow covers (115, 115), but neither (115, 15) beside the square
  // nor 137, which is past its far edge. The outline covers 2 units outside the square, not 8.
  const [square, shadow, aside, beyond, outline, around] = await colorsAt(
    page,
    at(0, 50, 50),
    at(0, 115, 115),
    at(0, 115, 15),
    at(0, 137, 115),
    at(6, -2, 50),
    at(6, -8, 50),
  );
  expect([square, shadow, aside, beyond]).toEqual([SQUARE, 0xff6f61, FELT, FELT]);
  expect([outline, around]).toEqual([0xf5c451, FELT]);
});
