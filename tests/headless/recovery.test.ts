/*
 * Checks how the client recovers from lost, refused and silent connections, and when it gives up a
 * table or ends the session. Most tests enter the lobby, watch a table and then cause a fault:
 * through the practice server's switches, or by giving a network an address that doesn't work.
 * They move time forward with `visit.pass` and compare the recovery state, the connections and the
 * requests sent. Reading `visit.sent()` also empties its record, so some tests call it just to
 * start counting anew.
 */
import { once } from 'node:events';
import { createServer, type AddressInfo } from 'node:net';
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { GameSocket } from '../../practice/sockets/GameSocket';
import type { Line } from '../../practice/sockets/Line';
import type { Target } from '../../practice/Switches';
import type { INode } from '../../src/core/xml/INode';
import { DataService } from '../../src/data/DataService';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { until } from '../../src/net/connection/testPeer';
import { NetworkServices as services } from '../../src/services/NetworkServices';
import type { SessionResult } from '../../src/services/session/SessionResult';
import { TOURNAMENT_ACTIVE } from '../../src/sessions/hub/PokerNetworks';
import { LobbyNetworkCall } from '../../src/sessions/lobby/LobbyNetworkCall';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';
import { heard, Visit } from './testVisit';

const visit = new Visit();
const REFRESH = '/rest/public/auth/refresh-tokens';

/**
 * Counts the attempts to enter a place, such as EnterLobby and EnterTable, since the record was
 * last read.
 */
const entries = () => visit.sent().filter(name => name.startsWith('Enter'));

/** At the first address, connections are refused. At the second, nobody responds. */
const refusing = async () => 'ws://127.0.0.1:1/game';
/**
 * The server accepts the TCP connection but never answers the WebSocket handshake, so an attempt
 * hangs instead of failing at once. Port 0 lets the system choose a free port, which is known only
 * after "listening". The error handler is needed because an unhandled error of a socket would end
 * the process.
 */
const silent = async () => {
  const server = createServer(socket => void socket.on('error', () => undefined)).listen(0, '127.0.0.1');
  onTestFinished(() => void server.close());
  await once(server, 'listening');
  return `ws://127.0.0.1:${(server.address() as AddressInfo).port}/game`;
};

it('survives two minutes of silence: refreshes every 5 s, then connects the lobby before the table', async () => {
  const { networks, session } = services;
  const { switches } = visit.practice;
  const lobby = await visit.enter();
  const table = await visit.watchTable(lobby);
  const [lost, opened] = [heard(lobby, NetworkCall.CONNECTION_LOST), heard(lobby, NetworkCall.OPEN)];

  switches.silent = true;
  // The refresh fails until the fault is deleted, because its number of times is infinite.
  switches.failRest(REFRESH, { status: 503, times: Infinity });
  const states = new Set<string>();
  // Steps of one second catch states that don't last. A set keeps the order of insertion, so the
  // check below also covers the order in which they first appeared.
  for (let second = 0; second < 120; second++) {
    await visit.pass(1000);
    states.add(networks.recoveryState);
  }
  expect([...states]).toEqual(['normal', 'checking', 'refreshing']);
  // The loss is reported once, however many attempts fail, and the player stays logged in.
  expect([lost.length, lobby.opened, networks.connectionRecoveryState, session.loggedIn]).toEqual([
    1,
    false,
    true,
    true,
  ]);
  const times = visit.callsTo(REFRESH).map(({ time }) => time);
  expect(times.length).toBeGreaterThan(10);
  for (let i = 1; i < times.length; i++) expect(Math.abs(times[i]! - times[i - 1]! - 5000)).toBeLessThan(300);

  // Empties the record, so that the entries below are only those of the reconnection.
  visit.sent();
  switches.silent = false;
  delete switches.faults[REFRESH];
  await visit.pass(7000);
  expect(entries()).toEqual(['EnterLobby', 'EnterTable']);
  expect([networks.recoveryState, opened.length, table.connected, networks.connectionRecoveryState]).toEqual([
    'normal',
    1,
    true,
    false,
  ]);
  // The lobby's regular requests run again, and it hasn't been opened a second time.
  await visit.pass(31_000);
  expect(visit.sent()).toEqual(expect.arrayContaining(['GetMyTables', 'GetServerInfo']));
  expect(opened).toHaveLength(1);
});

