import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openBrowser, openGallery, PHONE } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

test('every entry of the gallery shows without an error', async () => {
  const page = await openGallery(browser, '', { ...PHONE, deviceScaleFactor: 2 });
  const errors: string[] = [];
  let current = '';
  page.on('pageerror', error => void errors.push(`${current}: ${error.message}`));
  page.on('console', message => {
    if (message.type() === 'error') errors.push(`${current}: ${message.text()}`);
  });
  for (current of await page.evaluate(() => window.gallery.names)) {
    await page.evaluate(name => window.gallery.show(name), current);
  }
  expect(errors).toEqual([]);
}, 240_000);
