import type { Browser, BrowserContextOptions, Page, PageScreenshotOptions } from 'playwright-core';
import sharp from 'sharp';
import { afterEach, inject } from 'vitest';
import { runFirst, switchDrawingOff } from './drawing';
import { faultsOf, textFaultsOf } from './faults';
import { launchBrowser } from './launchBrowser';
import { installProbe } from './probe';

export const PHONE: BrowserContextOptions = { viewport: { width: 390, height: 844 }, hasTouch: true };
export const TABLET: BrowserContextOptions = { viewport: { width: 1200, height: 720 }, hasTouch: true };

export const openBrowser = (): Promise<Browser> => launchBrowser();

/** The page of this file's tests, for as long as they ask for the same kind and leave it as it was. */
let open: { page: Page; kind: string; faults: string[] } | undefined;
let expected: RegExp[] = [];

/** Lets faults pass in this test that would fail it. */
export const expectFault = (...patterns: RegExp[]): void => void expected.push(...patterns);

/** Throws what has gone wrong on the gallery's page, but for what the test or the entry on show expects. */
export async function checkGallery(): Promise<void> {
  if (!open || open.page.isClosed()) return;
  const { page, faults } = open;
  const passing = [...expected, ...(await page.evaluate(() => window.gallery.expected))];
  const all = [...(await textFaultsOf(page)), ...faults.splice(0)];
  const left = all.filter(fault => !passing.some(pattern => pattern.test(fault)));
  if (left.length > 0) throw new Error(`The gallery complains:\n${[...new Set(left)].join('\n')}`);
}

afterEach(() => checkGallery().finally(() => (expected = [])));

/** The next entry gets a new page: for tests that need one that has shown nothing else, or that spoil theirs. */
export function retirePage(): void {
  if (open) open.kind = '';
}

/**
 * Shows an entry of the gallery, or gives an empty page of its own, and waits until it is drawn. What goes wrong there fails
 * the test. The page draws only for `screenshot`, `colorsAt` and `look`, unless `setDrawing` says otherwise.
 */
export async function openGallery(
  browser: Browser,
  entry = '',
  options: BrowserContextOptions = PHONE,
  query = '',
): Promise<Page> {
  await checkGallery();
  const kind = entry && JSON.stringify([options, query]);
  const isAsItWas = open && JSON.stringify(open.page.viewportSize()) === JSON.stringify(options.viewport);
  if (open && kind && open.kind === kind && isAsItWas) {
    await open.page.evaluate(name => window.gallery.show(name), entry);
    return open.page;
  }
  await open?.page.context().close();
  const context = await browser.newContext(options);
  await switchDrawingOff(context);
  await runFirst(context, installProbe);
  const page = await context.newPage();
  open = { page, kind, faults: faultsOf(page) };
  await page.goto(`${inject('gallery')}${query}#${entry || '-'}`);
  await page.waitForFunction(() => Boolean(window.gallery));
  await page.evaluate(() => window.gallery.ready);
  return page;
}

/** Lets the page draw for some frames, and takes its picture. */
export async function screenshot(page: Page, options: PageScreenshotOptions = {}): Promise<Buffer> {
  await page.evaluate(async () => {
    const was = globalThis.drawing;
    globalThis.drawing = true;
    for (let count = 0; count < 3; count++) await new Promise(requestAnimationFrame);
    globalThis.drawing = was;
  });
  return page.screenshot(options);
}

/** The colours that the page shows at some points, as 0xRRGGBB. */
export async function colorsAt(page: Page, ...points: { x: number; y: number }[]): Promise<number[]> {
  const { data, info } = await sharp(await screenshot(page, { scale: 'css' }))
    .raw()
    .toBuffer({ resolveWithObject: true });
  return points.map(({ x, y }) => data.readUIntBE((y * info.width + x) * info.channels, 3));
}

export const colorAt = async (page: Page, x: number, y: number): Promise<number> =>
  (await colorsAt(page, { x, y }))[0]!;

/** What the page shows once nothing moves on it: late images fade in. */
export async function look(page: Page): Promise<Buffer> {
  await page.evaluate(() => window.gallery.still());
  return sharp(await screenshot(page))
    .removeAlpha()
    .raw()
    .toBuffer();
}

/** Takes the drawing context away and waits until it is back; what was drawn with it comes back by and by. */
export async function loseContext(page: Page): Promise<void> {
  expectFault(/[cC]ontext (lost|restored)/);
  retirePage();
  const restored = page.waitForEvent('console', message => message.text().includes('Context restored'));
  await page.evaluate(() => window.gallery.stage.renderer.context.forceContextLoss());
  await restored;
}

/** From now on the page reads noise from its canvases, as in browsers that let nobody be told apart by what they draw. */
export const keepPixelsSecret = (page: Page): Promise<void> =>
  page.evaluate(() => {
    const getImageData = (_x: number, _y: number, width: number, height: number) =>
      new ImageData(
        Uint8ClampedArray.from({ length: width * height * 4 }, () => Math.random() * 256),
        width,
        height,
      );
    for (const { prototype } of [CanvasRenderingContext2D, OffscreenCanvasRenderingContext2D])
      Object.assign(prototype, { getImageData });
  });
