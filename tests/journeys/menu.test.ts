/*
 * Plays two journeys through the side menu of a logged-in player. The first works with taps and
 * rotations, and each check builds on the state left by the steps before it: the balance hidden
 * near the start must still be hidden after the menu was closed and reopened. The second calls the
 * menu object inside the page through `withMenu`, because there `show` and `hide` have to overlap.
 */
import { expect } from 'vitest';
import { journey } from './driver/journey';
import type { Player } from './driver/Player';
import { APPLICATION, atRest, openMenu, scrollTo, tapEntry } from './logIn';

/** Runs a script with `menu`, for actions that are faster than a finger. */
const withMenu = (player: Player, script: string) =>
  player.page.evaluate(`(async () => {
    const menu = ${APPLICATION}.system;
    const pause = ms => new Promise(done => setTimeout(done, ms));
    ${script}
  })()`);

journey(
  'the side menu shows the player, hides the balance, and keeps a sub-screen when the phone is rotated',
  async player => {
    await atRest(player, '#homeCash');
    await openMenu(player);
    await player.see('#labelBalance $1,284.50');
    expect(await player.sees('#menuInstall')).toBe(false);
    await player.page.evaluate(
      `dispatchEvent(Object.assign(new Event('beforeinstallprompt'), { prompt: () => (globalThis.installAsked = true) }))`,
    );
    // The entry is missing until the page receives the install event. The flag set by the event's
    // `prompt` proves that the tap reached it.
    await player.tap('#menuInstall');
    await player.until('the offer to install', () => player.page.evaluate('globalThis.installAsked'));
    await player.picture('menu');
    await player.tap('#moneyInfoButton');
    await player.see('#labelBalance *****');

    // A double tap also opens it, and doesn't close it again.
    await scrollTo(player, '#btnClientInfo', '#entries');
    await player.tapTwice('#btnClientInfo');
    await player.see('#labelClientVersion 69.196');
    await atRest(player, '#labelClientVersion');
    await player.picture('about');
    await player.turn();
    await player.tap('#labelClientVersion');
    await tapEntry(player, '#btnClientInfo');
    await player.gone('#labelClientVersion');
    await player.turn();
    const { width, height } = player.page.viewportSize()!;
    // The size is read after the second rotation, because each one swaps width and height. The
    // point lies beside the menu, so the tap closes it.
    await player.tap({ x: width - 30, y: height * 0.7 });
    await player.gone('#labelNick');
    await openMenu(player);
    await player.see('#labelBalance *****');
  },
  { loggedIn: true },
);

journey(
  'the menu stays if it is reopened while it closes, and always closes at a logout',
  async player => {
    await atRest(player, '#homeCash');
    await openMenu(player);
    // The 50 ms put `show` in the middle of the closing. The 800 ms let a closing that wrongly
    // went on finish before the check.
    await withMenu(player, `menu.hide(); await pause(50); menu.show('ClientInfo'); await pause(800);`);
    await player.see('#labelClientVersion');
    await player.tap('#buttonCloseScreen');
    await player.gone('#userAvatar');

    // A link that arrives while the menu is locked opens afterwards.
    await withMenu(player, `menu.show('ClientInfo'); menu.hide(true, true); menu.show('ClientInfo', true);`);
    await player.see('#labelClientVersion');
    await player.tap('#buttonCloseScreen');
    await player.gone('#userAvatar');

    await withMenu(player, `menu.show('ClientInfo'); menu.hide(true, true); await pause(800);`);
    await player.gone('#userAvatar');
    expect(await withMenu(player, 'return menu.opened')).toBe(false);
  },
  { loggedIn: true },
);
