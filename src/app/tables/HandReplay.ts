import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { BackTarget } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { HistoryManager } from '../../sessions/table/history/HistoryManager';
import { HistoryNetwork } from '../../sessions/table/history/HistoryNetwork';
import type { ITableSession } from '../../sessions/table/ITableSession';
import type { PageLocks } from './PageLocks';
import type { PageTable } from './TableController';

/** Switches a table to the replay of its last hand, and back to the game. */
export class HandReplay implements BackTarget {
  readonly temporary = false;
  private readonly _network = new HistoryNetwork();
  private readonly _switch = new Subscriptions();
  private _table: PageTable | undefined;

  /** `switched` is called each time a table has switched to its replay or back. */
  constructor(
    private readonly _locks: PageLocks,
    private readonly _switched: () => void = () => {},
  ) {}

  /** The table that shows the replay. */
  get table(): PageTable | undefined {
    return this._table;
  }

  show(table: PageTable): void {
    const { network } = table;
    const tableId = network.historyTableId;
    // `lastHand` is empty if the state still shows the only stored hand.
    const hand = network.status.lastHand || HistoryManager.getLastHand(tableId);
    if (this._table || !(hand > 0 && HistoryManager.existHand(tableId, hand))) return;
    this._table = table;
    Resolution.back.add(this);
    HistoryManager.canClearHands = false;
    network.pause();
    this._network.loadDetails(tableId, hand);
    this.bind(table, this._network, 'show last hand');
    this._network.showHand(tableId, hand);
    network.resume();
  }

  /** Returns to the game. With `behind`, another table slides in meanwhile, and only that slide locks the page. */
  backToGame(behind = false): void {
    const table = this._table;
    if (!table) return;
    this.drop();
    this.bind(table, table.network, behind ? undefined : 'back to game');
  }

  back(): void {
    this.backToGame();
  }

  /** Ends the replay, but doesn't switch the table back to its game. */
  drop(): void {
    this._switch.clear();
    if (!this._table) return;
    this._table = undefined;
    Resolution.back.remove(this);
    HistoryManager.canClearHands = true;
    this._network.queueClear();
  }

  destructor(): void {
    this.drop();
    this._network.destructor();
  }

  private bind({ game }: PageTable, network: ITableSession, lockedFor?: string): void {
    // Another table may still be switching back.
    this._switch.clear();
    if (lockedFor) {
      this._locks.set('Switching', true, lockedFor);
      this._switch.add(() => this._locks.set('Switching', false, 'switch history'));
    }
    game.clearDistributors();
    this._switch.on(game, {
      [SimpleCall.COMPLETE]: () => {
        this._switch.clear();
        this._switched();
      },
    });
    game.net = network;
  }
}
