import { QVLog } from '../../core/log/QVLog';
import { toJson } from '../../core/utils/toJson';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { type Notice, TABLES_PAGE } from '../../net/vocabulary/views/Notice';
import { baseId, withEntry } from '../games/tableIds';
import type { LobbyNetwork } from '../lobby/LobbyNetwork';
import { LobbyNetworkCall, type OpenTableRequest } from '../lobby/LobbyNetworkCall';
import type { HubTable } from './connections';
import { hasEnded, mostUrgent, ofTournament } from './tableChoice';

/** The parts of the hub that its tables use. */
export interface TableKeeper {
  readonly lobby: LobbyNetwork | undefined;
  readonly tables: readonly HubTable[];
  readonly selectedTable: HubTable | undefined;
  getTable(
    tableId: string,
    tournamentId?: string,
    ignoreEntryId?: boolean,
    priorityEntryId?: string,
  ): HubTable | undefined;
  openTable(
    tableId: string,
    uiReferrer?: string,
    tournamentId?: string,
    windfallId?: string,
    clanId?: string,
  ): HubTable | undefined;
  replaceTable(closed: HubTable, table: HubTable): void;
  selectTableById(
    tableId: string,
    tournamentId?: string,
    isBoost?: boolean,
    goToTablesOnOpen?: boolean,
  ): void;
  selectTable(table: HubTable): void;
  endLeaving(tableId: string): void;
  callEvent(type: string, data?: unknown): void;
}

/** A row of a lobby list: a table, a group of tables, a tournament or a windfall. */
export interface LobbyItem {
  readonly id?: string | undefined;
  readonly groupId?: string | undefined;
  readonly isTableGroup?: boolean | undefined;
}

/** A row in the list of the player's tables. */
interface MyTable extends LobbyItem {
  readonly id: string;
  readonly type: string;
  readonly tournamentId?: string | undefined;
  readonly windfallId?: string | undefined;
  readonly isBoost?: boolean;
  readonly entriesId?: readonly string[];
}

export interface DefaultActionResult {
  readonly switchToTables?: boolean;
  /** Set if the row isn't one of the player's games. */
  readonly defaultActionNotWorked?: true;
}

/** The table that the player waits for. It comes to the front when it opens. */
interface Wish {
  /** The connection, if it already exists. */
  readonly table?: HubTable;
  readonly tableId?: string;
  /** Any table of this tournament fulfils the wish. */
  readonly tournamentId?: string;
  /** Any new table fulfils the wish, if this one is still in front. */
  readonly after?: HubTable;
  /** True if the player also wants to go to the tables page. */
  readonly leads?: boolean;
}

/**
 * Handles orders to open a table: decides between a new connection and a move, and whether the table comes to the
 * front.
 */
export class TableRoute {
  wish: Wish | undefined;
  /** Watched tables that become the player's own tables when the server assigns the seat. */
  readonly waitingToSwap = new Set<string>();

  /** The first tournament that started. Its first table is shown. */
  private _started = '';

  constructor(private readonly _hub: TableKeeper) {}

  awaits(table: HubTable): boolean {
    return table === this.wish?.table;
  }

  tournamentStarted(tournamentId: string): void {
    this._started ||= tournamentId;
  }

  /** Hides the lobby's invitation to a tournament if the player is taken to its table anyway. */
  adjust(notice: Notice): Notice {
    const action = notice.applyAction ?? '';
    if (!this._started || !action.startsWith(InteractionIds.ACTION_TO_TABLES)) return notice;
    return /\|([^_]*)_/.exec(action)?.[1] === this._started
      ? { ...notice, showOnlyOnPage: TABLES_PAGE }
      : notice;
  }

  open(order: OpenTableRequest, fromLobby: boolean): void {
    const hub = this._hub;
    const { tableId, tournamentId = '', selectTable, prevTableId: before = '' } = order;
    hub.endLeaving(tableId);
    // The client may have missed a move while the connection was down.
    const isMissed = !hub.getTable(before, tournamentId);
    const prevTableId = (isMissed && this.lastTableOf(tableId, tournamentId)) || before;
    if (this.swap(order) || this.move({ ...order, prevTableId })) return;
    const former = prevTableId ? hub.getTable(prevTableId, tournamentId) : undefined;
    const table = hub.openTable(tableId, order.uiReferrer, tournamentId, order.windfallId, order.clanId);
    if (!table) return;
    // Read the wish first: a selection ends it.
    const wish = this.wishFor(table);
    if (former && hasEnded(former) && hub.tables.includes(former)) hub.replaceTable(former, table);
    if (wish || selectTable) hub.selectTable(table);
    const hasStarted = fromLobby && !!tournamentId && tournamentId === this._started;
    if (hasStarted) this._started = '';
    if (selectTable || hasStarted || wish?.leads || order.isWindfallAndNeedToOpen)
      hub.callEvent(LobbyNetworkCall.OPEN_TABLE, order);
  }