it("logs the player out if the tokens couldn't be refreshed for twice their interval", async () => {
  const { session, networks } = services;
  // Shortens the interval to ten seconds, so twice the interval is over long before the 90 seconds
  // below.
  vi.spyOn(session, 'tokenRefreshInterval', 'get').mockReturnValue(10_000);
  await visit.enter();
  const results = heard<SessionResult>(session, 'action');
  visit.practice.switches.silent = true;
  visit.practice.switches.failRest(REFRESH, { status: 503, times: Infinity });
  await visit.pass(90_000);
  expect(results.at(-1)).toMatchObject({ action: 'loggedOut', serverCode: '8003' });
  // Attempts every five seconds for the whole time would give many more calls, so this shows that
  // they stop with the logout.
  expect(visit.callsTo(REFRESH).length).toBeLessThan(6);
  expect([networks.lobby, networks.recoveryState]).toEqual([undefined, 'normal']);
});

it('gives up several dead connections at the same time', async () => {
  const { networks } = services;
  const lobby = await visit.enter();
  const lines = [await visit.watchTable(lobby), await visit.watchTable(lobby, 1), lobby];
  visit.practice.switches.silent = true;
  // All probes start together. If the connections were given up one after another, some would
  // still be connected at the second check, 4.5 seconds later.
  for (const line of lines) line.probe();
  await visit.pass(3500);
  expect(lines.map(({ connected }) => connected)).toEqual([true, true, true]);
  await visit.pass(1000);
  expect(lines.map(({ connected }) => connected)).toEqual([false, false, false]);
  expect(networks.recoveryState).toBe('checking');
});

it('keeps the lobby open if only a table is disconnected', async () => {
  const { networks } = services;
  const lobby = await visit.enter();
  const table = await visit.watchTable(lobby);
  // Only the table gets the refusing address. The lobby's connection still works, which is why the
  // state is "watching" and the failed refreshes don't disturb it.
  table.url = 'ws://127.0.0.1:1/game';
  visit.practice.switches.failRest(REFRESH, { status: 503, times: Infinity });
  for (const socket of visit.practice.world.sockets) if (socket.session?.place === 'table') socket.close();
  await visit.pass(30_000);
  expect([networks.recoveryState, lobby.opened, networks.connectionRecoveryState]).toEqual([
    'watching',
    true,
    false,
  ]);
  table.url = lobby.url;
  await visit.pass(4000);
  expect([networks.recoveryState, table.connected]).toEqual(['normal', true]);
});

it.each(['table', 'lobby'] as const)('a dropped %s reconnects with new tokens', async place => {
  const lobby = await visit.enter();
  const network = place === 'lobby' ? lobby : await visit.watchTable(lobby);
  visit.sent();
  visit.practice.switches.drop({ place });
  await visit.pass(500);
  // One refresh and one entry: the other connection must not be opened again.
  expect([visit.callsTo(REFRESH).length, entries().length, network.connected]).toEqual([1, 1, true]);
});

