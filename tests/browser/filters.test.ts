import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { colorAt, openBrowser, openGallery } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

const FELT = 0x16806f;

test('every filter of the text formats draws what its style says', async () => {
  const page = await openGallery(browser, 'text-filters', { viewport: { width: 720, height: 1558 } });
  await page.screenshot({ path: '/tmp/filters.png' });
  /** Colour at a place of the white square (100 x 100) of a row. */
  const at = (row: number, x: number, y: number) => colorAt(page, 60 + x, 60 + row * 200 + y);
  expect([await at(0, 50, 50), await at(0, 115, 115), await at(0, 115, 15)]).toEqual([
    0xffffff,
    0xff6f61,
    FELT,
  ]);
  expect([await at(5, 50, 50), await at(6, 50, 50), await at(6, -5, 50), await at(6, -15, 50)]).toEqual([
    0x9ae7d2,
    0xffffff,
    0xf5c451,
    FELT,
  ]);
});
