import { SimpleCall } from '../../core/events/SimpleCall';
import { NetworkServices } from '../../services/NetworkServices';
import { hasLine, isMyTurn } from '../table/questions';
import { REACH_MS } from '../table/WaitingTables';
import type { HubTable } from './connections';

/** Why a table comes forward: the player has chosen it, he follows its call, or it comes by itself. */
export type Coming = 'chosen' | 'called' | 'comes';

/** Of a table that isn't there yet: that one, any of its tournament, or whichever comes while the player looks at `after`. */
interface Wish {
  readonly tableId?: string;
  readonly tournamentId?: string;
  readonly after?: HubTable;
  /** Wherever the player is by then. */
  readonly leads?: boolean;
}

/**
 * Decides which table is in front; the strip and the page of the tables follow. It is the open one that was asked for last. One
 * that is still opening is only wanted: the table before stays in front until then, and for as long as the player has a turn there.
 */
export class FrontTable {
  /** What the player has asked for last, if it isn't there yet. */
  wish: Wish | undefined;
  /** Also one that has yet to open, where it follows a closed one that the player still sees. */
  private _table: HubTable | undefined;
  private _wanted: { readonly table: HubTable; readonly why: Coming } | undefined;

  constructor(
    private readonly _hub: {
      readonly tables: readonly HubTable[];
      callEvent(type: string, data: unknown): void;
    },
  ) {}

  get table(): HubTable | undefined {
    return this._table?.opened ? this._table : undefined;
  }

  /** The one that was asked for last: the table in front, or one that has yet to come there. */
  get wanted(): HubTable | undefined {
    return this._wanted?.table ?? this._table;
  }

  /** The player's wish, if this is the table that he waits for. */
  wishFor({ tableId, tournamentId }: HubTable): Wish | undefined {
    const { wish } = this;
    const fits =
      wish?.tableId === tableId ||
      (!!tournamentId && wish?.tournamentId === tournamentId) ||
      (!!wish?.after && wish.after === this._table);
    return fits ? wish : undefined;
  }

  /** How long the player is left at a table counts from when it comes forward, not from when he asked for it. */
  choose(chosen: HubTable, why: Coming): void {
    // A swipe may end at a closed one whose place a new one has just taken.
    const { tables } = this._hub;
    const table = tables.includes(chosen) ? chosen : tables.find(({ tableId }) => tableId === chosen.tableId);
    if (!table) return;
    const { waitingTables } = NetworkServices;
    if (why === 'comes') {
      if (this._table && this._table !== table) waitingTables.left.add(this._table);
    } else if (table.opened) waitingTables.choose(why === 'called');
    if (why !== 'comes' && table !== this._table) this.wish = undefined;
    this.put(table, why);
    this._hub.callEvent(SimpleCall.SELECT, table);
  }

  /** Without a word to anybody. */
  put(table: HubTable, why: Coming = 'comes'): void {
    if (table.opened) this._table = table;
    const { _wanted: wanted } = this;
    // What the player has chosen still comes, after a turn elsewhere, say.
    if (why === 'comes' && wanted && wanted.why !== 'comes' && wanted.table !== table) return;
    this._wanted = table.opened ? undefined : { table, why };
  }

  /** It comes forward when the player comes to the tables and no turn runs there, or after that turn. */
  want(table: HubTable, why: Coming): void {
    if (table !== this._wanted?.table || why !== 'comes') this._wanted = { table, why };
  }

  /** The player is on his way to the tables. What he waits for there comes after a running turn. */
  approach(): void {
    this.leaveClosed();
    const now = performance.now();
    const turn = NetworkServices.waitingTables
      .look()
      .find(({ table, end, isTurn }) => isTurn && hasLine(table) && end - now > REACH_MS);
    if (turn && this._wanted) this._table = turn.table;
    this.look();
  }

  /** To be called when a table opens, and again and again after that. */
  look(): void {
    // The one that was asked for may be silent.
    this._table ??= this._hub.tables.find(({ opened }) => opened);
    const { _table: front, _wanted: wanted } = this;
    // Without a line the turn can't be played.
    if (wanted?.table.opened && !(front?.connected && isMyTurn(front))) this.choose(wanted.table, wanted.why);
  }

  /** Who looks at `table` stays there until `next` has opened. */
  replace(table: HubTable, next: HubTable): void {
    if (table === this._wanted?.table) this._wanted = { ...this._wanted, table: next };
    if (table !== this._table) return;
    this._table = next;
    this._hub.callEvent(SimpleCall.SELECT, next);
  }

  /** It was the one at `index` in the list. */
  remove(table: HubTable, index: number): void {
    if (table === this._wanted?.table) this._wanted = undefined;
    else if (table !== this._table) return;
    if (table === this._table) this._table = undefined;
    if (!this._table) this.fill(index);
  }

  /** Nobody looks any more at the closed one whose place the table in front has taken. */
  leaveClosed(): void {
    const { _table: front } = this;
    if (!front || front.opened) return;
    this.put(front);
    this.fill(this._hub.tables.indexOf(front));
  }

  /** The table that needs the player most comes next, else a neighbour. */
  private fill(index: number): void {
    const { tables } = this._hub;
    const open = [...tables.slice(index), ...tables.slice(0, index).toReversed()].filter(
      ({ opened }) => opened,
    );
    const urgent = NetworkServices.waitingTables.look()[0]?.table;
    this._table = urgent ?? open[0];
    if (!this._table && tables[0]) this._wanted ??= { table: tables[0], why: 'comes' };
  }

  clear(): void {
    this._table = this._wanted = this.wish = undefined;
  }
}
