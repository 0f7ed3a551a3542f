// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { Random } from '../../practice/Random';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { PokerSettings } from '../../src/core/settings/PokerSettings';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { InteractionIds } from '../../src/net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../src/net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../src/services/NetworkServices';
import { BlindClient } from '../soak/BlindClient';
import type { TableList } from '../soak/bareScreens';
import type { GameHall } from '../soak/GameHall';
import { Wanderer } from '../soak/Wanderer';

vi.mock('../../src/app/tables/controllers', async () => {
  const { DrawnTable } = await import('../soak/DrawnTable');
  return { createController: () => new DrawnTable() };
});

const {
  ACTION_CLOSE,
  ACTION_LOGOUT,
  ACTION_OK,
  DIALOG_CONNECTION,
  DIALOG_LEAVE_TABLE,
  DIALOG_MESSAGE,
  DIALOG_TOURNAMENT_RESULT: RESULT,
} = InteractionIds;

let client: BlindClient;
let player: Wanderer;
afterEach(() => client.end());

/** The player logs in, and is led to the first of so many tables. */
async function sitDown(tables: number) {
  client = await BlindClient.start(new Random('pages'), []);
  player = new Wanderer(client, new Random('pages'));
  const { hall } = client;
  for (let count = 0; count < tables; count++) hall.add(false);
  await player.logIn();
  await client.pass(5000);
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  await client.pass(4000);
  return hall;
}

async function loseLine() {
  client.line.cut();
  client.line.down = true;
  await client.pass(3000);
}

const answer = (id: string, action: string = ACTION_OK) => {
  const [layer, question] = player.questions.find(([, asked]) => asked.id === id) ?? [];
  layer?.answer(question!, action);
};

/** What the player sees, and whether he can touch it. */
const seen = () => {
  const { game, page, tables } = player;
  return [(tables && player.shown?.tableId) ?? page?.id, !!game].join(' ');
};

it('who leaves his last table on a dead line, while the table of his tournament opens, gets to his turn there', async () => {
  const hall = await sitDown(1);
  const cup = hall.add(true, { opensAfter: 10_000 });
  await client.pass(1000);
  await loseLine();
  await player.leaveTable();
  await client.pass(500);
  answer(DIALOG_LEAVE_TABLE);
  await client.pass(3000);
  await player.touch();
  answer(DIALOG_CONNECTION);
  await client.pass(3000);
  expect([
    player.questions.some(([, { id }]) => id === DIALOG_MESSAGE),
    NetworkServices.session.loggedIn,
  ]).toEqual([true, true]);
  await player.dismiss();
  client.line.down = false;
  await client.pass(40_000);
  hall.settle();
  hall.beginTurn(cup);
  await client.pass(12_000);
  expect(seen()).toBe(`${cup.id}@1 true`);
});

it('a player in the lobby who gives up on a dead line, but stays in their games, goes on reading that it is dead', async () => {
  await sitDown(1);
  await player.toLobby();
  await client.pass(3000);
  await loseLine();
  const asked = () => player.questions.map(([, { id }]) => id).join();
  const seen = [asked()];
  for (const decline of [() => answer(DIALOG_MESSAGE, ACTION_CLOSE), () => player.back()]) {
    answer(DIALOG_CONNECTION, ACTION_CLOSE);
    await client.pass(1000);
    seen.push(asked().includes(DIALOG_MESSAGE) ? 'asks' : 'silent');
    await decline();
    await client.pass(1000);
    seen.push(asked());
  }
  client.line.down = false;
  await client.pass(40_000);
  const still = [DIALOG_CONNECTION, 'asks', DIALOG_CONNECTION];
  expect([...seen, asked()]).toEqual([...still, ...still.slice(1), '']);
});

it('a turn that the client answers as the player has chosen ahead leads him nowhere', async () => {
  const [, other] = (await sitDown(2)).tables;
  const led = vi.spyOn(NetworkServices.networks, 'selectTable');
  NetworkServices.networks.tables[1]!.quickAction.action = PokerActions.AB_CHECK_FOLD;
  client.hall.beginTurn(other!);
  await client.pass(2000);
  expect([other!.turn, led.mock.calls.length, seen()]).toEqual([undefined, 0, '101 true']);
});

it('a tournament that moves the player while the line is away has him at the new table, and at no other', async () => {
  const hall = await sitDown(0);
  const cup = hall.add(true);
  await client.pass(6000);
  const before = seen();
  await loseLine();
  hall.move(cup);
  // His old table, which would lead him on, has closed by the time that he is back.
  hall['moved'].clear();
  await client.pass(30_000);
  client.line.down = false;
  await client.pass(40_000);
  const ids = NetworkServices.networks.tables.map(({ tableId }) => tableId);
  expect([before, seen(), ids]).toEqual(['101@1 true', '102@1 true', ['102@1']]);
});

