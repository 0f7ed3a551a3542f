/*
 * Answers the requests of a client that is in the lobby. On entry, the client gets the offered
 * games and then its lost results, and from then on the session's answer tables map each request
 * name to a handler. List requests run through row builders, which filter the world's tables and
 * tournaments by the request's attributes. Requests to open or join look up a table or tournament
 * by id, may change it, and mostly return the message that opens it. The handlers share the World
 * and the account, and they throw a Refusal when a request can't be met.
 */
import { FACE_WALLET } from '../accounts/wallets';
import { CLAN_ANSWERS } from '../clans/lobbyAnswers';
import { fromAmount } from '../money';
import { CONTEST_ANSWERS } from '../promotions/contests';
import { OFFER_ANSWERS } from '../promotions/offers';
import { JACKPOT_ANSWERS } from '../promotions/jackpots';
import { BONUS_ANSWERS, LEVEL_ANSWERS } from '../promotions/rewardAnswers';
import { QUICK_SEAT_ANSWERS } from '../promotions/quickSeats';
import { Refusal } from '../Refusal';
import type { Line } from '../sockets/Line';
import { PLAYER_ANSWERS, accountOf, asksXml, playerInfo, replaceOlder, setAsks } from '../sockets/player';
import { type Answer, type Answers, Session } from '../sockets/Session';
import { FastTable } from '../table/FastTable';
import { tableDetails } from '../table/messages';
import type { Table } from '../table/Table';
import { groupOf } from '../table/TableSettings';
import { tournamentDetails, tournamentRow, windfallWinners } from '../tournaments/messages';
import { lostResults } from '../tournaments/results';
import { findTournament, openingXml, REGISTRATION_ANSWERS } from '../tournaments/TournamentSession';
import { settingsIdOf, windfallIdOf } from '../tournaments/TournamentSettings';
import type { World } from '../World';
import { child, type Element, xml } from '../xml';
import { clientAppearance, hudConfig, newsList, SYSTEM_AVATARS } from './content';
import { GROUP_ANSWERS, groupRow, tablesLike } from './groups';
import { PRIVATE_TABLE_ANSWERS } from './privateTables';
import { fits, tableFits, tableRow } from './rows';

class LobbySession extends Session {
  readonly place = 'lobby';

  /**
   * Sends the complete player information again, not just the new balance.
   */
  override tellMoney(): void {
    this.socket.send(playerInfo(this));
  }

  /**
   * A getter, so the list is built when it is read. Three of these constants are declared further
   * down, and a list built here while the module loads would fail.
   */
  protected get answers(): readonly Answers<never>[] {
    return [
      LOBBY_ANSWERS,
      BONUS_ANSWERS,
      JACKPOT_ANSWERS,
      LEVEL_ANSWERS,
      QUICK_SEAT_ANSWERS,
      LIST_ANSWERS,
      TABLE_ANSWERS,
      GROUP_ANSWERS,
      CLAN_ANSWERS,
      REGISTRATION_ANSWERS,
      CONTEST_ANSWERS,
      OFFER_ANSWERS,
      PRIVATE_TABLE_ANSWERS,
      PLAYER_ANSWERS,
    ];
  }
}

/** Handles "EnterLobby". */
export function enterLobby(world: World, socket: Line, request: Element): Session {
  const account = accountOf(world, socket, request);
  replaceOlder(world, socket, account, 'lobby', '');
  // Collects the limits by game. Tables of one game with different limits share an entry, and the
  // Set drops repeated limits. Both collections keep the order of first appearance, so the order
  // of the world's tables decides the order in the message.
  const limits = new Map<string, Set<string>>();
  for (const { game, limit } of world.tables.map(({ settings }) => settings.rules)) {
    limits.set(game, (limits.get(game) ?? new Set()).add(limit));
  }
  // Collected over all tables and not by game, so each game below carries the same list, joined
  // with "|".
  const wallets = [...new Set(world.tables.map(({ settings }) => settings.wallet))].join('|');
  const games = [...limits].map(([name, offered]) =>
    xml('Game', { name }, xml('LimitType', {}, [...offered].join('|')), xml('MoneyType', {}, wallets)),
  );
  // The general lobby information goes out before the results, so the client has it when they
  // arrive.
  socket.send(
    xml('LobbyInfo', { lastEntryTime: Date.now(), moneyType: FACE_WALLET }, xml('Games', {}, games)),
  );
  for (const result of lostResults(world, account)) socket.send(result);
  return new LobbySession(world, socket, account, '');
}