  /** Handles a tap on one of the player's games. If it has several tables, the most urgent one comes to the front. */
  defaultAction(item: LobbyItem, uiReferrer?: string): DefaultActionResult {
    const hub = this._hub;
    const myTables = (hub.lobby?.userTables.source ?? []) as readonly MyTable[];
    const rows = myTables.filter(
      row =>
        (item.id && [row.id, row.tournamentId, row.windfallId].includes(item.id)) ||
        (item.isTableGroup && item.groupId && item.groupId === row.groupId),
    );
    if (!rows.length) return { defaultActionNotWorked: true };

    const open: HubTable[] = [];
    let missing: MyTable | undefined;
    for (const row of rows) {
      const table = hub.getTable(row.id, row.tournamentId, !row.isBoost, row.entriesId?.[0]);
      if (table) open.push(table);
      else {
        QVLog.info(`[networks] Non-opened my table detected:${toJson(row)}`, hub);
        void hub.lobby?.requests.openTable(
          row.id,
          row.type,
          row.entriesId?.[0],
          row.tournamentId,
          uiReferrer,
        );
        missing = row;
      }
    }
    const table = mostUrgent(open);
    if (table) {
      hub.selectTable(table);
      if (uiReferrer) table.uiReferrer = uiReferrer;
    } else if (missing)
      hub.selectTableById(withEntry(missing.id, missing.entriesId?.[0]), missing.tournamentId, false, true);
    return { switchToTables: !!table };
  }

  /** Returns the player's wish if this table fulfils it. */
  wishFor(table: HubTable): Wish | undefined {
    const { wish } = this;
    const { tableId, tournamentId } = table;
    const fits =
      this.awaits(table) ||
      wish?.tableId === tableId ||
      (!!tournamentId && wish?.tournamentId === tournamentId) ||
      (!!wish?.after && wish.after === this._hub.selectedTable);
    return fits ? wish : undefined;
  }

  /**
   * Returns the last known table of an entry. The list of the player's tournaments may report a move before the table
   * does.
   */
  private lastTableOf(tableId: string, tournamentId: string): string | undefined {
    const [table, entryId] = tableId.split('@');
    const isLast = (other: HubTable) => other.entryId === entryId && baseId(other.tableId) !== table;
    return tournamentId && entryId
      ? ofTournament(this._hub.tables, tournamentId).find(isLast)?.tableId
      : undefined;
  }

  private swap({ tableId }: OpenTableRequest): boolean {
    for (const watched of this.waitingToSwap) {
      if (!watched.split('@').includes(baseId(tableId))) continue;
      this.waitingToSwap.delete(watched);
      const table = this._hub.getTable(watched);
      table?.reseat(tableId);
      if (table) return true;
    }
    return false;
  }

  /** Moves the player to another table. If both tables are open, the one in front stays. */
  private move({ tableId, prevTableId, tournamentId, priorityEntryId }: OpenTableRequest): boolean {
    if (!prevTableId) return false;
    const { selectedTable } = this._hub;
    const alive = (table: HubTable | undefined) => (hasEnded(table) ? undefined : table);
    const next = alive(this._hub.getTable(tableId, tournamentId, true, priorityEntryId));
    const former = alive(this._hub.getTable(prevTableId, tournamentId));
    const [kept, dropped] = !next || former === selectedTable ? [former ?? next, next] : [next, former];
    if (dropped && dropped !== kept) {
      const selected = selectedTable ? ` selected: ${selectedTable.tableId}` : '';
      QVLog.info(
        `[socket] Both new and old table exists, remove table: ${dropped.tableId}${selected}`,
        this._hub,
      );
      dropped.leaving = true;
      dropped.close();
    }
    kept?.reseat(tableId);
    return !!kept;
  }
}