describe('refused sockets while the web services work', () => {
  it.each([
    ['refused', refusing],
    ['not answered', silent],
  ])('close a table after a minute when %s, but never end the session', async (_how, deadAddress) => {
    const { networks, session } = services;
    const lobby = await visit.enter();
    const [table, other] = [await visit.watchTable(lobby), await visit.watchTable(lobby, 1)];
    const notices = heard(networks, NetworkCall.SHOW_NOTIFICATION);
    // The address changes before the drop, so even the first attempt to reconnect meets it.
    table.url = other.url = await deadAddress();
    visit.practice.switches.drop({ place: 'table' });
    await visit.pass(55_000);
    expect([notices, table.interrupted, other.interrupted]).toEqual([[], false, false]);
    await visit.pass(40_000);
    // Two tables were given up, but the player gets a single notice. The checks at 55 and 95
    // seconds lie on both sides of the minute.
    expect(notices).toMatchObject([{ state: 'error' }]);
    expect([table.interrupted, other.interrupted, session.loggedIn]).toEqual([true, true, true]);

    table.url = other.url = lobby.url;
    // Restoring one table is enough to bring back the other one too.
    table.restoreConnection();
    await visit.pass(1000);
    const states = [table, other].map(({ connected, interrupted, joining }) => [
      connected,
      interrupted,
      joining,
    ]);
    expect(states).toEqual(Array(2).fill([true, false, false]));
  });

  it('end the session after a minute in the lobby, but not while a table is connected', async () => {
    const { networks, session } = services;
    const lobby = await visit.enter();
    const table = await visit.watchTable(lobby);
    lobby.url = await refusing();
    visit.practice.switches.drop({ place: 'lobby' });
    // More than the minute that the lobby has, but the connected table keeps the session alive.
    await visit.pass(90_000);
    expect([session.loggedIn, table.connected]).toEqual([true, true]);
    const { url } = table;
    // For ten seconds neither the lobby nor the table can connect. The session must survive this
    // gap, although the lobby has been refused for longer than a minute.
    table.url = lobby.url;
    visit.practice.switches.drop();
    await visit.pass(10_000);
    table.url = url;
    await visit.pass(4000);
    expect([session.loggedIn, table.connected]).toEqual([true, true]);
    // With the last table gone, nothing is connected any more, and the lobby's minute is long
    // over. The session therefore ends within five seconds.
    table.close();
    networks.stopTable(table);
    await visit.pass(5000);
    expect(session.loggedIn).toBe(false);
  });

  it('are reported immediately if the lobby has never opened', async () => {
    const { networks, session } = services;
    const { name: username, password } = visit.practice.player;
    await session.login({ username, password });
    const results = heard<SessionResult>(session, 'action');
    // Replaces all addresses within the same array, so code that already holds this array sees the
    // change.
    session.serverUrls.splice(0, Infinity, await refusing());
    networks.openLobby();
    await visit.pass(2000);
    expect(results.at(-1)).toMatchObject({ action: 'loggedOut', serverCode: '8001' });
  });
});

it('keeps a player whose connection breaks again during the reconnection', async () => {
  const lobby = await visit.enter();
  const table = await visit.watchTable(lobby);
  const { url } = lobby;
  // The first reconnection is refused. The right address returns after 200 ms, and a later attempt
  // has to find it.
  lobby.url = table.url = 'ws://127.0.0.1:1/game';
  visit.practice.switches.drop();
  await visit.pass(200);
  lobby.url = table.url = url;
  await visit.pass(4000);
  expect([services.session.loggedIn, lobby.connected, table.connected]).toEqual([true, true, true]);
});

it('keeps a player whose connection is silent for some seconds during the reconnection', async () => {
  const { switches } = visit.practice;
  const lobby = await visit.enter();
  const table = await visit.watchTable(lobby);
  // The silence begins before the drop, so the new connections get no answer either.
  switches.silent = true;
  switches.drop();
  await visit.pass(10_000);
  switches.silent = false;
  await visit.pass(14_000);
  expect([services.session.loggedIn, lobby.connected, table.connected]).toEqual([true, true, true]);
});

it('keeps a player whose connection dies while a tournament opens, and opens it after the reconnection', async () => {
  const { networks, session } = services;
  const { url } = await visit.enter();
  // Web requests whose address matches this pattern fail, so neither the tokens nor the
  // tournament's socket can be renewed until both are repaired below.
  visit.practice.switches.unreachable = /refresh-tokens/;
  const tournament = networks.openTournament('2002')!;
  tournament.restoreConnection('ws://127.0.0.1:1/game');
  await visit.pass(2000);
  // The tournament isn't ready yet, but its failure must not end the session.
  expect([session.loggedIn, tournament.inited]).toEqual([true, false]);
  tournament.url = url;
  visit.practice.switches.unreachable = undefined;
  await visit.pass(4000);
  expect(tournament.connected).toBe(true);
});

it('sends few requests to a server that always drops new connections', async () => {
  const lobby = await visit.enter();
  const table = await visit.watchTable(lobby);
  visit.sent();
  // This makes 100 drops in ten seconds. A client that answered each one immediately would send
  // far more than the dozen entries allowed below.
  for (let tenth = 0; tenth < 100; tenth++) {
    visit.practice.switches.drop();
    await visit.pass(100);
  }
  expect(entries().length).toBeLessThan(12);
  expect(visit.callsTo(REFRESH).length).toBeLessThan(12);
  await visit.pass(4000);
  expect([lobby.connected, table.connected]).toEqual([true, true]);
});

