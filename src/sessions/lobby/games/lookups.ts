// Finds tournaments and opens their lobbies.
import { QVLog } from '../../../core/log/QVLog';
import { toJson } from '../../../core/utils/toJson';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { PokerNetworkCall } from '../../../net/connection/NetworkCall';
import { NotificationPriority } from '../../../net/connection/NotificationPriority';
import { playersOf } from '../../../net/parsers/records/NetworkDataParser.tournaments';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { NotificationState } from '../../../net/vocabulary/views/NotificationState';
import { UiReferrer } from '../../../net/vocabulary/views/UiReferrer';
import { notify, reportRefusal, type Lobby } from '../Lobby';
import type { MyPokerGames } from './MyPokerGames';

/** The id of a tournament, or of the settings for its tournaments. */
export type TournamentTarget = string | { readonly id: string; readonly type: string };

export interface TicketTarget {
  readonly tournamentType?: string | undefined;
  readonly tournamentSettingsId?: string | undefined;
}

const OPEN: readonly string[] = [TournamentStatus.REGISTERING, TournamentStatus.LATE_REG];

const bySettings = ({ requests }: Lobby, settingsId: string, windfall: boolean) =>
  windfall ? requests.getWindfallsBySettings(settingsId) : requests.getTournamentsBySettings(settingsId);

/**
 * A string is taken as a settings id, an object as the id and type of one tournament. A failed
 * request is reported or logged here, and the promise still resolves. An invalid wallet, however,
 * makes showTournamentLobby throw outside the catch, so the promise rejects and the caller has to
 * deal with it.
 */
export async function openTournamentLobby(
  lobby: Lobby,
  target: TournamentTarget,
  uiReferrer?: string,
  regTypeForOpen?: string,
): Promise<void> {
  const reply =
    typeof target === 'string'
      ? lobby.requests.openTournamentLobbyBySettings(target, uiReferrer)
      : lobby.requests.openTable(target.id, target.type, null, null, uiReferrer, false);
  // Both paths of the handler return nothing, so after a failure the answer is undefined and no
  // lobby opens.
  const answer = await reply.catch((reason: unknown) => {
    if (reportRefusal(lobby, reason)) return;
    QVLog.error(`Something went wrong with openTournamentLobby ${toJson(target)} ${String(reason)}`, lobby);
  });
  if (answer) showTournamentLobby(lobby, answer, uiReferrer, regTypeForOpen);
}

/** Opens the lobby of a tournament after the server has allowed it. */
export function showTournamentLobby(
  lobby: Lobby,
  answer: INode,
  uiReferrer?: string,
  regTypeForOpen?: string,
): void {
  const mode = XPath.string(answer, '@mode');
  // An answer without a mode skips the check. The error is thrown before the event, so listeners
  // don't hear of a tournament whose wallet is invalid.
  if (mode && !ClientCurrency.instance.isWalletValid(mode))
    throw new Error(`Tournament wallet is invalid: ${mode}`);
  const tournamentId = XPath.string(answer, '@id');
  lobby.callEvent(PokerNetworkCall.OPEN_TOURNAMENT_LOBBY, { tournamentId, regTypeForOpen, uiReferrer });
}

/**
 * The answers are in the order of the tickets. One rejected request rejects the whole result, so a
 * caller gets all of them or none. A ticket without a type is looked up as an ordinary tournament.
 */
export const getTournamentsByTickets = (lobby: Lobby, tickets: readonly TicketTarget[]): Promise<INode[]> =>
  Promise.all(
    tickets.map(({ tournamentSettingsId = '', tournamentType }) =>
      bySettings(lobby, tournamentSettingsId, tournamentType === TableTypes.WINDFALL_TOURNAMENT),
    ),
  );

/** Opens the fullest tournament with the same settings that has a free seat, so that the player can play again. */
export async function getSameTournamentsBySettings(
  lobby: Lobby,
  games: MyPokerGames,
  settingsId: string,
  windfall: boolean,
): Promise<void> {
  const answer = await bySettings(lobby, settingsId, windfall).catch((reason: unknown) => {
    if (reportRefusal(lobby, reason)) return;
    notify(lobby, NotificationState.ERROR, NotificationPriority.HIGH, '{locale|STR_LOBBY_NO_ANSWER}');
  });
  if (!answer) return;
  const rows = XPath.getChildren(answer).map(row => {
    // Missing or unreadable counts become 0, since NaN would upset the comparison with the seats
    // and the sorting.
    const [players = 0, most = 0] = playersOf(row).map(count => count || 0);
    return {
      id: XPath.string(row, '@id'),
      isWindfall: XPath.string(row, '@type') === TableTypes.WINDFALL_TOURNAMENT,
      open: OPEN.includes(XPath.string(row, '@status')),
      players,
      // `seats` only counts one table, but there may be several.
      seats: Math.max(most, XPath.number(row, '@seats', 0)),
    };
  });
  const mine = (id: string) => games.userTournaments.source?.some(row => row.id === id);
  // Rows after the first windfall are cut off: with the windfall at index 2, the first 3 rows
  // stay; with none, -1 + 1 is 0 and all rows stay. The windfall passes the filter
  // unconditionally, while other rows must be open, have a free seat and not be the player's
  // already. Of rows with 3, 6 and 5 players at 6 seats, the one with 6 is dropped and the one
  // with 5 wins. Equal counts keep the server's order.
  const [best] = rows
    .slice(0, rows.findIndex(row => row.isWindfall) + 1 || rows.length)
    .filter(row => row.isWindfall || (row.open && row.players < row.seats && !mine(row.id)))
    .toSorted((a, b) => b.players - a.players);
  if (!best) {
    notify(
      lobby,
      NotificationState.INFO,
      NotificationPriority.HIGH,
      '{locale|STR_DLG_REMATCH_TOURNAMENTS_NOT_FOUND}',
    );
    return;
  }
  const target = best.isWindfall ? { windfallId: best.id } : { tournamentId: best.id };
  lobby.callEvent(PokerNetworkCall.OPEN_TOURNAMENT_LOBBY, { ...target, uiReferrer: UiReferrer.REMATCH });
}