/**
 * In milliseconds: 5 * 60,000 = 300,000, which is five minutes.
 */
const LISTED_AFTER_END = 5 * 60_000;

const LOBBY_ANSWERS: Answers<Session> = {
  GetSystemAvatars: () =>
    xml(
      'SystemAvatars',
      {},
      SYSTEM_AVATARS.map(avatar => xml('Avatar', avatar)),
    ),
  // Types arrive in one string, as in "PLAYERS|LOBBY_HEADER_NEWS". Splitting a missing attribute
  // gives one empty part, and the filter removes it. The list is then empty, which newsList takes
  // as a request for all types.
  GetNewsList: (_, { attributes }) =>
    newsList((attributes.newsTypes ?? '').split('|').filter(Boolean), Date.now()),
  GetServerInfo: ({ world }) => {
    // One sum over the tables fills all three player figures below. A table counts as active from
    // two players on.
    const seated = world.tables.reduce((sum, table) => sum + table.playerCount, 0);
    return xml('ServerInfo', {
      'active-tables': world.tables.filter(table => table.playerCount > 1).length,
      'logged-in': seated,
      'players-count': seated,
      'players-on-tables': seated,
      'tables-count': world.tables.length,
      'tournaments-count': world.tournaments.length,
    });
  },
  GetProfileSettings: ({ account }) => {
    const { showHud, levelStyle: style, levelShown: show } = account.settings;
    return xml(
      'ProfileSettings',
      { showHud },
      asksXml(account.settings),
      xml('PlayerLevelSettings', { style, show }),
    );
  },
  // Changes only the settings that the request names. A missing attribute leaves the stored value
  // as it was.
  SetProfileSettings: ({ account }, request) => {
    const { settings } = account;
    setAsks(settings, request);
    const { showHud } = request.attributes;
    // The text "false" is not empty, so it passes the check and is stored as false. Only a missing
    // or empty attribute is skipped.
    if (showHud) settings.showHud = showHud === 'true';
    const level = child(request, 'PlayerLevelSettings')?.attributes;
    if (level?.show) settings.levelShown = level.show === 'true';
    // A style that is not a number becomes 0, so NaN never gets into the settings.
    if (level?.style) settings.levelStyle = Number(level.style) || 0;
  },
  GetClientAppearanceConfig: clientAppearance,
  GetHudConfig: hudConfig,
};

/**
 * Calls drift on each table before filtering, so the filter and the rows both see the state that
 * it leaves. Clan tables are left out whatever the request asks for.
 */
function listed({ world }: Session, request: Element): Table[] {
  for (const table of world.tables) table.drift();
  return world.tables.filter(table => !table.settings.clan && tableFits(table, request));
}

const tables = (session: Session, request: Element): string[] =>
  listed(session, request).map(table => tableRow(table, session.account));

/** Returns the rows of the table groups. A group is listed if one of its tables matches. */
function groups(session: Session, request: Element): string[] {
  // If several tables of a group match, the last one stays in the map, at the place where the
  // group first came up. Which one stays matters little, because it only serves to find the group
  // again.
  const byGroup = new Map(listed(session, request).map(table => [groupOf(table.settings), table]));
  // The row counts all tables of the group, including those that the request's filter left out.
  return [...byGroup.values()].map(table => groupRow(tablesLike(session.world, table), session.account));
}

/**
 * A tournament without an end counts as ending at Infinity, so it passes the time check. One that
 * ended four minutes ago is still listed, one that ended six minutes ago is not. Tournaments with
 * draws are left out.
 */
const tournaments = ({ world, account }: Session, request: Element): string[] =>
  world.tournaments
    .filter(
      each =>
        !each.settings.draws && (each.end ?? Infinity) > Date.now() - LISTED_AFTER_END && fits(each, request),
    )
    .map(each => tournamentRow(each, account));