it.each(['clan', 'tournament'] as const)(
  "a %s that can't reconnect closes, so that its screens release it",
  async place => {
    const { networks } = services;
    await visit.enter();
    const network = place === 'clan' ? networks.openClan('20418')! : networks.openTournament('2002')!;
    await visit.pass(1000);
    // The event must come exactly once, and the session goes on because only this one place was
    // dropped.
    const closed = heard(network, NetworkCall.CLOSE);
    network.url = 'ws://127.0.0.1:1/game';
    visit.practice.switches.drop({ place });
    await visit.pass(70_000);
    expect([closed.length, services.session.loggedIn]).toEqual([1, true]);
  },
);

it('refreshes more slowly after an announced shutdown, until the lobby has reconnected', async () => {
  const { networks } = services;
  const { switches } = visit.practice;
  const table = await visit.watchTable(await visit.enter());
  await visit.tell(`<ServerInfo shutdown-time="${Date.now() + 30_000}"/>`);
  // The announcement alone marks the table as restorable, before any connection is lost.
  expect([table.restorableDisconnect, networks.connectionRecoveryState]).toEqual([true, false]);
  switches.silent = true;
  switches.failRest(REFRESH, { status: 503, times: Infinity });
  await visit.pass(90_000);
  const [first, second] = visit.callsTo(REFRESH);
  // After an announcement the refreshes are 15 seconds apart instead of five.
  expect(Math.abs(second!.time - first!.time - 15_000)).toBeLessThan(300);

  switches.silent = false;
  delete switches.faults[REFRESH];
  // Longer than one interval of 15 seconds, so the next refresh falls within this time.
  await visit.pass(17_000);
  expect([networks.recoveryState, table.connected, table.restorableDisconnect]).toEqual([
    'normal',
    true,
    false,
  ]);
});

it.each([
  ['drops', (line: Line) => line.drop()],
  ['closes', (line: Line) => line.close()],
])(
  'waits during an announced restart that %s the connections, while the web services work',
  async (_how, end) => {
    const { networks, session } = services;
    const lobby = await visit.enter();
    const table = await visit.watchTable(lobby);
    await visit.tell(`<ServerInfo shutdown-time="${Date.now() + 30_000}"/>`);
    const { url } = lobby;
    // The sockets are refused while the server is away, but the web services still answer, so the
    // refresh of tokens succeeds all the time.
    lobby.url = table.url = 'ws://127.0.0.1:1/game';
    visit.practice.world.sockets.forEach(end);
    await visit.pass(60_000);
    // The lobby must be the same object as before, not one from a new login.
    expect([session.loggedIn, networks.lobby, lobby.connected]).toEqual([true, lobby, false]);

    lobby.url = table.url = url;
    await visit.pass(7000);
    expect([lobby.opened, table.connected, networks.recoveryState]).toEqual([true, true, 'normal']);
  },
);

it('reconnects to a table that the server disconnects long before an announced restart', async () => {
  const table = await visit.watchTable(await visit.enter());
  // An hour ahead, so this disconnection isn't part of the restart, and the table reconnects as
  // usual within seconds.
  await visit.tell(`<ServerInfo shutdown-time="${Date.now() + 3_600_000}"/>`);
  visit.sent();
  for (const socket of visit.practice.world.sockets) if (socket.session?.place === 'table') socket.close();
  await visit.pass(4000);
  expect([entries(), table.connected, table.joining]).toEqual([['EnterTable'], true, false]);
});

