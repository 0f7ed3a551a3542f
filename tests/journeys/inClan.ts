// Steps in a clan, for all journeys that need one.
import type { Clan } from '../../practice/clans/Clan';
import type { Player } from './driver/Player';
import { atRest } from './logIn';

/** Returns the server's clan. */
export const clanOf = ({ practice }: Player, name: string): Clan =>
  practice.world.clans.find(clan => clan.name === name)!;

/** Taps something that opens another screen, and waits until only this one is visible. */
export async function go(player: Player, target: string, arrived: string): Promise<void> {
  await player.tap(target);
  await atRest(player, arrived);
}

export const openClans = (player: Player): Promise<void> => go(player, '#buttonClans', '#buttonFind');

/** Opens a clan from the list of clans. */
export async function enterClan(player: Player, name: string): Promise<void> {
  await go(player, `#clansList ${name}`, '#tablesSort');
  await player.see('#balance');
}

export const backToLobby = (player: Player): Promise<void> => go(player, '#buttonBack', '#tablesSort');

/** Opens a member's tooltip on the screen of members, and presses one of its buttons. */
export async function actOn(player: Player, name: string, caption: string): Promise<void> {
  await player.tap(`#membersList ${name}`);
  await player.tap(`#memberToolTip ${caption}`);
  await player.gone('#memberToolTip');
}

/** Transfers chips on the screen of transfers. Without an amount, the player claims everything back. */
export async function transfer(
  player: Player,
  button: '#buttonSendOut' | '#buttonClaimBack',
  names: readonly string[],
  total: string,
  amount?: number,
): Promise<void> {
  for (const [at, name] of names.entries()) {
    await player.tap(`#membersList ${name}`);
    await player.see(`${button} (${at + 1})`);
  }
  await player.tap(button);
  if (amount === undefined) await player.tap('#claimAll');
  else await player.type('#amountInput', String(amount));
  await player.see(`#interaction ${button} ${total}`);
  await player.tap(`#interaction ${button}`);
  await player.gone('#amountInput');
}
