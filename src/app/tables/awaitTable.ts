import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Delay } from '../../core/time/Delay';
import { ANSWER_LIMIT } from '../../lobby/OpeningLock';
import type { PokerNetworks } from '../../sessions/hub/PokerNetworks';

/**
 * Calls `ready` when the hub has a table in front, or `failed` if none opens. Returns a function that ends the wait.
 */
export function awaitTable(
  hub: PokerNetworks,
  ready: () => void,
  failed: (message: string) => void,
): () => void {
  const waits = new Subscriptions();
  const end = () => waits.clear();
  const fail = (message: string) => {
    end();
    failed(message);
  };
  const check = () => {
    if (hub.selectedTable) {
      end();
      ready();
    } else if (!hub.tables.length) fail('No table is left');
  };
  const limit = Delay.wait(ANSWER_LIMIT, () => fail('No table has opened'));
  waits.add(() => limit.destructor());
  waits.on(hub, { [SimpleCall.SELECT]: check, [SimpleCall.REMOVED]: check });
  check();
  return end;
}
