/*
 * Poses the gallery's entries one after the other on a single page and collects what fails.
 */
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { checkGallery, openBrowser, openGallery, PHONE } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

test('every entry of the gallery works without an error', async () => {
  const page = await openGallery(browser, '', { ...PHONE, deviceScaleFactor: 2 });
  const faults: string[] = [];
  for (const name of await page.evaluate(() => window.gallery.names)) {
    // Both steps below report here instead of throwing, so the loop goes on after a broken entry
    // and one run names them all.
    const note = (error: Error) => void faults.push(`${name}: ${error.message}`);
    await page.evaluate(name => window.gallery.pose(name, 300), name).catch(note);
    await checkGallery().catch(note);
  }
  expect(faults).toEqual([]);
}, 300_000);
