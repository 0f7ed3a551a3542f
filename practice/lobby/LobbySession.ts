import { FACE_WALLET } from '../accounts/wallets';
import { fromAmount } from '../money';
import { Refusal } from '../Refusal';
import { PLAYER_ANSWERS, accountOf, asksXml, replaceOlder, setAsks } from '../sockets/player';
import type { GameSocket } from '../sockets/GameSocket';
import { type Answer, type Answers, Session } from '../sockets/Session';
import { tableDetails } from '../table/messages';
import type { Table } from '../table/Table';
import { tournamentDetails, tournamentRow } from '../tournaments/messages';
import { findTournament, REGISTRATION_ANSWERS } from '../tournaments/TournamentSession';
import type { World } from '../World';
import { child, type Element, xml } from '../xml';
import {
  clientAppearance,
  JACKPOTS,
  levelAppearance,
  levelInfo,
  newsList,
  quickSeatBlocks,
  SYSTEM_AVATARS,
} from './content';
import { fits, tableRow } from './rows';

/** A player in the lobby. */
class LobbySession extends Session {
  readonly place = 'lobby';

  protected get answers(): readonly Answers<never>[] {
    return [LOBBY_ANSWERS, LIST_ANSWERS, TABLE_ANSWERS, REGISTRATION_ANSWERS, PLAYER_ANSWERS];
  }
}

/** "EnterLobby": the way into the lobby. */
export function enterLobby(world: World, socket: GameSocket, request: Element): Session {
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

  GetBadBeatJackpot: () => JACKPOTS.badBeat,
  GetAllBadBeatJackpots: () => xml('BadBeatJackpots', {}, JACKPOTS.badBeat),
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

const tables = ({ world, account }: Session, request: Element): string[] =>
  world.tables.filter(table => fits(table, request)).map(table => tableRow(table, account));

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
  // There are no pools of tables and no tournaments with a drawn prize.
  GetTableGroups: list('TableGroups', () => []),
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
        : xml('SingleTables', {}, tables(session, { ...request, attributes: { modes: FACE_WALLET } }));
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
  const { wallet: mode } = findTable(world, id).settings;
  return xml('OpenTable', { id, mode, type: 'SINGLE_TABLE', uiReferrer });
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
    table.takeSeat(account);
    try {
      table.buyChips(account, fromAmount(amount) ?? 0);
    } catch (refusal) {
      table.refuseChips(account);
      throw refusal;
    }
    return open(session, request);
  },
  OpenTournamentLobbyBySettings: ({ world }, { attributes: { id } }) => {
    const tournament = findTournament(world, id?.replace(/-settings$/, ''));
    return xml('OpenTournamentLobby', { id: tournament.settings.id, mode: tournament.settings.wallet });
  },
  /** Another table of the same kind with a free seat. */
  SeatOnSimilarTable: (session, { name, attributes, ...rest }) => {
    const like = findTable(session.world, attributes.id);
    const other = session.world.tables.find(
      table =>
        table !== like &&
        table.settings.wallet === like.settings.wallet &&
        !table.settings.password &&
        table.playerCount < table.settings.seats,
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
