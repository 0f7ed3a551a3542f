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

/** The player looks at the first of so many tables, and is led to his turns. */
async function sitDown(tables: number) {
  client = await BlindClient.start(new Random('pages'), []);
  player = new Wanderer(client, new Random('pages'));
  const { hall } = client;
  for (let count = 0; count < tables; count++) hall.add(false);
  await player.logIn();
  await client.pass(5000);
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  if (tables) await player.tapStrip(NetworkServices.networks.tables[0]);
  await client.pass(4000);
  return hall;
}

async function loseLine() {
  client.line.cut();
  client.line.down = true;
  await client.pass(3000);
}

/** Its line has broken, and what it owes since then comes only much later. */
async function slowLobby() {
  client.hall.lobbyDelay = 100_000;
  client.line.cut(client.line.sockets.slice(0, 1));
  await client.pass(4000);
}

const answer = (id: string, action: string = ACTION_OK) => {
  const [layer, question] = player.questions.find(([, asked]) => asked.id === id) ?? [];
  layer?.answer(question!, action);
};

/** What the player sees, and whether he can touch it. */
const seen = () => {
  const { game, page, tables } = player;
  return [tables?.shown?.tableId ?? page?.id, !!game].join(' ');
};

it('who leaves his last table on a dead line, while the table of his tournament opens, gets to his turn there', async () => {
  const hall = await sitDown(1);
  const cup = hall.add(true, { opensAfter: 60_000 });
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

it.each(['lobby', 'table'])(
  'who gives up on a dead line at the %s, but stays in his games, goes on reading that it is dead',
  async place => {
    await sitDown(1);
    if (place === 'lobby') await player.toLobby();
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
  },
);

it.each([0, 3500])(
  'a turn to which the player is led %s ms after he set out holds up his way to a slow lobby until it is over',
  async begins => {
    const hall = await sitDown(2);
    const [first, second] = hall.tables;
    hall.beginTurn(first!, 30_000);
    hall.lobbyDelay = 5000;
    await client.pass(500);
    await player.toLobby();
    hall.endTurn(first!);
    await client.pass(begins);
    hall.beginTurn(second!);
    const places = new Set<string>();
    for (let second = 0; second < 10; second++) {
      await client.pass(1000);
      places.add(seen());
    }
    expect([...places].at(-1)).toBe('102 true');
    expect([...places].join()).not.toContain('Lobby');
    hall.endTurn(second!);
    await client.pass(3000);
    expect(seen()).toBe('Lobby false');
  },
);

it('a turn calls while the lobby does not come, and one tap leads back to the table', async () => {
  const hall = await sitDown(2);
  await slowLobby();
  await player.toLobby();
  await client.pass(300);
  hall.beginTurn(hall.tables[0]!);
  await client.pass(2500);
  const before = client.application.switching;
  await player.tapCall();
  await client.pass(700);
  const places = [seen()];
  await client.pass(7000);
  expect([before, ...places, seen()]).toEqual([true, '101 true', '101 true']);
});

it.each([
  ['does not slide over a turn that has begun meanwhile', 'true', false],
  ['does not slide over it where the player goes to his turns himself, either', 'false', false],
  ['comes to who has left his turn for it', 'true', true],
])('a lobby that is long in coming %s', async (_what, isLed, hasTurn) => {
  const hall = await sitDown(2);
  const [front, other] = hall.tables;
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, isLed);
  await slowLobby();
  // It answers a ping, and still owes all else.
  hall.lobbyDelay = 0;
  if (hasTurn) hall.beginTurn(front!, 30_000);
  await client.pass(1000);
  await player.toLobby();
  await client.pass(300);
  if (!hasTurn) hall.beginTurn(front!, 30_000);
  hall.beginTurn(other!, 25_000);
  await client.pass(4000);
  const places = [seen()];
  hall.hurryLobby();
  await client.pass(2000);
  places.push(seen());
  // Who has stayed for his turn still goes.
  for (const table of [front!, other!]) hall.endTurn(table);
  await client.pass(3000);
  const lobby = 'Lobby false';
  expect([...places, seen()]).toEqual(
    hasTurn ? ['101 false', lobby, lobby] : ['101 true', '101 true', lobby],
  );
});

it.each([
  [13_500, 3000],
  [12_000, 3500],
  [10_700, 4500],
  [10_000, 5500],
])(
  'a lobby that answers late takes nobody from the last seconds of his turn, and comes after it (%s, %s)',
  async (time, silence) => {
    const hall = await sitDown(1);
    hall.beginTurn(hall.tables[0]!, time);
    await client.pass(1500);
    client.line.silent = true;
    await player.toLobby();
    await client.pass(silence);
    client.line.silent = false;
    await client.pass(1500);
    const places = [seen()];
    await player.play();
    await client.pass(4000);
    expect([...places, seen()]).toEqual(['101 true', 'Lobby false']);
  },
);

it('a lobby that fails to come leaves the player in his games', async () => {
  await sitDown(2);
  await slowLobby();
  await player.toLobby();
  await client.pass(300);
  client.application['_stack'].views.at(-1)!.page!['initializeFailed']('No answer');
  await client.pass(3000);
  expect([seen(), NetworkServices.session.loggedIn]).toEqual(['101 true', true]);
});

it('a lobby that was asked for on a dead line does not slide over a turn that begins as that is back', async () => {
  const hall = await sitDown(1);
  await loseLine();
  await player.toLobby();
  await client.pass(4000);
  client.line.down = false;
  client.line.lag = 500;
  while (!client.application.switching) await client.pass(100);
  hall.beginTurn(hall.tables[0]!);
  await client.pass(4000);
  expect(seen()).toBe('101 true');
});

it.each<[string, () => unknown, boolean]>([
  ['goes to the lobby that he had asked for', () => {}, true],
  [
    'stays if he buys chips by then',
    () => player.game!.interaction.showDialog(InteractionIds.DIALOG_BUY_CHIPS),
    false,
  ],
  ['stays if he is in the menu by then', () => player.openMenu(), false],
  [
    'stays if he has followed a notice to another one by then',
    () => {
      const notice = { id: 'news', message: '', applyAction: 'toTables|102' };
      NetworkServices.networks.callEvent(NetworkCall.SHOW_NOTIFICATION, notice);
      client.notices.tap('news');
    },
    false,
  ],
  ['stays if that has taken so long that he has forgotten it', () => client.pass(60_000), false],
])('who has stayed at his table for a turn %s', async (_what, act, goes) => {
  const hall = await sitDown(2);
  const [table] = hall.tables;
  await slowLobby();
  hall.lobbyDelay = 0;
  await player.toLobby();
  await client.pass(300);
  hall.beginTurn(table!, 90_000);
  await client.pass(4000);
  const before = seen();
  hall.hurryLobby();
  await act();
  await client.pass(1000);
  hall.endTurn(table!);
  await client.pass(3000);
  expect([before, player.page?.id]).toEqual(['101 true', goes ? 'Lobby' : 'Tables']);
});

it('a turn that the client answers as the player has chosen ahead leads him nowhere', async () => {
  const [, other] = (await sitDown(2)).tables;
  const led = vi.spyOn(NetworkServices.networks.front, 'choose');
  NetworkServices.networks.tables[1]!.quickAction.action = PokerActions.AB_CHECK_FOLD;
  client.hall.beginTurn(other!);
  await client.pass(2000);
  expect([other!.turn, led.mock.calls.length, seen()]).toEqual([undefined, 0, '101 true']);
});

it('who taps here and there in the lobby is led to his turn before it is too late', async () => {
  const [table] = (await sitDown(1)).tables;
  await player.toLobby();
  await client.pass(3000);
  client.hall.beginTurn(table!, 15_000);
  for (let tap = 0; tap < 18; tap++) {
    await player.touch();
    await client.pass(600);
  }
  expect(seen()).toBe('101 true');
});

it('a table that has yet to open for the player keeps him for as long as one that was open', async () => {
  const hall = await sitDown(1);
  await player.toLobby();
  await client.pass(3000);
  const { id } = hall.add(false, { opensAfter: 4000 });
  (player.page as unknown as { currentScreen: TableList }).currentScreen.tap(id);
  await client.pass(5500);
  hall.beginTurn(hall.tables[0]!, 40_000);
  const places = [];
  for (const time of [5000, 10_000]) {
    await client.pass(time);
    places.push(seen());
  }
  expect(places).toEqual(['102 true', '101 true']);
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
  places.push(seen());
  hall.settle();
  await client.pass(3000);
  expect([...places, seen()]).toEqual(['102@1 true', '103@1 true', '101 true']);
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
  (player.page as unknown as { currentScreen: TableList }).currentScreen.tap(given!.id);
  await client.pass(500);
  hall.beginTurn(other!, 12_000);
  await client.pass(5000);
  expect(seen()).toBe('102 true');
});

it('who waits for a slow table as a turn begins elsewhere is led to the turn, and to the table after it', async () => {
  const hall = await sitDown(2);
  await player.toLobby();
  await client.pass(3000);
  const { id } = hall.add(false, { opensAfter: 4000, seated: false });
  (player.page as unknown as { currentScreen: TableList }).currentScreen.tap(id);
  await client.pass(1500);
  hall.beginTurn(hall.tables[1]!, 40_000);
  const places = [];
  for (const time of [3000, 5000]) {
    await client.pass(time);
    places.push(seen());
  }
  await player.play();
  await client.pass(2000);
  expect([...places, seen()]).toEqual(['102 true', '102 true', '103 true']);
});

it.each([0, 1000, 5000])(
  'a table that was bought in the lobby and opens after %s ms comes only after a turn that runs elsewhere',
  async opensAfter => {
    const hall = await sitDown(2);
    AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'false');
    const other = hall.tables[1]!;
    await player.toLobby();
    await client.pass(10_000);
    hall.beginTurn(other);
    await client.pass(7000);
    hall.add(true, { opensAfter });
    await client.pass(1500);
    const places = [seen()];
    await client.pass(4500);
    places.push(seen());
    await player.play();
    await client.pass(2000);
    expect([...places, seen()]).toEqual(['102 true', '102 true', '103@1 true']);
  },
);

it.each<[string, (hall: GameHall) => unknown, boolean]>([
  ['shows again when he is back', () => {}, true],
  ['does not, once he has closed it', () => answer(RESULT, ACTION_CLOSE), false],
  [
    'does not, once he has entered that tournament anew',
    hall => hall.add(true, { isBought: true, tournamentId: '7' }),
    false,
  ],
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
])("a tournament's result from which a turn leads the player away %s", async (_what, act, isThere) => {
  const hall = await sitDown(1);
  const [table] = hall.tables;
  const isOpen = () => player.questions.some(([, { id }]) => id === RESULT);
  const states = [];
  await player.toLobby();
  await client.pass(3000);
  hall['tell']('<TournamentPlayerRanked tournamentId="7" placeFrom="0" placeTo="0"/>');
  for (const deed of [() => {}, act]) {
    await client.pass(1000);
    states.push(isOpen());
    await deed(hall);
    await client.pass(3000);
    hall.beginTurn(table!, 10_000);
    await client.pass(5000);
    states.push(seen());
    await player.play();
    await player.toLobby();
    await client.pass(3000);
  }
  expect([...states, isOpen()]).toEqual([true, '101 true', true, '101 true', isThere]);
});
