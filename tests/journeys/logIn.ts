import type { Player } from './driver/Player';

/** The root of the application, for scripts in the page. */
export const APPLICATION = '__PIXI_APP__.stage.children.find(child => child.system)';

/** True while the splash screen fades out. Until then, it covers the first page and takes its touches. */
const SPLASH = `__PIXI_APP__.stage.children.some(child => child.visible && /^PokerLauncher/.test(child.name))`;

/**
 * Waits until the page accepts touches. It ignores them during a slide, and `tap` can't see a slide that is
 * just beginning.
 */
export async function atRest(player: Player, target: string): Promise<void> {
  await player.see(target);
  await player.until(`${target} to take touches`, () =>
    player.page.evaluate(`${APPLICATION}.clickable && ${APPLICATION}.currentPage.clickable && !${SPLASH}`),
  );
}

/** Returns the server's account of the player. */
export const accountOf = ({ practice: { player, world } }: Player) =>
  [...world.accounts.all].find(({ name }) => name === player.name)!;

/** Fills in the form and sends it. */
export async function submitForm(
  player: Player,
  name: string,
  password = player.practice.player.password,
): Promise<void> {
  await atRest(player, '#inputAcc');
  await player.type('#inputAcc', name);
  await player.type('#inputPass', password);
  await player.tap('#buttonLogin');
}

/** Waits until the lobby has replaced the login page. */
export async function reachLobby(player: Player): Promise<void> {
  await player.sent('<EnterLobby');
  await player.gone('#comboboxLocales');
}

/** Logs in with the form. The option `loggedIn` of a journey is faster. */
export async function logIn(player: Player, name = player.practice.player.name): Promise<void> {
  await submitForm(player, name);
  await reachLobby(player);
}

export async function openMenu(player: Player): Promise<void> {
  await player.tap((await player.sees('#sideMenu')) ? '#sideMenu' : '#footerMenu');
  await player.see('#labelNick');
}

/** Returns a script that finds an element of the menu, even if it isn't visible. */
const menuElement = (target: string) =>
  `(function find(node) { return node.name === '${target.slice(1)}' ? node : node.children.map(find).find(Boolean); })(${APPLICATION}.system)`;

/** Returns a state of an element in the menu that isn't visible on the screen. */
export const inMenu = (player: Player, target: string, state: 'enabled' | 'selected'): Promise<boolean> =>
  player.page.evaluate(`${menuElement(target)}.${state}`);

/** Drags an area of the menu at its left edge until an element is fully visible. */
export async function scrollTo(player: Player, target: string, area: string): Promise<void> {
  await player.until(`${target} to come into sight`, async () => {
    const { box } = await player.see(area);
    const [top, bottom] = await player.page.evaluate<[number, number]>(
      `(element => [0, element.height].map(y => element.toGlobal({ x: 0, y }).y))(${menuElement(target)})`,
    );
    if (top >= box.y - 1 && bottom <= box.y + box.height + 1) return true;
    if (box.x > -1)
      await player.drag({ x: box.x + 6, y: box.y + box.height / 2 }, { dy: top < box.y ? 300 : -300 });
    return false;
  });
}

/** Taps an entry of the open menu. Scrolls there first. */
export async function tapEntry(player: Player, entry: string): Promise<void> {
  await scrollTo(player, entry, '#entries');
  // Next to a sub-screen, only the entry's icon is visible.
  await player.tap(entry, { x: 0.08 });
}

/** Closes the menu with its own button, or with that of the sub-screen. */
export async function closeMenu(player: Player): Promise<void> {
  const besideMenu = await player.sees('#buttonCloseScreen');
  await player.tap(besideMenu ? '#buttonCloseScreen' : '#buttonClose');
  await player.gone('#userAvatar');
}

/** Closes the menu with the browser's "back" button. */
export async function backOutOfMenu(player: Player): Promise<void> {
  await player.page.evaluate(() => history.back());
  await player.gone('#userAvatar');
}

/** Logs out in the lobby, and waits for the login form. */
export async function logOut(player: Player): Promise<void> {
  await openMenu(player);
  await player.tap('#btnLogout');
  await atRest(player, '#inputAcc');
  player.wire.clear();
}

/** Waits until a dialog's shade has faded out. Until then, it takes all touches. */
export const shadeGone = (player: Player): Promise<unknown> =>
  player.until('the shade to go', async () => !/\bshade\b/.test(await player.tree()));
