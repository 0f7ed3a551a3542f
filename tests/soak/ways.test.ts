// @vitest-environment happy-dom
import { afterEach, vi } from 'vitest';
import { Random } from '../../practice/Random';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { SessionResult } from '../../src/services/session/SessionResult';
import { WebSessionAction } from '../../src/services/session/WebSessionAction';
import { baseId } from '../../src/sessions/games/tableIds';
import { BlindClient } from './BlindClient';
import { giveUp, HALL_EVENTS } from './hallEvents';
import { rounds } from './rounds';
import { DEEDS, Wanderer } from './Wanderer';

vi.mock('../../src/app/tables/controllers', async () => {
  const { DrawnTable } = await import('./DrawnTable');
  return { createController: () => new DrawnTable() };
});

/** Number of random runs in a normal test run. */
const SHORT = 30;
const SECOND = 1000;
const STRETCHES = 2;
const REST_MS = 20_000;
/**
 * With a very slow lobby, a table opens only after the client has requested the next list of games. This is
 * the pause before it.
 */
const LIST_MS = 5000;
/** Time in seconds in which the player must reach their turn. */
const REACH_S = 12;
const TRIES = 10;

/** In each part of a run, some events happen often and others never. */
const moodOf = (names: readonly string[], random: Random): string[] =>
  names.flatMap(name => Array<string>(random.pick([0, 1, 1, 2, 6])).fill(name));

const DEED_NAMES = Object.entries(DEEDS).flatMap(([name, [share]]) => Array<string>(share).fill(name));
const EVENT_NAMES = Object.keys(HALL_EVENTS);

let client: BlindClient | undefined;
afterEach(() => client?.end());

/** Does one random thing from a list that is possible now. */
async function tryOne(
  client: BlindClient,
  random: Random,
  sign: string,
  names: readonly string[],
  act: (name: string) => unknown,
): Promise<void> {
  const { diary } = client;
  for (let tries = 0; tries < TRIES && names.length; tries++) {
    const name = random.pick(names);
    const { length } = diary;
    client.note(`${sign} ${name}`);
    if (await act(name)) return;
    diary.length = length;
  }
}

/** Repairs the connections to the tables. The lobby may still be silent. The player only follows their turn. */
async function hurry(client: BlindClient, player: Wanderer, random: Random): Promise<void> {
  const { hall, line } = client;
  client.note('— hurry');
  line.down = line.silent = false;
  for (const socket of line.sockets) socket.silent = false;
  for (const table of hall.tables) hall.endTurn(table);
  await client.pass(random.pick([2, 8]) * SECOND);
  await takeTurn(client, player, random);
}

/** Restores the connections and waits some seconds. Then checks that nothing is locked or missing. */
async function rest(client: BlindClient, player: Wanderer): Promise<void> {
  const { hall, line, menu } = client;
  client.note('— rest');
  line.down = line.silent = false;
  line.lag = 0;
  for (const socket of line.sockets) socket.silent = false;
  hall.settle();
  menu.hide();
  await player.dismiss();
  await client.pass(REST_MS);
  if (hall.heldList) await client.pass(LIST_MS);
  hall.heldList = false;
  client.note('— rested');
  const faults = client.faults(player);
  if (faults.length) throw new Error(faults.join(', '));
  // A question may have come late.
  await player.dismiss();
}

/** Starts a turn. The player must reach and play it, but can do something else first with `meanwhile`. */
async function takeTurn(
  client: BlindClient,
  player: Wanderer,
  random: Random,
  meanwhile?: () => Promise<unknown>,
): Promise<void> {
  const { hall } = client;
  const open = NetworkServices.networks.tables.filter(
    ({ closed, connected, joining, leaving, opened }) =>
      opened && connected && !joining && !leaving && !closed,
  );
  const networkOf = (id: string) => open.find(({ tableId }) => baseId(tableId) === id);
  const tables = hall.tables.filter(({ id, seated }) => seated && networkOf(id));
  if (!tables.length) return;
  const table = random.pick(tables);
  client.note(`— a turn at ${table.id}`);
  hall.beginTurn(table);
  const isInFront = () => player.game && baseId(player.game.session.tableId) === table.id;
  await meanwhile?.();
  for (let second = 0; ; second++) {
    if (second === REACH_S) throw new Error('The player did not reach their turn');
    await client.pass(SECOND);
    // The player has heard the signal of the turn.
    client.menu.hide();
    // A table that was just bought may cover it. Then the player taps the strip again.
    if (!isInFront()) await player.tapStrip(networkOf(table.id));
    else if (await player.play()) break;
  }
  await client.pass(SECOND + client.line.lag);
  if (table.turn) throw new Error('The answer to a turn has not arrived');
}

