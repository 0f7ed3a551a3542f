import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { colorsAt, faultsOf, look, loseContext, openBrowser, openGallery } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

const CORAL = 0xff6f61;
const RED = 0xc03030;
const GREEN = 0x30a030;
const GOLD = 0xf0c040;
const BLUE = 0x2050c0;
const TEAL = 0x30a0a0;

/** A page as wide as the scene, so that a pixel is a scene unit. */
const open = (entry: string) => openGallery(browser, entry, { viewport: { width: 720, height: 1200 } });

test('slots show other pictures, for one skeleton alone and also after the drawing context was lost', async () => {
  const page = await open('clips-skeletons');
  await page.evaluate(() => {
    for (const name of ['playing', 'turning']) window.clips[name]!.reset();
  });
  const places = {
    'its own picture': [100, 110, CORAL],
    'a fitted picture': [250, 310, RED],
    'its end': [290, 310, GREEN],
    'the middle of one, cut': [415, 303, RED],
    'one moved down': [640, 370, GOLD],
  } as const;
  const colors = await colorsAt(page, ...Object.values(places).map(([x, y]) => ({ x, y })));
  expect(colors).toEqual(Object.values(places).map(([, , color]) => color));
  const before = await look(page);
  await loseContext(page);
  await expect.poll(async () => (await look(page)).equals(before)).toBe(true);
});

test('clips share the frames they show at one moment, and leave none behind when they go while playing', async () => {
  const page = await open('clips-frames');
  const faults = faultsOf(page);
  await page.waitForFunction(() => window.movingImages.clips.every(clip => clip.isPlaying()));
  const playing = await page.evaluate(async () => {
    const { clips } = window.movingImages;
    await new Promise(done => setTimeout(done, 500));
    const moved = clips.map(clip => clip.isPlaying());
    for (const clip of clips) {
      clip.stop();
      clip.reset();
    }
    return [moved.every(Boolean), ...window.movingImages.counts()];
  });
  // Three kinds of images, and the vector animation in three shapes.
  expect(playing).toEqual([true, 3, 3]);
  await page.evaluate(async () => {
    const { clips } = window.movingImages;
    for (const clip of clips) void clip.play();
    clips[12]!.setSize(80, 80);
    await window.gallery.show('');
    // What still comes in by then must not stay either.
    await new Promise(done => setTimeout(done, 300));
  });
  await expect.poll(() => page.evaluate(() => window.movingImages.counts())).toEqual([0, 0]);
  expect(faults).toEqual([]);
});

test('vector images keep their ends and their proportions', async () => {
  const page = await open('vector-images');
  const places: readonly (readonly [x: number, y: number, color: number])[] = [
    [21, 21, GOLD],
    [198, 98, GOLD],
    [329, 40, GOLD],
    [58, 200, BLUE],
    [70, 200, TEAL],
    [270, 200, TEAL],
    [282, 200, RED],
    [400, 198, BLUE],
    [400, 422, RED],
  ];
  const check = async () => {
    const colors = await colorsAt(page, ...places.map(([x, y]) => ({ x, y })));
    expect(colors.map(color => color.toString(16))).toEqual(places.map(([, , color]) => color.toString(16)));
  };
  await check();
  await loseContext(page);
  await page.evaluate(() => window.gallery.frames(3));
  await check();
});
