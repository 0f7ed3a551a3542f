/*
 * Passes real answers of the practice server through the client's parsers, to find names on which
 * the two disagree. `watch` wraps the attributes of an answer, a reader parses it, and `study`
 * returns the untouched attributes together with the null and NaN values of the record. The tests
 * compare this list with the exceptions that they expect, so a new leftover fails, and so does an
 * exception that no longer occurs. The server, the player and the client's global settings are
 * prepared once and shared by the tests.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Practice, startPractice } from '../../practice/startPractice';
import { TestPlayer } from '../../practice/testPlayer';
import { ArrayCollection } from '../../src/core/lists/ArrayCollection';
import { type INode, childLists } from '../../src/core/xml/INode';
import { XPath } from '../../src/core/xml/XPath';
import { ClientCurrency } from '../../src/format/money/ClientCurrency';
import { ClientPermissions } from '../../src/data/ClientPermissions';
import { GameChangesDataParser } from '../../src/net/parsers/table/GameChangesDataParser';
import { GameStateDataParser } from '../../src/net/parsers/table/GameStateDataParser';
import { LobbyDataParser } from '../../src/net/parsers/lobby/LobbyDataParser';
import { LobbyServices } from '../../src/net/parsers/LobbyServices';
import { NetworkDataParser } from '../../src/net/parsers/records/NetworkDataParser';
import { openLobby } from '../../src/net/parsers/testLobby';

// The client must understand all messages of the practice server, and find all values that it reads.
// Otherwise, the two use different names for the same thing.

let practice: Practice;
let player: TestPlayer;

beforeAll(async () => {
  practice = await startPractice({ instant: true, seed: 'answers' });
  player = await TestPlayer.logIn(practice);
  openLobby();
  LobbyServices.games.fill({ isGameSupported: () => true });
  const startup = await (await fetch(`${practice.url}client/startup`)).json();
  const { features, walletInfo, formatRules, currencyRates } = startup;
  ClientPermissions.instance.parse(features);
  const { walletFormatRules, numberFormatRule } = formatRules;
  ClientCurrency.instance.parseSessionWallets(walletInfo, walletFormatRules, numberFormatRule, currencyRates);
});
afterAll(() => practice.close());

/** Adds all attributes to `unread`, and removes each one when the client reads it. */
function watch(node: INode, unread: Set<string>): void {
  // Keys combine element and attribute names, so elements of the same name share an entry: reading
  // `id` on one Seat clears it for the others. The whole tree is registered before the parser
  // runs, so a later element can't add a name back.
  const name = XPath.nodeName(node);
  for (const key of Object.keys(node.$ ?? {})) unread.add(`${name}@${key}`);
  const read = (key: string | symbol) => unread.delete(`${name}@${String(key)}`);
  // A property read is what counts. Copying the whole `$` with a spread reads each attribute too,
  // so a parser that does this leaves nothing unread on that element.
  if (node.$) node.$ = new Proxy(node.$, { get: (all, key) => (read(key), all[String(key)]) });
  for (const [, children] of childLists(node))
    for (const child of children) if (typeof child === 'object') watch(child, unread);
}

/** Finds missing values in a record. */
function findHoles(value: unknown, path: string, holes: Set<string>): void {
  // Undefined isn't reported. Items of an array share its path, so ten rows with the same null
  // give one entry. A null `tournamentFinish` in the `schedule` of TableDetails becomes
  // `TableDetails.schedule.tournamentFinish`.
  if (value === null || Number.isNaN(value)) holes.add(path);
  else if (Array.isArray(value)) for (const item of value) findHoles(item, path, holes);
  else if (typeof value === 'object' && !(value instanceof ArrayCollection))
    for (const [key, item] of Object.entries(value)) findHoles(item, `${path}.${key}`, holes);
}

type Reader = (answer: INode) => unknown;

