/*
 * Operates whole screens of the gallery with the mouse and checks the texts, positions and
 * visibility of their elements, read from the scene instead of from pixels. `partAt` finds an
 * element by a path of names and returns a plain copy of its properties, and `tap` uses that copy
 * to click on its centre. A copy doesn't follow later changes, so the tests ask again after each
 * step. The session tests share a page that is opened once, so what one test changes is still
 * there in the next.
 */
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import type { QVTextField } from '../../src/text/field/QVTextField';
import { openBrowser, openGallery, PHONE, TABLET } from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

/** Returns the properties of an element on the stage. `names` is the path to it. */
const partAt = (page: Page, ...names: string[]) =>
  page.evaluate(path => {
    // Searches depth first. The path may skip levels: `header`, `value` finds a `value` at any
    // depth below `header`. A child with the right name uses up one name, and any other child is
    // searched for the whole path.
    const find = (
      node: InteractiveContainer,
      [name, ...rest]: string[],
    ): InteractiveContainer | undefined => {
      // No names are left, so this node is the one at the end of the path.
      if (name === undefined) return node;
      for (const child of (node.children ?? []) as InteractiveContainer[]) {
        const found = child.name === name ? find(child, rest) : find(child, [name, ...rest]);
        // If a child with the right name lacks the rest of the path, the search goes on with its
        // siblings.
        if (found) return found;
      }
      return undefined;
    };
    // If nothing is found, the next statement throws, so a wrong path fails the test.
    const part = find(window.gallery.stage as unknown as InteractiveContainer, path)!;
    // A label has a separate field for its text.
    const field = [part, ...part.children].find(child => 'pureText' in child) as QVTextField | undefined;
    const { x, y, width, height, visible } = part;
    // `x` and `y` are relative to the parent, but the mouse needs a position on the whole stage.
    const center = part.toGlobal({ x: width / 2, y: height / 2 });
    // The result leaves the page, so it holds plain values instead of display objects. `text` gets
    // normal spaces for easy comparison, while `lines` stay as they are.
    return {
      text: field?.pureText.replaceAll('\u00a0', ' '),
      lines: field?._filledLines.map(line => line.toText()),
      x,
      y,
      width,
      visible,
      center: { x: center.x, y: center.y },
      parts: part.children.map(child => (child as InteractiveContainer).name),
    };
  }, names);

async function tap(page: Page, ...names: string[]): Promise<void> {
  // The position is read for each click, because earlier clicks may have moved the element.
  const { center } = await partAt(page, ...names);
  await page.mouse.click(center.x, center.y);
  // Two frames let the screen react before the test reads it again.
  await page.evaluate(() => window.gallery.frames(2));
}

test.each([
  ['phone', PHONE, 100, 200],
  ['tablet', TABLET, 100, 300],
])('a screen that is written in XML shows its data on a %s and updates it', async (_name, options, x, y) => {
  const page = await openGallery(browser, 'screen-xml', options);
  const text = async (...names: string[]) => (await partAt(page, ...names)).text;
  expect(await text('header', 'value')).toBe('$1,284.50');
  expect(await text('fourth', 'value')).toBe('1,000.50 €');
  // These three texts look like markup and templates, but must appear literally.
  expect(await text('names', 'a')).toBe('<b>bold</b> & <i>brave</i>');
  expect(await text('names', 'b')).toBe('{locale|STR_CANCEL} $$player.title');
  expect(await text('names', 'c')).toBe('%0 | {currency|1|USD} }{ \\ %DU%1000%');
  const countdown = await text('closing', 'label');
  expect(countdown).toMatch(/^Boost ends in 1\d minutes/);
  // The text must change without any action of the player.
  await expect.poll(() => text('closing', 'label')).not.toBe(countdown);
  const before = (await partAt(page, 'fourth')).y;
  await page.mouse.click(x, y);
  await page.evaluate(() => window.gallery.frames(2));
  // A smaller `y` means that the click has moved `fourth` up.
  expect((await partAt(page, 'fourth')).y).toBeLessThan(before);

  // Rotate the screen twice. Closed elements must stay closed.
  const { width, height } = options.viewport!;
  // The first size swaps width and height, and the second restores them: a phone goes to 844 x 390
  // and back to 390 x 844.
  for (const size of [
    { width: height, height: width },
    { width, height },
  ]) {
    await page.setViewportSize(size);
    const isBeside = async () => (await partAt(page, 'fourth')).x > 0;
    // `fourth` is beside other elements in landscape and at the left edge in portrait. The layout
    // may follow the new size late, so this polls.
    await expect.poll(isBeside).toBe(size.width > size.height);
    expect((await partAt(page, 'third')).visible).toBe(false);
  }
  // Open pages continue to draw, which is slow without a graphics card.
  await page.context().close();
});