type Scene = (client: BlindClient, player: Wanderer, random: Random) => Promise<void>;

/** Situations that once cost a player their hand. They rarely happen by chance. */
const SCENES: Readonly<Record<string, Scene>> = {
  'buys an entry during their turn': async (client, player, random) => {
    if (player.tables && !(await player.toLobby())) return;
    await client.pass(3 * SECOND);
    await takeTurn(client, player, random, async () => {
      await client.pass(random.pick([300, 1000, 3000]));
      if (await player.buy()) await client.pass(2 * SECOND);
    });
  },
  'waits for a slow lobby when their turn begins': async (client, player, random) => {
    const { hall } = client;
    if (!player.tables) return;
    hall.lobbyDelay = 100 * SECOND;
    hall.breakLines();
    await client.pass(4 * SECOND);
    // The lobby answers a ping, but not the earlier requests.
    hall.lobbyDelay = 0;
    if (!(await player.toLobby())) return hall.hurryLobby();
    await client.pass(random.pick([300, 1500]));
    await takeTurn(client, player, random, async () => {
      await client.pass(random.pick([1, 5]) * SECOND);
      hall.hurryLobby();
      await client.pass(SECOND);
    });
  },
  'waits for a table that was given up when a turn begins elsewhere': async (client, player, random) => {
    const { selectedTable } = NetworkServices.networks;
    const table = client.hall.tables.find(({ id }) => id === baseId(selectedTable?.tableId ?? ''));
    if (!table || (player.tables && !(await player.toLobby()))) return;
    await client.pass(3 * SECOND);
    if (!(await giveUp(client, table, { opensAfter: random.pick([3, 60]) * SECOND }))) return;
    await client.pass(4 * SECOND);
    await player.tapList(table.id);
    await client.pass(random.pick([300, 1500]));
    await takeTurn(client, player, random);
  },
};

/** Without other events, the player must stay at the table that they have selected. */
async function choose(client: BlindClient, player: Wanderer): Promise<void> {
  if (!player.tables || !(await player.tapStrip())) return;
  const { strip } = client;
  const chosen = strip.selectedTable?.tableId;
  client.note(`— chooses ${chosen}`);
  for (const seconds of [2, 8]) {
    await client.pass(seconds * SECOND);
    const shown = player.shown?.tableId;
    if (shown !== chosen) throw new Error(`The player has chosen ${chosen}, and sees ${shown}`);
  }
}

rounds('ways', SHORT, async (random, seed, diary) => {
  client = await BlindClient.start(new Random(`ids ${seed}`), diary);
  const { hall } = client;
  const player = new Wanderer(client, random);
  let lost: string | undefined;
  NetworkServices.session.addEvent(
    SimpleCall.ACTION,
    (_type, _session, { action, reason }: SessionResult) => {
      // The client can't know in advance if the player has a seat at a cash table.
      const open = NetworkServices.networks.tables
        .filter(({ closed, opened, tournamentId }) => !closed && (opened || tournamentId))
        .map(each => baseId(each.tableId));
      const played = hall.tables.filter(({ id, seated }) => seated && open.includes(id));
      if (action === WebSessionAction.LOGOUT_STARTED && played.length && player.isIn)
        lost = `The player is logged out from his tables: ${reason}`;
    },
  );
  client.application.addEvent(SimpleCall.CHANGE, () => {
    if (client!.application.currentPageId !== 'Login') player.isIn = true;
  });
  for (let count = random.below(3); count >= 0; count--) hall.add(false, { seated: random.below(2) > 0 });
  for (let stretch = 0; stretch < STRETCHES; stretch++) {
    await player.logIn();
    await client.pass(5 * SECOND);
    const [deeds, events] = [moodOf(DEED_NAMES, random), moodOf(EVENT_NAMES, random)];
    for (let count = random.between(5, 40); count > 0; count--) {
      if (random.below(5) < 2)
        await tryOne(client, random, '<', events, name => HALL_EVENTS[name]!(client!, random));
      else await tryOne(client, random, '>', deeds, name => DEEDS[name]![1](player));
      await client.pass(random.pick([100, 300, 600, 1000, 2000, 5000]));
      if (lost) throw new Error(lost);
    }
    if (random.below(2)) await hurry(client, player, random);
    await rest(client, player);
    await takeTurn(client, player, random);
    await choose(client, player);
    const scene = random.pick(Object.keys(SCENES));
    client.note(`— ${scene}`);
    await SCENES[scene]!(client, player, random);
    if (lost) throw new Error(lost);
  }
});
