/*
 * Shows clips, vector images and skins in a real browser and judges them mainly by the pixels that
 * reach the screen: colours at chosen points, or a whole picture compared byte by byte. The tests
 * share one browser, and `open` gives them the gallery's page with the wanted entry. That page is
 * reused from test to test unless something retires it, as `loseContext` does. Images load and
 * return at their own pace, so results that may come late are polled.
 */
import { BlobWriter, TextReader, ZipWriter } from '@zip.js/zip.js';
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { SkinType } from '../../src/display/skins/SkinType';
import { colorsAt, look, loseContext, openBrowser, openGallery, expectFault } from './browser';
import { faultsOf } from './faults';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

const CORAL = 0xff6f61;
const RED = 0xc03030;
const GREEN = 0x30a030;
const GOLD = 0xf0c040;
const BLUE = 0x2050c0;
const TEAL = 0x30a0a0;

/** Opens a page that is 720 wide, so that a pixel is a layout unit. */
const open = (entry: string) => openGallery(browser, entry, { viewport: { width: 720, height: 1200 } });

test('a slot can show another picture for one skeleton only, even after a lost drawing context', async () => {
  const page = await open('clips-skeletons');
  // Both clips are reset before the first picture, because the later picture must equal it byte
  // for byte.
  await page.evaluate(() => {
    for (const name of ['playing', 'turning']) window.clips[name]!.reset();
  });
  // Each place is x, y and the colour expected there. The keys only explain the points.
  const places = {
    'its own picture': [100, 110, CORAL],
    'a fitted picture': [250, 310, RED],
    'its end': [290, 310, GREEN],
    'the middle of one, cut': [415, 303, RED],
    'one moved down': [640, 370, GOLD],
  } as const;
  // Points and colours both come from `Object.values(places)`, so they have the same order and can
  // be compared as lists.
  const colors = await colorsAt(page, ...Object.values(places).map(([x, y]) => ({ x, y })));
  expect(colors).toEqual(Object.values(places).map(([, , color]) => color));
  const before = await look(page);
  await loseContext(page);
  // Pictures return later than the context itself, so this looks again until nothing differs from
  // the first picture.
  await expect.poll(async () => (await look(page)).equals(before)).toBe(true);
});

test('clips at the same position share their frames, and remove them if they disappear while playing', async () => {
  const page = await open('clips-frames');
  // This second list starts now and ignores no expected patterns, so the test also fails for
  // errors that the gallery entry allows.
  const faults = faultsOf(page);
  await page.waitForFunction(() => window.movingImages.clips.every(clip => clip.isPlaying()));
  const playing = await page.evaluate(async () => {
    const { clips } = window.movingImages;
    // Half a second later the clips must still be playing, not just have started.
    await new Promise(done => setTimeout(done, 500));
    const moved = clips.map(clip => clip.isPlaying());
    for (const clip of clips) {
      clip.stop();
      clip.reset();
    }
    return [moved.every(Boolean), ...window.movingImages.counts()];
  });
  // Three kinds of images, and the vector animation in three sizes.
  expect(playing).toEqual([true, 3, 3]);
  await page.evaluate(async () => {
    const { clips } = window.movingImages;
    // The calls aren't awaited, so the entry disappears while clips are still starting and one of
    // them has just got a new size.
    for (const clip of clips) void clip.play();
    clips[12]!.setSize(80, 80);
    await window.gallery.show('');
    // Images that finish loading now must be removed, too.
    await new Promise(done => setTimeout(done, 300));
  });
  // Both counts were 3 while the clips played. They must fall to 0, or the removed clips would
  // still hold frames.
  await expect.poll(() => page.evaluate(() => window.movingImages.counts())).toEqual([0, 0]);
  expect(faults).toEqual([]);
});

test('vector images keep their ends and proportions', async () => {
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
    // Hexadecimal texts make a failure readable: it shows c03030 instead of 12595248.
    expect(colors.map(color => color.toString(16))).toEqual(places.map(([, , color]) => color.toString(16)));
  };
  await check();
  await loseContext(page);
  // The second check reads the colours just once, so the images get three frames to return first.
  await page.evaluate(() => window.gallery.frames(3));
  await check();
});

