/*
 * Checks in a real browser how skins get, share and give back their textures. One browser serves
 * the whole run, and each test opens its own gallery page in it. Code passed to page.evaluate runs
 * inside that page, where it drives window.skins and window.gallery and returns plain values. The
 * tests then compare pictures of the page, or read what the atlases and the renderer hold.
 * Textures arrive asynchronously, so many expectations are polled.
 */
import { BlobWriter, TextReader, Uint8ArrayReader, ZipWriter } from '@zip.js/zip.js';
import type { Browser, Page } from 'playwright-core';
import sharp from 'sharp';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { look, loseContext, openBrowser, openGallery, PHONE, expectFault, retirePage } from './browser';
import { faultsOf } from './faults';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

/**
 * The shape is twice as wide as high, like the 60 × 30 views that show it later.
 */
const SVG = `<svg xmlns="http://www.w3.org/2000/svg" width="100" height="50"><rect width="100" height="50" fill="red"/></svg>`;

/** Returns the sizes of the pictures in the atlas of vector images, in pixels. */
const vectorPictures = (page: Page) =>
  page.evaluate(() => {
    // The cast describes private fields, so the compiler does not notice when they are renamed;
    // this helper would fail only at run time.
    type Atlases = Map<string, { _images: Map<string, { cache: HTMLCanvasElement }> }>;
    const { _dynamicAtlases } = window.skins.resources as unknown as { _dynamicAtlases: Atlases };
    return Array.from(_dynamicAtlases.get('svg')!._images.values(), ({ cache }) => [
      cache.width,
      cache.height,
    ]);
  });

test('skins look the same after a lost drawing context', async () => {
  const page = await openGallery(browser, 'textures');
  const before = await look(page);
  await loseContext(page);
  // Polled, because a single picture could be taken before the textures are back.
  await expect.poll(async () => (await look(page)).equals(before)).toBe(true);
});

test('a skin returns to its pool, and its atlas is removed from the graphics memory', async () => {
  const page = await openGallery(browser, 'textures');
  // Returns the skin's name, and whether it is the very object that the previous call took.
  // Identity can only be tested inside the page, so the last skin is kept on window. The first
  // call finds none there and returns false.
  const take = () =>
    page.evaluate(() => {
      const skin = window.skins.manager.getSkin('nova', 'btn', 'up')!;
      skin.setSize(300, 150);
      window.gallery.stage.addElement(skin);
      const known = window as { skin?: unknown };
      const same = known.skin === skin;
      known.skin = skin;
      return [skin.name, same];
    });
  const store = () => page.evaluate(() => window.skins.manager.storeSkin((window as { skin?: never }).skin));

  // Registers a pack "nova" whose atlas has a single skin, so returning that skin leaves the atlas
  // without a user. The stage is emptied first, so that only this skin is in the pictures.
  await page.evaluate(async () => {
    await window.gallery.show('');
    const { packs } = window.skins;
    const samples = packs.getImage('com', 'Samples')!;
    const description = await (await fetch('resources/samples/resources/com/atlas_samples.json')).json();
    const data = {
      id: 'NovaButtons',
      skinsIds: ['btn'],
      skinsInfo: { btn: description.skinsInfo.sampleStates },
    };
    // The class is taken from a loaded image, and the new resource reuses that image's source.
    // Only the description differs: "btn" gets the states of "sampleStates".
    const Resource = samples.constructor as new (type: string) => typeof samples;
    const buttons = Object.assign(new Resource('atlas'), { data, source: samples.source });
    packs.onLoadingComplete(new Map([['nova', new Map([['NovaButtons', buttons]])]]));
  });
  expect(await take()).toEqual(['instance.nova@btn:up', false]);
  const before = await look(page);
  await store();
  expect((await look(page)).equals(before)).toBe(false);
  expect(await take()).toEqual(['instance.nova@btn:up', true]);
  // The wait starts before the skin is stored, otherwise a message that comes early would be
  // missed.
  const disposed = page.waitForEvent('console', message => message.text().includes('Disposing:NovaButtons'));
  const stored = Date.now();
  await store();
  await disposed;
  // The atlas must stay for about five seconds after its last use, so that a skin needed again
  // soon costs no upload. The limit of 4900 leaves 100 ms for imprecise timers.
  expect(Date.now() - stored).toBeGreaterThan(4900);
  // Taking the skin after the disposal must bring its atlas back with the same look.
  await take();
  expect((await look(page)).equals(before)).toBe(true);
});

