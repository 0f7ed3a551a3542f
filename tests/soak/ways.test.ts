// @vitest-environment happy-dom
import { afterEach, vi } from 'vitest';
import { Random } from '../../practice/Random';
import { NetworkServices } from '../../src/services/NetworkServices';
import { baseId } from '../../src/sessions/games/tableIds';
import { BlindClient } from './BlindClient';
import type { HallTable } from './GameHall';
import { rounds } from './rounds';
import { Wanderer } from './Wanderer';

vi.mock('../../src/app/tables/controllers', async () => {
  const { DrawnTable } = await import('./DrawnTable');
  return { createController: () => new DrawnTable() };
});

/** So many are taken without being asked for. None, as long as they find faults that are being mended. */
const SHORT = 0;
const SECOND = 1000;
const RESTS = 2;
const REST_MS = 45_000;
const MOST_TABLES = 4;

type Deed = (player: Wanderer) => Promise<boolean>;
type Event = (client: BlindClient, random: Random) => unknown;

const DEEDS: Readonly<Record<string, readonly [share: number, Deed]>> = {
  'taps a mini table': [6, player => player.tapStrip()],
  'taps the button that calls': [6, player => player.tapCall()],
  swipes: [4, player => player.swipe()],
  'touches something': [3, player => player.touch()],
  'opens the menu': [2, player => player.openMenu()],
  'leaves the table': [5, player => player.leaveTable()],
  'goes to the lobby': [4, player => player.toLobby()],
  'presses back': [3, player => player.back()],
  'presses Escape': [1, player => player.escape()],
  'answers a question': [6, player => player.answer()],
  'taps a table of the lobby': [6, player => player.tapList()],
  'taps a notice': [3, player => player.tapNotice()],
  plays: [6, player => player.play()],
  'logs out': [1, player => player.logOut()],
  'logs in': [8, player => player.logIn()],
  'changes the setting': [1, player => player.changeSetting()],
};

const opens = (random: Random): Partial<HallTable> => ({
  opensAfter: random.pick([0, 0, 0, 2, 10, Infinity]) * SECOND,
  refuses: !random.below(10),
});
const someTable = ({ hall }: BlindClient, random: Random) =>
  hall.tables.length ? random.pick(hall.tables) : undefined;

const EVENTS: Readonly<Record<string, readonly [share: number, Event]>> = {
  'a table more': [
    3,
    ({ hall }, random) => hall.tables.length < MOST_TABLES && hall.seat(false, opens(random)),
  ],
  'a tournament begins': [
    3,
    ({ hall }, random) => hall.tables.length < MOST_TABLES && hall.seat(true, opens(random)),
  ],
  'a turn begins': [
    12,
    (client, random) => {
      const table = someTable(client, random);
      if (table) client.hall.beginTurn(table);
      return table?.id;
    },
  ],
  'a table closes': [
    1,
    (client, random) => {
      const table = someTable(client, random);
      if (table) client.hall.close(table);
      return table?.id;
    },
  ],
  'a tournament moves the player': [
    2,
    (client, random) => {
      const table = someTable(client, random);
      if (table?.tournamentId) client.hall.move(table);
      return table?.tournamentId && table.id;
    },
  ],
  'all lines break': [1, ({ line }) => (line.cut(), true)],
  'a line breaks': [
    2,
    ({ line }, random) => (line.cut(random.some(line.sockets, Math.min(1, line.sockets.length))), true),
  ],
  'nobody can be reached': [1, ({ line }) => (line.cut(), (line.down = true))],
  'nothing arrives': [1, ({ line }) => (line.silent = true)],
  'the line is there': [
    4,
    ({ line }) => (line.down || line.silent) && ((line.down = line.silent = false), true),
  ],
  'the lobby is slow': [1, ({ hall }, random) => (hall.lobbyDelay = random.between(1, 6) * SECOND)],
  'the lobby is quick': [2, ({ hall }) => hall.lobbyDelay && ((hall.lobbyDelay = 0), true)],
};

