/*
 * Checks text fields in a real browser in two ways: by their state, such as lines and positions,
 * and by pictures of the page before and after a change. `withText` runs a function on a named
 * field inside the page, and `difference` says how far two pictures are apart. Pictures come from
 * `look`, which waits until nothing moves, so that a comparison doesn't catch an animation
 * halfway. Tests that need a page without any history call `retirePage` before they open their
 * entry.
 */
import type { Container } from 'pixi.js';
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { QVTextField } from '../../src/text/field/QVTextField';
import {
  look,
  loseContext,
  openBrowser,
  openGallery,
  PHONE,
  TABLET,
  expectFault,
  retirePage,
} from './browser';

let browser: Browser;
beforeAll(async () => void (browser = await openBrowser()));
afterAll(() => browser.close());

/** Runs a function with a text of the entry, by its name. */
const withText = <T>(page: Page, name: string, act: (text: QVTextField, value: any) => T, value?: unknown) =>
  page.evaluate(
    ([name, code, value]) => {
      // The function arrives here as source text, so it can't use variables of the test around it.
      // Whatever it needs must come in through `value`, as the index of a symbol does in the test
      // of the links.
      const { stage } = window.gallery;
      const entry = stage.getContainer().children[0] as unknown as {
        getElementByName(name: string): QVTextField;
      };
      // oxlint-disable-next-line no-implied-eval
      const run = new Function(`return (${code})(...arguments)`) as (text: QVTextField, value: unknown) => T;
      // The result travels back to the test, so functions return plain data such as numbers, texts
      // and lists, not the field itself.
      return run(entry.getElementByName(name), value);
    },
    [name, String(act), value] as const,
  );

/** Returns the largest difference between two pixels. */
function difference(a: Buffer, b: Buffer): number {
  // Compares single colour values, not whole pixels, so the result is from 0 to 255: 200 against
  // 197 gives 3. Both pictures must have the same size. If `b` is shorter, the result is NaN,
  // which fails the comparisons in these tests.
  let largest = 0;
  for (let i = 0; i < a.length; i++) largest = Math.max(largest, Math.abs(a[i]! - b[i]!));
  return largest;
}

test("a text that doesn't fit is replaced by a shorter one, or ends in dots", async () => {
  const page = await openGallery(browser, 'text-boxes');
  const drawn = (text: QVTextField) => [
    text._contentContainer.children.length,
    text._filledLines.map(line => line.toText()).join('\n'),
    text.isCutOff(),
  ];
  // The first number counts the drawn children, one for each symbol: 4 for `Reg.` and 5 + 3 for
  // `Tourn...`. A shorter text that fits doesn't count as cut off.
  expect(await withText(page, 'short', drawn)).toEqual([4, 'Reg.', false]);
  expect(await withText(page, 'dots', drawn)).toEqual([8, 'Tourn...', true]);
});

test('texts and server images look the same after a lost drawing context', async () => {
  // Retires the page of the previous test, so `openGallery` can't reuse it.
  retirePage();
  const page = await openGallery(browser, 'text-context');
  const before = await look(page);
  await page.evaluate(() => {
    // The counters are kept on `window`, because a later call reads them after the context has
    // returned.
    const changes: Record<string, number> = ((window as { changes?: object }).changes = {});
    const entry = window.gallery.stage.getContainer().children[0]!;
    for (const text of entry.children as unknown as QVTextField[]) {
      if (/^text\d/.test(text.name)) {
        changes[text.name] = 0;
        // The listeners are added after the first picture, so they only count changes from here
        // on.
        text.addEvent('change', () => changes[text.name]!++);
      }
    }
  });
  await loseContext(page);
  await expect.poll(async () => (await look(page)).equals(before)).toBe(true);
  const changes = await page.evaluate(() => (window as { changes?: Record<string, number> }).changes!);
  // There are twenty such texts, and each must report exactly one change. Zero would mean that a
  // text wasn't renewed, and more that it was renewed repeatedly.
  expect(Object.values(changes)).toEqual(Array.from({ length: 20 }, () => 1));
});

test("texts don't change while the atlas of their glyphs grows", async () => {
  retirePage();
  const page = await openGallery(browser, 'text-boxes', { ...PHONE, deviceScaleFactor: 2 });
  const before = await look(page);
  await withText(page, 'fits', text => {
    const { label } = text;
    // The number of sprites stays the same, so nothing else updates the scene.
    for (let color = 1; color < 100; color++) text.label = `<font color="${color}">${label}</font>`;
    // The text ends with its original label after 99 coloured ones, so the two pictures should
    // show the same.
    text.label = label;
  });
  // At twice the scale, a picture has 780 x 1688 pixels with three values each, almost four
  // million. Fewer than 1000 of them may differ by more than 30.
  const after = await look(page);
  // Glyphs that were at the edge of the atlas look slightly different at another position.
  expect(before.filter((value, i) => Math.abs(value - after[i]!) > 30).length).toBeLessThan(1000);
});

test('bitmap texts are visible before their fonts are loaded', async () => {
  const page = await openGallery(browser, 'text-context');
  const before = await look(page);
  await withText(page, 'text1', text => void (text.renderStrategyId = 'bitmap'));
  // No tolerance here: the bitmap text must have exactly the pixels that the other strategy drew.
  expect(difference(await look(page), before)).toBe(0);
});

test('a name that looks like markup or a template appears exactly as the player wrote it', async () => {
  const page = await openGallery(browser, 'text-hostile');
  const drawn = await withText(page, 'name0', text => text._filledLines.map(line => line.toText()));
  // The tag, the braces, the bar and the dollar sign of the name all stay in the drawn line.
  expect(drawn).toEqual(['<b>{x}|$ raises to 1,250.40']);
});

