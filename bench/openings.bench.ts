/*
 * Opens and closes three components of the gallery many times and checks that the heap and the
 * listeners do not grow. Each component has a page of its own, which is read after 10 openings and
 * again after 100. All six rows share one run and pick their component and value from its map.
 */
import { launchBrowser } from '../tests/browser/launchBrowser';
import { serveGallery } from '../tests/browser/serve';
import { kept, type Kept } from './kept';
import { NO_COMPILERS, type FigureRow } from './measure';

const [FIRST, ALL] = [10, 100];
/**
 * The keys are also the names of the functions in window.openings.
 */
const THINGS = { dialog: 'a dialog', comboBox: 'a combo box', list: 'a composite list' } as const;

type Thing = keyof typeof THINGS;

/** Returns the memory in use after the last opening of each component, and after the first few. */
async function openAll(): Promise<Map<string, readonly [last: Kept, first: Kept]>> {
  const { address, close } = await serveGallery();
  const browser = await launchBrowser(NO_COMPILERS);
  const measure = async (thing: string) => {
    const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage();
    // An init script runs before the scripts of the page, so these already find the replaced
    // functions.
    await page.addInitScript(() => {
      // Turn off the console, because the browser keeps all messages. Also turn off software drawing, which
      // would take most of the time.
      for (const level of ['debug', 'info', 'log', 'warn', 'error'] as const) console[level] = () => {};
      Object.assign(WebGL2RenderingContext.prototype, { clear() {}, drawElements() {} });
    });
    await page.goto(address);
    await page.waitForFunction(() => Boolean(window.gallery));
    await page.evaluate(() => window.gallery.ready.then(() => window.gallery.show('openings')));
    const devTools = await page.context().newCDPSession(page);
    const after = async (times: number) => {
      for (let i = 0; i < times; i++) await page.evaluate(name => window.openings[name as Thing](), thing);
      return kept(devTools);
    };
    // Must finish before the next line, which continues in the same page with 90 more openings and
    // so reaches 100.
    const first = await after(FIRST);
    return [thing, [await after(ALL - FIRST), first]] as const;
  };
  try {
    return new Map(await Promise.all(Object.keys(THINGS).map(measure)));
  } finally {
    // Also runs after a failed measurement, so that no browser or server is left running.
    await browser.close();
    await close();
  }
}

let measured: ReturnType<typeof openAll> | undefined;

export const figures: readonly FigureRow[] = Object.entries(THINGS).flatMap(([thing, title]) =>
  (['heap', 'listeners'] as const).map(key => ({
    name: `${key} after opening and closing ${title} ${ALL} times, against ${FIRST} times`,
    unit: key === 'heap' ? 'MB' : key,
    limit: 1.05,
    async figures() {
      const [last, first] = (await (measured ??= openAll())).get(thing)!;
      return [last[key], first[key]] as const;
    },
  })),
);
