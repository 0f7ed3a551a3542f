/*
 * Runs the client's tournament and windfall screens against a real practice server, with a clock
 * that the tests move by hand. A test logs in, opens a screen through the shared network services
 * and then compares three things: the messages that the client sent, the events that it raised and
 * the records in its data tree. Server messages are injected either at the tournament's own
 * connection or at the lobby's, because a windfall has no connection of its own. Waits are exact
 * to the millisecond, so the order of passing time and making calls matters.
 */
import { describe, expect, it } from 'vitest';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import type { LoadingArrayCollection } from '../../src/core/lists/LoadingArrayCollection';
import { DataService } from '../../src/data/DataService';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { until } from '../../src/net/connection/testPeer';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { TournamentNetwork } from '../../src/sessions/tournament/TournamentNetwork';
import { heard, Visit } from './testVisit';

const [EVENING_STAR, MILKY_WAY, WINDFALL] = ['2002', '2006', '2101'];

/**
 * The constructor registers the hooks that start and close the server, so this must run at the top
 * level, before the tests do. Server, frames and client are new for each test.
 */
const visit = new Visit();

/**
 * Each network keeps its records below its own dataRoot, so the same key can be read for several
 * screens without a mix-up.
 */
const read = ({ dataRoot }: { dataRoot: string }, key: string) =>
  DataService.getData(DataService.join(dataRoot, key));
/**
 * The word boundary keeps a longer message name with the same beginning out of the result. Unlike
 * visit.sent(), this leaves the frames in place, so a later call still counts the earlier ones.
 */
const framesOf = (name: string) => visit.frames.filter(frame => new RegExp(`^<${name}\\b`).test(frame));

async function open(id: string): Promise<TournamentNetwork> {
  await visit.enter();
  const network = NetworkServices.networks.openTournament(id)!;
  await until(() => network.active);
  // Being active isn't enough for the tests: the two seconds let the client request its first
  // records and receive them.
  await visit.pass(2000);
  return network;
}

async function tell(frame: string): Promise<void> {
  visit.practice.switches.sendFrame(frame, { place: 'tournament' });
  // With 0 the clock stands still and only the sockets are handled. Tests can therefore measure a
  // delay from the moment of the message.
  await visit.pass(0);
}

describe('the lobby of a tournament', () => {
  it('opens with its records, and updates the same objects', async () => {
    const network = await open(EVENING_STAR);
    const { details, schedule } = network;
    // Kept to compare identity later. After the registration, toBe requires the very same objects
    // with new contents, so a view that holds a reference stays up to date.
    const prizes = details.prizePayments;
    expect(network.opened).toBe(true);
    expect(details).toMatchObject({ name: 'Evening Star', registrationActive: true, hasStarted: false });
    expect(schedule).toMatchObject({ commonLevelDuration: 720_000, actualBB: 50 });
    expect(network.registrationList.toArray().map(({ type, available }) => [type, available])).toEqual([
      ['BALANCE', 1284.5],
      ['TOURNAMENT_MONEY', 60],
      ['TICKET', 1],
      ['COMP_POINTS', 250],
    ]);
    // Opening the lobby asks for no players, since no list has called requestUpdate yet.
    expect(framesOf('GetPlayers')).toEqual([]);
    expect(framesOf('GetTables')).toEqual(['<GetTables count="1"/>']);

    network.registerTournamentPlayer(EVENING_STAR, 'BALANCE');
    await visit.pass(2000);
    expect(read(network, 'tDetails')).toBe(details);
    expect(details.prizePayments).toBe(prizes);
    expect(details.participants?.total).toBe(18);
    expect(network.hasActiveEntries).toBe(true);
    expect(read(network, 'tPlayerSpentTotal')).toBe(54);
  });

  it('requests only the rows where the list stops scrolling, half a second later', async () => {
    const network = await open(MILKY_WAY);
    const players = read(network, 'tPlayersList') as LoadingArrayCollection;
    const completed = heard(players, SimpleCall.COMPLETE);
    // Ten calls, 100 ms apart, act like a list that is being scrolled. Each call comes before the
    // half second of the previous one is over, so only the last, for rows 200 to 209, may lead to
    // a request.
    for (let row = 20; row <= 200; row += 20) {
      await visit.pass(100);
      players.requestUpdate(row, row + 9, 1000);
    }
    // The clock stops 1 ms before the half second ends, which proves that the delay counts from
    // the last call and not from the first.
    await visit.pass(499);
    expect(framesOf('GetPlayers')).toEqual([]);
    await visit.pass(1);
    await until(() => completed.length);
    expect(framesOf('GetPlayers')).toEqual(['<GetPlayers offset="200" count="9"/>']);
    expect(completed).toEqual([{ from: 200, to: 209 }]);
    expect(players.length).toBe(500);
    // The end of a range is exclusive: 200 to 209 asks for 9 rows, 200 to 208. Rows count from 0
    // and ranks from 1, so row 200 has rank 201, while rows 199 and 209 stay unloaded in a list of
    // length 500.
    expect([199, 200, 208, 209].map(row => players.getItemAt(row).rank)).toEqual([
      undefined,
      '201',
      '209',
      undefined,
    ]);
  });

  it('shows the latest search, even on a slow connection', async () => {
    const network = await open(MILKY_WAY);
    const players = read(network, 'tPlayersList') as LoadingArrayCollection;
    visit.practice.switches.slow.GetPlayers = 1000;
    players.requestUpdate(0, 9);
    await visit.pass(500);
    // The search follows at once and replaces this call, so rows 40 to 49 are never requested.
    // That leaves two requests: the one already on its way and the one for the search.
    players.requestUpdate(40, 49);
    network.participantsFilter = 'no such name';
    players.requestUpdate(0, 9);
    await visit.pass(1000);
    // The slow answer to the first request has arrived by now and gives 500 players. The answer to
    // the search comes later and must win, with no rows.
    expect([players.length, framesOf('GetPlayers').length]).toEqual([500, 2]);
    await visit.pass(1000);
    expect(players.length).toBe(0);
  });

  it('refreshes once after several registrations', async () => {
    const network = await open(EVENING_STAR);
    const refreshed = heard(network, 'refreshRegistered');
    for (let count = 0; count < 3; count++) {
      await visit.pass(200);
      await tell('<TournamentPlayerRegistered/>');
    }
    // Counted from the third message. The messages are 200 ms apart, so a delay that started with
    // the first one would already have ended.
    await visit.pass(499);
    expect(refreshed).toHaveLength(0);
    await visit.pass(5000);
    expect(refreshed).toHaveLength(1);
  });

  it.each([
    ['<Error code="029"/>', { closed: true, events: [] }],
    ['<Error code="040"/>', { closed: true, events: ['close'] }],
    ['<Error code="023"/>', { closed: false, events: [] }],
    ['<CloseTournamentLobby/>', { closed: true, events: ['close'] }],
    ['<CloseTournamentLobby restorable="true"/>', { closed: false, events: ['restorableShutdown'] }],
    ['<OpenTable id="77" prevId="76"/>', { closed: false, events: [] }],
    ['<OpenTable id="77" entryId="2"/>', { closed: false, events: ['openTable'] }],
  ])('handles %s', async (frame, expected) => {
    const network = await open(EVENING_STAR);
    const events: string[] = [];
    // No case expects 'error'. It is observed so that an unexpected one makes the comparison fail.
    for (const name of ['close', 'error', 'restorableShutdown', 'openTable'])
      network.addEvent(name, type => void events.push(type));
    await tell(frame);
    await visit.pass(100);
    expect({ closed: network.closed, events }).toEqual(expected);
    expect(network.connected).toBe(!expected.closed);
  });

  it('opens again after a reconnection, and sends nothing after it was stopped', async () => {
    const network = await open(EVENING_STAR);
    // Added after the first opening, so the single event counted below belongs to the
    // reconnection.
    const opened = heard(network, NetworkCall.OPEN);
    visit.practice.switches.drop({ place: 'tournament' });
    await until(() => !network.opened);
    await visit.pass(5000);
    expect(opened).toHaveLength(1);

    NetworkServices.networks.stopTournament(EVENING_STAR);
    // Empties the list of frames, so that the check below sees only what is sent after the stop.
    visit.sent();
    await visit.pass(31_000);
    expect(visit.sent()).not.toContain('GetTournamentDetails');
    expect(read(network, 'tDetails')).toBeUndefined();
  });
});

