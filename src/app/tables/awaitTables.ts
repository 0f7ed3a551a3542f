import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { HubTable } from '../../sessions/hub/connections';
import type { PokerNetworks } from '../../sessions/hub/PokerNetworks';

/** Nobody is kept longer from the other tables by a silent one. */
const SILENCE_MS = 2000;

/** One that opens closed is shown, with the reason, and so is one that was given up later. */
const hasFailed = ({ interrupted, opened, closed }: HubTable) => !opened && (interrupted || closed);

/**
 * Waits until the table that the hub wants in front is open: the others may follow, and if it is silent, so may that one. Drops
 * those that fail, also later, before they have opened. Answers what ends that.
 */
export function awaitTables(
  hub: PokerNetworks,
  ready: () => void,
  failed: (message?: string) => void,
): () => void {
  const waits = new Subscriptions();
  const end = performance.now() + SILENCE_MS;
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
    const cancel = (_type: string, { tableId }: HubTable, reason?: string) =>
      check(`TablePage cancel opened ${tableId}`, reason);
    for (const table of pending)
      waits.on(table, { [NetworkCall.INTERRUPTED]: cancel, [NetworkCall.CLOSE]: cancel });
    waits.on(hub, {
      [SimpleCall.ADDED]: (_type, _hub, { tableId }: HubTable) => check(`TablePage table opened ${tableId}`),
    });
    if (isReady) return;
    hub.front.look();
    const { selectedTable, wantedTable } = hub;
    const timeLeft = end - performance.now();
    isReady = !!selectedTable && (selectedTable === wantedTable || timeLeft <= 0);
    if (isReady) return ready();
    if (!length) return failed(message);
    if (timeLeft <= 0) return;
    const wait = Delay.wait(timeLeft, () => check('TablePage waits no longer'));
    waits.add(() => wait.destructor());
  };
  check('Configurate networks ');
  return stop;
}
