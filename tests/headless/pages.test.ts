// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { Random } from '../../practice/Random';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { PokerSettings } from '../../src/core/settings/PokerSettings';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { InteractionIds } from '../../src/net/vocabulary/views/InteractionIds';
import { PokerActions } from '../../src/net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../src/services/NetworkServices';
import { TOURNAMENT_ACTIVE } from '../../src/sessions/hub/PokerNetworks';
import { BlindClient } from '../soak/BlindClient';
import type { TableList } from '../soak/bareScreens';
import type { GameHall } from '../soak/GameHall';
import { Wanderer } from '../soak/Wanderer';

// Vitest moves this call above the imports, so the factory has to import DrawnTable itself.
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

/** Logs the player in and opens `tables` tables. The first one is in front. */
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

/**
 * Cutting ends the present connections, and `down` prevents new ones until a test sets it back to
 * false.
 */
async function loseLine() {
  client.line.cut();
  client.line.down = true;
  await client.pass(3000);
}

/**
 * Does nothing if the question isn't on the screen, so a question that never appeared shows only
 * in the later checks of a test.
 */
const answer = (id: string, action: string = ACTION_OK) => {
  const [layer, question] = player.questions.find(([, asked]) => asked.id === id) ?? [];
  layer?.answer(question!, action);
};

/** Returns what the player sees, and whether it accepts touches. */
const seen = () => {
  const { game, page, tables } = player;
  // Gives for example "101 true" at a table and "Lobby false" in the lobby. The page's id is also
  // used if the tables page shows no table.
  return [(tables && player.shown?.tableId) ?? page?.id, !!game].join(' ');
};

