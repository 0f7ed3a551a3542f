// Steps at a table, for all journeys that need one.
import { isDeepStrictEqual } from 'node:util';
import { expect } from 'vitest';
import { customTable } from '../../practice/lobby/games';
import type { Table } from '../../practice/table/Table';
import type { PlayOptions } from './driver/play';
import type { Player } from './driver/Player';
import { atRest } from './logIn';

/** Returns a script that finds an element of the stage. For use in the page. */
export const element = (name: string) =>
  `(function find(node) { return node.name === '${name}' ? node : node.children?.map(find).find(Boolean); })(__PIXI_APP__.stage)`;

export const read = <T>({ page }: Player, name: string, property: string) =>
  page.evaluate<T>(`${element(name)}.${property}`);

export const awaitValue = (player: Player, name: string, property: string, value: unknown) =>
  player.until(`${property} to be ${value}`, async () => (await read(player, name, property)) === value);

/** The three buttons of a turn, from left to right. */
export const BUTTONS = {
  fold: '#buttonGameLeft',
  call: '#buttonGameMid',
  raise: '#buttonGameRight',
} as const;

/** Options of a journey with a single table, "Test". The player has much time for each turn. */
export const atTable = (
  table: Parameters<typeof customTable>[0],
  turn = 120_000,
  instant = false,
): PlayOptions => ({
  loggedIn: true,
  practice: { tables: [customTable(table)], times: { turn }, instant },
});

export const amountIn = (text: string | undefined): number => Number(text?.replace(/[^\d.]/g, '') || NaN);

/** Returns the server's table. */
export const tableOf = ({ practice }: Player, name?: string): Table =>
  practice.world.tables.find(({ settings }) => !name || settings.name === name)!;

/**
 * Goes from the home page to a seat at a hold'em table. Without an amount, the player accepts the suggested
 * buy-in.
 */
export async function sitDown(player: Player, name = 'Test', amount?: number): Promise<void> {
  await player.tap('#homeCash');
  await player.tap(name);
  await buyChips(player, amount);
}

/** Makes the server open a table for the player to watch. Works for all games. */
export async function comeTo(player: Player, name?: string): Promise<void> {
  const { id, wallet } = tableOf(player, name).settings;
  const call = `<OpenTable id="${id}" mode="${wallet}" type="SINGLE_TABLE"/>`;
  await atRest(player, '#homeCash');
  await player.until('the lobby', () =>
    player.practice.switches.sendFrame(call, { place: 'lobby', player: player.name }),
  );
  await player.see('#seatsBuilder');
  await player.gone('#homeCash');
}

export async function takeSeat(player: Player, amount?: number): Promise<void> {
  await player.tap('#buttonGameSit');
  await buyChips(player, amount);
}

export async function buyChips(player: Player, amount?: number): Promise<void> {
  const bought = player.wire.sent('<BuyChips').length;
  if (amount !== undefined) await player.type('#slider #input', String(amount));
  await player.tap('#buttonAccept');
  await player.until('chips to be bought', () => player.wire.sent('<BuyChips').length > bought);
}

/** Reloads the page. The client then opens the table of the running game automatically. */
export async function reload(player: Player): Promise<void> {
  await player.open();
  await player.see('#seatsBuilder');
  await player.gone('#homeCash');
}

/** Returns the text below each name at the table: the stack or a status. */
export async function readSeats(player: Player): Promise<Record<string, string>> {
  const seen = await player.page.evaluate(() => globalThis.probe.look());
  const seats: string[][] = [];
  seen.forEach(({ type, text, depth }, at) => {
    if (type === 'PokerSeatMobile' || type === 'ChineseSeatMobile') seats.push([]);
    const label = text && seen.findLast((above, index) => index < at && above.depth < depth);
    if (label && label.type === 'SeatActionLabel') seats.at(-1)?.push(text);
  });
  return Object.fromEntries(seats.flatMap(([name, stack]) => (name && stack ? [[name, stack]] : [])));
}

/** Returns the number of cards in a row, by the name of its element. */
export const cardsOn = async (player: Player, row: string) =>
  (await player.page.evaluate(() => globalThis.probe.look())).filter(
    ({ type, within }) => type === 'MobileCard' && within.includes(row),
  ).length;