test('a large atlas is in the graphics memory before it is drawn, and looks the same', async () => {
  const page = await openGallery(browser, 'textures', { ...PHONE, deviceScaleFactor: 2 });
  const isThere = () =>
    page.evaluate(() => {
      const { texture } = window.skins.packs.getImage('com', 'Samples-x2')!;
      return window.gallery.stage.renderer.texture.managedTextures.includes(texture!);
    });
  // Removes the atlas first, because the opened gallery may have uploaded it already. Without
  // this, the later check could succeed without any new upload.
  await page.evaluate(async () => {
    await window.gallery.show('');
    window.skins.resources.disposeClientAtlas('com', 'Samples-x2');
  });
  expect(await isThere()).toBe(false);
  // The skin is requested but not added to the stage, so drawing it cannot be the cause of the
  // upload. The void keeps the page from sending the whole window object back as a result.
  await page.evaluate(
    () => void Object.assign(window, { skin: window.skins.manager.getSkin('com', 'sampleStates', 'up') }),
  );
  await expect.poll(isThere).toBe(true);
  await page.evaluate(() => void window.gallery.stage.addElement((window as { skin?: never }).skin!));
  const before = await look(page);
  await loseContext(page);
  await expect.poll(async () => (await look(page)).equals(before)).toBe(true);
});

test('using a skin from its pool and returning it allocates no memory', async () => {
  retirePage();
  const page = await openGallery(browser, 'textures');
  // The heap profiler is reached through the DevTools protocol, which Playwright offers only for
  // Chromium.
  const session = await page.context().newCDPSession(page);
  const run = (rounds: number) =>
    page.evaluate(rounds => {
      const { manager } = window.skins;
      for (let i = 0; i < rounds; i++) manager.storeSkin(manager.getSkin('com', 'sampleSimple', ''));
    }, rounds);
  // Returns the estimated bytes allocated during 10,000 rounds. Both garbage collection flags are
  // needed: without them, objects that were already collected would be missing, and short-lived
  // garbage is what this test looks for.
  const allocated = async () => {
    await session.send('HeapProfiler.startSampling', {
      samplingInterval: 128,
      includeObjectsCollectedByMajorGC: true,
      includeObjectsCollectedByMinorGC: true,
    });
    await run(10_000);
    const { samples } = (await session.send('HeapProfiler.stopSampling')).profile;
    return samples.reduce((sum, { size }) => sum + size, 0);
  };
  // Warms up first, so that filling the pool and compiling the hot code do not count as memory of
  // a round.
  await run(30_000);
  // Frames in between also use memory, so the smallest of three measurements counts.
  const sizes = [await allocated(), await allocated(), await allocated()];
  // Allows less than 100,000 bytes in total. A single object of 16 bytes in each round would
  // already give 160,000.
  expect(Math.min(...sizes) / 10_000).toBeLessThan(10);
});

test('views of the same vector image share one download, and one picture for each size', async () => {
  const page = await openGallery(browser, 'textures', { ...PHONE, deviceScaleFactor: 2 });
  let requests = 0;
  // The route must exist before the views are created, because it both counts the downloads and
  // answers them.
  await page.route('**/storage/i1', route => {
    requests++;
    return route.fulfill({ contentType: 'image/svg+xml', body: SVG });
  });
  const heard = await page.evaluate(async () => {
    await window.gallery.show('');
    const heard: boolean[] = [];
    const views = [0, 1].map(() => window.skins.manager.createSkin('unknownImage', 'i1'));
    const ready = views.map(view => {
      view.setSize(60, 30);
      window.gallery.stage.addElement(view);
      // Each view reports on its own, so a shared download must still notify both of them.
      return new Promise<void>(resolve =>
        view.addEvent('valid', (_type, _target, valid: boolean) => {
          heard.push(valid);
          resolve();
        }),
      );
    });
    await Promise.all(ready);
    return heard;
  });
  // A view of 60 × 30 at pixel ratio 2 needs 120 × 60 pixels. Comparing the whole list also shows
  // that the second view added no picture.
  await expect.poll(() => vectorPictures(page)).toEqual([[120, 60]]);
  expect({ requests, heard }).toEqual({ requests: 1, heard: [true, true] });
});