describe('the lobby of a windfall', () => {
  it("uses the connection of the lobby, lists the player's games, and leaves nothing behind", async () => {
    const lobby = await visit.enter();
    const { networks } = NetworkServices;
    const view = networks.openWindfall(WINDFALL)!;
    expect(networks.openWindfall(WINDFALL)).toBe(view);
    await visit.pass(1000);
    expect(view).toMatchObject({ opened: true, registrationActive: true, details: { id: WINDFALL } });

    // The windfall shares the lobby's connection and so also gets details of other tables. It must
    // ignore those with a different id.
    await visit.tell('<TableDetails id="2102" tournamentName="Other"/>');
    expect(view.details?.name).toBe('Windfall 1');

    view.registerTournamentPlayer(WINDFALL, 'BALANCE', 'WINDFALL_TOURNAMENT', '', 2);
    await visit.pass(1500);
    expect(read(view, 'myWindfalls')).toHaveLength(2);

    await visit.tell('<Error code="047" description="Not here"/>');
    // The error closes only the view. The lobby's connection has other users and must survive.
    expect([view.closed, lobby.connected]).toEqual([true, true]);

    const next = networks.openWindfall('2102')!;
    // The next screen starts without the details of the previous one, and stopping the previous
    // one afterwards must not remove what the next one loads.
    expect(read(view, 'tableDetails')).toBeUndefined();
    // The first screen is removed when the next one is ready.
    networks.stopWindfall(WINDFALL);
    await visit.pass(1000);
    expect(next.details?.id).toBe('2102');
  });

  it("updates the player's money after a registration and a deposit", async () => {
    const lobby = await visit.enter();
    const view = NetworkServices.networks.openWindfall(WINDFALL)!;
    const [account] = visit.practice.world.accounts.all;
    await visit.pass(500);
    const before = view.balance!.cash;
    view.registerTournamentPlayer(WINDFALL, 'BALANCE', 'WINDFALL_TOURNAMENT');
    await visit.pass(2000);
    expect(view.balance!.cash).toBeLessThan(before);

    // The server counts in cents, the client in whole units: 700_00 becomes 700. The change is
    // made directly in the server's account, so the client has to ask for its balance.
    account!.cash['USD'] = 700_00;
    lobby.balance.update(true);
    await visit.pass(2000);
    expect(view.balance!.cash).toBe(700);
  });
});
