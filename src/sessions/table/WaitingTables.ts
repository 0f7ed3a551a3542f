import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Timer } from '../../core/time/Timer';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../hub/connections';
import { awaitsMeUntil } from './questions';

declare module '../../services/NetworkServices' {
  interface Services {
    waitingTables: WaitingTables;
  }
}

const LOOK_MS = 250;
/** So much time before an answer is due the player is called again. */
export const LAST_CALL_MS = 6000;

/** A table that waits for the player, and until when, by the local clock. */
export interface WaitingTable {
  readonly table: HubTable;
  readonly end: number;
}

/**
 * Tells all who call the player which tables wait for him, the most urgent first. Nothing says when an answer has gone out,
 * or the time for it is over: so this looks again and again, and raises "refresh" each time.
 */
export class WaitingTables extends EventCaller {
  private readonly _timer = new Timer(LOOK_MS);

  constructor() {
    super();
    this._timer.addEvent(SimpleCall.TIMER, this.tell, this);
  }

  start(): void {
    this._timer.start();
  }

  tell(): void {
    this.callEvent(SimpleCall.REFRESH, this.look());
  }

  look(): readonly WaitingTable[] {
    const waiting = NetworkServices.networks.tables.flatMap(table => {
      const end = awaitsMeUntil(table);
      return end === undefined ? [] : [{ table, end }];
    });
    return waiting.toSorted((a, b) => a.end - b.end);
  }
}
