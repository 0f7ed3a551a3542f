import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { QVTextField } from '../../src/text/field/QVTextField';
import { openBrowser, openGallery, PHONE, TABLET } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

/** What stands on the stage, by the names of the objects on the way to it. */
const textAt = (page: Page, ...names: string[]) =>
  page.evaluate(path => {
    type Named = { name?: string; children: Named[] };
    const find = (node: Named, [name, ...rest]: string[]): Named | undefined => {
      if (name === undefined) return node;
      for (const child of node.children) {
        const found = child.name === name ? find(child, rest) : find(child, [name, ...rest]);
        if (found) return found;
      }
      return undefined;
    };
    const found = find(window.gallery.stage as unknown as Named, path) as unknown as QVTextField;
    return { text: found.pureText, y: found.y };
  }, names);

test.each([
  ['phone', PHONE, 100, 200],
  ['tablet', TABLET, 100, 300],
])('a screen written in XML shows its data on a %s and follows it', async (_name, options, x, y) => {
  const page = await openGallery(browser, 'screen-xml', options);
  const text = async (...names: string[]) => (await textAt(page, ...names)).text;
  expect(await text('header', 'value')).toBe('$1,284.50');
  expect(await text('fourth', 'value')).toBe('1,000.50\u00a0€');
  expect(await text('names', 'a')).toBe('<b>bold</b> & <i>brave</i>');
  expect(await text('names', 'b')).toBe('{locale|STR_CANCEL} $$player.title');
  expect(await text('names', 'c')).toBe('%0 | {currency|1|USD} }{ \\ %DU%1000%');
  const before = (await textAt(page, 'fourth')).y;
  await page.mouse.click(x, y);
  await page.evaluate(() => window.gallery.frames(2));
  expect((await textAt(page, 'fourth')).y).toBeLessThan(before);
});
