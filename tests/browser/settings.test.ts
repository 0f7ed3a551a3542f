/*
 * Checks what remains in the local storage when the version of the settings differs from the
 * stored one. The test changes the version in the server's answer and fills the storage with keys
 * of two sites before the client's scripts run. It then compares the whole storage, so a key too
 * many fails as well as a missing one.
 */
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Practice } from '../../practice/startPractice';
import { openBrowser, PHONE } from './browser';
import { serveClient } from './serve';

let browser: Browser;
let server: Practice;
beforeAll(async () => {
  browser = await openBrowser();
  server = await serveClient();
});
afterAll(async () => {
  await browser.close();
  await server.close();
});

test('a client with new settings keeps only a few stored ones, and all of other sites', async () => {
  const page = await (await browser.newContext({ ...PHONE, serviceWorkers: 'block' })).newPage();
  await page.route('**/settingi.json*', async route => {
    const settings = await (await route.fetch()).json();
    // The storage below holds version 3 for both sites, so 4 is a change for `s1`, the site that
    // the page belongs to.
    settings.settingi.localSettings[0].$.version = '4';
    await route.fulfill({ json: settings });
  });
  await page.addInitScript(() => {
    const given = { BuildData: { siteId: 's1' }, ClientVersion: { version: '2.1' } };
    for (const [name, members] of Object.entries(given)) {
      let value: object;
      // Runs when the page assigns the global. The members given here come last in the spread and
      // so replace those of the build.
      const set = (built: object) => void (value = { ...built, ...members });
      Object.defineProperty(globalThis, name, { get: () => value, set });
    }
    Object.assign(localStorage, {
      's1/mobile/version': '3',
      's1/mobile/session/@nick': 'Ann',
      's1/mobile/table/x': '1',
      's2/mobile/version': '3',
      's2/mobile/table/x': '1',
    });
  });
  await page.goto(server.url);
  // Read the storage immediately, because the client soon stores more.
  const stored = await page.waitForFunction(
    () => 's1/mobile/client/@locale' in localStorage && { ...localStorage },
  );
  // Of the old keys of `s1`, the nick survives and `table/x` is gone. The same key of `s2` stays,
  // as does its version 3.
  expect(await stored.jsonValue()).toEqual({
    's1/mobile/version': '4',
    's1/mobile/session/@nick': 'Ann',
    // Stored by the site, because this is the browser's first visit.
    's1/mobile/client/@locale': 'en',
    's1/mobile/client/@versions': '{"previous":"2.1","current":"2.1"}',
    's2/mobile/version': '3',
    's2/mobile/table/x': '1',
  });
});
