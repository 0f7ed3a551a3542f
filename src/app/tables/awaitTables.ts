import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import type { PokerNetworks } from '../../sessions/hub/PokerNetworks';
import { LAST_CALL_MS, type WaitingTable } from '../../sessions/table/WaitingTables';
import type { ITablesSelector } from '../../shell/pages/IApplication';

/** One that opens closed is shown, with the reason. */
const hasFailed = ({ interrupted, opened, closed }: HubTable) => interrupted || (closed && !opened);

/**
 * Waits until the selected table of the hub is open: the others may follow. Drops those that fail, also later, before they have
 * opened. Answers what ends that. A table may have failed long after it had come to the strip, whose places must stay those of
 * the hub.
 */
export function awaitTables(
  hub: PokerNetworks,
  strip: Pick<ITablesSelector, 'removeTable'>,
  ready: () => void,
  failed: (message?: string) => void,
): () => void {
  const waits = new Subscriptions();
  let isReady = false;
  const stop = () => {
    waits.clear();
    for (const table of hub.tables.toReversed()) {
      // By then the page itself sees to those that are open.
      if (!hasFailed(table) || (isReady && table.opened)) continue;
      hub.stopTable(table);
      if (table.opened) strip.removeTable(table, hub.selectedTable);
    }
  };
  const check = (what: string, message?: string) => {
    stop();
    const { length } = hub.tables;
    const pending = hub.tables.filter(table => !table.opened);
    QVLog.info(`[application][table] ${what}[${length - pending.length}/${length}]`, hub);
    for (const table of pending) {
      const cancel = (_type: string, { tableId }: HubTable, reason?: string) =>
        check(`TablePage cancel opened ${tableId}`, reason);
      waits.on(table, {
        [NetworkCall.OPEN]: () => check(`TablePage table opened ${table.tableId}`),
        [NetworkCall.INTERRUPTED]: cancel,
        [NetworkCall.CLOSE]: cancel,
      });
    }
    if (isReady) return;
    isReady = !!hub.selectedTable?.opened;
    if (isReady) ready();
    else if (!length) failed(message);
    else waits.on(NetworkServices.waitingTables, { [SimpleCall.REFRESH]: goWhereTimeIsShort });
  };
  /** The selected one may be silent for long, and nothing else leads to the others meanwhile. */
  const goWhereTimeIsShort = (_type: string, _source: unknown, waiting: readonly WaitingTable[]) => {
    const [first] = waiting.filter(({ table }) => table.opened && table.connected);
    if (!first || first.end - performance.now() > LAST_CALL_MS) return;
    hub.selectTableByIndex(hub.tables.indexOf(first.table));
    check(`TablePage goes to ${first.table.tableId}`);
  };
  check('Configurate networks ');
  return () => {
    isReady = false;
    stop();
  };
}
