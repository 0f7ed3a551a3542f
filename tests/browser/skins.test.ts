/*
 * Compares pixels of gallery scenes with exact colours, to check how skins, shapes and vector
 * images are drawn. The tests name positions in layout units. This works because `open` makes the
 * viewport as wide as the scene, so one unit is one page pixel; a different width would move all
 * the points. The last test raises the pixel ratio instead, and looks at the sharpness of an edge
 * rather than at single positions.
 */
import type { Browser } from 'playwright-core';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { colorsAt, openBrowser, openGallery, screenshot } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

const GROUND = 0x0b1015;
const BLUE = 0x2050c0;
const GOLD = 0xf0c040;
const RED = 0xc03030;
const GREEN = 0x30a030;
const TEAL = 0x30a0a0;
const NAVY = 0x183058;
const WHITE = 0xffffff;

/** Opens a page with the width of the scene, so that a pixel is a layout unit. */
const open = (entry: string, width: number, height: number) =>
  openGallery(browser, entry, { viewport: { width, height } });

test('the pointer of a hint is at the given position, but not on the cap', async () => {
  const page = await open('skins', 1600, 720);
  // Four points in one row, around both ends of the pointer. The cap still covers 18, the pointer
  // begins at 19, and 62 is its last pixel, so it is 44 pixels wide.
  const [cap, first, last, after] = await colorsAt(page, ...[18, 19, 62, 63].map(x => ({ x, y: 40 })));
  expect([cap, first, last]).toEqual([BLUE, GOLD, GOLD]);
  expect(after).not.toBe(GOLD);
});

test('skins of every kind show the right part of their atlas', async () => {
  const page = await open('skins', 720, 1200);
  const expected: Record<string, [x: number, y: number, color: number]> = {
    'a pointer at a side, outside the box': [14, 270, GOLD],
    'a turned panel with nine slices': [470, 220, NAVY],
    'its rounded corner': [321, 141, GROUND],
    'three slices, near': [25, 350, BLUE],
    'three slices, middle': [120, 350, TEAL],
    'three slices, far': [215, 350, GOLD],
    'a fill without edges': [321, 321, NAVY],
    'an image that covers its box, left': [245, 480, RED],
    'and right': [325, 480, GREEN],
    'the mask of an image': [573, 443, GROUND],
    'what the mask shows': [640, 485, GREEN],
    'margins that were cut off': [30, 560, GROUND],
    'the image inside them': [60, 590, GOLD],
    'the first tile': [425, 555, BLUE],
    'a tile further on': [475, 605, GOLD],
    'the largest step, in the middle of its box': [400, 684, 0x5aa9ff],
    'a state': [120, 760, GOLD],
    'a cell of a matrix': [260, 760, WHITE],
    'a skin laid over another': [575, 760, 0x05123d],
    'the other': [605, 760, NAVY],
    'a skeleton from turned pictures': [440, 843, RED],
    'its top': [440, 822, GOLD],
    'the top of one that has moved': [560, 811, GOLD],
  };
  // `Object.values` and `Object.keys` list the entries in the same order, so the index of a colour
  // also finds its name below.
  const places = Object.values(expected).map(([x, y]) => ({ x, y }));
  const colors = await colorsAt(page, ...places);
  const hex = (color: number) => color.toString(16).padStart(6, '0');
  // Compares objects with names and hexadecimal colours instead of plain lists, so that a failure
  // shows which part of the scene is wrong, and in which colour.
  expect(Object.fromEntries(Object.keys(expected).map((name, index) => [name, hex(colors[index]!)]))).toEqual(
    Object.fromEntries(Object.entries(expected).map(([name, [, , color]]) => [name, hex(color)])),
  );
});

test('shapes fill their size, and cut the elements that they mask', async () => {
  const page = await open('shapes', 1200, 720);
  const colors = await colorsAt(
    page,
    { x: 21, y: 21 },
    { x: 361, y: 21 },
    { x: 361, y: 131 },
    { x: 510, y: 175 },
    { x: 361, y: 351 },
    { x: 658, y: 351 },
    { x: 364, y: 465 },
    { x: 380, y: 480 },
  );
  // The colours are in the order of the points above, so a new point needs its colour at the same
  // index.
  expect(colors).toEqual([0x35d0a5, 0x5aa9ff, GROUND, 0xf5c451, GROUND, 0x5aa9ff, GROUND, 0x5aa9ff]);
});

test('a shape is as transparent as its alpha', async () => {
  const [opaque, clear] = await colorsAt(
    await open('shapes', 1200, 720),
    { x: 170, y: 65 },
    { x: 170, y: 175 },
  );
  // Takes the middle byte of a colour: 0x0b1015 gives 0x10, which is 16.
  const green = (color: number) => (color >> 8) & 0xff;
  expect(opaque).toBe(0x35d0a5);
  // With an alpha of 0.6, the shape gives 0.6 * 208 = 124.8 and the ground 0.4 * 16 = 6.4,
  // together 131.2. A precision of -0.5 allows a difference below 10^0.5 / 2, about 1.58, so 130,
  // 131 and 132 pass. This leaves room for rounding.
  expect(green(clear!)).toBeCloseTo(0.6 * 0xd0 + 0.4 * green(GROUND), -0.5);
});

test('a vector image uses the full resolution of the screen', async () => {
  const viewport = { width: 720, height: 1200 };
  const page = await openGallery(browser, 'vector-images', { viewport, deviceScaleFactor: 3 });
  await page.evaluate(() => window.gallery.still());
  // This row crosses the edge of the first image. An enlarged picture would be blurred there.
  const row = await sharp(await screenshot(page, { clip: { x: 2, y: 60, width: 16, height: 1 } }))
    .extractChannel('red')
    .raw()
    .toBuffer();
  // The clip is 16 page pixels wide, which are 48 device pixels at ratio 3. One channel has one
  // byte per pixel, so the first 48 bytes are the top row of the picture.
  const reds = [...row.subarray(0, 48)];
  expect(reds).toEqual(expect.arrayContaining([0x0b, 0x7a]));
  // Counts the reds from 16 to 117, which belong neither to the ground nor to the image. A sharp
  // edge may have one such pixel, where it crosses a device pixel. A picture enlarged three times
  // would spread the change over several.
  expect(reds.filter(red => red > 0x0b + 4 && red < 0x7a - 4).length).toBeLessThan(2);
});
