import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import sharp from 'sharp';
import { inject } from 'vitest';
import { launchBrowser } from './launchBrowser';

export const PHONE: BrowserContextOptions = { viewport: { width: 390, height: 844 }, hasTouch: true };
export const TABLET: BrowserContextOptions = { viewport: { width: 1200, height: 720 }, hasTouch: true };

export const openBrowser = (): Promise<Browser> => launchBrowser();

/**
 * Opens the gallery, at an entry or empty, and waits until it is drawn. Errors of the page fail the call. What was open
 * before is closed: it would go on drawing, which is slow without a graphics card.
 */
export async function openGallery(
  browser: Browser,
  entry = '',
  options: BrowserContextOptions = PHONE,
  query = '',
): Promise<Page> {
  await Promise.all(browser.contexts().map(context => context.close()));
  const context = await browser.newContext(options);
  const page = await context.newPage();
  await page.goto(`${inject('gallery')}${query}#${entry}`);
  await page.waitForFunction(() => Boolean(window.gallery));
  await page.evaluate(() => window.gallery.ready);
  return page;
}

/** The colours that the page shows at some points, as 0xRRGGBB. */
export async function colorsAt(page: Page, ...points: { x: number; y: number }[]): Promise<number[]> {
  const { data, info } = await sharp(await page.screenshot({ scale: 'css' }))
    .raw()
    .toBuffer({ resolveWithObject: true });
  return points.map(({ x, y }) => data.readUIntBE((y * info.width + x) * info.channels, 3));
}

export const colorAt = async (page: Page, x: number, y: number): Promise<number> =>
  (await colorsAt(page, { x, y }))[0]!;

/** What the page shows once nothing moves on it: late images fade in. */
export async function look(page: Page): Promise<Buffer> {
  await page.evaluate(() => window.gallery.still());
  return sharp(await page.screenshot())
    .removeAlpha()
    .raw()
    .toBuffer();
}

/** Takes the drawing context away and waits until it is back; what was drawn with it comes back by and by. */
export async function loseContext(page: Page): Promise<void> {
  const restored = page.waitForEvent('console', message => message.text().includes('Context restored'));
  await page.evaluate(() => window.gallery.stage.renderer.context.forceContextLoss());
  await restored;
}

/** Whatever goes wrong on the page from now on. */
export function faultsOf(page: Page): string[] {
  const faults: string[] = [];
  page.on('pageerror', error => void faults.push(String(error)));
  page.on('console', message => {
    if (/\[(WARN|ERROR)\]/.test(message.text())) faults.push(message.text());
  });
  return faults;
}
