import { FACE_WALLET } from '../accounts/wallets';
import { fromAmount } from '../money';
import { Refusal } from '../Refusal';
import { PLAYER_ANSWERS, accountOf, asksXml, replaceOlder, setAsks } from '../sockets/player';
import type { Line } from '../sockets/Line';
import { type Answer, type Answers, Session } from '../sockets/Session';
import { JACKPOT, jackpotXml } from '../table/jackpot';
import { tableDetails } from '../table/messages';
import type { Table } from '../table/Table';
import { groupOf } from '../table/TableSettings';
import { tournamentDetails, tournamentRow } from '../tournaments/messages';
import { findTournament, REGISTRATION_ANSWERS } from '../tournaments/TournamentSession';
import type { World } from '../World';
import { child, type Element, xml } from '../xml';
import {
  clientAppearance,
  hudConfig,
  JACKPOTS,
  levelAppearance,
  levelInfo,
  newsList,
  quickSeatBlocks,
  SYSTEM_AVATARS,
} from './content';
import { GROUP_ANSWERS, groupRow, tablesLike } from './groups';
import { fits, tableFits, tableRow } from './rows';

/** A player in the lobby. */
class LobbySession extends Session {
  readonly place = 'lobby';

  protected get answers(): readonly Answers<never>[] {
    return [LOBBY_ANSWERS, LIST_ANSWERS, TABLE_ANSWERS, GROUP_ANSWERS, REGISTRATION_ANSWERS, PLAYER_ANSWERS];
  }
}

/** "EnterLobby": the way into the lobby. */
export function enterLobby(world: World, socket: Line, request: Element): Session {
  const account = accountOf(world, request);
  replaceOlder(world, socket, account, 'lobby', '');
  const limits = new Map<string, Set<string>>();
  for (const { game, limit } of world.tables.map(({ settings }) => settings.rules)) {
    limits.set(game, (limits.get(game) ?? new Set()).add(limit));
  }
  const wallets = [...new Set(world.tables.map(({ settings }) => settings.wallet))].join('|');
  const games = [...limits].map(([name, offered]) =>
    xml('Game', { name }, xml('LimitType', {}, [...offered].join('|')), xml('MoneyType', {}, wallets)),
  );
  socket.send(
    xml('LobbyInfo', { lastEntryTime: Date.now(), moneyType: FACE_WALLET }, xml('Games', {}, games)),
  );
  return new LobbySession(world, socket, account, '');
}

const badBeat = ({ world }: Session): string => jackpotXml(world, { id: JACKPOT.id, icon: 'icon-lightning' });

const LOBBY_ANSWERS: Answers<Session> = {
  GetSystemAvatars: () =>
    xml(
      'SystemAvatars',
      {},
      SYSTEM_AVATARS.map(avatar => xml('Avatar', avatar)),
    ),
  GetNewsList: (_, { attributes }) =>
    newsList((attributes.newsTypes ?? '').split('|').filter(Boolean), Date.now()),
  GetServerInfo: ({ world }) => {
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
    return xml('ProfileSettings', { showHud }, asksXml(account), xml('PlayerLevelSettings', { style, show }));
  },
  SetProfileSettings: ({ account }, request) => {
    setAsks(account, request);
    const { settings } = account;
    const { showHud } = request.attributes;
    if (showHud) settings.showHud = showHud === 'true';
    const level = child(request, 'PlayerLevelSettings')?.attributes;
    if (level?.show) settings.levelShown = level.show === 'true';
    if (level?.style) settings.levelStyle = Number(level.style) || 0;
  },
  GetPlayerLevelInfo: ({ account: { level, settings } }) =>
    levelInfo('PlayerLevelInfo', level, settings.levelStyle, settings.levelShown),
  GetCurrentPlayerLevelInfo: ({ account: { level, settings } }) =>
    levelInfo('CurrentPlayerLevelInfo', level, settings.levelStyle, settings.levelShown),
  GetLevelAppearanceConfig: levelAppearance,
  GetClientAppearanceConfig: clientAppearance,
  GetHudConfig: hudConfig,

  GetBadBeatJackpot: badBeat,
  GetAllBadBeatJackpots: session => xml('BadBeatJackpots', {}, badBeat(session)),
  GetAllTournamentJackpots: () => xml('TournamentJackpots', {}, JACKPOTS.tournament),
  GetAllBountyJackpots: () => xml('BountyJackpots', {}, JACKPOTS.bounty),
  GetBountyJackpot: () => JACKPOTS.bounty,

  // Nobody has bonuses or contests here.
  GetBonusBadge: () => xml('BonusBadge', { unseen: 0 }),
  GetMyBonuses: () => '<MyBonuses/>',
  GetGameBonuses: () => '<GameBonuses/>',
  GetWaitingRandomBonuses: () => '<WaitingRandomBonuses/>',
  GetContests: () => '<Contests/>',
  GetCpExchangeInfo: () => xml('CpExchangeInfo', { amount: 0, wallet: FACE_WALLET }),
};

function listed({ world }: Session, request: Element): Table[] {
  for (const table of world.tables) table.drift();
  return world.tables.filter(table => tableFits(table, request));
}

const tables = (session: Session, request: Element): string[] =>
  listed(session, request).map(table => tableRow(table, session.account));