/** Returns one row for each kind of windfall, with the windfall's own id. */
const windfalls = ({ world, account }: Session, request: Element): string[] =>
  [...new Set(world.tournaments.flatMap(({ settings }) => windfallIdOf(settings) ?? []))].flatMap(id => {
    // The id here is the windfall's, and one tournament found by it stands for the whole kind.
    const game = findTournament(world, id);
    // Without a settingsId in the request, the default is the game's own, so the comparison below
    // holds and only the other filters decide.
    const { settingsId = settingsIdOf(game.settings) } = request.attributes;
    return fits(game, request) && settingsId === settingsIdOf(game.settings)
      ? [tournamentRow(game, account, id)]
      : [];
  });

/**
 * Makes an answer from a function that returns rows. The reply repeats the request's id.
 */
const list =
  (element: string, rows: (session: Session, request: Element) => string[]): Answer =>
  (session, request) =>
    xml(element, { id: request.attributes.id }, rows(session, request));

/** Returns tournaments with the same settings. */
const bySettings = ({ world, account }: Session, { attributes }: Element): string[] =>
  world.tournaments
    .filter(({ settings }) => settingsIdOf(settings) === attributes.settingsId)
    .map(each => tournamentRow(each, account));

/**
 * Some requests share one row builder and even the element name, such as GetTournaments and
 * GetHotTournaments. A change to a builder therefore changes several replies.
 */
const LIST_ANSWERS: Answers<Session> = {
  GetSingleTables: list('SingleTables', tables),
  GetTournaments: list('Tournaments', tournaments),
  GetHotTournaments: list('Tournaments', tournaments),
  GetTournamentsBySettings: list('Tournaments', bySettings),
  GetTableGroups: list('TableGroups', groups),
  GetWindfalls: list('Windfalls', windfalls),
  GetWindfallsBySettings: list('Windfalls', windfalls),
  GetWindfallWinners: ({ world, account }) => windfallWinners(world.tournaments, account),
  GetMyTables: ({ world, account }) => {
    // The comparison with false needs a seat: without one, the value is undefined and fails. A
    // player who is leaving no longer counts as seated, but a place on the waiting list is enough.
    const mine = world.tables.filter(
      table => table.seatedOf(account)?.leaving === false || table.waiting.includes(account),
    );
    return xml(
      'MyTables',
      {},
      mine.map(table => tableRow(table, account)),
    );
  },
  GetMyTournaments: ({ world, account }) => {
    // A tournament stays in the list while at least one of the player's entries has no place. With
    // two entries and one of them placed, it is still shown.
    const mine = world.tournaments.filter(
      ({ end, field }) => !end && field.of(account).some(entry => !field.placeOf(entry)),
    );
    return xml(
      'MyTournaments',
      {},
      mine.map(tournament => tournamentRow(tournament, account)),
    );
  },
  GetQuickSeatGamesList: (session, request) => {
    const { id } = request.attributes;
    // Both cases replace the request's attributes, so filters that the client sent have no effect
    // here. For windfalls they are empty, and any other id gets Texas hold'em tables.
    const inside =
      id === 'windfall'
        ? xml('Windfalls', {}, windfalls(session, { ...request, attributes: {} }))
        : xml(
            'SingleTables',
            {},
            tables(session, {
              ...request,
              attributes: { modes: FACE_WALLET, games: 'TEXAS_HOLDEM', hide: 'FULL' },
            }),
          );
    return xml('QuickSeatGamesList', { id }, inside);
  },
};

/**
 * Entries in a fast-fold pool share the pool's settings and so its id, and the entryId tells them
 * apart. If it is left out, only a table without an entryId matches.
 */
function findTable(world: World, id: string | undefined, entryId?: string): Table {
  const table = world.tables.find(each => each.settings.id === id && each.entryId === entryId);
  if (!table) throw new Refusal('034', "This table doesn't exist.");
  return table;
}

/** Returns the message that opens a table or a tournament lobby. */
const open: Answer = (
  { world, account },
  { attributes: { id, type, uiReferrer, entryId, tournamentId } },
) => {
  // The order of the cases matters. For a tournament type, the id is looked up as a tournament.
  // With a tournamentId, the id is only passed on to the opening message. Only the last case looks
  // for a table in the world.
  if (type?.endsWith('_TOURNAMENT')) {
    return xml('OpenTournamentLobby', { id, mode: findTournament(world, id).settings.wallet });
  }
  if (tournamentId) return openingXml(findTournament(world, tournamentId), account, id, uiReferrer);
  return findTable(world, id, entryId).openingXml(uiReferrer);
};