// The three cases start the joining of a table in different ways, and all of them must leave it in
// the same state: connected, but still joining.
it.each<[string, (table: TableNetwork) => void]>([
  ['asks for a fresh state', table => table.joinTable()],
  ['comes back', table => table.restoreConnection()],
  ['moves on to the next one', table => table.reseat('9999')],
])('immediately draws a table that %s, even if the connection is silent', async (_case, begin) => {
  const table = await visit.watchTable(await visit.enter());
  begin(table);
  await until(() => table.connected);
  visit.practice.switches.silent = true;
  await visit.pass(100);
  expect([table.connected, table.joining]).toEqual([true, true]);
  const shown = heard<INode>(table, NetworkCall.SYNCH_DATA);
  table.addQueueHandler({});
  // The server is silent by now, so both items must come from what the client already has.
  table.fastJoinTable();
  await visit.pass(100);
  expect(shown.map(item => item['#name'])).toEqual(['GameState', 'WaitingList']);
});

it('continues at the other tables if the server closes one permanently', async () => {
  const { networks } = services;
  const lobby = await visit.enter();
  const [ended, other] = [await visit.watchTable(lobby), await visit.watchTable(lobby, 1)];
  // Only the first table is closed without a way back. The other one must not be marked for a
  // restoration that isn't coming.
  visit.practice.switches.shutDownTable({ restorable: false }, { id: ended.tableId });
  await visit.pass(1000);
  expect([ended.closed, other.restorableDisconnect, networks.connectionRecoveryState]).toEqual([
    true,
    false,
    false,
  ]);
});

it("updates the player's money in the lobby each time, and at the other tables once in ten seconds", async () => {
  const lobby = await visit.enter();
  const [table, other] = [await visit.watchTable(lobby), await visit.watchTable(lobby, 1)];
  // Lets the ten seconds after the updates at the opening pass, so that they don't hold back the
  // first one below.
  await visit.pass(11_000);
  const updates = [lobby, other].map(({ balance }) => vi.spyOn(balance, 'update'));
  const spreads = [];
  // The refreshes happen after 0, 3 and 11 seconds. The lobby updates at each, but the other table
  // skips the second one, because only three seconds have passed since its last update.
  for (const wait of [3000, 8000, 0]) {
    table.balance.callEvent('refresh');
    spreads.push(updates.map(({ mock }) => mock.calls.length));
    await vi.advanceTimersByTimeAsync(wait);
  }
  expect(spreads).toEqual([
    [1, 1],
    [2, 1],
    [3, 2],
  ]);
});

it('ends the session, without telling the server, if the player connects from another device', async () => {
  await visit.enter();
  const results = heard<SessionResult>(services.session, 'action');
  visit.practice.switches.replace();
  await visit.pass(5000);
  expect(results.at(-1)).toMatchObject({ action: 'loggedOut', serverCode: '012' });
  expect(visit.callsTo('/client/logout')).toEqual([]);
});

it('sends the logs once for each kind of error, and again after ten minutes at the earliest', async () => {
  // Replaced, so that nothing is sent and the calls can be counted.
  const send = vi.spyOn(services.support, 'send').mockResolvedValue();
  const notices = heard(services.networks, NetworkCall.SHOW_NOTIFICATION);
  for (let i = 0; i < 3; i++) {
    await services.networks.handleCriticalError('8005', 'negative chips', new Date());
    await vi.advanceTimersByTimeAsync(500);
  }
  expect([send.mock.calls.length, notices.length]).toEqual([1, 1]);
  // No new error occurs in this half hour. The second sending therefore comes from the repetitions
  // that were held back, and it covers them all.
  await vi.advanceTimersByTimeAsync(1_800_000);
  expect(send).toHaveBeenCalledTimes(2);
});

it('leaves no timer or socket after a logout, and keeps the data of the next lobby', async () => {
  const { session, networks } = services;
  const round = async () => {
    await visit.watchTable(await visit.enter());
    await session.logout();
  };
  await round();
  // The last player's data is removed after a second, and this login is earlier.
  const lobby = await visit.enter();
  // Waits until the removal of the last player's data is over. The new lobby has stored its own
  // under the same key, and that must still be there.
  await visit.pass(2000);
  expect(DataService.getData('*$myLockedBonuses')).toBe(lobby.userBonuses);
  await session.logout();

  await visit.pass(6000);
  expect([visit.practice.world.sockets.size, networks.tables.length]).toEqual([0, 0]);
  expect([DataService.getData('global'), DataService.getData(lobby.dataRoot)]).toEqual([
    undefined,
    undefined,
  ]);
  // Stops the practice server's own clock first, so that a timer counted below could only belong
  // to the client.
  visit.practice.world.pace.close();
  expect(vi.getTimerCount()).toBe(0);
});

