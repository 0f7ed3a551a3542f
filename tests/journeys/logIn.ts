import type { Player } from './driver/Player';

/** The application's root, for scripts in the page. */
export const APPLICATION = '__PIXI_APP__.stage.children.find(child => child.system)';

/** The splash screen fades out over the first page, and takes its touches until then. */
const SPLASH = `__PIXI_APP__.stage.children.some(child => child.visible && /^PokerLauncher/.test(child.name))`;

/** Touches are lost while pages and screens slide, and the player's own patience doesn't see a slide begin. */
export async function atRest(player: Player, target: string): Promise<void> {
  await player.see(target);
  await player.until(`${target} to take touches`, () =>
    player.page.evaluate(`${APPLICATION}.clickable && ${APPLICATION}.currentPage.clickable && !${SPLASH}`),
  );
}

/** The player's account, as the server knows it. */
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

/** Waits until the lobby has taken the place of the log-in page. */
export async function reachLobby(player: Player): Promise<void> {
  await player.sent('<EnterLobby');
  await player.gone('#comboboxLocales');
}

/** From the form into the lobby, by touch. The option `loggedIn` of a journey saves the time. */
export async function logIn(player: Player, name = player.practice.player.name): Promise<void> {
  await submitForm(player, name);
  await reachLobby(player);
}

export async function openMenu(player: Player): Promise<void> {
  await player.tap((await player.sees('#sideMenu')) ? '#sideMenu' : '#footerMenu');
  await player.see('#labelNick');
}

/** A script for an element of the menu, in sight or not. */
const menuElement = (target: string) =>
  `(function find(node) { return node.name === '${target.slice(1)}' ? node : node.children.map(find).find(Boolean); })(${APPLICATION}.system)`;

/** What can't be read off the screen of an element of the menu. */
export const inMenu = (player: Player, target: string, state: 'enabled' | 'selected'): Promise<boolean> =>
  player.page.evaluate(`${menuElement(target)}.${state}`);

/** Drags an area of the menu, by its left edge, until something in it is wholly in sight. */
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

/** Taps an entry of the open menu, wherever its column is scrolled to. */
export async function tapEntry(player: Player, entry: string): Promise<void> {
  await scrollTo(player, entry, '#entries');
  // Beside a sub-screen only its icon shows.
  await player.tap(entry, { x: 0.08 });
}

/** With the button of whatever it shows. */
export async function closeMenu(player: Player): Promise<void> {
  const besideMenu = await player.sees('#buttonCloseScreen');
  await player.tap(besideMenu ? '#buttonCloseScreen' : '#buttonClose');
  await player.gone('#userAvatar');
}

/** With the browser's back button. */
export async function backOutOfMenu(player: Player): Promise<void> {
  await player.page.evaluate(() => history.back());
  await player.gone('#userAvatar');
}

/** From the lobby back to the form. */
export async function logOut(player: Player): Promise<void> {
  await openMenu(player);
  await player.tap('#btnLogout');
  await atRest(player, '#inputAcc');
  player.wire.clear();
}

/** A dialog's shade takes the touches for as long as it fades. */
export const shadeGone = (player: Player): Promise<unknown> =>
  player.until('the shade to go', async () => !/\bshade\b/.test(await player.tree()));
