/*
 * Drives the client's lobby session against a practice server and checks what it sends, publishes
 * and reports. A test enters through the shared `visit`, changes the server's switches or its
 * world, lets time pass, and then reads the results. Requests show up in `visit.frames` and
 * `visit.sent()`, published values in `DataService`, and events in the arrays that `heard` fills.
 * Such an array has to be created before the step whose events it collects. `visit.tell` delivers
 * answers that the client didn't have to ask for, which gives the tests exact control over their
 * order and content.
 */
import { describe, expect, it, vi } from 'vitest';
import { UrlNavigator } from '../../src/core/addresses/UrlNavigator';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import type { INode } from '../../src/core/xml/INode';
import { XPath } from '../../src/core/xml/XPath';
import { ClientPermissions } from '../../src/data/ClientPermissions';
import { DataService } from '../../src/data/DataService';
import { Permissions } from '../../src/data/Permissions';
import { ComplexFormat } from '../../src/format/ComplexFormat';
import { dataOfLink } from '../../src/menu/menuLinks';
import { NetworkCall, PokerNetworkCall } from '../../src/net/connection/NetworkCall';
import { NetworkDataParser } from '../../src/net/parsers/records/NetworkDataParser';
import type { RankedRecord } from '../../src/net/parsers/table/GameStateDataParser.tournament';
import { GameTypes } from '../../src/net/vocabulary/tables/GameTypes';
import type { Notice } from '../../src/net/vocabulary/views/Notice';
import { NetworkServices as services } from '../../src/services/NetworkServices';
import { SupportedGames } from '../../src/sessions/games/SupportedGames';
import { ConnectionMakers } from '../../src/sessions/hub/connections';
import type { LobbyNetwork } from '../../src/sessions/lobby/LobbyNetwork';
import { LobbyNetworkCall } from '../../src/sessions/lobby/LobbyNetworkCall';
import { refusalOf } from '../../src/sessions/lobby/replies';
import { heard, Visit } from './testVisit';

const visit = new Visit();

/**
 * Published values lie below the lobby's own `dataRoot`, so the key is relative to the lobby that
 * `enter` returned. After a new login, use the new lobby.
 */
const data = (lobby: LobbyNetwork, key: string) => DataService.getData(`${lobby.dataRoot}.${key}`);
const notices = () => heard<Notice>(services.networks, NetworkCall.SHOW_NOTIFICATION);
const texts = (list: readonly Notice[]) => list.map(({ message }) => ComplexFormat.getLabel(message));
const tableId = (index: number) => visit.practice.world.tables[index]!.settings.id;
/**
 * `more` becomes attributes of the table and `inside` the content of `PlayerInfo`. Both are
 * inserted as raw XML, so a caller has to pass them already escaped.
 */
const tournament = (id: string, more: string, inside = '') =>
  `<Table id="${id}" name="Cup" game="TEXAS_HOLDEM" mode="USD" buyIn="1" players="1/2" ${more}><PlayerInfo>${inside}</PlayerInfo></Table>`;