it('requests the money at a table again after a reconnection, even if it has just done so', async () => {
  const table = await visit.watchTable(await visit.enter());
  await visit.pass(5000);
  table.balance.update();
  // The request just before is still recent when the connection drops, so a limit on repeated
  // requests would hold back the next one if the reconnection didn't lift it.
  await visit.pass(500);
  const [account] = visit.practice.world.accounts.all;
  // The account counts in cents, so 70,000 here is 700 at the table.
  account!.cash['USD'] = 700_00;
  visit.practice.switches.drop();
  await visit.pass(1500);
  expect([table.connected, table.balance.getTargetBalance().cash]).toEqual([true, 700]);
});

it('sits out at a table that was disconnected when the player asked for it', async () => {
  const table = await visit.watchTable(await visit.enter());
  table.requests.actionJoinGame();
  await until(() => table.buyIn);
  table.requests.actionBuyChips(table.buyIn!.min);
  await visit.pass(1000);
  expect([table.status.mySeat > -1, table.status.meOut]).toEqual([true, false]);
  visit.practice.switches.drop({ place: 'table' });
  await until(() => !table.connected);
  // The table can't send this now, so the wish must be kept until it has reconnected.
  table.sessionOptions.checkSitOut('sessionOptionsSitOutAll');
  await visit.pass(4000);
  const seat = visit.practice.world.tables[0]!.seats[table.status.mySeat]!;
  // The server may apply it at once or from the next hand, and both are right.
  expect([table.connected, seat.out || seat.outNextHand]).toEqual([true, true]);
});

/**
 * Takes a seat at the first table with the smallest buy-in. `isSeated` asks the server's table and
 * not the client, and it is also false if the player has no seat there at all.
 */
async function sitDown() {
  const lobby = await visit.enter();
  const table = await visit.watchTable(lobby);
  table.requests.actionJoinGame();
  await until(() => table.buyIn);
  table.requests.actionBuyChips(table.buyIn!.min);
  await visit.pass(1000);
  const { accounts, tables } = visit.practice.world;
  const [account] = accounts.all;
  const isSeated = () => tables[0]!.seatedOf(account!)?.leaving === false;
  expect(isSeated()).toBe(true);
  return { lobby, table, isSeated };
}

// Without a target no connection is dropped. Instead, the server holds back the request to leave,
// so the client believes that it was sent.
it.each<[string, Target | undefined, number]>([
  ['all connections were lost', {}, 6000],
  ['only its connection was lost', { place: 'table' }, 1000],
  ['its connection had died unnoticed', undefined, 1000],
])('frees the seat of a player who left while %s', async (_which, target, milliseconds) => {
  const { networks } = services;
  const { switches } = visit.practice;
  const { lobby, table, isSeated } = await sitDown();
  if (target) switches.drop(target);
  else switches.slow = { LeaveTable: 60_000 };
  await until(() => !target || !table.connected);
  table.requests.actionLeaveTable();
  await visit.pass(100);
  switches.slow = {};
  networks.stopTable(table);
  await visit.pass(milliseconds);
  // `leaving` must be empty again, because it would otherwise keep a table that the player has
  // already left.
  expect([isSeated(), networks.tables.length, networks.leaving.size]).toEqual([false, 0, 0]);
  visit.sent();
  // A new list of games must not lead the player back to the table, so nothing is entered again.
  await lobby.refreshMyGames();
  expect(entries()).toEqual([]);
});

