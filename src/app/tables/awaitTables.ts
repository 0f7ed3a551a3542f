import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { HubTable } from '../../sessions/hub/connections';
import type { PokerNetworks } from '../../sessions/hub/PokerNetworks';

/** One that opens closed is shown, with the reason, and so is one that was given up later. */
const hasFailed = ({ interrupted, opened, closed }: HubTable) => !opened && (interrupted || closed);

/**
 * Waits until the table that the hub wants in front is open: the others may follow. Drops those that fail, also later, before they
 * have opened. Answers what ends that.
 */
export function awaitTables(
  hub: PokerNetworks,
  ready: () => void,
  failed: (message?: string) => void,
): () => void {
  const waits = new Subscriptions();
  let isReady = false;
  const stop = () => {
    waits.clear();
    for (const table of hub.tables.toReversed()) if (hasFailed(table)) hub.stopTable(table);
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
    isReady = !!hub.wantedTable?.opened;
    if (isReady) ready();
    else if (!length) failed(message);
    // The player may be called to another one, if the selected one is silent.
    else waits.on(hub, { [SimpleCall.SELECT]: () => check('TablePage goes to another table') });
  };
  check('Configurate networks ');
  return stop;
}
