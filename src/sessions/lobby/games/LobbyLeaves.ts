import type { Lobby } from '../Lobby';
import { LeavingTable } from './LeavingTable';

interface Leave {
  /** The player has given up the place in the table's waiting list, too. */
  readonly leavesList: boolean;
  /** Tells the server once more. */
  table?: LeavingTable;
}

/**
 * The cash tables that the player has left, but whose server may not know, as their line died with that. A leave is open until
 * the table confirms it, or until the player's list, asked for since, no longer names the table; while it does, the table is told
 * again.
 */
export class LobbyLeaves {
  private readonly _open = new Map<string, Leave>();

  /** `told`: a table has confirmed it, so that the list is old. */
  constructor(
    private readonly _lobby: Lobby,
    private readonly _told: () => void,
  ) {}

  get open(): readonly Leave[] {
    return [...this._open.values()];
  }

  has(tableId: string): boolean {
    return this._open.has(tableId);
  }

  add(tableId: string, leavesList: boolean): void {
    this.end(tableId);
    this._open.set(tableId, { leavesList });
  }

  /** The server knows, or the player has opened the table again. */
  end(tableId: string): void {
    this._open.get(tableId)?.table?.destructor();
    this._open.delete(tableId);
  }

  /** `asked` were open when the list was asked for. */
  compare(asked: readonly Leave[], listed: readonly string[]): void {
    for (const [tableId, leave] of this._open) {
      if (!asked.includes(leave)) continue;
      if (!listed.includes(tableId)) this.end(tableId);
      else {
        leave.table?.destructor();
        leave.table = new LeavingTable(this._lobby, tableId, leave.leavesList, () => {
          this.end(tableId);
          this._told();
        });
        leave.table.enter();
      }
    }
  }

  destructor(): void {
    for (const tableId of this._open.keys()) this.end(tableId);
  }
}