describe('entering', () => {
  it('opens after the first answers, without an error in the client or on the server', async () => {
    const links = vi.spyOn(UrlNavigator, 'addInternalLinkHandler');
    const lobby = await visit.enter();
    expect(lobby.opened).toBe(true);
    expect(links).toHaveBeenCalledExactlyOnceWith(lobby);
    expect(visit.sent().slice(0, 6)).toEqual([
      'EnterLobby',
      'GetSystemAvatars',
      'GetServerTime',
      'GetNewsList',
      'GetBonusBadge',
      'GetMyTables',
    ]);
    expect(data(lobby, 'prefWallet').total).toBeGreaterThan(0);
    expect(data(lobby, 'quickSeatBlocksActive')).toBe(true);
    expect(DataService.getData('*$levelProgress').max).toBeGreaterThan(0);
    expect(services.avatars.getDefaultAvatar()).not.toBe('');
    // The call of `sent` above has already taken the requests made while entering. The counts
    // below therefore cover just these 61 seconds.
    await visit.pass(61_000);
    // Sorting makes the check independent of how the two kinds of request alternate. Only their
    // numbers matter: three for the tables and two for the server's information.
    expect(
      visit
        .sent()
        .filter(name => /MyTables|ServerInfo/.test(name))
        .toSorted(),
    ).toEqual([...Array(3).fill('GetMyTables'), ...Array(2).fill('GetServerInfo')]);
    // With the `g` flag, `match` returns either the full list of matching lines or null. A failure
    // therefore prints each offending line of the log.
    expect(visit.log.match(/.*(?:\[ERROR]|\[FATAL]|<Error).*/g)).toBeNull();
  });

  it("opens after ten seconds if an answer is missing, but doesn't follow links yet", async () => {
    const links = vi.spyOn(UrlNavigator, 'addInternalLinkHandler');
    // The answer comes after a minute, long after the lobby has to give up waiting for it.
    visit.practice.switches.slow.GetServerInfo = 60_000;
    const lobby = await visit.enter();
    // `enter` has already used a part of the ten seconds. That is why 8.5 more seconds are too
    // few, while 9.5 are enough.
    await visit.pass(8500);
    expect(lobby.opened).toBe(false);
    await visit.pass(1000);
    // Opening and following links are separate steps: the lobby is open here, but it hasn't
    // registered itself as a handler of links.
    expect([lobby.opened, links.mock.calls.length]).toEqual([true, 0]);
    expect(visit.log).toContain("requests: 'ServerInfo'");
  });

  it("opens the player's tables, and a tap on one in the list goes there", async () => {
    const { networks, session } = services;
    const first = await visit.enter();
    // The server keeps amounts in hundredths, while `joinGame` takes whole units, hence the
    // division by 100.
    first.requests.joinGame(
      tableId(1),
      visit.practice.world.tables[1]!.settings.minBuyIn / 100,
      1,
      'TABLES_LIST',
    );
    await visit.pass(500);
    await session.logout(false);

    // The listener must exist before the second login, because the notice about the active table
    // comes while the lobby is being entered.
    const shown = notices();
    const lobby = await visit.enter();
    expect(networks.tables.map(table => table.tableId)).toEqual([tableId(1)]);
    expect(shown).toMatchObject([{ id: 'tournament|active', applyAction: 'toTables|any' }]);
    const selected = heard(networks, SimpleCall.SELECT);
    // Table 0 has no open session, so the tap reports that it did nothing, and no table gets
    // selected. Table 1 has one, and the tap selects that session instead of opening another.
    expect(networks.processDefaultActionMobile({ id: tableId(0) })).toEqual({ defaultActionNotWorked: true });
    expect(selected).toEqual([]);
    expect(networks.processDefaultActionMobile({ id: tableId(1) })).toEqual({ switchToTables: true });
    expect(selected).toEqual([networks.tables[0]]);

    // Now the session is gone, but the lobby's list still contains the table. The same kind of tap
    // therefore has to ask for the table to be opened, and it doesn't switch to the tables itself.
    networks.stopTable(networks.tables[0]!);
    const toShow = heard(networks, LobbyNetworkCall.OPEN_TABLE);
    expect(networks.processDefaultActionMobile(lobby.userTables.getItemAt(0))).toEqual({
      switchToTables: false,
    });
    await visit.pass(0);
    // `toMatchObject` compares the length of an array exactly, so this also proves that there was
    // one event and not two.
    expect(toShow).toMatchObject([{ tableId: tableId(1) }]);
  });

  it('opens a running game after a reconnection, unless its table is still open', async () => {
    const lobby = await visit.enter();
    const { switches, world } = visit.practice;
    const [account] = world.accounts.all;
    const comet = world.tournaments.find(({ settings }) => settings.name === 'Comet')!;
    const running = heard(lobby, LobbyNetworkCall.OPEN_TABLE);
    // The tournament starts while the server is silent. The client can learn of its table only
    // from the answers after the reconnection.
    switches.silent = true;
    comet.register(account!);
    comet.begin();
    const counts: number[] = [];
    // Each round drops the connection once. In the first, no table is open, so one event comes. In
    // the second, the table from the first is still open, so none comes, and the test then closes
    // it. In the third, the table has to be opened again. This gives 1, 0, 1.
    for (const closes of [false, true, false]) {
      switches.drop();
      switches.silent = false;
      await visit.pass(10_000);
      // `splice(0)` empties the list, so that each count belongs to one round.
      counts.push(running.splice(0).length);
      const { tables } = services.networks;
      expect(tables.map(({ tournamentId }) => tournamentId)).toEqual([comet.settings.id]);
      if (closes) tables[0]!.close();
    }
    expect(counts).toEqual([1, 0, 1]);
  });
});

it('keeps a setting that the player changes at a table for that table, even after a reload', async () => {
  const { accounts, tables } = visit.practice.world;
  const account = [...accounts.all].find(({ name }) => name === visit.practice.player.name)!;
  const table = tables.find(({ settings }) => settings.straddle)!;
  const { id, minBuyIn } = table.settings;
  const session = () => services.networks.getTable(id)!;
  // Reads the same setting in three places: the account on the server, the player's seat on the
  // server, and the client's session at the table. The session is looked up on each call, because
  // a new login creates new sessions.
  const answers = () => [
    account.settings.straddle,
    table.seatedOf(account)!.asks.straddle,
    session().actionsStates.getGameSettingValue('gameSettingAskStraddle'),
  ];
  const lobby = await visit.enter();
  AppSettings.setRecord('tableStraddleRestraddleAsk', 'AlwaysAccept');
  // The server needs the general setting before the player sits down, since the seat starts with
  // this value.
  await visit.pass(100);
  lobby.requests.joinGame(id, minBuyIn / 100, 1, 'TABLES_LIST');
  await visit.pass(1000);
  expect(answers()).toEqual(['AlwaysAccept', 'AlwaysAccept', 'AlwaysAccept']);
  // This request changes the seat alone. The account keeps `AlwaysAccept`, and after the new login
  // the table must show the seat's value, not the one of the account.
  session().requests.setPlayerStraddleRestraddleSetting('NeverAsk');
  await visit.pass(0);
  await services.session.logout(false);
  await visit.enter();
  expect(answers()).toEqual(['AlwaysAccept', 'NeverAsk', 'NeverAsk']);
});