describe('changes of the session', () => {
  let page: Page;
  beforeAll(async () => void (page = await openGallery(browser, 'screen-session')));

  test('amounts change to the display wallet that the player selects', async () => {
    const amount = async () => (await partAt(page, 'SessionTexts', 'amount')).text;
    const pot = async () => (await partAt(page, 'SessionTexts', 'pot')).text;
    expect([await amount(), await pot()]).toEqual(['$1,000.50', '$50']);
    await tap(page, 'SessionTexts', 'amount');
    await expect.poll(amount).toBe('800.40 €');
    // Both amounts use the same rate: 1,000.50 becomes 800.40 and 50 becomes 40, which is 0.8 of
    // each. The pot is read just once, so it must change together with the amount.
    expect(await pot()).toBe('40 €');
  });

  test('a label follows its data to another root, and is empty without data', async () => {
    // Each round reads before it taps, so the texts are those after zero, one and two taps.
    const texts: unknown[] = [];
    for (let i = 0; i < 3; i++) {
      texts.push((await partAt(page, 'SessionTexts', 'hand')).text);
      await tap(page, 'SessionTexts', 'hand');
    }
    expect(texts).toEqual(['#1234', '#77', '']);
  });

  test("buttons use the space of a button that the new session doesn't offer", async () => {
    const row = async () => {
      const buttons = ['lobby', 'buddies', 'cashier'].map(name => partAt(page, 'SessionRow', name));
      const shown = (await Promise.all(buttons)).filter(({ visible }) => visible);
      // Hidden buttons are left out, and the others keep the order of the names.
      return shown.map(({ x, width }) => [x, width]);
    };
    // The row is 280 wide, from 10 to 290. Three buttons can't share that evenly, so the last one
    // gets the extra unit: 93 + 93 + 94. Two buttons get 140 each, and the row still ends at 290.
    const three = [
      [10, 93],
      [103, 93],
      [196, 94],
    ];
    expect(await row()).toEqual(three);
    await tap(page, 'SessionRow', 'lobby');
    expect(await row()).toEqual([
      [10, 140],
      [150, 140],
    ]);
    await tap(page, 'SessionRow', 'lobby');
    expect(await row()).toEqual(three);
  });

  test('a theme uses a dialog of the common theme, without the elements that the player has no permission for', async () => {
    const parts = async () => (await partAt(page, 'SessionDeposit')).parts;
    expect(await parts()).toEqual(['back', 'title', 'text', 'buttons']);
    await tap(page, 'SessionDeposit', 'title');
    // The buttons must be gone from the children, not just invisible, because `parts` also lists
    // hidden elements.
    expect(await parts()).toEqual(['back', 'title', 'text']);
  });

  test('nested lists from the server appear as lines', async () => {
    const { lines } = await partAt(page, 'SessionTexts', 'list');
    // Each level of the list adds four spaces before its bullet, and the text after the list
    // starts at the edge again.
    expect(lines).toEqual(['', '    • A', '        • B', 'tail']);
  });
});