/** Returns the attributes that the client hasn't read, and the missing values of its record. */
function study(answer: INode, read: Reader): string[] {
  // Sets keep the order of insertion, and the first test compares the result as a list. Its
  // exceptions must therefore name the unread attributes first, in document order, and then the
  // holes.
  const unread = new Set<string>();
  const holes = new Set<string>();
  watch(answer, unread);
  const record = read(answer);
  // An empty record has no holes, so without these checks a parser that finds nothing could pass.
  expect(record).toBeTruthy();
  expect(record).not.toEqual([]);
  findHoles(record, XPath.nodeName(answer), holes);
  return [...unread, ...holes];
}

/** Uses a parser that selects by the element's name. */
const byName =
  (parse: (answer: INode) => INode): Reader =>
  answer => {
    const typed = parse(answer);
    expect(typed.$typed, XPath.nodeName(answer)).toBe(true);
    return typed.$;
  };
const lobby = byName(LobbyDataParser.parseData);
const rows =
  (mode: string): Reader =>
  answer => {
    // The rows are copied into a plain array, because `findHoles` doesn't look inside an
    // ArrayCollection.
    const list = new ArrayCollection();
    NetworkDataParser.tables(answer, list, mode, 0);
    return [...list.source!];
  };
const jackpots: Reader = answer => XPath.list(answer, '*').map(NetworkDataParser.parseJackpot);
const tournament: Reader = answer => [
  NetworkDataParser.parseTournamentDetails(answer, null, true),
  NetworkDataParser.parseBuyIn(answer),
];

/** Values of tables that this client doesn't show, and values that these tables don't have, such as a cap. */
const TABLE_REST = `SingleTables@id Table@buyins Table@actionTimeout Table@share-type Table@average-pot
  Table@hands-per-hour SingleTables.capSortSource SingleTables.capSort SingleTables.pointScoreSortSource
  SingleTables.pointScoreSort`.split(/\s+/);
/**
 * Values of tournaments that the client finds elsewhere, and values that these tournaments don't have, such
 * as bounties.
 */
const TOURNAMENT_REST = `TableDetails@status TableDetails@mode TableDetails@maxEntries Schedule@currentLevel
  Schedule@nextLevel TableDetails.winnersFromTable TableDetails.lateRegStartChips TableDetails.bountyJackpotFee
  TableDetails.knockoutBounty TableDetails.schedule.tournamentFinish
  TableDetails.schedule.tournamentCancel`.split(/\s+/);

// Each row gives the request, its attributes, the name of the answer, the reader and, where
// needed, the expected leftovers. A row without the last value allows no leftovers.
test.each<[string, Record<string, string>, string, Reader, string[]?]>([
  ['GetSystemAvatars', {}, 'SystemAvatars', lobby],
  ['GetServerTime', {}, 'ServerTime', lobby],
  ['GetNewsList', { newsTypes: '' }, 'NewsList', lobby],
  ['GetPlayerInfo', {}, 'PlayerInfo', lobby],
  ['GetServerInfo', {}, 'ServerInfo', lobby],
  ['GetProfileSettings', {}, 'ProfileSettings', lobby],
  ['GetPlayerLevelInfo', {}, 'PlayerLevelInfo', lobby],
  ['GetCurrentPlayerLevelInfo', {}, 'CurrentPlayerLevelInfo', lobby],
  ['GetLevelAppearanceConfig', {}, 'LevelAppearanceConfig', lobby],
  ['GetClientAppearanceConfig', {}, 'ClientAppearanceConfig', lobby],
  ['GetBonusBadge', {}, 'BonusBadge', lobby],
  ['GetCpExchangeInfo', {}, 'CpExchangeInfo', lobby],
  ['GetQuickSeatBlocks', { category: 'a' }, 'QuickSeatBlocks', lobby],
  ['GetTargetBalance', { type: 'SINGLE_TABLE', id: '1001' }, 'TargetBalance', lobby],
  ['AddBuddy', { player: 'mara_k' }, 'BuddyAdded', lobby],
  ['GetBuddies', {}, 'Buddies', lobby],
  ['OpenTable', { id: '1001' }, 'OpenTable', lobby],
  ['GetBadBeatJackpot', {}, 'BadBeatJackpot', answer => NetworkDataParser.parseJackpot(answer)],
  ['GetAllTournamentJackpots', {}, 'TournamentJackpots', jackpots],
  ['GetAllBountyJackpots', {}, 'BountyJackpots', jackpots],
  ['GetSingleTables', { id: '1' }, 'SingleTables', rows('single'), TABLE_REST],
  [
    'GetTournaments',
    { id: '2' },
    'Tournaments',
    rows('tournaments'),
    // Satellites use the same rows, and show the fee.
    ['Tournaments@id', 'Tournament@fee', 'Tournament@tournamentSettingsId'],
  ],
  ['GetTableDetails', { id: '1001' }, 'TableDetails', byName(GameChangesDataParser.parseChange)],
  [
    'GetTableDetails',
    { id: '2001', type: 'SCHEDULED_TOURNAMENT' },
    'TableDetails',
    tournament,
    TOURNAMENT_REST,
  ],
])(
  "the client reads all values of the lobby's answer to %s %j",
  async (request, attributes, name, read, rest = []) => {
    // Each case opens its own socket. Only the newest frame is studied, so the answer must still
    // be the last one when `ask` returns.
    const socket = await player.open('EnterLobby', { name: 'POKER' });
    await socket.next('LobbyInfo');
    await socket.ask(request, name, attributes);
    expect(study(XPath.XMLStringToJSON(socket.frames.at(-1)!, true)!, read)).toEqual(rest);
    socket.socket.terminate();
  },
);