/** Buys entries in a fast-fold pool. Each entry has its own table. */
function joinPool({ world, account, socket }: Session, { settings }: Table, { attributes }: Element): void {
  // A missing, zero, negative or unreadable number of entries buys one. "3" runs the loop three
  // times.
  for (let left = Math.max(1, Number(attributes.entries) || 1); left > 0; left--) {
    // Counted again in each round, because the round before added a table. The pool's own table
    // has the same settings object and is included, so the first entry gets at least the number 1.
    const views = world.tables.filter(each => each.settings === settings);
    // The limit is checked before each single entry. If fastFold is 4, a player with three entries
    // who asks for two more gets one and then the refusal, and keeps the one.
    if (views.filter(each => each.seatedOf(account)).length >= settings.fastFold!)
      throw new Refusal('056', 'You have reached the maximum number of entries.');
    const table = new FastTable(world, settings, String(views.length));
    // Joining comes before the table is added to the world, so a join that throws leaves no empty
    // table behind. The client is told last, when the table can already be found.
    table.join(account, fromAmount(attributes.amount) ?? 0);
    world.tables.push(table);
    socket.send(table.openingXml(attributes.uiReferrer));
  }
}

const TABLE_ANSWERS: Answers<Session> = {
  GetTableDetails: ({ world, account }, { attributes: { id, type } }) =>
    type?.endsWith('_TOURNAMENT')
      ? tournamentDetails(findTournament(world, id), 'TableDetails', id)
      : tableDetails(findTable(world, id), account),
  OpenTable: open,
  ObserveGame: open,
  // The password is checked before both ways of joining. A pool returns nothing here, because
  // joinPool itself sends one opening message for each entry. A missing amount is passed to the
  // table as 0.
  JoinGame: (session, request) => {
    const { id, amount, password } = request.attributes;
    const { account } = session;
    const table = findTable(session.world, id);
    table.checkPassword(account, password);
    if (table.settings.fastFold) return joinPool(session, table, request);
    table.join(account, fromAmount(amount) ?? 0);
    return open(session, request);
  },
  OpenTournamentLobbyBySettings: ({ world }, { attributes: { id } }) => {
    // Takes the last match in the world's order. Without a match, the id is undefined and
    // findTournament has to deal with it.
    const latest = world.tournaments.findLast(({ settings }) => settingsIdOf(settings) === id);
    const tournament = findTournament(world, latest?.settings.id);
    return xml('OpenTournamentLobby', { id: tournament.settings.id, mode: tournament.settings.wallet });
  },
  /** Opens another table of the same game with a free seat. */
  SeatOnSimilarTable: (session, { name, attributes, ...rest }) => {
    const like = findTable(session.world, attributes.id);
    const { wallet, rules } = like.settings;
    // Rules are compared as objects, so tables only match if they share the same rules constant.
    // The clan must be equal too, which keeps a search that starts at a public table away from
    // clan tables.
    const sameGame = session.world.tables.filter(
      ({ settings }) =>
        settings.wallet === wallet && settings.rules === rules && settings.clan === like.settings.clan,
    );
    // Tables of the same group come first, then others of the same game. A table may be in both
    // lists, which does no harm because only the first match counts. A negative seat means that
    // the player isn't sitting there.
    const other = [...tablesLike(session.world, like), ...sameGame].find(
      table =>
        table !== like && !table.settings.password && table.hasFreeSeat && table.seatOf(session.account) < 0,
    );
    if (!other) throw new Refusal('030', 'There are no similar tables.');
    // Passes on only the new id. The old type, entryId or tournamentId would make the opening look
    // for something else.
    return open(session, { name, attributes: { id: other.settings.id }, ...rest });
  },
  JoinWaitingList: ({ world, account }, { attributes: { id, password } }) => {
    const table = findTable(world, id);
    // The waiting list asks for the password too, before the player is added.
    table.checkPassword(account, password);
    table.joinWaitingList(account);
    return xml('PlayerJoinedWaitingList', { id });
  },
  LeaveWaitingList: ({ world, account }, { attributes: { id } }) => {
    findTable(world, id).leaveWaitingList(account);
    return xml('PlayerJoinedWaitingList', { id });
  },
};
