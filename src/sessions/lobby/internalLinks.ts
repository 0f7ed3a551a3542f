// Links to a table, a tournament, a windfall or a jackpot.
import { QVLog } from '../../core/log/QVLog';
import { toJson } from '../../core/utils/toJson';
import { XPath } from '../../core/xml/XPath';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { PokerInternalLinks } from '../../net/vocabulary/web/PokerInternalLinks';
import { SupportedGames } from '../games/SupportedGames';
import { openTournamentLobby, showTournamentLobby } from './games/lookups';
import type { Lobby } from './Lobby';
import { LobbyNetworkCall } from './LobbyNetworkCall';
import { reasonText, refusalOf } from './replies';

interface Link {
  /** The id of a table, tournament or jackpot. */
  readonly id: string;
  /** The id of the settings for tables or tournaments. */
  readonly stid: string;
  readonly uiReferrer: string | undefined;
}

/** Follows a link. Returns false if a parameter is missing. */
type Follow = (lobby: Lobby, link: Link) => Promise<unknown> | boolean;

const FOLLOW: ReadonlyMap<string, Follow> = new Map<string, Follow>([
  [
    PokerInternalLinks.TABLE,
    ({ wish, requests }, { id, stid, uiReferrer }) => {
      if (!stid && !id) return false;
      wish.selectTable = true;
      return stid
        ? requests.openTableBySetting(stid, uiReferrer)
        : requests.openTable(id, TableTypes.SINGLE_TABLE, null, null, uiReferrer);
    },
  ],
  [
    PokerInternalLinks.BOOST,
    ({ wish, requests }, { stid, uiReferrer }) => {
      if (!stid) return false;
      Object.assign(wish, { selectTable: true, uiReferrer });
      return requests.observeTableGroup(stid);
    },
  ],
  [
    PokerInternalLinks.TOURNAMENT,
    (lobby, { id, stid, uiReferrer }) =>
      !!(id || stid) &&
      openTournamentLobby(lobby, id ? { id, type: TableTypes.SCHEDULED_TOURNAMENT } : stid, uiReferrer),
  ],
  [PokerInternalLinks.WINDFALL, (lobby, link) => !!link.stid && followWindfall(lobby, link)],
  [
    PokerInternalLinks.JACKPOT,
    ({ requests }, { id }) => {
      if (id) requests.getBountyJackpotInformation(id);
      return true;
    },
  ],
]);

/** Follows a link. Resolves when the server has answered, with false if the lobby doesn't handle such links. */
export async function handleInternalLink(
  lobby: Lobby,
  kind: string,
  params: Readonly<Record<string, unknown>> | null | undefined,
  sourceReferrer: string | undefined,
): Promise<boolean> {
  const follow = FOLLOW.get(kind);
  if (!follow) return false;
  const text = (name: string) => String(params?.[name] ?? '');
  const link = {
    id: text('id'),
    stid: text('stid'),
    uiReferrer: text('uiReferrer') || sourceReferrer,
  };
  if (!(await followOnce(lobby, follow, link)))
    QVLog.error(`Invalid link pararms ${kind} ${toJson(params)}`, lobby);
  // Retry: a phone that has just woken up doesn't notice at first that its connection is dead.
  else if (!lobby.opened) await followOnce(lobby, follow, link);
  return true;
}

/** Resolves with false if a parameter of the link is missing. */
async function followOnce(lobby: Lobby, follow: Follow, link: Link): Promise<boolean> {
  await lobbyOpened(lobby);
  const outcome = follow(lobby, link);
  if (typeof outcome === 'boolean') return outcome;
  lobby.wish.byLink = true;
  // The player has already been told about refusals.
  await outcome.catch(() => undefined);
  // If the server hasn't answered, a later table isn't the one that the link opened.
  Object.assign(lobby.wish, { byLink: false, selectTable: false });
  return true;
}

/** Waits until the lobby is open, for example after a lost connection. A logout ends the wait, too. */
export async function lobbyOpened(lobby: Lobby): Promise<void> {
  if (lobby.opened) return;
  await new Promise<void>(resolve => {
    const opened = () => {
      lobby.removeEvent(NetworkCall.OPEN, opened);
      resolve();
    };
    lobby.addEvent(NetworkCall.OPEN, opened);
  });
}

async function followWindfall(lobby: Lobby, link: Link): Promise<void> {
  try {
    showTournamentLobby(
      lobby,
      await lobby.requests.openTournamentLobbyBySettings(link.stid, link.uiReferrer),
      link.uiReferrer,
    );
  } catch (reason) {
    const error = refusalOf(reason);
    if (!error) QVLog.error(`Windfall internal link error: ${String(reason)}`, lobby);
    else if (error.code === ServerError.ERROR_046) await searchWindfall(lobby, link, error);
    else lobby.responseError(error, '{locale|STR_WINDFALL_NOT_FOUND}');
  }
}

async function searchWindfall(lobby: Lobby, { stid, uiReferrer }: Link, error: ErrorRecord): Promise<void> {
  const games = SupportedGames.instance;
  const list = await lobby.requests
    .getWindfalls(games.getSupportedGamesList().join('|'))
    .catch((reason: unknown) => QVLog.error(`Bad windfalls ${reasonText(reason)}`, lobby));
  if (!list) return;
  const found = XPath.getChildren(list).find(
    row =>
      XPath.string(row, '@tournamentSettingsId') === stid &&
      games.isGameSupported(XPath.string(row, '@game')),
  );
  if (found)
    lobby.callEvent(LobbyNetworkCall.SELECT_WINDFALL, { id: XPath.string(found, '@id'), uiReferrer });
  else lobby.responseError(error);
}
