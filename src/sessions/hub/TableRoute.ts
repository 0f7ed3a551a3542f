import { QVLog } from '../../core/log/QVLog';
import { toJson } from '../../core/utils/toJson';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { type Notice, TABLES_PAGE } from '../../net/vocabulary/views/Notice';
import { NetworkServices } from '../../services/NetworkServices';
import { baseId, withEntry } from '../games/tableIds';
import type { LobbyNetwork } from '../lobby/LobbyNetwork';
import { LobbyNetworkCall, type OpenTableRequest } from '../lobby/LobbyNetworkCall';
import type { TableConnection } from './connections';
import { mostUrgent } from './tableChoice';

/** The hub, as far as its tables go. */
export interface TableKeeper {
  readonly lobby: LobbyNetwork | undefined;
  readonly selectedTable: TableConnection | undefined;
  getTable(
    tableId: string,
    tournamentId?: string,
    ignoreEntryId?: boolean,
    priorityEntryId?: string,
  ): TableConnection | undefined;
  openTable(
    tableId: string,
    uiReferrer?: string,
    tournamentId?: string,
    windfallId?: string,
    clanId?: string,
  ): TableConnection | undefined;
  replaceTable(closed: TableConnection, table: TableConnection): void;
  selectTableById(
    tableId: string,
    tournamentId?: string,
    isBoost?: boolean,
    goToTablesOnOpen?: boolean,
  ): void;
  callEvent(type: string, data?: unknown): void;
}

/** A row of a lobby list: a table, a group of tables, a tournament or a windfall. */
export interface LobbyItem {
  readonly id?: string | undefined;
  readonly groupId?: string | undefined;
  readonly isTableGroup?: boolean | undefined;
}

/** What a row of the player's tables may have. */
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
  /** The row is none of the player's games. */
  readonly defaultActionNotWorked?: true;
}

/** Decides what an order to open a table means: a new connection or a move, and whether the player is taken there. */
export class TableRoute {
  /** The next table of this tournament that opens is selected. */
  selectOnOpen = '';
  /** The next table that opens takes the place of this one, if the player still looks at it. */
  followed: TableConnection | undefined;
  /** The table that the player has asked to see. */
  goToOnOpen: { readonly tableId: string; readonly tournamentId: string } | undefined;
  /** Watched tables that become the player's own when the server names the seat. */
  readonly waitingToSwap = new Set<string>();

  /** The tournament that started first; its first table is shown. */
  private _started = '';

  constructor(private readonly _hub: TableKeeper) {}

  tournamentStarted(tournamentId: string): void {
    this._started ||= tournamentId;
  }

  /** Who is taken to a tournament's table needs no invitation to it in the lobby. */
  adjust(notice: Notice): Notice {
    const action = notice.applyAction ?? '';
    if (!this._started || !action.startsWith(InteractionIds.ACTION_TO_TABLES)) return notice;
    return /\|([^_]*)_/.exec(action)?.[1] === this._started
      ? { ...notice, showOnlyOnPage: TABLES_PAGE }
      : notice;
  }

  open(order: OpenTableRequest, fromLobby: boolean): void {
    if (this.swap(order) || this.move(order)) return;
    const hub = this._hub;
    const { tableId, tournamentId = '', selectTable } = order;
    const former = order.prevTableId ? hub.getTable(order.prevTableId, tournamentId) : undefined;
    const table = hub.openTable(tableId, order.uiReferrer, tournamentId, order.windfallId, order.clanId);
    if (!table) return;
    if (former?.closed && hub.getTable(order.prevTableId!, tournamentId) === former)
      hub.replaceTable(former, table);
    const follows = !!this.followed && this.followed === hub.selectedTable;
    const awaited = !!this.selectOnOpen && this.selectOnOpen === tournamentId;
    if (!hub.selectedTable || awaited || selectTable || follows) {
      if (awaited) this.selectOnOpen = '';
      this.followed = undefined;
      hub.selectTableById(tableId, tournamentId);
    }
    const started = fromLobby && !!this._started && tournamentId === this._started;
    const wanted = this.goToOnOpen?.tableId === tableId && this.goToOnOpen.tournamentId === tournamentId;
    if (started) this._started = '';
    if (wanted) this.goToOnOpen = undefined;
    if (selectTable || started || wanted || order.isWindfallAndNeedToOpen)
      hub.callEvent(LobbyNetworkCall.OPEN_TABLE, order);
  }

  /** A tap on one of the player's own games leads to its table: of several, to the one that needs the player most. */
  defaultAction(item: LobbyItem, uiReferrer?: string): DefaultActionResult {
    const hub = this._hub;
    const myTables = (hub.lobby?.userTables.source ?? []) as readonly MyTable[];
    const rows = myTables.filter(
      row =>
        (item.id && [row.id, row.tournamentId, row.windfallId].includes(item.id)) ||
        (item.isTableGroup && item.groupId && item.groupId === row.groupId),
    );
    if (!rows.length) return { defaultActionNotWorked: true };

    NetworkServices.waitingTables.choose();
    const open: TableConnection[] = [];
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
      hub.selectTableById(table.tableId, table.tournamentId);
      table.uiReferrer = uiReferrer;
    } else if (missing)
      hub.selectTableById(withEntry(missing.id, missing.entriesId?.[0]), missing.tournamentId, false, true);
    return { switchToTables: !!table };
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

  /** Where both tables are open, the one that the player looks at stays. */
  private move({ tableId, prevTableId, tournamentId, priorityEntryId }: OpenTableRequest): boolean {
    if (!prevTableId) return false;
    const { selectedTable } = this._hub;
    const alive = (table: TableConnection | undefined) => (table?.closed ? undefined : table);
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