// The functions give the delay of a frame in milliseconds. 0 writes it at once, and `Infinity`
// means that it is never written.
it.each<[string, (frame: string) => number]>([
  ['confirms it only by closing the connection', frame => (frame === '<CloseTable/>' ? Infinity : 0)],
  ['sends an older list of their tables afterwards', frame => (frame.startsWith('<MyTables') ? 4500 : 0)],
])(
  'stays in the lobby with a player who left their only table offline, if the server %s',
  async (_what, delayOf) => {
    const { networks } = services;
    const { switches, world } = visit.practice;
    const { lobby, table, isSeated } = await sitDown();
    const notices = heard(networks, NetworkCall.SHOW_NOTIFICATION);
    const orders = heard(lobby, LobbyNetworkCall.OPEN_TABLE);
    const write = GameSocket.prototype.write;
    // The method is replaced for all sockets of the server. It must be a normal function, because
    // an arrow function wouldn't receive the socket as `this`.
    vi.spyOn(GameSocket.prototype, 'write').mockImplementation(function (this: GameSocket, frame) {
      const delay = delayOf(frame);
      if (!delay) write.call(this, frame);
      else if (delay < Infinity) world.pace.after(delay, () => write.call(this, frame));
    });
    // The lobby is back before the table's server knows that the player has left.
    switches.slow = { EnterTable: 4000 };
    switches.drop();
    await until(() => !table.connected);
    table.requests.actionLeaveTable();
    networks.stopTable(table);
    await visit.pass(10_000);
    expect([isSeated(), networks.tables.length, networks.leaving.size]).toEqual([false, 0, 0]);
    // Neither an order to open the table nor a notice about a running game may appear, since both
    // would invite the player back.
    expect([orders, notices.filter(({ id }) => id === TOURNAMENT_ACTIVE)]).toEqual([[], []]);
  },
);

it.each([
  ['is gone', true],
  ['is still in the list', false],
])('keeps the seat of a player who returns when the table that they left %s', async (_how, isGone) => {
  const { networks } = services;
  const { table, isSeated } = await sitDown();
  visit.practice.switches.drop({ place: 'table' });
  await until(() => !table.connected);
  table.requests.actionLeaveTable();
  // Removes the old table from the list before the player returns. In the other case it is still
  // there when the same id is opened again.
  if (isGone) networks.stopClosedTables();
  const again = networks.openTable(table.tableId)!;
  // Ends only the old object. The wish to leave that belongs to it must not be carried out now
  // that the player is back.
  networks.stopTable(table);
  await visit.pass(25_000);
  expect([isSeated(), again.connected, again.status.mySeat > -1]).toEqual([true, true, true]);

  // Now the player leaves before the table has opened.
  networks.stopTable(again);
  // The request to leave is made before this connection exists, so it has to wait for the opening
  // and still be sent.
  const last = networks.openTable(table.tableId)!;
  last.requests.actionLeaveTable();
  networks.stopTable(last);
  await visit.pass(2000);
  expect(isSeated()).toBe(false);
});

it("keeps the player's seat at a table that continues on another connection", async () => {
  const { networks } = services;
  const { lobby, table, isSeated } = await sitDown();
  const other = await visit.watchTable(lobby, 1);
  networks.selectTableById(other.tableId);
  // Tells the client that the connection of the second table now continues with the first table's
  // id. Two objects then stand for one seat, and removing the old one must not give it up.
  await visit.tell(`<OpenTable id="${table.tableId}" prevId="${other.tableId}" type="SINGLE_TABLE"/>`);
  networks.stopClosedTables();
  await visit.pass(3000);
  expect([isSeated(), networks.tables, other.status.mySeat > -1]).toEqual([true, [other], true]);
});

it.each([
  ['is gone', true],
  ['is still in the list', false],
])('keeps the seat of a player who is moved back when the table that they left %s', async (_how, isGone) => {
  const { networks } = services;
  const { lobby, table, isSeated } = await sitDown();
  const other = await visit.watchTable(lobby, 1);
  networks.selectTableById(other.tableId);
  // Keeps the list of the player's tables from arriving before the move does.
  visit.practice.switches.slow = { GetMyTables: 3000 };
  visit.practice.switches.drop({ id: table.tableId });
  await until(() => !table.connected);
  table.requests.actionLeaveTable();
  if (isGone) networks.stopTable(table);
  await visit.tell(`<OpenTable id="${table.tableId}" prevId="${other.tableId}" type="SINGLE_TABLE"/>`);
  // The old table is stopped after the move in both cases, so this late call must not free the
  // seat that the other connection has taken over.
  networks.stopTable(table);
  await visit.pass(8000);
  expect([isSeated(), other.status.mySeat > -1]).toEqual([true, true]);
});
