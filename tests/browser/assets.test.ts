/*
 * Opens the gallery in a real browser and judges pictures by the pixels of a screenshot. One test
 * reads the quarters of animated pictures as colour letters, and the other watches faults and
 * requests while the packs load, then checks one pixel against the palette. Both share one browser
 * but open a gallery page of their own.
 */
import type { Browser } from 'playwright-core';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { keepPixelsSecret, openBrowser, openGallery, screenshot } from './browser';
import { faultsOf } from './faults';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

/**
 * The match is exact, so a blended or slightly different colour reads as "." just like the
 * background.
 */
const LETTERS: Record<string, string> = { '255,0,0': 'r', '0,255,0': 'g', '0,0,255': 'b', '255,255,0': 'y' };

test.each(['readable', 'secret'])(
  'animations combine, mask and resize their frames with %s pixels',
  async kind => {
    const page = await openGallery(browser);
    // This has to come before the gallery shows the pictures. Both kinds are held to the same
    // expected colours.
    if (kind === 'secret') await keepPixelsSecret(page);
    await page.evaluate(() => window.gallery.show('animated-images'));
    const image = sharp(await screenshot(page));
    const { data, info } = await image.removeAlpha().raw().toBuffer({ resolveWithObject: true });
    const letter = (x: number, y: number) => {
      // Positions are given for a page 720 wide and scaled to the screenshot: at a width of 1440,
      // x = 130 becomes pixel 260. Each pixel takes three bytes because the alpha channel was
      // removed.
      const scale = info.width / 720;
      const at = (Math.round(y * scale) * info.width + Math.round(x * scale)) * 3;
      return LETTERS[data.subarray(at, at + 3).join()] ?? '.';
    };
    /**
     * Returns the colours of a picture's four quarters, from the upper left one. Reads each in its middle or
     * near the corner.
     */
    const quarters = (row: number, count: number, inset = 30) =>
      Array.from({ length: count }, (_, column) => {
        const x = 100 + column * 123.2;
        const y = row * 140 + 10;
        // Pictures are treated as 120 wide and high, so an inset of 30 reads at 30 and 90, and an
        // inset of 6 at 6 and 114.
        const far = 120 - inset;
        return (
          letter(x + inset, y + inset) +
          letter(x + far, y + inset) +
          letter(x + inset, y + far) +
          letter(x + far, y + far)
        );
      });
    // Each frame is kept, reverted or cleared before the next. The last patch is the first frame again.
    const patches = ['rrrr', 'grrr', 'rrrb', 'ryr.', 'rrrr'];
    expect(quarters(0, 5)).toEqual(patches);
    expect(quarters(1, 5)).toEqual(patches);
    expect(quarters(2, 3)).toEqual(['r.r.', '.g.g', 'r.r.']);
    expect(quarters(3, 2)).toEqual(['b...', '...b']);
    expect(quarters(4, 4)).toEqual(['rgby', 'rgby', 'yyyy', 'rgby']);
    // Reads the same row again close to the corners, which shows how far each resized picture
    // reaches.
    expect(quarters(4, 4, 6)).toEqual(['....', '.gb.', 'yyyy', 'rgby']);
  },
);

test('the packs load without an error and with the right colours', async () => {
  const page = await openGallery(browser);
  const faults = faultsOf(page);
  const fetched: string[] = [];
  // The listener must be attached before the gallery shows the packs, or early requests would be
  // missed.
  page.on('request', request => void fetched.push(request.url()));
  await page.evaluate(() => {
    document.getElementById('list')!.hidden = true;
    return window.gallery.show('pack-colors');
  });
  expect(faults).toEqual([]);
  // The sizes are equal only if no address was requested twice.
  expect(new Set(fetched).size).toBe(fetched.length);
  const { palette } = await import(new URL('../../art/kit/palette.mjs', import.meta.url).href);
  const screen = sharp(await screenshot(page)).removeAlpha();
  const first = await screen.extract({ left: 15, top: 15, width: 1, height: 1 }).raw().toBuffer();
  expect(`#${first.toString('hex')}`).toBe(palette.coral);
});
