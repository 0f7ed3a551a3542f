import { page } from '../../core/environment/page';
import { EventCaller } from '../../core/events/EventCaller';
import { EventCallPriority } from '../../core/events/EventCallPriority';
import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import type { Slot } from '../../core/Slot';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { DataRootGlobal } from '../../data/dataRoots';
import { DataService } from '../../data/DataService';
import type { Network } from '../../net/connection/Network';
import { NetworkCall, PokerNetworkCall, TableNetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { DataKeyGlobal } from '../../net/vocabulary/keys/DataKeyGlobal';
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';
import type { Notice } from '../../net/vocabulary/views/Notice';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import type { SessionResult } from '../../services/session/SessionResult';
import type { SessionService } from '../../services/session/SessionService';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { baseId } from '../games/tableIds';
import { LobbyNetwork } from '../lobby/LobbyNetwork';
import { LobbyNetworkCall, type OpenTableRequest } from '../lobby/LobbyNetworkCall';
import { PaidOrders } from '../PaidOrders';
import {
  ConnectionMakers,
  type HubClan,
  type HubTable,
  type HubTournament,
  type HubWindfall,
} from './connections';
import { CriticalErrors, getInternalErrorMessage } from './CriticalErrors';
import { LeavingTable } from './LeavingTable';
import { Recovery } from './Recovery';
import type { RecoveryState } from './recoveryStates';
import { findTable, hasEnded, ofTournament } from './tableChoice';
import { TableRoute, type DefaultActionResult, type LobbyItem } from './TableRoute';

declare module '../../services/NetworkServices' {
  interface Services {
    networks: PokerNetworks;
  }
}

/** The notice that leads to the player's tables. It is hidden if the player is already there or has no tables. */
export const TOURNAMENT_ACTIVE = `${NotificationType.TOURNAMENT}|${NotificationType.ACTIVE}`;

const CLEAR_GLOBAL_MS = 1000;
const BALANCE_SPREAD_MS = 10_000;
const TABLE_RECORDS = ['SESSION_OPTIONS.', 'SESSION_OPTIONS_TABLE.', InGameSettings.ACTION_TIMER];

function remove<T>(list: T[], item: T): void {
  const index = list.indexOf(item);
  if (index >= 0) list.splice(index, 1);
}

function listen(
  network: Pick<Network, 'addEvent'>,
  listeners: Readonly<Record<string, EventCallback>>,
): void {
  for (const [type, listener] of Object.entries(listeners)) network.addEvent(type, listener);
}

/**
 * Owns all connections to the game servers. Screens ask it to open, select and stop them. If a connection is already
 * open, opening returns the same one. If this client can't create it, opening returns undefined, and the lobby raises
 * "requestError".
 */
export class PokerNetworks extends EventCaller {
  readonly tables: HubTable[] = [];
  readonly tournaments: HubTournament[] = [];
  readonly clans: HubClan[] = [];
  /** All connections of the three lists, in the order of opening. */
  readonly networks: Network[] = [];
  /** Payments outside a table that the server hasn't answered yet. */
  readonly orders = new PaidOrders();
  /** Tables that the player has left on a dead connection, by id. Each one tells its server as soon as possible. */
  readonly leaving = new Map<string, LeavingTable>();
  /**
   * The table in front. It has opened, and may have closed since then. To choose another one, call `selectTable`.
   * It also changes when this table is stopped, and the logout clears it.
   */
  selectedTable: HubTable | undefined;
  readonly getInternalErrorMessage = getInternalErrorMessage;

  private _lobby: LobbyNetwork | undefined;
  private _windfall: HubWindfall | undefined;
  private _lastBalanceUpdate = -Infinity;
  private readonly _spreadNotes = new WeakSet<INode>();
  private _route = new TableRoute(this);
  private readonly _recovery: Recovery;
  private readonly _errors: CriticalErrors;
  /** Wait before clearing: screens that are closing still show the player's data. */
  private readonly _clearing = new UpdateTimer(CLEAR_GLOBAL_MS, 1, () =>
    DataService.clearData(DataRootGlobal),
  );

  constructor(private readonly _session: SessionService) {
    super();
    this._recovery = new Recovery(this, _session);
    this._errors = new CriticalErrors(_session, code => this.notificationNetworkError(code));
    page.document?.addEventListener('visibilitychange', () => {
      if (page.document?.hidden) return;
      for (const table of this.tables) table.wake();
      // The player may have deposited money on another page.
      this._lobby?.balance.update(true);
    });
  }

  get lobby(): LobbyNetwork | undefined {
    return this._lobby;
  }

  get hasUnseenBonus(): boolean {
    return DataService.getData(DataKeyGlobal.BONUS_BADGE)?.counter > 0;
  }

  /** True if the server can't be reached or is about to shut down. */
  get connectionRecoveryState(): boolean {
    return this._recovery.active;
  }

  get recoveryState(): RecoveryState {
    return this._recovery.state;
  }

  // ---------------------------------------------------------------- opening

  openLobby(): LobbyNetwork {
    if (this._lobby) return this._lobby;
    AppSettings.save();
    for (const start of TABLE_RECORDS) AppSettings.removeRecords(start);
    this._clearing.stop();
    DataService.clearData(DataRootGlobal);
    QVLog.info('[networks] Open lobby', this);
    const lobby = (this._lobby = new LobbyNetwork(...this.address));
    this._session.addEvent(SimpleCall.ACTION, this.eventListenerSession, this);
    listen(lobby, {
      [LobbyNetworkCall.OPEN_TABLE]: (_type, _lobby, order: OpenTableRequest) =>
        this._route.open(order, true),
      [LobbyNetworkCall.TOURNAMENT_STARTED]: (_type, _lobby, id: string) => this._route.tournamentStarted(id),
      [LobbyNetworkCall.REFRESH_GROUP_WAITING_LIST]: (_type, _lobby, id: string) => {
        for (const table of this.tables)
          if (id && table.details?.groupId === id) table.requests?.getTableGroup();
      },
      [PokerNetworkCall.OPEN_TOURNAMENT_LOBBY]: (type, _lobby, data) => this.callEvent(type, data),
    });
    this.addNetworkEvents(lobby);
    lobby.enter();
    NetworkServices.awards.addNetwork(lobby);
    NetworkServices.notifications.addNetwork(lobby, 'lobby');
    this.callEvent(LobbyNetworkCall.NEW_LOBBY_NETWORK);
    return lobby;
  }

  openTable(
    tableId: string,
    uiReferrer: string = UiReferrer.UNKNOWN,
    tournamentId = '',
    windfallId = '',
    clanId = '',
    trySitInWhenTableOpened = false,
  ): HubTable | undefined {
    this.endLeaving(tableId);
    const former = this.getTable(tableId, tournamentId);
    const open = hasEnded(former) ? undefined : former;
    const table =
      open ??
      this.maker(ConnectionMakers.table)?.(...this.address, tableId, uiReferrer, tournamentId, windfallId);
    if (!table) return undefined;
    table.trySitInWhenTableOpened = trySitInWhenTableOpened;
    if (open) table.reseat(tableId);
    else {
      table.clanId = clanId;
      this.addTable(table);
      NetworkServices.notifications.addNetwork(table, 'table');
      this.start(table);
      if (former) this.replaceTable(former, table);
    }
    return table;
  }

  /** Replaces a closed connection with a new one, also in front. A closed connection can't enter again. */
  replaceTable(closed: HubTable, table: HubTable): void {
    if (closed === this.selectedTable || this._route.awaits(closed)) this.selectTable(table);
    this.stopTable(closed);
  }

  openTournament(tournamentId: string, isRemote = false): HubTournament | undefined {
    const offset = this._lobby?.serverTime.runtimeOffset ?? -1;
    return (
      this.tournaments.find(open => String(open.tournamentId) === String(tournamentId)) ??
      this.add(
        this.tournaments,
        this.maker(ConnectionMakers.tournament)?.(...this.address, tournamentId, isRemote, offset),
      )
    );
  }

  openClan(clanId: string): HubClan | undefined {
    const open = this.clans.find(clan => String(clan.clanId) === String(clanId));
    if (open) return open;
    const clan = this.add(this.clans, this.maker(ConnectionMakers.clan)?.(...this.address, clanId));
    clan?.addEvent(LobbyNetworkCall.OPEN_TABLE, (_type, _clan, order: OpenTableRequest) =>
      this._route.open(order, false),
    );
    return clan;
  }

  openWindfall(windfallId: string): HubWindfall | undefined {
    QVLog.info(`[networks] Open windfall ${windfallId}`, this);
    if (this._windfall && String(this._windfall.windfallId) === String(windfallId)) return this._windfall;
    this.stopWindfall();
    return (this._windfall = this.maker(ConnectionMakers.windfall)?.(windfallId));
  }

  /** Ends the message to the table's server: the server knows that the player has left, or the player returns. */
  endLeaving(tableId: string): void {
    // A connection that the player has left may still be in the list.
    for (const table of this.tables) if (table.tableId === tableId) table.leaveUnheard = false;
    this.leaving.get(tableId)?.destructor();
    this.leaving.delete(tableId);
  }

  /** Adds a table that replays a log. */
  openDebugTable(table: HubTable): HubTable {
    this.addTable(table);
    this.networks.push(table);
    this.addNetworkEvents(table, false);
    return table;
  }

  openDebugTournament(tournament: HubTournament): HubTournament {
    this.addNetworkEvents(tournament);
    return tournament;
  }

  // ---------------------------------------------------------------- finding and selecting

  getTable(
    tableId: string,
    tournamentId?: string,
    ignoreEntryId = false,
    priorityEntryId?: string,
  ): HubTable | undefined {
    const tables = ofTournament(this.tables, tournamentId);
    return findTable(tables, tableId, ignoreEntryId, priorityEntryId, tournamentId);
  }

  /** Brings a table to the front, immediately or when it opens. */
  selectTable(table: HubTable): void {
    // A swipe may end at a table that has just been removed.
    if (!this.tables.includes(table)) return;
    this._route.wish = table.opened ? undefined : { table };
    if (!table.opened) return;
    this.selectedTable = table;
    this.callEvent(SimpleCall.SELECT, table);
  }

  /**
   * Brings the table with this id to the front, even if the server hasn't opened it yet. With `goToTablesOnOpen`, the
   * hub raises "openTable" when it opens.
   */
  selectTableById(tableId: string, tournamentId = '', isBoost = false, goToTablesOnOpen = false): void {
    const table =
      ofTournament(this.tables, tournamentId).find(open => open.tableId === tableId) ??
      this.tables.find(open => isBoost && baseId(open.tableId) === baseId(tableId));
    if (table) this.selectTable(table);
    else this._route.wish = { tableId, tournamentId, leads: goToTablesOnOpen };
  }

  /** Lets the next new table replace this one in front, if this one is still in front then. */
  followTable(table: unknown): void {
    const after = this.tables.find(open => open === table);
    if (after || this._route.wish?.after) this._route.wish = after && { after };
  }

  /** Handles a tap on a row of the lobby if the row is one of the player's games. */
  processDefaultActionMobile(
    item: LobbyItem | null | undefined,
    uiReferrer?: string,
  ): DefaultActionResult | undefined {
    return item ? this._route.defaultAction(item, uiReferrer) : undefined;
  }

  waitForSwap(tableId: string): void {
    this._route.waitingToSwap.add(tableId);
  }

  clearWaitForSwap(): void {
    this._route.waitingToSwap.clear();
  }

  // ---------------------------------------------------------------- stopping

  stopTable(table: HubTable): void {
    const { tables } = this;
    const index = tables.indexOf(table);
    if (index < 0) return;
    this.stop(tables, table);
    if (this._route.awaits(table)) this._route.wish = undefined;
    if (table === this.selectedTable) {
      const neighbours = [...tables.slice(index), ...tables.slice(0, index).toReversed()];
      this.selectedTable = neighbours.find(({ opened }) => opened);
    }
    this.callEvent(SimpleCall.REMOVED, table);
    const { leaveUnheard, tableId, tournamentId, unseenResult } = table;
    if (leaveUnheard) this.leave(tableId);
    if (unseenResult) this._lobby?.tellResult(unseenResult);
    // Hide the invitation to the tournament: it has no table left.
    if (tournamentId && !ofTournament(this.tables, tournamentId).length)
      this.callEvent(NetworkCall.HIDE_NOTIFICATION, { id: NotificationType.TOURNAMENT + tournamentId });
    if (!this.tables.length) this.callEvent(NetworkCall.HIDE_NOTIFICATION, { id: TOURNAMENT_ACTIVE });
    // The table's chips are back in the wallet.
    this._lobby?.balance.update();
  }

  stopClosedTables(): void {
    for (const table of this.tables.toReversed()) if (table.closed) this.stopTable(table);
  }

  stopTournament(tournamentId: string): void {
    this.stop(
      this.tournaments,
      this.tournaments.find(open => String(open.tournamentId) === String(tournamentId)),
    );
  }

  stopClan(clanId: string): void {
    this.stop(
      this.clans,
      this.clans.find(open => String(open.clanId) === String(clanId)),
    );
  }

  stopClans(): void {
    for (const clan of this.clans.toReversed()) this.stop(this.clans, clan);
  }

  /** Ends the view of the current windfall. With an id, only if that windfall is shown. */
  stopWindfall(windfallId = this._windfall?.windfallId): void {
    if (String(windfallId) !== String(this._windfall?.windfallId)) return;
    this._windfall?.destructor();
    this._windfall = undefined;
  }

  stopAllNetworks(): void {
    this._recovery.stop();
    NetworkServices.awards.removeNetworks();
    NetworkServices.notifications.removeNetworks();
    this._lobby?.destructor();
    this._lobby = undefined;
    this.selectedTable = undefined;
    this._session.removeEvent(SimpleCall.ACTION, this.eventListenerSession, this);
    // Forget the table that this player waited for: it must not open for the next player.
    this._route = new TableRoute(this);
    for (const table of this.tables.splice(0)) this.callEvent(SimpleCall.REMOVED, table);
    this.tournaments.length = this.clans.length = 0;
    while (this.networks.length) this.networks.pop()!.destructor();
    for (const tableId of this.leaving.keys()) this.endLeaving(tableId);
    this.stopWindfall();
    this._clearing.reset();
  }

  // ---------------------------------------------------------------- errors

  /** `target` is the connection or view that found the error. */
  handleCriticalError(code: string, description: string | undefined, target: unknown): Promise<void> {
    return this._errors.handle(code, description, target, target === this._lobby);
  }

  sendErrorToSupport(senderType: string, sender: string, code: string): void {
    this._errors.sendErrorToSupport(senderType, sender, code);
  }

  notificationNetworkError(code: string): void {
    this.showError(code, getInternalErrorMessage(code));
  }

  // ---------------------------------------------------------------- keeping the connections

  private get address(): [url: string, sessionId: string] {
    return [this._session.serverUrls[0] ?? '', this._session.sessionId];
  }

  private showError(id: string, message: string): void {
    const notice: Notice = {
      id,
      state: NotificationState.ERROR,
      priority: NotificationPriority.MEDIUM,
      message,
    };
    this.callEvent(NetworkCall.SHOW_NOTIFICATION, notice);
  }

  /**
   * Returns the function that creates a connection. If this client has none, it raises the error that screens expect
   * from the server.
   */
  private maker<T>(slot: Slot<T>): T | undefined {
    if (slot.filled) return slot.value;
    const description = `This client has no ${slot.name}`;
    const message = '{locale|STR_NOT_AVAILABLE_HERE}';
    QVLog.warn(`[networks] ${description}`, this);
    this.showError(NotificationType.UNSUPPORTED_GAME, message);
    this._lobby?.callEvent(NetworkCall.REQUEST_ERROR, { code: '', description, message });
    return undefined;
  }

  private add<T extends Network>(list: T[], network: T | undefined): T | undefined {
    if (!network) return undefined;
    list.push(network);
    this.start(network);
    return network;
  }

  private addTable(table: HubTable): void {
    this.tables.push(table);
    const opened = () => {
      table.removeEvent(NetworkCall.OPEN, opened);
      // Add the table first: the strip and the page must have it in their lists before it comes to the front.
      this.callEvent(SimpleCall.ADDED, table);
      if (!this.selectedTable || this._route.wishFor(table)) this.selectTable(table);
    };
    const failed = () => table.opened || this.stopTable(table);
    for (const type of [NetworkCall.INTERRUPTED, NetworkCall.CLOSE])
      table.addEvent(type, failed, this, EventCallPriority.LAST_CALL);
    listen(table, {
      [NetworkCall.OPEN]: opened,
      [TableNetworkCall.SET_TABLE_ID]: (_type, _table, order: OpenTableRequest) =>
        this._route.open({ ...order, uiReferrer: UiReferrer.RESEATING }, false),
    });
  }

  private start(network: Network): void {
    network.restorableDisconnect = this._recovery.shutdownAnnounced;
    if (!this._lobby) NetworkServices.awards.addNetwork(network);
    this.networks.push(network);
    this.addNetworkEvents(network);
    network.enter();
  }

  private leave(tableId: string): void {
    this.endLeaving(tableId);
    const table = new LeavingTable(...this.address, tableId, async () => {
      // An older list of the player's tables may still be on its way. It would open this table again.
      await this._lobby?.refreshMyGames(true, false);
      if (this.leaving.get(tableId) === table) this.endLeaving(tableId);
    });
    this.leaving.set(tableId, table);
    table.enter();
  }

  private stop<T extends Network>(list: T[], network: T | undefined): void {
    if (!network) return;
    this._recovery.forget(network);
    NetworkServices.awards.removeNetwork(network);
    NetworkServices.notifications.removeNetwork(network);
    remove(this.networks, network);
    network.destructor();
    remove(list, network);
  }

  /** Adds listeners that end with the connection. For a replay, `real` is false: it has no socket and no money. */
  private addNetworkEvents(network: Network, real = true): void {
    listen(network, {
      [NetworkCall.CLOSE]: type => this.callEvent(type, network),
      [NetworkCall.SHOW_NOTIFICATION]: (type, _network, notice: Notice) =>
        this.callEvent(type, this._route.adjust(notice)),
      [NetworkCall.HIDE_NOTIFICATION]: (type, _network, data) => this.callEvent(type, data),
      [LobbyNetworkCall.DELAYED_SHUTDOWN]: (_type, _network, restorable?: boolean) =>
        this._recovery.announceShutdown(restorable),
      [NetworkCall.ERROR]: (
        _type,
        _network,
        { code, description }: { code: string; description?: string },
      ) => {
        QVLog.info(`[socket] Received an error: ${code} ${description ?? ''}`, this);
        if (code !== ServerError.ERROR_047) void this.handleCriticalError(code, description, network);
      },
    });
    if (!real) return;
    const failed: EventCallback = (type, _network, data: { code?: number } | null) =>
      this._recovery.failed(network, type === NetworkCall.CONNECTION_LOST, data?.code);
    listen(network, {
      [NetworkCall.CONNECTION_ESTABLISHED]: () => this._recovery.established(network),
      [NetworkCall.CONNECTION_LOST]: failed,
      [NetworkCall.FAILED]: failed,
      [NetworkCall.ASYNCH_DATA]: (_type, _network, item: INode) => this.spreadNote(network, item),
    });
    Interfaces.cast(network, 'INetBalance')?.balance.addEvent(SimpleCall.REFRESH, () =>
      this.spreadBalance(network),
    );
  }

  /** Updates the balance on the other connections. The lobby is always updated, because the player looks there. */
  private spreadBalance(source: Network): void {
    if (source !== this._lobby) this._lobby?.balance.update();
    if (performance.now() - this._lastBalanceUpdate <= BALANCE_SPREAD_MS) return;
    this._lastBalanceUpdate = performance.now();
    for (const network of this.networks) {
      const closed = this.tables.some(table => table === network && table.closed);
      if (network !== source && !closed) Interfaces.cast(network, 'INetBalance')?.balance.update();
    }
  }

  /**
   * Copies a changed note to the other connections: the server only informs the one where it was written. Text and
   * colour are always saved together, so an outdated copy would overwrite one of them.
   */
  private spreadNote(source: Network, item: INode): void {
    if (XPath.nodeName(item) !== PokerProtocol.AD_PLAYER_NOTES_CHANGED || this._spreadNotes.has(item)) return;
    this._spreadNotes.add(item);
    for (const network of [...this.tables, ...this.tournaments]) if (network !== source) network.take(item);
  }

  private eventListenerSession(_type: string, _session: unknown, { action }: SessionResult): void {
    // A page may have opened the lobby again during the logout.
    if (action === WebSessionAction.LOGOUT_STARTED || action === WebSessionAction.LOGGED_OUT)
      this.stopAllNetworks();
  }
}