const lots = (table: Readonly<Record<string, readonly [share: number, unknown]>>) =>
  Object.entries(table).flatMap(([name, [share]]) => Array.from({ length: share }, () => name));
const [DEED_LOTS, EVENT_LOTS] = [lots(DEEDS), lots(EVENTS)];

let client: BlindClient | undefined;
afterEach(() => client?.end());

async function rest(client: BlindClient, player: Wanderer, random: Random): Promise<void> {
  const { hall, line } = client;
  line.down = line.silent = false;
  hall.settle();
  client.note('— rest');
  client.menu.hide();
  await player.dismiss();
  await client.pass(REST_MS);
  client.note('— rested');
  const faults = client.faults(player);
  if (faults.length) throw new Error(faults.join(', '));
  await proveTurn(client, player, random);
}

/** A turn begins, and the player gets there. */
async function proveTurn(client: BlindClient, player: Wanderer, random: Random): Promise<void> {
  const { hall } = client;
  // What he was asked may have come late.
  await player.dismiss();
  const open = NetworkServices.networks.tables.filter(({ closed, connected }) => connected && !closed);
  const tables = hall.tables.filter(({ id }) => open.some(({ tableId }) => baseId(tableId) === id));
  if (!tables.length) return;
  const table = random.pick(tables);
  client.note(`— turn at ${table.id}${player.isLed ? ', which comes by itself' : ''}`);
  hall.beginTurn(table);
  const isThere = () => player.game && baseId(player.game.session.tableId) === table.id;
  for (let second = 0; second < 12 && !isThere(); second++) {
    await client.pass(SECOND);
    if (player.isLed || isThere()) continue;
    const network = open.find(({ tableId }) => baseId(tableId) === table.id);
    if (!(await player.tapCall())) await player.tapStrip(network);
  }
  if (!isThere()) throw new Error('a turn is not reached');
  await client.pass(SECOND);
  if (!(await player.play())) throw new Error("the turn in front can't be played");
  await client.pass(SECOND);
  if (table.turn) throw new Error('the answer has not arrived');
}

/** Something befalls the player, if it can just now. */
function happen(client: BlindClient, random: Random): void {
  const name = random.pick(EVENT_LOTS);
  client.note(`< ${name}`);
  if (!EVENTS[name]![1](client, random)) client.note('(not now)');
}

/** The player does something: whatever he can. */
async function act(client: BlindClient, player: Wanderer, random: Random): Promise<void> {
  if (random.below(2) && (await player.answer())) return;
  for (let tries = 0; tries < 10; tries++) {
    const name = random.pick(DEED_LOTS);
    client.note(`> ${name}`);
    if (await DEEDS[name]![1](player)) return;
    client.diary.pop();
  }
}

rounds('ways', SHORT, async (random, seed, diary) => {
  client = await BlindClient.start(new Random(`ids ${seed}`), diary);
  const player = new Wanderer(client, random);
  let lost = '';
  NetworkServices.session.addEvent('action', (_type, _session, { action, reason }) => {
    const open = NetworkServices.networks.tables
      .filter(({ closed }) => !closed)
      .map(({ tableId }) => tableId);
    if (action === 'logoutStarted' && open.length && !player.hasLeft)
      lost = `logged out from ${open.join()}, ${reason}`;
  });
  for (let count = random.below(3); count >= 0; count--) client.hall.seat(false);
  await player.logIn();
  await client.pass(5 * SECOND);
  for (let rests = 0; rests < RESTS; rests++) {
    for (let count = random.between(5, 40); count > 0; count--) {
      if (random.below(5) < 2) happen(client, random);
      else await act(client, player, random);
      await client.pass(random.pick([100, 300, 600, 1000, 2000, 5000]));
      if (lost) throw new Error(lost);
    }
    await rest(client, player, random);
    if (!NetworkServices.session.loggedIn) await player.logIn();
    await client.pass(5 * SECOND);
  }
});