describe('requests', () => {
  it('keep a setting that the player changed without a connection', async () => {
    const setting = 'tableStraddleRestraddleAsk';
    await visit.enter();
    visit.practice.switches.drop();
    AppSettings.setRecord(setting, 'NeverAsk');
    AppSettings.save();
    await visit.pass(2000);
    // The request proves that the client asked for the server's settings after it reconnected.
    // Without it, the kept value would show nothing, as no answer could have replaced it.
    expect([visit.sent().includes('GetProfileSettings'), AppSettings.string(setting)]).toEqual([
      true,
      'NeverAsk',
    ]);
    // The server sent this answer before the change.
    await visit.tell('<ProfileSettings><AcceptStraddleRestraddle value="AskMe"/></ProfileSettings>');
    expect(AppSettings.string(setting)).toBe('NeverAsk');
  });

  it('report a refusal once to every screen, even while other answers are missing', async () => {
    const lobby = await visit.enter();
    const [answers, errors] = [
      heard<INode>(lobby, NetworkCall.ASYNCH_DATA),
      heard(lobby, NetworkCall.REQUEST_ERROR),
    ];
    // Two requests are still waiting when the error arrives. A reply that each waiting request
    // reported by itself would appear twice in the lists below.
    Object.assign(visit.practice.switches.slow, { GetMyTables: 1000, GetTournamentsBySettings: 1000 });
    void lobby.refreshMyGames();
    void lobby.getSameTournamentsBySettings('1', false);
    await visit.tell('<Error code="023" description="Wrong password"/>');
    expect(answers.filter(item => XPath.nodeName(item) === 'Error')).toMatchObject([{ $: { code: '023' } }]);
    expect(errors).toMatchObject([{ code: '023' }]);

    // This delay is far longer than the rest of the test, so an answer to this request can't
    // arrive before the second error does.
    visit.practice.switches.slow.GetTableDetails = 1e6;
    await visit.tell('<TournamentPlayerRegistered tournamentId="1" type="SCHEDULED_TOURNAMENT"/>');
    await visit.pass(1000);
    await visit.tell('<Error code="022" description="Ask"/>');
    expect(errors).toMatchObject([{ code: '023' }, { code: '022' }]);
  });

  it('use a new id for each list, and report when the list needs a refresh', async () => {
    const lobby = await visit.enter();
    const due = heard(lobby, LobbyNetworkCall.REFRESH_TABLES);
    const filter = XPath.XMLStringToJSON('<GetWindfalls modes="A&amp;B"/>')!;
    lobby.requestMainTablesList(filter);
    // The filter was parsed to `A&B`, so the frame must contain the escaped form again. The lobby
    // adds the id to the request, but the check below shows that the caller's filter stays without
    // one, which lets a caller use it again.
    expect(visit.frames.at(-1)).toBe(
      `<GetWindfalls modes="A&amp;B" id="${lobby.requests.mainTablesListId}"/>`,
    );
    expect(XPath.exists(filter, '@id')).toBe(false);
    await visit.pass(6000);
    lobby.requestMainTablesList(XPath.XMLStringToJSON('<GetSingleTables/>')!);
    // One event has come by 29 seconds after the second request, and another follows within the
    // next second. The time for the second list thus counts from its own request, not from the
    // first one.
    await visit.pass(29_000);
    expect(due).toHaveLength(1);
    await visit.pass(1000);
    expect(due).toHaveLength(2);
  });

  it('find a table of each game with the filter for this game', async () => {
    const lobby = await visit.enter();
    const answers = heard<INode>(lobby, NetworkCall.ASYNCH_DATA);
    const games = SupportedGames.instance
      .getSupportedGamesList()
      .filter(game => !GameTypes.CHINESE_GAMES.includes(game));
    // All requests go out without waiting for answers. The comparison below therefore also
    // requires the answers to come in the order of the requests.
    for (const game of games) lobby.requestMainTablesList(XPath.packData('GetSingleTables', { games: game }));
    await visit.pass(500);
    const found = answers
      .filter(answer => XPath.nodeName(answer) === 'SingleTables')
      .map(answer => {
        const rows = new ArrayCollection();
        NetworkDataParser.tables(answer, rows, '', 0);
        // Reduces the rows of an answer to their distinct games. A correct answer gives one name,
        // an answer without rows gives an empty text, and a foreign game would appear after a
        // comma.
        return [...new Set((rows.source ?? []).map(row => row.gameType))].join();
      });
    expect([games.length, found]).toEqual([19, games]);
  });

  it("escape the player's text exactly once", async () => {
    const lobby = await visit.enter();
    // The text already contains `&amp;`. Escaped once, it is sent as `&amp;amp;` and is parsed
    // back to `&amp;`. Without escaping it would come back as `&`, and after double escaping as
    // `&amp;amp;`.
    const typed = `a&amp;"<b>'`;
    lobby.requests.observeGame('1', typed);
    expect(XPath.getAttributes(XPath.XMLStringToJSON(visit.frames.at(-1)!))).toEqual({
      id: '1',
      password: typed,
    });
  });

  it('refresh once after several registrations, and offer the ways to pay', async () => {
    const lobby = await visit.enter();
    const { id } = visit.practice.world.tournaments.find(each => each.status === 'REGISTERING')!.settings;
    const type = 'SCHEDULED_TOURNAMENT';
    const offer = await lobby.getCachedTournamentDetails(id, type);
    expect(offer!.registrationList.length).toBeGreaterThan(0);
    // `toBe` compares identity: the second call has to return the stored object, not an equal one
    // from another request.
    expect(await lobby.getCachedTournamentDetails(id, type)).toBe(offer);

    const refreshed = heard(lobby, PokerNetworkCall.REFRESH_REGISTERED);
    // A change to another tournament comes 300 ms before the registration. Both have to end in a
    // single refresh event, which carries the id that the player registered for.
    await visit.tell('<TournamentPlayerUnregistered tournamentId="other"/>');
    await visit.pass(300);
    lobby.registerTournamentPlayer(id, 'CASH', type);
    // The id waits in this list until the player's tournaments have been refreshed. Below, the
    // list is empty again and the tournament is among the player's own.
    expect(lobby.myGames.waitingMyTournamentsOnRegUnregIds).toEqual([id]);
    await visit.pass(1000);
    expect(refreshed).toMatchObject([{ id }]);
    expect([lobby.userTournaments.length, lobby.myGames.waitingMyTournamentsOnRegUnregIds]).toEqual([1, []]);
  });

  it('publish the players at a table', async () => {
    const lobby = await visit.enter();
    lobby.requests.getTableDetails(tableId(0), 'SINGLE_TABLE');
    await visit.pass(0);
    expect(data(lobby, 'lPlayersList').length).toBe(visit.practice.world.tables[0]!.playerCount);
    expect(data(lobby, 'joinEnabled')).toBe(true);
  });

  it('are refused if this client has no connection for them, so that nobody waits', async () => {
    const lobby = await visit.enter();
    const [refused, shown] = [heard(lobby, NetworkCall.REQUEST_ERROR), notices()];
    // Empties each slot but keeps the length of the list, so `openClan` finds no way to connect.
    // It must then return undefined and report the refusal at once, both as an error of the lobby
    // and as a notice.
    ConnectionMakers.clan.fill(undefined);
    expect(services.networks.openClan('7')).toBeUndefined();
    expect([refused.length, shown.length]).toEqual([1, 1]);
  });
});

