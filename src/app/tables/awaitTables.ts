import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { NetworkCall } from '../../net/connection/NetworkCall';
import type { HubTable } from '../../sessions/hub/connections';
import type { PokerNetworks } from '../../sessions/hub/PokerNetworks';
import { isMyTurn } from '../../sessions/table/questions';

/** Nobody is kept longer from the other tables by a silent one. */
const SILENCE_MS = 2000;

/** They have never opened. One that opens closed is shown, with the reason, and so is one that was given up later. */
export function dropFailed(hub: PokerNetworks): void {
  for (const table of hub.tables.toReversed())
    if (!table.opened && (table.interrupted || table.closed)) hub.stopTable(table);
}

/**
 * Waits until the table that the hub wants in front is open: the others may follow, and if it is silent, so may that one. Answers
 * what ends that.
 */
export function awaitTables(
  hub: PokerNetworks,
  ready: () => void,
  failed: (message?: string) => void,
): () => void {
  const waits = new Subscriptions();
  const end = performance.now() + SILENCE_MS;
  const stop = () => {
    waits.clear();
    dropFailed(hub);
  };
  const check = (what: string, message?: string) => {
    stop();
    const { length } = hub.tables;
    const pending = hub.tables.filter(table => !table.opened);
    QVLog.info(`[application][table] ${what}[${length - pending.length}/${length}]`, hub);
    hub.front.approach();
    const { selectedTable, wantedTable } = hub;
    const timeLeft = end - performance.now();
    if (selectedTable && (selectedTable === wantedTable || isMyTurn(selectedTable) || timeLeft <= 0))
      return ready();
    if (!length) return failed(message);
    const cancel = (_type: string, { tableId }: HubTable, reason?: string) =>
      check(`TablePage cancel opened ${tableId}`, reason);
    for (const table of pending)
      waits.on(table, { [NetworkCall.INTERRUPTED]: cancel, [NetworkCall.CLOSE]: cancel });
    waits.on(hub, {
      [SimpleCall.ADDED]: (_type, _hub, { tableId }: HubTable) => check(`TablePage table opened ${tableId}`),
    });
    if (timeLeft <= 0) return;
    const wait = Delay.wait(timeLeft, () => check('TablePage waits no longer'));
    waits.add(() => wait.destructor());
  };
  check('Configurate networks ');
  return stop;
}
