import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';

/** How long the server may need for an answer, beside the line. */
export const SERVER_MS = 2000;

interface Ping {
  readonly sentAt: number;
  readonly onAnswer: (() => void) | undefined;
}

/** The pings that are under way on a line. It keeps the order: with the answer to one, all that was sent before has arrived. */
export class Pings {
  private readonly _sent: Ping[] = [];
  private readonly _waits: IDelay[] = [];

  add(onAnswer: (() => void) | undefined): void {
    this._sent.push({ sentAt: performance.now(), onAnswer });
  }

  /** The first one is answered. Gives how long that took. */
  take(): number | undefined {
    const ping = this._sent.shift();
    ping?.onAnswer?.();
    return ping && performance.now() - ping.sentAt;
  }

  /** Calls when the server has had its time, unless the line dies. */
  wait(then: () => unknown): void {
    this._waits.push(Delay.wait(SERVER_MS, then, null, null, this._waits));
  }

  /** The line is dead, and nobody knows what has arrived. */
  clear(): void {
    this._sent.length = 0;
    for (const delay of this._waits.splice(0)) delay.destructor();
  }
}
