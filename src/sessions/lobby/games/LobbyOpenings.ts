/*
 * Reacts to what happens in the player's games and passes it on as lobby events and notifications.
 * A table order is checked against the wallet and the unsupported tournaments, combined with the
 * lobby's pending wish and sent on as an opening. The start of a tournament prepares for this: it
 * records whether the tournament is to be ignored, or whether its lobby should open with its first
 * table. Results become dialogs that are kept until they are reported as done. Changes to group
 * waiting lists end in a notification, whether the player asked or the server sent them.
 */
import { AppSettings } from '../../../core/settings/AppSettings';
import { InGameSettings } from '../../../core/settings/InGameSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { DataService } from '../../../data/DataService';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { PokerNetworkCall } from '../../../net/connection/NetworkCall';
import { NotificationPriority } from '../../../net/connection/NotificationPriority';
import type { Dialog } from '../../../net/dialogs/Dialog';
import { PokerInteraction } from '../../../net/dialogs/PokerInteraction';
import type { Parsed } from '../../../net/parsers/fields';
import {
  getTableGroupWaitingListUpdate,
  type getTournamentStarted,
  type OpenTable,
} from '../../../net/parsers/lobby/LobbyDataParser.answers';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import type { RankedRecord } from '../../../net/parsers/table/GameStateDataParser.tournament';
import { DataKeyGlobal } from '../../../net/vocabulary/keys/DataKeyGlobal';
import { InteractionIds } from '../../../net/vocabulary/views/InteractionIds';
import { NotificationState } from '../../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../../net/vocabulary/views/NotificationType';
import { UiReferrer } from '../../../net/vocabulary/views/UiReferrer';
import { SupportedGames } from '../../games/SupportedGames';
import { withEntry } from '../../games/tableIds';
import { notify, reportRefusal, type Answers, type Lobby, type Subject } from '../Lobby';
import { LobbyNetworkCall, type OpenTableRequest } from '../LobbyNetworkCall';
import type { MyPokerGames } from './MyPokerGames';

type WaitingListUpdate = Parsed<typeof getTableGroupWaitingListUpdate>;

const { HIGH } = NotificationPriority;

/** Handles events of the player's games: a table opens, a tournament starts or ends. */
export class LobbyOpenings implements Subject {
  readonly answers: Answers = {
    OpenTable: (table: OpenTable) => this.responseOpenTable(table),
    OpenTournamentTable: (table: OpenTable) => this.responseOpenTable(table),
    TournamentStarted: (started: Parsed<typeof getTournamentStarted>) =>
      this.responseTournamentStarted(started),
    TournamentPlayerRanked: (ranked: RankedRecord) => this.tellResult(ranked),
    // A change sent by the server can't be cancelled from its notification; only `joinWaitingList`
    // can pass true here.
    TableGroupWaitingListUpdate: (update: WaitingListUpdate) => this.responseWaitingListUpdate(update, false),
    // Stores the player's number of entries under a key of its own for each group, built from the
    // group's id.
    TableGroupWaitingListsState: ({ id, myEntries }: { id: string; myEntries: number }) =>
      DataService.setData(DataService.join(DataKeyGlobal.MY_WAITING_LIST, id), myEntries),
  };

  /** Tournaments whose lobby opens together with their first table. */
  private readonly _started = new Set<string>();
  /** Tournaments with games that this client doesn't support. */
  private readonly _ignored = new Set<string>();
  /** Dialogs that the player hasn't closed yet. */
  private _dialogs: Dialog[] = [];
  /** True once the lobby has opened. After a lost connection, players still know about their tables. */
  private _hasOpened = false;

  constructor(
    private readonly _lobby: Lobby,
    private readonly _games: MyPokerGames,
  ) {}

  showImportantWarning(): void {
    const { hasUnsupportedTournaments, hasUnsupportedTables, userTables } = this._games;
    if (hasUnsupportedTournaments || hasUnsupportedTables) this.warnOfUnsupported();
    const isFirst = !this._hasOpened;
    // Set even when there are no tables yet, so the notice about active tables can appear at the
    // first opening or not at all. The warning above can come back after every reconnection.
    this._hasOpened = true;
    if (!isFirst || !userTables.length) return;
    notify(this._lobby, NotificationState.INFO, HIGH, '{locale|STR_OPEN_ACTIVE_TABLES}', {
      id: `${NotificationType.TOURNAMENT}|${NotificationType.ACTIVE}`,
      applyAction: `${InteractionIds.ACTION_TO_TABLES}|any`,
    });
  }

  /** Shows the player's result on the lobby page, now or when the player returns there. */
  tellResult(ranked: RankedRecord): void {
    const { walletType, pocketType, tournamentName } = ranked;
    const { runtimeOffset } = this._lobby.serverTime;
    const result = NetworkDataParser.getTournamentPlayerRankedData(
      ranked,
      'STR_ALERT_TOOK',
      false,
      false,
      walletType,
      pocketType,
      tournamentName,
      runtimeOffset,
    );
    const dialog = PokerInteraction.tournamentResult(ranked, result);
    // Stored before the event goes out, so a listener that finishes with the dialog at once finds
    // it in the list to remove.
    this._dialogs.push(dialog);
    this._lobby.callEvent(LobbyNetworkCall.LOBBY_REQUEST, dialog);
  }

  /**
   * Sends a stored dialog again without removing it; an id that isn't stored does nothing.
   */
  processLobbyRequests(id: string): void {
    const dialog = this._dialogs.find(waiting => waiting.id === id);
    if (dialog) this._lobby.callEvent(LobbyNetworkCall.LOBBY_REQUEST, dialog);
  }

