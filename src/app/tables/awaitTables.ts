import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { HubTable } from '../../sessions/hub/connections';
import type { PokerNetworks } from '../../sessions/hub/PokerNetworks';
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
    // The player may be called to another one, if the selected one is silent.
    else waits.on(hub, { [SimpleCall.SELECT]: () => check('TablePage goes to another table') });
  };
  check('Configurate networks ');
  return () => {
    isReady = false;
    stop();
  };
}
