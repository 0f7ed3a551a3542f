import type { Player } from './driver/Player';

/** Fills in the form and sends it. */
export async function submitForm(
  player: Player,
  name: string,
  password = player.practice.player.password,
): Promise<void> {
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