it('a silent table that the player has asked for keeps him neither from a tournament that begins, nor from where that moves him', async () => {
  const hall = await sitDown(0);
  const silent = hall.add(false, { opensAfter: Infinity, seated: false });
  (player.page as unknown as { currentScreen: TableList }).currentScreen.tap(silent.id);
  await client.pass(5000);
  const cup = hall.add(true);
  await client.pass(5000);
  const places = [seen()];
  await loseLine();
  hall.move(cup);
  hall['moved'].clear();
  await client.pass(30_000);
  client.line.down = false;
  await client.pass(20_000);
  expect([...places, seen()]).toEqual(['102@1 true', '103@1 true']);
});

it('who follows a notice to a silent table is at his other one meanwhile', async () => {
  const hall = await sitDown(1);
  await player.toLobby();
  await client.pass(3000);
  const { id } = hall.add(false, { opensAfter: Infinity, seated: false });
  const { networks } = NetworkServices;
  networks.openTable(id);
  networks.callEvent(NetworkCall.SHOW_NOTIFICATION, { id, message: '', applyAction: `toTables|${id}` });
  client.notices.tap(id);
  await client.pass(5000);
  const before = seen();
  hall.settle();
  await client.pass(3000);
  expect([before, seen()]).toEqual(['101 true', '102 true']);
});

it('a silent table in the place of one that was given up keeps nobody from a turn at another one', async () => {
  const hall = await sitDown(2);
  const [given, other] = hall.tables;
  client.line.full = true;
  for (const socket of hall.linesTo(given)) socket.close(1006);
  await client.pass(1000);
  await player.toLobby();
  await client.pass(80_000);
  client.line.full = false;
  given!.opensAfter = Infinity;
  client.line.cut(client.line.sockets.slice(0, 1));
  await client.pass(5000);
  hall.beginTurn(other!, 12_000);
  await client.pass(5000);
  expect(seen()).toBe('102 true');
});

it.each<[string, (hall: GameHall) => unknown, boolean]>([
  ['shows again when he is back', () => {}, true],
  ['does not, once he has closed it', () => answer(RESULT, ACTION_CLOSE), false],
  [
    'does not after a log-out',
    async () => {
      await player.logOut();
      await client.pass(500);
      answer(DIALOG_MESSAGE, ACTION_LOGOUT);
      await client.pass(3000);
      await player.logIn();
    },
    false,
  ],
])("a tournament's result that was left open in the lobby %s", async (_what, act, isThere) => {
  const hall = await sitDown(1);
  const isOpen = () => player.questions.some(([, { id }]) => id === RESULT);
  await player.toLobby();
  await client.pass(3000);
  hall['tell']('<TournamentPlayerRanked tournamentId="7" placeFrom="0" placeTo="0"/>');
  await client.pass(1000);
  const states = [isOpen()];
  await act(hall);
  await client.pass(3000);
  await player.tapStrip();
  await client.pass(3000);
  states.push(!!player.tables);
  await player.toLobby();
  await client.pass(3000);
  expect([...states, isOpen()]).toEqual([true, true, isThere]);
});

it('in the lobby a turn leaves the player where they are, and one tap leads there', async () => {
  const hall = await sitDown(2);
  await player.toLobby();
  await client.pass(2000);
  hall.beginTurn(hall.tables[1]!, 20_000);
  await client.pass(5000);
  const places = [seen()];
  await player.tapStrip(NetworkServices.networks.tables[1]);
  await client.pass(2000);
  expect([...places, seen()]).toEqual(['Lobby false', '102 true']);
});

it.each([
  ['the lobby', () => player.toLobby()],
  ['back', () => player.back()],
])('a player who asks for %s in their turn on a silent line is there within a second', async (_way, go) => {
  const hall = await sitDown(1);
  hall.beginTurn(hall.tables[0]!, 30_000);
  await client.pass(1000);
  client.line.silent = true;
  await go();
  await client.pass(1000);
  expect(seen()).toBe('Lobby false');
});

it('running games lead from the lobby to the tables after a login, and when its connection is back', async () => {
  await sitDown(1);
  const places = [seen()];
  await player.toLobby();
  await client.pass(3000);
  places.push(seen());
  client.line.cut(client.line.sockets.slice(0, 1));
  await client.pass(10_000);
  expect([...places, seen()]).toEqual(['101 true', 'Lobby false', '101 true']);
});

it('a turn at another table comes to the front when the one in front has ended, however that ends', async () => {
  const hall = await sitDown(3);
  const [first, second, third] = hall.tables;
  hall.beginTurn(first!, 60_000);
  hall.beginTurn(second!, 50_000);
  hall.beginTurn(third!, 40_000);
  await client.pass(3000);
  const places = [seen()];
  await player.play();
  await client.pass(2000);
  places.push(seen());
  await player.leaveTable();
  answer(DIALOG_LEAVE_TABLE);
  await client.pass(3000);
  places.push(seen());
  const ids = NetworkServices.networks.tables.map(({ tableId }) => tableId);
  expect([...places, ids]).toEqual(['101 true', '103 true', '102 true', ['101', '102']]);
});