test('the desktop client draws vector images again for another pixel ratio', async () => {
  const page = await openGallery(browser, 'textures', PHONE, '?client=desktop');
  expect(await vectorPictures(page)).toEqual([[150, 75]]);
  await page.evaluate(() => void (window.gallery.stage.devicePixelRatio = 2));
  // Twice the ratio doubles both sides. The picture of 150 × 75 must be gone, as the list may
  // contain only the new one.
  await expect.poll(() => vectorPictures(page)).toEqual([[300, 150]]);
});

/** Creates a picture with the sizes 8 × 8 and 16 × 16. Lines in the marker colour separate them. */
const steps = () =>
  sharp({ create: { width: 25, height: 17, channels: 3, background: '#ff00ff' } })
    .composite(
      [
        [8, 0],
        [16, 9],
      ].map(([side, left]) => ({
        input: { create: { width: side!, height: side!, channels: 3 as const, background: '#00ff00' } },
        left: left!,
        top: 1,
      })),
    )
    .png()
    .toBuffer();

/**
 * Packs a minimal skeleton with its picture, and on request the atlas that connects them. The
 * atlas text repeats numbers of steps(): the picture is 25 × 17, and "body" is the square of 8 × 8
 * at left 0, top 1, below the marker line. Change both together.
 */
async function skeletonArchive(withAtlas: boolean): Promise<Buffer> {
  const zip = new ZipWriter(new BlobWriter());
  const skeleton = {
    skeleton: { spine: '4.3.00' },
    bones: [{ name: 'root' }],
    slots: [{ name: 'body', bone: 'root', attachment: 'body' }],
    skins: [{ name: 'default', attachments: { body: { body: { width: 8, height: 8 } } } }],
    animations: { idle: {} },
  };
  await zip.add('main.json', new TextReader(JSON.stringify(skeleton)));
  await zip.add('main.png', new Uint8ArrayReader(await steps()));
  const atlas = 'main.png\nsize: 25,17\nfilter: Linear,Linear\nbody\nbounds: 0,1,8,8\n';
  if (withAtlas) await zip.add('main.atlas', new TextReader(atlas));
  return Buffer.from(await (await zip.close()).arrayBuffer());
}

test('the content of a download decides the kind of the skin', async () => {
  expectFault(/storage\/(broken|missing)/);
  const page = await openGallery(browser, 'textures');
  const faults = faultsOf(page);
  const files: Record<string, [string, Buffer]> = {
    steps: ['image/png', await steps()],
    skeleton: ['application/zip', await skeletonArchive(true)],
    broken: ['application/zip', await skeletonArchive(false)],
  };
  await page.route('**/storage/*', route => {
    // The last part of the address selects the file. "missing" has no entry, so its content type
    // is undefined and the answer is 404.
    const [contentType, body] = files[route.request().url().split('/').at(-1)!] ?? [];
    return contentType ? route.fulfill({ contentType, body: body! }) : route.fulfill({ status: 404 });
  });
  const found = await page.evaluate(async () => {
    type Found = { validate(): Promise<boolean>; textures?: { width: number }[]; data?: { name: unknown } };
    const { resources, manager } = window.skins;
    // Reads textures and data only after validation has finished. The result is reduced to widths
    // and a flag, since the objects themselves need not survive the way out of the page.
    const ask = async (type: 'scalable' | 'spine3d' | 'unknownImage', id: string) => {
      const resource = resources.receiveServerResource(type, manager.getServerAssetUrl(id));
      const valid = await (resource as unknown as Found).validate();
      const { textures, data } = resource as unknown as Found;
      return [valid, textures?.map(texture => texture.width), Boolean(data)];
    };
    return [
      await ask('scalable', 'steps'),
      await ask('spine3d', 'skeleton'),
      await ask('spine3d', 'broken'),
      await ask('unknownImage', 'missing'),
    ];
  });
  // One picture with two squares gives two textures, 8 and 16 wide, and no skeleton data. The
  // complete archive gives data but no textures, and both failures give neither.
  expect(found).toEqual([
    [true, [8, 16], false],
    [true, undefined, true],
    [false, undefined, false],
    [false, undefined, false],
  ]);
  expect(faults.join()).toContain('Fail to receive atlas main[true,false]');
});