it('a player who leaves their last table offline still gets to their turn in a tournament that opens meanwhile', async () => {
  const hall = await sitDown(1);
  // The tournament table opens only after ten seconds, when the player is already offline and so
  // can't have seen it.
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
  // The player is asked something while offline, but the session must still exist, or they
  // couldn't return to the tournament.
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

it('the message about a lost connection returns if a player in the lobby closes it, but stays in their games', async () => {
  await sitDown(1);
  await player.toLobby();
  await client.pass(3000);
  await loseLine();
  const asked = () => player.questions.map(([, { id }]) => id).join();
  const seen = [asked()];
  // Each round closes the message about the connection, which leads to a second question, and
  // declines that one in a different way: with its close button or with "back". The first message
  // must then be there again.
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
  // The list has one entry from the start and two from each round, which makes five. The empty
  // text at the end shows that no question is left after the reconnection.
  expect([...seen, asked()]).toEqual([...still, ...still.slice(1), '']);
});

it("a turn that a pre-action answers doesn't switch tables", async () => {
  const [, other] = (await sitDown(2)).tables;
  const led = vi.spyOn(NetworkServices.networks, 'selectTable');
  // The action is chosen before the turn begins, so the client can answer the turn without showing
  // the table.
  NetworkServices.networks.tables[1]!.quickAction.action = PokerActions.AB_CHECK_FOLD;
  client.hall.beginTurn(other!);
  await client.pass(2000);
  // The turn is over, no table was selected and the first one is still in front.
  expect([other!.turn, led.mock.calls.length, seen()]).toEqual([undefined, 0, '101 true']);
});

it('a player who is moved to another tournament table while offline is only at the new table afterwards', async () => {
  const hall = await sitDown(0);
  const cup = hall.add(true);
  await client.pass(6000);
  const before = seen();
  await loseLine();
  // The move happens while the line is down, so the client learns of it only after it has
  // reconnected.
  hall.move(cup);
  // The old table could lead the player to the new one. It has closed before the player is back online.
  hall['moved'].clear();
  await client.pass(30_000);
  client.line.down = false;
  await client.pass(40_000);
  const ids = NetworkServices.networks.tables.map(({ tableId }) => tableId);
  // The list of networks is checked too, because the old table could remain there unnoticed behind
  // the new one.
  expect([before, seen(), ids]).toEqual(['101@1 true', '102@1 true', ['102@1']]);
});

it("a table that doesn't respond keeps the player away neither from a new tournament nor from its next table", async () => {
  const hall = await sitDown(0);
  // With `Infinity` the table doesn't open by itself. It gets the id 101, so the tournament tables
  // that follow are 102@1 and, after the move, 103@1.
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

it("a player who follows a notice to a table that doesn't respond sees their other table until it opens", async () => {
  const hall = await sitDown(1);
  await player.toLobby();
  await client.pass(3000);
  const { id } = hall.add(false, { opensAfter: Infinity, seated: false });
  const { networks } = NetworkServices;
  networks.openTable(id);
  // The notice's action names the table, and the tap below follows it.
  networks.callEvent(NetworkCall.SHOW_NOTIFICATION, { id, message: '', applyAction: `toTables|${id}` });
  client.notices.tap(id);
  await client.pass(5000);
  const before = seen();
  // Lets the waiting table open, and only then may it replace table 101 on the screen.
  hall.settle();
  await client.pass(3000);
  expect([before, seen()]).toEqual(['101 true', '102 true']);
});

it("a table that reopens but doesn't respond keeps the player away from no turn at another table", async () => {
  const hall = await sitDown(2);
  const [given, other] = hall.tables;
  client.line.full = true;
  for (const socket of hall.linesTo(given)) socket.close(1006);
  await client.pass(1000);
  await player.toLobby();
  await client.pass(80_000);
  client.line.full = false;
  // Set before the connection is cut, so that the first table stays without a response when it
  // reopens.
  given!.opensAfter = Infinity;
  // The first socket is the lobby's, so the connection of the other table isn't touched.
  client.line.cut(client.line.sockets.slice(0, 1));
  await client.pass(5000);
  await player.tapStrip(NetworkServices.networks.tables[0]);
  await client.pass(1000);
  hall.beginTurn(other!, 12_000);
  await client.pass(5000);
  expect(seen()).toBe('102 true');
});

// Each case gives what happens between the first look at the result and the return to the lobby,
// and whether the result must be there afterwards.
it.each<[string, (hall: GameHall) => unknown, boolean]>([
  ['appears again when the player is back', () => {}, true],
  ["doesn't appear again after the player has closed it", () => answer(RESULT, ACTION_CLOSE), false],
  [
    "doesn't appear again after a logout",
    async () => {
      // Logging out asks for confirmation, so the question must be answered before the player can
      // log in again.
      await player.logOut();
      await client.pass(500);
      answer(DIALOG_MESSAGE, ACTION_LOGOUT);
      await client.pass(3000);
      await player.logIn();
    },
    false,
  ],
])('a tournament result that was left open in the lobby %s', async (_what, act, isThere) => {
  const hall = await sitDown(1);
  const isOpen = () => player.questions.some(([, { id }]) => id === RESULT);
  await player.toLobby();
  await client.pass(3000);
  hall['tell']('<TournamentPlayerRanked tournamentId="7" placeFrom="0" placeTo="0"/>');
  await client.pass(1000);
  const states = [isOpen()];
  await act(hall);
  await client.pass(3000);
  // The player goes to the tables and back, because the result has to survive leaving the lobby.
  // The second state proves that they really left.
  await player.tapStrip();
  await client.pass(3000);
  states.push(!!player.tables);
  await player.toLobby();
  await client.pass(3000);
  expect([...states, isOpen()]).toEqual([true, true, isThere]);
});

it("in the lobby, a turn doesn't switch pages, and one tap goes to its table", async () => {
  const hall = await sitDown(2);
  await player.toLobby();
  await client.pass(2000);
  // The turn is at the second table, so a tap that merely opened the first one would show 101.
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
])(
  'a player who asks for %s during their turn gets there within a second, even if the server is silent',
  async (_way, go) => {
    const hall = await sitDown(1);
    hall.beginTurn(hall.tables[0]!, 30_000);
    await client.pass(1000);
    // The server falls silent before the request, so the page can't depend on an answer.
    client.line.silent = true;
    await go();
    await client.pass(1000);
    expect(seen()).toBe('Lobby false');
  },
);

it("running games open the tables page after a login, but not after only the lobby's connection was lost", async () => {
  await sitDown(1);
  const places = [seen()];
  await player.toLobby();
  await client.pass(3000);
  places.push(seen());
  // Only the lobby's socket is cut. Its reconnection must not be treated like a login, which
  // opened the tables page at the start of this test.
  client.line.cut(client.line.sockets.slice(0, 1));
  await client.pass(10_000);
  expect([...places, seen()]).toEqual(['101 true', 'Lobby false', 'Lobby false']);
  expect([...client.notices.shown.keys()]).not.toContain(TOURNAMENT_ACTIVE);
});

// The two pauses let the presses come in quick succession or further apart. The exact list of
// questions proves that the player is asked only once.
it.each([50, 300])(
  'a player who presses "back" three times at a table, every %i ms, is asked in the lobby if they want to log out',
  async pause => {
    await sitDown(1);
    for (let press = 0; press < 3; press++) {
      await player.back();
      await client.pass(pause);
    }
    await client.pass(3000);
    expect([seen(), player.questions.map(([, { id }]) => id)]).toEqual(['Lobby false', [DIALOG_MESSAGE]]);
  },
);

it('a turn at another table comes to the front after the turn in front has ended in any way', async () => {
  const hall = await sitDown(3);
  const [first, second, third] = hall.tables;
  // The first table is in front and keeps its place during its turn. Of the others, the third has
  // less time left (40 s against 50 s), so it comes first, and the second follows when the third
  // is left.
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
