import type { Browser, Page } from 'playwright-core';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, test } from 'vitest';
import {
  expectFault,
  keepPixelsSecret,
  openBrowser,
  openGallery,
  PHONE,
  refusePixels,
  screenshot,
} from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

/** Returns the area with text, in layout units. There, the page is brighter than the background. */
async function inkBetween(page: Page, top: number, bottom: number) {
  const { data, info } = await sharp(await screenshot(page))
    .greyscale()
    .raw()
    .toBuffer({ resolveWithObject: true });
  const scale = info.width / 720;
  const ink = { left: Infinity, top: Infinity, right: 0, bottom: 0 };
  for (let y = Math.round(top * scale); y < bottom * scale; y++) {
    for (let x = 0; x < info.width; x++) {
      if (data[(y * info.width + x) * info.channels]! < 100) continue;
      ink.left = Math.min(ink.left, x / scale);
      ink.right = Math.max(ink.right, x / scale);
      ink.top = Math.min(ink.top, y / scale - top);
      ink.bottom = Math.max(ink.bottom, y / scale - top);
    }
  }
  return ink;
}

test.each<[number, string, number?]>([
  [1, 'readable'],
  [2, 'readable'],
  [2, 'secret'],
  // The packs have their colours in single pixels, so these stay readable.
  [2, 'refused', 1],
  [2, 'mostly refused', 16],
])(
  'every way of drawing puts texts at the right position, at pixel ratio %d with %s pixels',
  async (ratio, kind, limit) => {
    const page = await openGallery(browser, '', { ...PHONE, deviceScaleFactor: ratio });
    if (kind === 'secret') await keepPixelsSecret(page);
    if (limit) await refusePixels(page, limit);
    await page.evaluate(() => window.gallery.show('text-drawing'));
    // "Table 1,000 / 2,000" in size 51: drawn by the canvas, from a glyph atlas, and with distance fields.
    for (const [line, top, bottom] of [
      [101.6, 13, 56],
      [378, 10, 54],
      [654.4, 5, 49],
    ] as const) {
      const ink = await inkBetween(page, line, line + 70);
      expect(Math.abs(ink.left - 21)).toBeLessThan(3);
      expect(Math.abs(ink.top - top)).toBeLessThan(3);
      expect(Math.abs(ink.bottom - bottom)).toBeLessThan(3);
    }
    // The client logs an error for each refusal, also for glyphs that it draws later.
    if (limit) await page.close();
  },
);

test('underlined and crossed-out texts have their lines on a small stage', async () => {
  const viewport = { width: 720, height: 1200 };
  const page = await openGallery(browser, 'text-drawing', { viewport }, '?client=desktop');
  const { data, info } = await sharp(await screenshot(page))
    .greyscale()
    .raw()
    .toBuffer({ resolveWithObject: true });
  /** Returns the rows that contain a line: more bright pixels without a gap than any letter is wide. */
  const lines = (top: number, bottom: number) =>
    Array.from({ length: bottom - top }, (_, row) => (top + row) * info.width * info.channels)
      .map(start => Array.from({ length: 400 }, (_, x) => +(data[start + x * info.channels]! > 200)).join(''))
      .filter(row => row.includes('1'.repeat(30))).length;
  // The first is drawn by the canvas, the second from a glyph atlas.
  expect([lines(108, 136), lines(272, 300)]).toEqual([2, 2]);
});

test('a picture that is taken while the scene is drawn contains the text, its shadow and the elements above', async () => {
  const page = await openGallery(browser, 'text-drawing');
  const top = 20 + 276.4 * 3;
  const text = await inkBetween(page, top, top + 48);
  expect(Math.abs(text.left - 22)).toBeLessThan(3);
  expect(Math.abs(text.right - 163)).toBeLessThan(4);
  const { data, info } = await sharp(await screenshot(page))
    .raw()
    .toBuffer({ resolveWithObject: true });
  // The vertical line of the shadow's "P", 50 below that of the text.
  const scale = info.width / 720;
  const at = (Math.round((top + 80) * scale) * info.width + Math.round(25 * scale)) * info.channels;
  expect(data[at]).toBeGreaterThan(150);
  expect(data[at + 1]).toBeLessThan(60);
});

test('texts appear again after a lost drawing context', async () => {
  expectFault(/Context (lost|restored)/);
  const page = await openGallery(browser, 'text-drawing');
  const clip = { x: 0, y: 0, width: 390, height: 440 };
  const before = await screenshot(page, { clip });
  await page.evaluate(async () => {
    const { stage, frames } = window.gallery;
    const lost = stage.renderer.gl.getExtension('WEBGL_lose_context')!;
    const restored = new Promise(resolve => stage.context.addEvent('refresh', resolve));
    lost.loseContext();
    await new Promise(resolve => setTimeout(resolve, 100));
    lost.restoreContext();
    await restored;
    await frames(3);
  });
  expect((await screenshot(page, { clip })).equals(before)).toBe(true);
});
