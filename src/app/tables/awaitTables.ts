import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { HubTable } from '../../sessions/hub/connections';
import type { PokerNetworks } from '../../sessions/hub/PokerNetworks';
import type { ITablesSelector } from '../../shell/pages/IApplication';

/**
 * Waits until every table of the hub is open, and drops those that fail. Answers what ends the wait. A table may have
 * failed long after it had come to the strip, whose places must stay those of the hub.
 */
export function awaitTables(
  hub: PokerNetworks,
  strip: Pick<ITablesSelector, 'removeTable'>,
  ready: () => void,
  failed: (message?: string) => void,
): () => void {
  const waits = new Subscriptions();
  const stop = () => {
    waits.clear();
    for (const table of hub.tables.toReversed()) {
      // One that opens closed is shown, with the reason.
      if (!table.interrupted && (table.opened || !table.closed)) continue;
      hub.stopTable(table);
      strip.removeTable(table, hub.selectedTable);
    }
  };
  const check = (what: string, message?: string) => {
    stop();
    const { length } = hub.tables;
    const pending = hub.tables.filter(table => !table.opened);
    QVLog.info(`[application][table] ${what}[${length - pending.length}/${length}]`, hub);
    if (!length) failed(message);
    else if (!pending.length) ready();
    for (const table of pending) {
      const cancel = (_type: string, { tableId }: HubTable, reason?: string) =>
        check(`TablePage cancel opened ${tableId}`, reason);
      waits.on(table, {
        [NetworkCall.OPEN]: () => check(`TablePage table opened ${table.tableId}`),
        [NetworkCall.INTERRUPTED]: cancel,
        [NetworkCall.CLOSE]: cancel,
      });
    }
  };
  check('Configurate networks ');
  return stop;
}