test('links only react in their own area, and only open web pages', async () => {
  expectFault(/address is refused: javascript:/);
  const page = await openGallery(browser, 'text-links', PHONE, '?client=desktop');
  // The route belongs to the context, so it also answers pages that a link opens, without using
  // the network.
  await page.context().route('https://example.com/**', route => route.fulfill({ body: 'terms' }));
  const opened: string[] = [];
  page.context().on('page', popup => void opened.push(popup.url()));
  /** Clicks on the symbol at an index. */
  const click = async (name: string, index: number) => {
    const { x, y } = await withText(
      page,
      name,
      (text, index) => {
        // This is the position of the symbol within the field. The 6 and 20 added to it move the
        // click away from its corner, and `toGlobal` turns the result into a place for the mouse.
        const place = text.charPositionAtIndex(index);
        const { x, y } = text.toGlobal({ x: place.x + 6, y: place.y + 20 });
        return { x, y };
      },
      index,
    );
    await page.mouse.click(x, y);
    // Gives a page time to open. Without this, the check that nothing has opened could pass too
    // early.
    await page.waitForTimeout(300);
  };
  const told = () => withText(page, 'told', text => text.label);

  // The length of the text before a symbol is its index: `Read ` has 5 symbols, so this clicks on
  // the start of the next word, which isn't part of the link yet.
  await click('page', 'Read '.length);
  expect(opened).toEqual([]);
  // Index 10 is the second symbol of the linked word.
  await click('page', 'Read the t'.length);
  await expect.poll(() => opened).toEqual(['https://example.com/terms']);
  await click('event', 'Take a s'.length);
  expect(await told()).toBe('seat/3');
  await click('event', 'Take a seat or l'.length);
  expect(await told()).toBe('lobby');
  await click('script', 'No s'.length);
  // The count stays at 1 from the first link, so the refused address has opened nothing, and the
  // page still has its title.
  expect([opened.length, await page.title()]).toEqual([1, 'Links']);
});

test('a tooltip opens below the pointer on a scaled stage', async () => {
  const page = await openGallery(browser, 'popout-places', PHONE, '?client=desktop');
  // The pointer is at half the width of the phone, which is 390.
  await page.mouse.move(195, 420);
  // The tooltip counts as open when it has a parent, so that its position can be measured.
  await page.waitForFunction(() => (window.gallery.resolution.toolTip as Container | null)?.parent);
  await page.evaluate(() => window.gallery.still());
  const { x, y } = await page.evaluate(() => {
    const toolTip = window.gallery.resolution.toolTip as Container;
    // This is the middle of the tooltip's top edge. `toGlobal` includes the scale of the stage, so
    // the result can be compared with the pointer.
    const { x, y } = toolTip.toGlobal({ x: toolTip.width / 2, y: 0 });
    return { x, y };
  });
  expect(Math.abs(x - 195)).toBeLessThan(2);
  // The top edge belongs 5 below the pointer, which is at 420.
  expect(Math.abs(y - 425)).toBeLessThan(2);
});

test('a filtered text that changes while the scene is drawn looks correct', async () => {
  const page = await openGallery(browser, 'text-context', TABLET);
  for (const label of ['Side pot', 'Main pot $1,250']) {
    // The frames let the page process the previous label first, so the second label replaces one
    // that has already been in use.
    await page.evaluate(() => window.gallery.frames(2));
    await withText(page, 'text2', (text, label) => void (text.label = label), label);
  }
  const picture = await look(page);
  const hasPicture = await withText(page, 'text2', text => {
    const [content, picture] = text.children;
    // The field draws its filtered content as a picture, which should be visible instead of the
    // content itself.
    const isShown = !content!.visible && picture!.visible;
    // Swaps the two, so that the next look shows the content directly and can be compared with the
    // picture.
    content!.visible = true;
    picture!.visible = false;
    return isShown;
  });
  // Without this check, the comparison below could compare the content with itself and prove
  // nothing.
  expect(hasPicture).toBe(true);
  expect(difference(await look(page), picture)).toBeLessThan(5);
});

test('a filtered text appears on every surface that the stage is drawn on', async () => {
  const page = await openGallery(browser, 'text-context', TABLET);
  await withText(page, 'text2', text => void window.gallery.stage.addElement(text, 'overlay'));
  const before = await look(page);
  // A web page is between the layers, so each layer has its own renderer.
  for (const active of [true, null]) {
    // `true` puts the web page between the layers and `null` takes it away again. The text must
    // look the same in both states.
    await page.evaluate(active => void (window.gallery.web.active = active), active);
    expect(difference(await look(page), before)).toBeLessThan(5);
  }
});

test('a vertically centred text is halfway between one at the top and one at the bottom', async () => {
  const page = await openGallery(browser, 'text-boxes');
  // `getBounds` measures on the whole stage, so the top of the content is converted to the field's
  // own coordinates. Fields at different places can then be compared.
  const gap = (text: QVTextField) => text.toLocal({ x: 0, y: text._contentContainer.getBounds().y }).y;
  const gaps: number[] = [];
  for (const name of ['topleft', 'centerleft', 'bottomleft']) gaps.push(await withText(page, name, gap));
  const [top, middle, bottom] = gaps as [number, number, number];
  // Makes sure that the fields have spare height. If the content filled them, all three gaps would
  // be equal and the next check would pass for any alignment.
  expect(bottom - top).toBeGreaterThan(10);
  // With a top of 4 and a bottom of 44, the middle would have to be between 22 and 26.
  expect(Math.abs(middle - (top + bottom) / 2)).toBeLessThan(2);
});