/** Waits until the players have these stacks on the screen. */
export async function seeStacks(player: Player, stacks: Record<string, number>): Promise<void> {
  const read = async () => {
    const seats = await readSeats(player);
    return Object.fromEntries(Object.keys(stacks).map(name => [name, amountIn(seats[name])]));
  };
  const same = async () => isDeepStrictEqual(await read(), stacks);
  await player.until('the stacks', same).catch(async error => {
    expect(await read()).toEqual(stacks);
    throw error;
  });
}

/** Returns the texts of the action buttons, or nothing if it isn't the player's turn. */
export async function readButtons(player: Player): Promise<string[]> {
  const texts = await Promise.all(Object.values(BUTTONS).map(button => player.texts(button)));
  return texts.map(lines => lines.join(' ')).filter(Boolean);
}

export const awaitTurn = (player: Player, ms = 60_000): Promise<unknown> => player.see(BUTTONS.call, ms);

/** Waits for the player's turn and presses a button. Returns the request that the client sends. */
export async function playTurn(player: Player, button: keyof typeof BUTTONS): Promise<string> {
  const moves = () => player.wire.sent(/^<(Fold|Check|Call|Bet|Raise)\b/);
  await awaitTurn(player);
  const made = moves().length;
  const move = () => moves()[made];
  await player.tap(BUTTONS[button]);
  // If checking is free, the client asks a player who folds. The texts of the buttons don't tell this,
  // because they may be changing.
  const asked = () => player.sees('#interaction Fold');
  if (button === 'fold')
    await player.until('the fold or the question', async () => move() || (await asked()));
  if (!move() && (await asked())) await player.tap('#interaction Fold');
  return player.until('the move to be sent', move);
}

/** Sends some changes to the open table, like its server. */
export function tell({ practice }: Player, ...changes: string[]): void {
  practice.switches.sendFrame(`<Message><Changes>${changes.join('')}</Changes></Message>`, {
    place: 'table',
  });
}

/** Sends the whole state of the table, as after a reconnection. */
export function tellState(player: Player): void {
  const table = tableOf(player);
  for (const viewer of table.viewers) table.watch(viewer);
}

/** Returns the server's stacks by name, without bets. */
export function serverStacks(player: Player, name?: string): Record<string, number> {
  const { seats, dealer } = tableOf(player, name);
  const stacks = seats.flatMap((seated, seat) =>
    seated && !seated.out
      ? [[seated.profile.nickname, (dealer.hand?.player(seat) ?? seated).stack / 100]]
      : [],
  );
  return Object.fromEntries(stacks);
}

/** Stops new hands until the returned function is called. The dealer waits for a spectator who is stuck. */
export function holdHands(player: Player, name?: string): () => void {
  const { viewers } = tableOf(player, name);
  const stuck = {
    account: [...player.practice.world.accounts.all].at(-1)!,
    backlog: Infinity,
    send: () => {},
  };
  viewers.add(stuck);
  return () => viewers.delete(stuck);
}

export async function leaveTable(player: Player): Promise<void> {
  await player.tap('#buttonMenu');
  await player.tap('#btnLeaveTable');
  await player.tap('#interaction Leave');
  await player.sent('<LeaveTable');
  await player.gone('#seatsBuilder');
}

/** Buttons that keep the player in the hand, the cheapest first. */
const AGREEABLE = [BUTTONS.call, BUTTONS.raise, '#buttonGameDiscard'];

/** Agrees to everything until a target is visible, or the server sends a message that matches a pattern. */
export async function playOn(player: Player, until: string | RegExp = /<EndHand/): Promise<void> {
  const done = () =>
    typeof until === 'string' ? player.sees(until) : player.wire.received(until).length > 0;
  const next = async () => {
    // Looks for the cheapest button last, because the buttons may be appearing. A button without a text may
    // be the target.
    const texts = await Promise.all(AGREEABLE.toReversed().map(button => player.texts(button)));
    const offered = texts.map(lines => lines.length > 0);
    return (await done()) ? 'done' : AGREEABLE[offered.toReversed().indexOf(true)];
  };
  for (;;) {
    const button = await player.until(String(until), next);
    if (button === 'done') return;
    await player.tap(button);
  }
}