  successLobbyRequests(dialog: unknown): void {
    // Compares the objects themselves, so another dialog with the same id stays.
    this._dialogs = this._dialogs.filter(waiting => waiting !== dialog);
  }

  async joinWaitingList(
    entries: number,
    id: string,
    uiReferrer?: string,
    password?: string,
    autoJoin = true,
  ): Promise<void> {
    // A refusal is reported and leaves the answer undefined, so no waiting list update follows.
    const answer = await this._lobby.requests
      .joinTablesGroupWaitingListAsync(entries, id, uiReferrer, password)
      .catch((reason: unknown) => void reportRefusal(this._lobby, reason));
    // Joining can be cancelled if the caller left `autoJoin` on while the player's setting for it
    // is off. With the setting on, or `autoJoin` false, the plain message is shown.
    const cancelable = autoJoin && !AppSettings.boolean(InGameSettings.AUTO_JOIN_GROUP_WAITING_LIST);
    if (answer) this.responseWaitingListUpdate(getTableGroupWaitingListUpdate(answer), cancelable);
  }

  private responseOpenTable(table: OpenTable): void {
    const lobby = this._lobby;
    const { wish } = lobby;
    const { mode, groupId, tournamentId, windfallId } = table;
    // An order without a mode passes this check. Both early returns leave the wish untouched for
    // the next order.
    if (mode && !ClientCurrency.instance.isWalletValid(mode)) return;
    if (tournamentId && this._ignored.has(tournamentId)) return;
    const opening: OpenTableRequest = {
      tableId: withEntry(table.id, table.entryId),
      groupId,
      tournamentId,
      windfallId,
      prevTableId: withEntry(table.prevId ?? '', table.prevEntryId),
      uiReferrer: table.uiReferrer || wish.uiReferrer || UiReferrer.UNKNOWN,
      isWindfallAndNeedToOpen: !!windfallId,
      selectTable: wish.selectTable,
    };
    // The wish holds for a single opening. It has been copied into `opening` above, so clearing it
    // doesn't change this table.
    wish.selectTable = false;
    // `delete` gives true just once for each start, so later tables of the tournament don't open
    // its lobby again. It is tested last: a move from a previous table leaves the id in the set.
    // The lobby's event goes out before the table's.
    if (tournamentId && !opening.prevTableId && this._started.delete(tournamentId)) {
      lobby.callEvent(PokerNetworkCall.OPEN_TOURNAMENT_LOBBY, { tournamentId, withTable: true });
    }
    wish.uiReferrer = undefined;
    lobby.callEvent(LobbyNetworkCall.OPEN_TABLE, opening);
  }

  private responseTournamentStarted({ table: rows }: Parsed<typeof getTournamentStarted>): void {
    if (!rows[0]) return;
    // Statuses are stored for every row that belongs to a windfall, while the support check and
    // the notification use the first row.
    for (const { id = '', windfallId, status } of rows)
      if (windfallId) this._games.myWFStatusMap[id] = status;
    // The parser has already escaped the name.
    const { id = '', game = '', name = '' } = rows[0];
    if (!SupportedGames.instance.isGameSupported(game)) {
      // Remembered so that `responseOpenTable` drops the tables of this tournament when their
      // orders arrive.
      this._ignored.add(id);
      this.warnOfUnsupported();
      return;
    }
    this._lobby.callEvent(LobbyNetworkCall.TOURNAMENT_STARTED, id);
    // Without this setting the id isn't stored, and the first table opens without the tournament's
    // lobby.
    if (AppSettings.boolean(PokerSettings.TABLE_OPEN_TLOBBY)) this._started.add(id);
    notify(this._lobby, NotificationState.INFO, HIGH, `{locale|STR_TOURNAMENT_STARTED|${name}}`, {
      id: NotificationType.TOURNAMENT + id,
      applyAction: `${InteractionIds.ACTION_TO_TABLES}|${id}_any`,
    });
  }

  private responseWaitingListUpdate({ id, change }: WaitingListUpdate, cancelable: boolean): void {
    const lobby = this._lobby;
    // The group is refreshed before the change is examined, so even an update with a change of 0
    // brings the shown state up to date.
    lobby.callEvent(LobbyNetworkCall.REFRESH_GROUP_WAITING_LIST, id);
    lobby.requests.getTableGroupWaitingListState(id);
    if (!change) {
      lobby.logger?.warn('TableGroupWaitingListUpdate 0 change received from server!', lobby);
      return;
    }
    const joined = cancelable
      ? 'STR_AUTOJOIN_WAITING_LIST_GROUP_NOTIFICATION_YES'
      : 'STR_NOTIFICATION_MESSAGES_JOINED_WAITING_LIST';
    // The sign decides: a change of 2 reports joining, a change of -1 leaving. Whether it can be
    // cancelled affects the wording for joining alone.
    const key = change > 0 ? joined : 'STR_NOTIFICATION_MESSAGES_LEFT_WAITING_LIST';
    notify(
      lobby,
      NotificationState.WIN,
      HIGH,
      `{locale|${key}}`,
      cancelable ? { cancelAction: 'autojoinDropChoice' } : {},
    );
  }

  private warnOfUnsupported(): void {
    const message = '{locale|STR_NOTIFICATION_MESSAGES_TABLE_NOT_AVAILABLE}';
    // Unsupported games in the player's lists and in a tournament that has just started share this
    // one notification id.
    notify(this._lobby, NotificationState.ERROR, HIGH, message, { id: NotificationType.UNSUPPORTED_GAME });
  }
}