test('the client reads all values of the changes at a table', async () => {
  const socket = await player.sit('1002', 100);
  const table = practice.world.tables.find(({ settings }) => settings.id === '1002')!;
  // Acts for seats that have an account. It picks the last action when the number of frames is a
  // multiple of 5, and otherwise the second: 15 frames give the last, 12 give `actions[1]`. So the
  // list must hold at least two actions. The amount falls back to the minimum, and then to 0.
  socket.watch = ({ name, attributes, children }) => {
    const actions = children.find(child => child.name === 'Actions')?.children;
    if (name !== 'ActiveChange' || !actions || !table.seats[Number(attributes.seat)]?.account) return;
    const action = actions[socket.frames.length % 5 ? 1 : actions.length - 1]!;
    socket.send(action.name, { amount: action.attributes.amount ?? action.attributes.min ?? 0 });
  };
  for (const request of ['GetRakeStructure', 'GetPlayerInfo', 'GetServerTime']) socket.send(request);
  socket.send('SendChatMessage', { message: 'Good luck' });
  for (let hand = 0; hand < 60; hand++) {
    await socket.next('EndHand');
    // Joins again after the hands 1, 3, 5 and so on, counted from 0, which makes 30 times.
    if (hand % 2) socket.send('JoinTable');
  }
  const rest = new Set<string>();
  const names = new Set<string>();
  // An attribute that stays unread in a single element ends up in `rest`, even if the client reads
  // it in others. `names` takes the name after parsing, so one element name can count several
  // times: a PlayerAction with Fold becomes PlayerActionFold.
  const note = (element: INode, read: Reader) => {
    names.add(XPath.nodeName(GameChangesDataParser.parseChange(element)));
    for (const each of study(element, read)) rest.add(each);
  };
  const change = byName(GameChangesDataParser.parseChange);
  for (const frame of socket.frames) {
    const element = XPath.XMLStringToJSON(frame, true)!;
    const state = XPath.node(element, 'GameState');
    // When a frame has a state, only the state is studied and the changes beside it are passed
    // over.
    if (state) note(state, GameStateDataParser.parseGameState);
    else if (XPath.nodeName(element) !== 'Message') note(element, change);
    else for (const each of XPath.list(element, 'Changes/*')) note(each, change);
  }
  // There is only one board, and nobody shows mucked cards.
  expect([...rest].toSorted()).toEqual(['DealingCards.board', 'PlayerAction.muck.cards']);
  // With only a few kinds of messages, the check above would prove little.
  expect(names.size).toBeGreaterThan(28);
});