test("every kind of file from the server's storage works, and missing files report an error", async () => {
  // The patterns apply until the end of this test, when the list of expected errors is emptied.
  expectFault(/sample-(missing|unavailable)/, /\[skins\].*(Fail to receive|Invalid|not loaded)/);
  const page = await open('textures');
  const kinds = ['png', 'jpeg', 'svg', 'gif', 'apng', 'webp', 'lottie'];
  // Eleven skins must work: seven kinds as `unknownImage`, the first three of them (png, jpeg,
  // svg) also as `image`, and a skeleton.
  const shown = [
    ...kinds.map(kind => ['unknownImage', `sample-${kind}`]),
    ...kinds.slice(0, 3).map(kind => ['image', `sample-${kind}`]),
    ['spine3d', 'sample-spine'],
  ] as [SkinType, string][];
  // Four types with three ids each give twelve skins that must answer `false`.
  const failing = (['unknownImage', 'image', 'scalable', 'spine3d'] as const).flatMap(type =>
    ['sample-missing', 'sample-unavailable', ''].map((id): [SkinType, string] => [type, id]),
  );
  // Four columns, 150 apart, and each point is the middle of a skin that is 100 wide. Index 5 is
  // in column 1 of row 1, at 250, 250. The last index, 22, is at 400, 850, still inside the page.
  const place = (index: number) => ({ x: 100 + (index % 4) * 150, y: 100 + Math.floor(index / 4) * 150 });
  const asked = [...shown, ...failing].map(([type, id], index) => ({ type, id, ...place(index) }));
  const heard = await page.evaluate(async asked => {
    await window.gallery.show('');
    const answers = asked.map(({ type, id, x, y }) => {
      const skin = window.skins.manager.createSkin(type, id);
      // The position of a skeleton is its middle.
      const corner = type === 'spine3d' ? 0 : 50;
      skin.setSize(100, 100);
      skin.setPosition(x - corner, y - corner);
      window.gallery.stage.addElement(skin);
      // The first call of `done` wins. A skin that stays silent gives a text with its type and id
      // after ten seconds, so the comparison below names it instead of waiting forever.
      return new Promise(done => {
        skin.addEvent('valid', (_type, _target, valid: boolean) => done(valid));
        setTimeout(done, 10_000, `${type} '${id}' never answers`);
      });
    });
    return Promise.all(answers);
  }, asked);
  // `Promise.all` keeps the order of `asked`, so the skins that work come first.
  expect(heard).toEqual([...shown.map(() => true), ...failing.map(() => false)]);
  // The point 5, 5 is outside all skins, which start at 50, so it gives the colour of the
  // background. A skin counts as drawn if its middle has another colour.
  const drawn = async () => {
    const [ground, ...colors] = await colorsAt(page, { x: 5, y: 5 }, ...asked);
    return colors.map(color => color !== ground);
  };
  // The answers are also the expected picture: a skin that reported `false` must leave the
  // background as it is.
  await expect.poll(drawn).toEqual(heard);
});

test('the animations and vector images of a pack can be used as skins', async () => {
  const page = await open('textures');
  const faults = faultsOf(page);
  const resources = ['gif', 'apng', 'webp', 'lottie', 'vectorBundle'].map(type => ({
    type,
    name: type,
    size: 1,
  }));
  const zip = new ZipWriter(new BlobWriter());
  // Only the picture for `down` is red, so a red pixel later proves that the skin took the right
  // state from the bundle.
  for (const [state, fill] of Object.entries({ up: '#000', down: '#c03030' })) {
    const body = `<rect width="10" height="10" fill="${fill}"/>`;
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10">${body}</svg>`;
    await zip.add(`key_${state}.svg`, new TextReader(svg));
  }
  const bundle = Buffer.from(await (await zip.close()).arrayBuffer());
  await page.route('**/moving/*', async route => {
    // The name is the last part of the path up to its first dot, so `moving/resources.json` gives
    // `resources`.
    const [name] = route.request().url().split('/').at(-1)!.split('.');
    if (name === 'resources')
      return route.fulfill({ json: { downloadType: 'absolute', size: 5, resources } });
    if (name === 'vectorBundle') return route.fulfill({ body: bundle });
    // The other names are served from the samples of the page's own server, so `gif` becomes
    // `/storage/sample-gif`.
    return route.continue({ url: new URL(`/storage/sample-${name}`, page.url()).href });
  });
  await page.evaluate(async resources => {
    await window.gallery.show('');
    const { manager, packs } = window.skins;
    // The listener is added before loading starts, so the event can't be missed.
    await new Promise(done => {
      packs.loader.addEvent('complete', done);
      packs.loader.load(['moving/resources.json']);
    });
    resources.forEach(({ name }, index) => {
      const skin = manager.getSkin('nova', name, 'down')!;
      skin.setSize(100, 100);
      skin.setPosition(50 + index * 120, 50);
      window.gallery.stage.addElement(skin);
    });
  }, resources);
  // These are the middles of the skins above: the last one starts at 50 + 4 * 120 = 530 and is 100
  // wide, so its point is at 580.
  const places = resources.map((_, index) => ({ x: 100 + index * 120, y: 100 }));
  const drawn = async () => {
    const [ground, ...colors] = await colorsAt(page, { x: 5, y: 5 }, ...places);
    // `vectorBundle` is the last resource, so the last colour belongs to it.
    return [colors.every(color => color !== ground), colors.at(-1)];
  };
  await expect.poll(drawn).toEqual([true, RED]);
  expect(faults).toEqual([]);
});