describe('links', () => {
  it.each([
    ['table', { id: 'gone' }, 'STR_TABLE_NOT_FOUND'],
    ['tournament', { id: 'gone' }, 'STR_TOURNAMENT_NOT_FOUND'],
    ['windfall', { stid: 'gone' }, 'STR_WINDFALL_NOT_FOUND'],
  ])("tell the player that a linked %s doesn't exist any more", async (kind, params, key) => {
    const lobby = await visit.enter();
    const refused = heard(lobby, NetworkCall.REQUEST_ERROR);
    // True means that the lobby handled the link, not that the target exists. The failure is
    // reported by the event instead.
    expect(await lobby.handleInternalLink(kind, params)).toBe(true);
    expect(refused).toMatchObject([{ message: `{locale|${key}}` }]);
  });

  it("don't open anything later if the server never answers", async () => {
    const lobby = await visit.enter();
    const shown = heard(services.networks, LobbyNetworkCall.OPEN_TABLE);
    // The answer takes ten minutes, but the link is given up within the one minute that passes
    // below.
    visit.practice.switches.slow['OpenTable'] = 600_000;
    const followed = lobby.handleInternalLink('table', { id: tableId(0) });
    await visit.pass(60_000);
    expect(await followed).toBe(true);
    // From here the server answers normally again. Opening another table must not be mistaken for
    // the late answer to the old link, so `shown` has to stay empty.
    visit.practice.switches.slow = {};
    await visit.watchTable(lobby, 1);
    expect(shown).toEqual([]);
  });

  // The server has been silent for either 100 ms or 12 seconds when the link is followed, and it
  // stays silent for 12 more seconds. In both cases, the link has to survive until the lobby is
  // back, and must open its table exactly once.
  it.each([100, 12_000])('wait for the lobby if its connection is dead for %i ms', async time => {
    const lobby = await visit.enter();
    const shown = heard(services.networks, LobbyNetworkCall.OPEN_TABLE);
    visit.practice.switches.silent = true;
    await visit.pass(time);
    void lobby.handleInternalLink('table', { id: tableId(0) });
    // The promise is kept and awaited only at the end. Awaiting it here would stop the test before
    // it could end the silence.
    const contest = dataOfLink('contest', { stid: 'hands' });
    await visit.pass(12_000);
    visit.practice.switches.silent = false;
    await visit.pass(20_000);
    expect(shown).toMatchObject([{ tableId: tableId(0) }]);
    expect(await contest).toEqual({ contestId: 'hands' });
  });

  it('open their table or lobby, and ignore other kinds', async () => {
    const lobby = await visit.enter();
    const { networks } = services;
    const [tables, lobbies] = [
      heard(networks, LobbyNetworkCall.OPEN_TABLE),
      heard(networks, PokerNetworkCall.OPEN_TOURNAMENT_LOBBY),
    ];
    const { id } = visit.practice.world.tournaments[0]!.settings;
    // Another table is open first, so that the check of `selectedTable` below proves a real change
    // of the selection.
    await visit.watchTable(lobby, 1);
    await lobby.handleInternalLink('table', { id: tableId(0) }, undefined, 'NEWS');
    // The link names the settings of a tournament, not the tournament. The lobby has to find the
    // tournament that has these settings and open that one.
    await lobby.handleInternalLink('windfall', { stid: `${id}-settings` });
    expect(tables).toMatchObject([{ tableId: tableId(0), uiReferrer: 'NEWS' }]);
    await visit.pass(500);
    expect(networks.selectedTable?.tableId).toBe(tableId(0));
    expect(lobbies).toMatchObject([{ tournamentId: id }]);
    // False tells the caller that this kind of link isn't handled here. Compare the links to
    // missing targets, which return true.
    expect(await lobby.handleInternalLink('deposit', {})).toBe(false);
  });

  it('find another sit-and-go for a player who wants to play again, even with several tables', async () => {
    const lobby = await visit.enter();
    const lobbies = heard(lobby, PokerNetworkCall.OPEN_TOURNAMENT_LOBBY);
    await lobby.getSameTournamentsBySettings('2014-settings', false);
    expect(lobbies).toMatchObject([{ tournamentId: '2014' }]);
  });
});