/** A group is listed as a whole when one of its tables fits. */
function groups(session: Session, request: Element): string[] {
  const byGroup = new Map(listed(session, request).map(table => [groupOf(table.settings), table]));
  return [...byGroup.values()].map(table => groupRow(tablesLike(session.world, table), session.account));
}

const tournaments = ({ world, account }: Session, request: Element): string[] =>
  world.tournaments.filter(each => fits(each, request)).map(each => tournamentRow(each, account));

const list =
  (element: string, rows: (session: Session, request: Element) => string[]): Answer =>
  (session, request) =>
    xml(element, { id: request.attributes.id }, rows(session, request));

/** Tournaments that are like another: here each is the only one of its kind. */
const bySettings = ({ world, account }: Session, { attributes }: Element): string[] =>
  world.tournaments
    .filter(({ settings }) => `${settings.id}-settings` === attributes.settingsId)
    .map(each => tournamentRow(each, account));

const LIST_ANSWERS: Answers<Session> = {
  GetSingleTables: list('SingleTables', tables),
  GetTournaments: list('Tournaments', tournaments),
  GetHotTournaments: list('Tournaments', tournaments),
  GetTournamentsBySettings: list('Tournaments', bySettings),
  GetTableGroups: list('TableGroups', groups),
  // There are no tournaments with a drawn prize.
  GetWindfalls: list('Windfalls', () => []),
  GetWindfallsBySettings: list('Windfalls', () => []),
  GetWindfallWinners: () => '<WindfallWinners/>',
  GetMyTables: ({ world, account }) => {
    const mine = world.tables.filter(table => table.seatOf(account) >= 0 || table.waiting.includes(account));
    return xml(
      'MyTables',
      {},
      mine.map(table => tableRow(table, account)),
    );
  },
  GetMyTournaments: ({ world, account }) => {
    const mine = world.tournaments.filter(tournament => tournament.has(account));
    return xml(
      'MyTournaments',
      {},
      mine.map(tournament => tournamentRow(tournament, account)),
    );
  },
  GetQuickSeatBlocks: (_, { attributes }) => quickSeatBlocks(attributes.category),
  GetQuickSeatGamesList: (session, request) => {
    const { id } = request.attributes;
    const inside =
      id === 'sitandgo'
        ? xml('Tournaments', {}, tournaments(session, { ...request, attributes: { tournament: 'SITANDGO' } }))
        : xml(
            'SingleTables',
            {},
            tables(session, { ...request, attributes: { modes: FACE_WALLET, games: 'TEXAS_HOLDEM' } }),
          );
    return xml('QuickSeatGamesList', { id }, inside);
  },
};

function findTable(world: World, id: string | undefined): Table {
  const table = world.tables.find(({ settings }) => settings.id === id);
  if (!table) throw new Refusal('034', 'There is no such table.');
  return table;
}

/** Lets the client open a table, or the lobby of a tournament. */
const open: Answer = ({ world }, { attributes: { id, type, uiReferrer } }) => {
  if (type?.endsWith('_TOURNAMENT')) {
    return xml('OpenTournamentLobby', { id, mode: findTournament(world, id).settings.wallet });
  }
  return findTable(world, id).openingXml(uiReferrer);
};

const TABLE_ANSWERS: Answers<Session> = {
  GetTableDetails: ({ world, account }, { attributes: { id, type } }) =>
    type?.endsWith('_TOURNAMENT')
      ? tournamentDetails(findTournament(world, id), 'TableDetails')
      : tableDetails(findTable(world, id), account),
  OpenTable: open,
  ObserveGame: open,
  JoinGame: (session, request) => {
    const { id, amount, password } = request.attributes;
    const { account } = session;
    const table = findTable(session.world, id);
    table.checkPassword(account, password);
    table.join(account, fromAmount(amount) ?? 0);
    return open(session, request);
  },
  OpenTournamentLobbyBySettings: ({ world }, { attributes: { id } }) => {
    const tournament = findTournament(world, id?.replace(/-settings$/, ''));
    return xml('OpenTournamentLobby', { id: tournament.settings.id, mode: tournament.settings.wallet });
  },
  /** Another table of the same kind with a free seat. */
  SeatOnSimilarTable: (session, { name, attributes, ...rest }) => {
    const like = findTable(session.world, attributes.id);
    const { wallet, rules } = like.settings;
    const sameGame = session.world.tables.filter(
      ({ settings }) => settings.wallet === wallet && settings.rules === rules,
    );
    const other = [...tablesLike(session.world, like), ...sameGame].find(
      table =>
        table !== like && !table.settings.password && table.hasFreeSeat && table.seatOf(session.account) < 0,
    );
    if (!other) throw new Refusal('030', 'There is no similar table.');
    return open(session, { name, attributes: { id: other.settings.id }, ...rest });
  },
  JoinWaitingList: ({ world, account }, { attributes: { id, password } }) => {
    const table = findTable(world, id);
    table.checkPassword(account, password);
    table.joinWaitingList(account);
    return xml('PlayerJoinedWaitingList', { id });
  },
  LeaveWaitingList: ({ world, account }, { attributes: { id } }) => {
    findTable(world, id).leaveWaitingList(account);
    return xml('PlayerJoinedWaitingList', { id });
  },
};
