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

/**
 * The shared page of this file's tests. A test gets a new one if it needs another kind, or if the last test
 * changed it.
 */
let open: { page: Page; kind: string; faults: string[] } | undefined;
let expected: RegExp[] = [];

/** Ignores errors that would otherwise fail this test. */
export const expectFault = (...patterns: RegExp[]): void => void expected.push(...patterns);

/** Fails if the gallery's page has reported errors, except those that the test or the gallery entry expects. */
export async function checkGallery(): Promise<void> {
  if (!open || open.page.isClosed()) return;
  const { page, faults } = open;
  const passing = [...expected, ...(await page.evaluate(() => window.gallery.expected))];
  const all = [...(await textFaultsOf(page)), ...faults.splice(0)];
  const left = all.filter(fault => !passing.some(pattern => pattern.test(fault)));
  if (left.length > 0) throw new Error(`The gallery reported errors:\n${[...new Set(left)].join('\n')}`);
}

afterEach(() => checkGallery().finally(() => (expected = [])));

/** Gives the next entry a new page. For tests that change their page, or need one that has shown nothing else. */
export function retirePage(): void {
  if (open) open.kind = '';
}

/**
 * Shows an entry of the gallery, or an empty page, and waits until it is drawn. Errors on this page fail the
 * test. The page only draws for `screenshot`, `colorsAt` and `look`, unless `setDrawing` turns drawing on.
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

/** Draws a few frames, and takes a picture of the page. */
export async function screenshot(page: Page, options: PageScreenshotOptions = {}): Promise<Buffer> {
  await page.evaluate(async () => {
    const was = globalThis.drawing;
    globalThis.drawing = true;
    for (let count = 0; count < 3; count++) await new Promise(requestAnimationFrame);
    globalThis.drawing = was;
  });
  return page.screenshot(options);
}

/** Returns the colours at some points of the page, as 0xRRGGBB. */
export async function colorsAt(page: Page, ...points: { x: number; y: number }[]): Promise<number[]> {
  const { data, info } = await sharp(await screenshot(page, { scale: 'css' }))
    .raw()
    .toBuffer({ resolveWithObject: true });
  return points.map(({ x, y }) => data.readUIntBE((y * info.width + x) * info.channels, 3));
}

export const colorAt = async (page: Page, x: number, y: number): Promise<number> =>
  (await colorsAt(page, { x, y }))[0]!;

/** Returns a picture of the page when nothing moves any more, because late images fade in. */
export async function look(page: Page): Promise<Buffer> {
  await page.evaluate(() => window.gallery.still());
  return sharp(await screenshot(page))
    .removeAlpha()
    .raw()
    .toBuffer();
}

/** Removes the drawing context and waits until it is back. Pictures that used it return a bit later. */
export async function loseContext(page: Page): Promise<void> {
  expectFault(/[cC]ontext (lost|restored)/);
  retirePage();
  const restored = page.waitForEvent('console', message => message.text().includes('Context restored'));
  await page.evaluate(() => window.gallery.stage.renderer.context.forceContextLoss());
  await restored;
}

/** Makes the page read noise from its canvases. Some browsers do this, so that web sites can't identify users. */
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

/** Makes reading more than `limit` pixels of a canvas fail, as some browsers do for the same reason. */
export const refusePixels = (page: Page, limit: number): Promise<void> =>
  page.evaluate(limit => {
    for (const { prototype } of [CanvasRenderingContext2D, OffscreenCanvasRenderingContext2D]) {
      const { getImageData } = prototype;
      prototype.getImageData = function (this: CanvasRenderingContext2D, x, y, width, height) {
        if (width * height > limit) throw new DOMException('Reading is not allowed', 'SecurityError');
        return getImageData.call(this, x, y, width, height);
      };
    }
  }, limit);