describe('the lobby', () => {
  it('shows texts from outside without changing them', async () => {
    await visit.enter();
    const shown = notices();
    // These texts contain `{`, `|` and `}`, which have a meaning in the client's formats, and `$1`
    // and `$5`, which have one in the replacement text of `String.replace`. If one of them were
    // interpreted on the way to the label, the text would change.
    await visit.tell(
      '<TournamentStarted><Table id="5" game="TEXAS_HOLDEM" name="A|B} $1"/></TournamentStarted>',
      '<Alert>Win $5 {today}</Alert>',
      '<Error code="052"><DenialMessage>Over $5|day</DenialMessage></Error>',
    );
    expect(texts(shown)).toEqual([
      expect.stringMatching(/^A\|B} \$1 has started/),
      'Win $5 {today}',
      'Over $5|day',
    ]);
    expect(shown[0]).toMatchObject({ showOnlyOnPage: 'Tables' });
  });

  it('keeps each result until the player closes it', async () => {
    const lobby = await visit.enter();
    const shown = heard<{ rematchData: RankedRecord }>(lobby, LobbyNetworkCall.LOBBY_REQUEST);
    const ask = () => lobby.processLobbyRequests('DialogTournamentResult');
    await visit.tell(
      '<TournamentPlayerRanked tournamentId="1"/>',
      '<TournamentPlayerRanked tournamentId="2"/>',
    );
    ask();
    // The first two entries are the results 1 and 2. Result 1 is closed between the first and the
    // second `ask`, and result 2 between the second and the third. In total each has been shown
    // twice, and closing one must not lose the other.
    lobby.successLobbyRequests(shown[0]);
    ask();
    lobby.successLobbyRequests(shown[1]);
    ask();
    expect(shown.map(({ rematchData }) => rematchData.tournamentId)).toEqual(['1', '2', '1', '2']);
  });

  it('shows a note about a player at every table, wherever it was written', async () => {
    const lobby = await visit.enter();
    const [first, second] = [await visit.watchTable(lobby), await visit.watchTable(lobby, 1)];
    // A function, because the seat has to be read again after each change. A stored object could
    // be out of date after an update of the table.
    const opponent = () => second.gameState!.seats.seat.find(({ playerInfo }) => playerInfo)!.playerInfo!;
    first.requests.actionEditNote(opponent().uuid!, '', 'never folds');
    await visit.pass(500);
    expect(opponent().playerNotes).toMatchObject({ cdate: 'never folds' });
    // Without a text, the same request deletes the note. This time it comes from the other table.
    second.requests.actionEditNote(opponent().uuid!);
    await visit.pass(500);
    expect(opponent().playerNotes).toBeUndefined();
  });

  it("updates the player's tournaments, their tables and their entries", async () => {
    const lobby = await visit.enter();
    const windfall = 'type="WINDFALL_TOURNAMENT" windfallId="W"';
    const entry = (number: number) =>
      `<Entry number="${number}" entryId="e${number}"><Table id="t${number}"/></Entry>`;
    // Three tournaments belong to windfall `W`: two are registering, with one and two entries, and
    // one is running, with two. The fourth is a sit-and-go that is being cancelled, and its entry
    // has a table as well.
    await visit.tell(
      `<MyTournaments>${[
        tournament('1', `${windfall} status="REGISTERING"`, '<Entry/>'),
        tournament('2', `${windfall} status="REGISTERING"`, '<Entry/><Entry/>'),
        tournament('3', `${windfall} status="RUNNING"`, entry(1) + entry(2)),
        tournament('4', 'type="SITANDGO_TOURNAMENT" status="CANCELLING"', entry(3)),
      ].join('')}</MyTournaments>`,
      '<MyTables/>',
    );
    // Only the two entries of the running tournament give tables, named after the number of the
    // entry. The cancelled sit-and-go adds neither a table nor an active game.
    expect(lobby.userTables.toArray().map(({ name }) => name)).toEqual(['Cup #1', 'Cup #2']);
    expect(lobby.myGames).toMatchObject({
      tablesActive: 0,
      windfallsActive: 3,
      windfallsRegistered: 2,
      sngActive: 0,
    });
    expect(lobby.getEntriesById('W')).toBe(3);
    // Clears the requests so far, so that the list below contains just the ones for leaving. One
    // request is enough, because the registrations share a windfall.
    visit.sent();
    lobby.unregisterInAllTournaments();
    expect(visit.frames).toEqual([
      '<UnRegisterTournamentPlayer tournamentId="W" tournamentType="WINDFALL_TOURNAMENT"/>',
    ]);
  });

  it('warns of a shutdown five, three and one minute before', async () => {
    await visit.enter();
    // Keeps regular answers away, because they could replace the shutdown time that the test sets
    // below.
    visit.practice.switches.slow.GetServerInfo = 1e6;
    const shown = notices();
    await visit.tell(`<ServerInfo shutdown-time="${Date.now() + 310_000}"/>`);
    // With 310 seconds left, the warnings are due after 10, 130 and 250 seconds. All three fit
    // into 255 seconds.
    await visit.pass(255_000);
    expect(shown.map(({ id }) => id)).toEqual(['shutdown', 'shutdown', 'shutdown']);
  });

  it('warns of a postponed shutdown at the new times, and not without a connection', async () => {
    const lobby = await visit.enter();
    visit.practice.switches.slow.GetServerInfo = 1e6;
    const shown = notices();
    const tell = (seconds: number) =>
      visit.tell(`<ServerInfo shutdown-time="${Date.now() + seconds * 1000}"/>`);
    // A shutdown in two seconds gives one warning. The time passes, and then the shutdown moves to
    // 65 seconds ahead, so the warning at one minute is due again after 5 seconds. This makes two.
    await tell(2);
    await visit.pass(4000);
    await tell(65);
    await visit.pass(10_000);
    expect(shown).toHaveLength(2);

    await tell(65);
    // The address has to change before the connection drops. Otherwise the client would reconnect,
    // and the warning that is due after 5 seconds could appear.
    lobby.url = 'ws://127.0.0.1:1/game';
    visit.practice.switches.drop({ place: 'lobby' });
    await visit.pass(10_000);
    expect(shown).toHaveLength(2);
  });

  it('shows messages one at a time, and reports a click that was made offline', async () => {
    const { notifications } = services;
    const lobby = await visit.enter();
    // The click below would open a web page, which doesn't exist in this test.
    vi.spyOn(UrlNavigator, 'open').mockResolvedValue(undefined);
    const shown = notices();
    const message = (id: string) =>
      `<NotificationMessage id="${id}"><Text>Hi</Text><Link address="/x"/></NotificationMessage>`;
    const reports = () => visit.frames.filter(frame => frame.includes('SetMessageStatus'));
    await visit.tell(message('a'), message('b'));
    // Both messages have arrived, but only the first may be visible. The second follows within the
    // next ten seconds.
    expect(shown).toMatchObject([{ id: 'a', applyAction: 'toWeb|/x' }]);
    await visit.pass(10_000);
    expect(shown).toHaveLength(2);

    for (const socket of visit.practice.world.sockets) socket.close();
    await visit.pass(100);
    // The click comes before the removal and without a connection. Both facts have to be kept
    // until the client is connected again, and then go out in one report with `wasClick` set to
    // true.
    notifications.toWeb('/x', 'b');
    notifications.removeNotification('b');
    await visit.pass(5000);
    expect(lobby.opened).toBe(true);
    expect(reports()).toEqual([
      '<SetMessageStatus messageId="a" wasRead="true" wasClick="false"/>',
      '<SetMessageStatus messageId="b" wasRead="true" wasClick="true"/>',
    ]);
    expect(AppSettings.string('NOTIFICATION_ID_KEYS')).toBe('');
  });

  it('opens a lottery only after its details and its tickets have arrived', async () => {
    const lobby = await visit.enter();
    // Holds back the server's own answers, so that the test alone decides what arrives and in
    // which order.
    Object.assign(visit.practice.switches.slow, { GetContestDetails: 1e6, GetMyLotteryTickets: 1e6 });
    lobby.getContestDetails('L', true);
    // The first answer belongs to another contest and has to be ignored. The second is the right
    // one, but a lottery also needs its tickets, so nothing is published yet.
    await visit.tell('<ContestDetails id="other" type="HHB"/>', '<ContestDetails id="L" type="LOTTERY"/>');
    expect(lobby.contestInfo).toBeUndefined();
    await visit.tell('<MyLotteryTickets id="L"><LotteryTicket number="AB-17"/></MyLotteryTickets>');
    // The prefix comes from the ticket: `AB-17` loses its number and gets a `#` in front, which
    // gives `#AB-`.
    expect(lobby.contestInfo).toMatchObject({
      contestId: 'L',
      lotteryPrefix: '#AB-',
      myTicketsList: [{ won: false }],
    });
  });

  it('requests the details of a contest once the list is there, even after a reconnection', async () => {
    const { slow } = visit.practice.switches;
    const lobby = await visit.enter();
    // Counts the requests since the previous call, because `sent` hands out each request once.
    // Every expected 1 below therefore means one new request, not a running total.
    const details = () => visit.sent().filter(name => name === 'GetContestDetails').length;
    slow.GetContests = 1000;
    void lobby.refreshContests(true);
    lobby.getContestDetails('hands');
    // The list takes a second, and until then the request for the details has to wait in the
    // client.
    expect(details()).toBe(0);
    await visit.pass(1500);
    expect([details(), lobby.contestInfo?.contestId]).toEqual([1, 'hands']);

    // The caller gets an error, even if it asked before the list was there.
    slow.GetContestDetails = 1e6;
    void lobby.refreshContests(true);
    // `catch` is attached at once, since the promise is rejected while the test waits elsewhere.
    // Attached later, the rejection would be reported as unhandled.
    const refusal = lobby.getContestDetails('rain').catch(refusalOf);
    await visit.pass(1500);
    await visit.tell('<Error code="030" description="Closed"/>');
    expect([details(), await refusal]).toEqual([1, expect.objectContaining({ code: '030' })]);
    slow.GetContestDetails = 0;

    slow.GetContests = 1e6;
    // This list can't arrive before the connection drops. The client must not go on waiting for it
    // afterwards, but use the list that it gets after the reconnection.
    void lobby.refreshContests(true);
    visit.practice.switches.drop({ place: 'lobby' });
    slow.GetContests = 0;
    await visit.pass(4000);
    lobby.getContestDetails('hands');
    // No time passes between the call and this check, so the request must have gone out
    // immediately.
    expect(details()).toBe(1);
    await visit.pass(100);

    visit.practice.switches.silent = true;
    void lobby.refreshContests(true);
    // Here the details are requested during the silence. The wish has to outlast the lost
    // connection and lead to exactly one request once the new list is there.
    lobby.getContestDetails('rain');
    await visit.pass(12_000);
    visit.practice.switches.silent = false;
    await visit.pass(20_000);
    expect([details(), lobby.contestInfo?.contestId]).toEqual([1, 'rain']);
  });

  it('marks a registration in the visible list of contests, even if an equal list arrived before', async () => {
    const lobby = await visit.enter();
    const contest = (id: string, more: string) =>
      `<Contest id="${id}" name="Race" type="HHB" status="COMPLETED" endDate="1000" prizePool="0" ${more}/>`;
    const list = `<Contests>${contest('1', 'registrationStatus="REGISTRATION_AVAILABLE"')}${contest('2', 'visible="false"')}</Contests>`;
    // The same list arrives twice, and the registration must still reach the entries that are on
    // display. Contest 2 isn't visible, so the published list has one entry.
    await visit.tell(list, list);
    expect(data(lobby, 'contests').source).toMatchObject([{ id: '1', registrationAvailable: true }]);
    await visit.tell('<RegisteredInContest id="1" registered="true"/>');
    expect(data(lobby, 'contests').source).toMatchObject([{ id: '1', registrationAvailable: false }]);
  });

  it('registers the player in a contest once after a double tap', async () => {
    const lobby = await visit.enter();
    visit.sent();
    // No time passes between the calls, so no answer can have arrived when the second `hands` is
    // requested. It has to be dropped because the first is still open, while `drops` is a
    // different contest and goes out.
    for (const id of ['hands', 'hands', 'drops']) lobby.registerInContest(id);
    expect(visit.sent()).toEqual(['RegisterInContest', 'RegisterInContest']);
  });

  it('shows exchanged points as money within a second', async () => {
    const lobby = await visit.enter();
    const { total } = data(lobby, 'prefWallet');
    lobby.requests.exchangeCP('USD', 'CASH', 2);
    await visit.pass(1000);
    expect(data(lobby, 'prefWallet').total).toBe(total + 2);
  });

  it('shows the money of a bonus, although the server only reports the bonus', async () => {
    const lobby = await visit.enter();
    const [account] = visit.practice.world.accounts.all;
    // Changes the server's account directly, in hundredths. The message below contains no amount,
    // so the client can show 700 only after asking for the balance.
    account!.cash['USD'] = 700_00;
    await visit.tell('<GameBonusReleased/>');
    await visit.pass(2000);
    expect(data(lobby, 'prefWallet').total).toBe(700);
  });

  it('updates the money at the tables, too, if the player gets it in the menu', async () => {
    const lobby = await visit.enter();
    const table = await visit.watchTable(lobby);
    const [account] = visit.practice.world.accounts.all;
    await visit.pass(1000);
    const ways = [
      () => visit.tell('<ExchangeCpSucceeded/>'),
      () => visit.tell('<PromocodeUsageResult code="A" statusCode="1"/>'),
      () => lobby.resetPlayMoney(),
    ];
    for (const [index, get] of ways.entries()) {
      // Each way gets its own amount: 700, 701 and 702. A table that kept the balance of the
      // previous round would fail.
      account!.cash['USD'] = 700_00 + index * 100;
      await get();
      await visit.pass(1500);
      expect(table.balance.getTargetBalance().cash).toBe(700 + index);
    }
  });

  it('reports jackpots that were won, unless their wallet is unknown', async () => {
    await visit.enter();
    // Grants each permission except the restriction to play money, because the jackpots below are
    // paid in `USD`.
    vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(
      name => name !== Permissions.PLAY_MONEY_ONLY,
    );
    const shown = notices();
    await visit.tell(
      '<TournamentJackpotPayout prizePool="9" prizePoolWallet="XXX"/>',
      '<TournamentJackpotPayout prizePool="900" prizePoolWallet="USD" tournamentName="A|B" tableId="1" tournamentId="2" windfallId="3"/>',
      '<BadBeatJackpotPayout jackpotWallet="USD" tableName="Lyra" myPayout="5"><JackpotWinner nickname="a{b" jackpotWinAmount="70"/></BadBeatJackpotPayout>',
    );
    // The first payout has an unknown wallet and gives no notice. The second joins the ids of its
    // table, tournament and windfall into the action, and the third has no action.
    expect(shown.map(({ applyAction }) => applyAction)).toEqual(['openTables|1|2|3', undefined]);
    // Without a style sheet, the test reads the texts without their formats.
    const plain = shown.map(({ message }) =>
      ComplexFormat.getLabel(message.replace(/\{format\|(.*?)\|(?:colored|currency)\}/g, '$1')),
    );
    // `[^]*` matches line breaks too, unlike `.*`, so the parts may stand on different lines. The
    // names contain `|` and `{` and must come through unchanged.
    expect(plain).toEqual([
      expect.stringMatching(/A\|B[^]*900/),
      expect.stringMatching(/Lyra[^]*a\{b[^]*70[^]*5/),
    ]);
  });

  it('accepts every answer without attributes or content, and keeps the connection open', async () => {
    const lobby = await visit.enter();
    // Turns on these two features, so that a missing permission isn't the reason why their answers
    // cause no error.
    ClientPermissions.instance.parse({ orvaneFeatures: ['LOTTERIES', 'BAD_BEAT_JACKPOT'] });
    const errors = heard(lobby, NetworkCall.ERROR);
    // Takes the names from the lobby's own table of answers, so an answer that is added there is
    // tested without a change here.
    const names = [...(lobby as unknown as { _responses: Map<string, unknown> })._responses.keys()];
    // Leaves out the names for which an empty answer isn't expected to be harmless:
    // `ConnectionReplaced`, `ServerTime` and those that begin with `Open` and end with `Table`.
    const harmless = names.filter(name => !/^(?:ConnectionReplaced|ServerTime|Open.*Table)$/.test(name));
    // Guards the test itself: if the table of answers were empty or renamed, the check for errors
    // would otherwise pass without testing anything.
    expect(harmless.length).toBeGreaterThan(55);
    await visit.tell(...harmless.map(name => `<${name}/>`));
    expect(errors).toEqual([]);
  });
});
