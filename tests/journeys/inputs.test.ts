/*
 * Enters text into the input fields of a gallery page by keyboard, composition, clipboard and
 * touch, and checks what the fields show. In the first journey, text from the login field is
 * copied to the next field, so later expectations build on earlier ones. The second journey poses
 * as an iPhone and moves text between two fields with the clipboard bar.
 */
import { expect } from 'vitest';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';

const IPHONE =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) AppleWebKit/605.1.15 CriOS/120.0 Mobile/15E148';

/**
 * Returns null when the focused element has no name, as with the body after an input has lost the
 * focus.
 */
const typedInto = (player: Player) =>
  player.page.evaluate(() => document.activeElement?.getAttribute('name'));

journey(
  'a player types, pastes and composes characters',
  async player => {
    const { page } = player;
    const { keyboard } = page;
    await player.tap('#login');
    // The login field drops the capital A and the exclamation mark, which leaves `b1c`. With the
    // cursor before the c, only the x of `?x` is accepted, which gives `b1xc`.
    await keyboard.type('Ab1!c');
    await keyboard.press('ArrowLeft');
    // A rejected character doesn't move the cursor.
    await keyboard.type('?x');
    await keyboard.press('Enter');
    await player.see(/^b1xc$/);
    expect(await typedInto(player)).toBe('loginEditorHiddenInput');

    await keyboard.press('Control+a');
    await keyboard.press('Control+c');
    await keyboard.press('Tab');
    await player.until('the next input', async () => (await typedInto(player)) === 'freeEditorHiddenInput');
    await keyboard.press('Control+a');
    await keyboard.press('Control+v');
    const session = await page.context().newCDPSession(page);
    await session.send('Input.imeSetComposition', { text: 'ni', selectionStart: 2, selectionEnd: 2 });
    await player.see(/^b1xcni$/);
    // A new composition replaces the unfinished one, and insertText then commits the word, so `ni`
    // and `niñ` leave nothing behind.
    await session.send('Input.imeSetComposition', { text: 'niñ', selectionStart: 3, selectionEnd: 3 });
    await session.send('Input.insertText', { text: 'niño' });
    await player.see(/^b1xcniño$/);

    await player.tap('#amount');
    await keyboard.type('1234.5');
    await player.see(/^1,234\.5$/);
    await keyboard.press('Escape');
    // Grouping appears during typing, but the second decimal is only filled in when Escape ends
    // the input.
    await player.see(/^1,234\.50$/);
    expect(await typedInto(player)).toBeNull();

    const { height } = (await player.see('#note')).box;
    await player.tap('#note');
    await keyboard.type('one\ntwo\nthree');
    // The cursor moves from the end of `three` to the end of the shorter line above it, so the
    // exclamation mark follows `two`.
    await keyboard.press('ArrowUp');
    await keyboard.type('!');
    await player.see(/two!/);
    expect((await player.see('#note')).box.height).toBeGreaterThan(height);

    await player.drag('#money', { dx: 120, dy: 0 });
    await player.gone('$120');
    await player.picture('typed');
  },
  { gallery: 'inputs', upright: true },
);

journey(
  'a player cuts and pastes with the clipboard bar of a phone',
  async player => {
    const tapAtCaret = async (input: string) => {
      await player.tap(input, { x: 0.55 });
      // Wait longer than for a double tap.
      await player.page.waitForTimeout(600);
      await player.tap(input, { x: 0.55 });
    };
    await tapAtCaret('#free');
    await player.tap('STR_CLIPBOARD_SELECT_ALL');
    await player.see('STR_CLIPBOARD_CUT');
    await player.picture('bar');
    await player.tap('STR_CLIPBOARD_CUT');
    await player.gone('STR_CLIPBOARD_CUT');
    await player.gone(/markup/);
    await tapAtCaret('#login');
    await player.tap('STR_CLIPBOARD_PASTE');
    await player.see(/^bnomarkupbamp$/);
  },
  {
    gallery: 'inputs',
    // This runs before the client is opened, so the page sees the iPhone's user agent from its
    // first script on.
    async before({ page }) {
      await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
      const session = await page.context().newCDPSession(page);
      await session.send('Emulation.setUserAgentOverride', { userAgent: IPHONE, platform: 'iPhone' });
    },
  },
);
