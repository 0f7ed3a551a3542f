import type { Player } from './driver/Player';

/** The application's root, for scripts in the page. */
export const APPLICATION = '__PIXI_APP__.stage.children.find(child => child.system)';

/** Touches are lost while pages and screens slide, and the player's own patience doesn't see a slide begin. */
export async function atRest(player: Player, target: string): Promise<void> {
  await player.see(target);
  await player.until(`${target} to take touches`, () =>
    player.page.evaluate(`${APPLICATION}.clickable && ${APPLICATION}.currentPage.clickable`),
  );
}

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

/** From the lobby back to the form. */
export async function logOut(player: Player): Promise<void> {
  await openMenu(player);
  await player.tap('#btnLogout');
  await atRest(player, '#inputAcc');
  player.wire.clear();
}
