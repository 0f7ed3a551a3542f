/*
 * Looks for memory leaks by showing all entries of the gallery ten times in one page. Memory is
 * read after the first round, when caches are filled, and again after the last. Three rows compare
 * the heap, the texture memory and the number of textures from this single run.
 */
import { launchBrowser } from '../tests/browser/launchBrowser';
import { serveGallery } from '../tests/browser/serve';
import { NO_COMPILERS, type FigureRow } from './measure';

const ROUNDS = 10;
/** Skins and clips are released sooner than this when nothing shows them. */
const PATIENCE = 6000;
const MEGA = 1e6;

/**
 * `heap` and `textures` are in millions of bytes, and `textureCount` is a plain number.
 */
interface Memory {
  heap: number;
  textureCount: number;
  textures: number;
}

/**
 * Opens and closes every entry of the gallery. Returns the memory after the first and after the last round.
 */
async function openEntries(): Promise<readonly [first: Memory, last: Memory]> {
  const { address, close } = await serveGallery();
  const browser = await launchBrowser(NO_COMPILERS);
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
    await page.addInitScript(() => {
      // Turn off the console, because the browser keeps all messages.
      for (const level of ['info', 'log', 'warn', 'error'] as const) console[level] = () => {};
    });
    await page.goto(address);
    await page.waitForFunction(() => Boolean(window.gallery));
    const devTools = await page.context().newCDPSession(page);

    const round = () =>
      page.evaluate(async () => {
        const { ready, names, show } = window.gallery;
        await ready;
        for (const name of names) await show(name);
        // A call without a name closes the last entry, so that nothing is still on show when
        // memory is read.
        await show();
      });
    const measure = async (): Promise<Memory> => {
      await page.waitForTimeout(PATIENCE);
      const [textureCount, bytes] = await page.evaluate(() => {
        const { texture, gc } = window.gallery.stage.renderer;
        const sources = texture.managedTextures.filter(Boolean);
        // Counts four bytes for each pixel: a texture of 1024 by 1024 adds 4,194,304 bytes, about
        // 4.2 MB.
        const size = sources.reduce((sum, source) => sum + source.pixelWidth * source.pixelHeight * 4, 0);
        // The renderer normally waits a minute before it releases unused objects.
        const { maxUnusedTime } = gc;
        gc.maxUnusedTime = 0;
        gc.run();
        gc.maxUnusedTime = maxUnusedTime;
        return [sources.length, size] as const;
      });
      // Without a forced collection, the heap would also include objects that are no longer in
      // use.
      await devTools.send('HeapProfiler.collectGarbage');
      // The contents of array buffers lie outside the JavaScript heap, so their size is added.
      const { usedSize, backingStorageSize } = await devTools.send('Runtime.getHeapUsage');
      return { heap: (usedSize + backingStorageSize) / MEGA, textureCount, textures: bytes / MEGA };
    };

    await round();
    const first = await measure();
    // Starts at 1 because the first round has already run.
    for (let i = 1; i < ROUNDS; i++) await round();
    return [first, await measure()];
  } finally {
    await browser.close();
    await close();
  }
}

/**
 * The first row starts the run and the others wait for the same promise, so the ten rounds happen
 * once.
 */
let measured: ReturnType<typeof openEntries> | undefined;

const compare = (name: string, key: keyof Memory, unit = 'MB'): FigureRow => ({
  name: `${name} after ${ROUNDS} rounds through the gallery, against the first`,
  unit,
  limit: 1.05,
  async figures() {
    const [first, last] = await (measured ??= openEntries());
    // The last round comes first, as the figure to judge. With a first heap of 100 MB, the limit
    // of 1.05 allows 105 MB.
    return [last[key], first[key]];
  },
});

export const figures: readonly FigureRow[] = [
  compare('heap', 'heap'),
  compare('texture memory', 'textures'),
  compare('number of textures', 'textureCount', 'textures'),
];
