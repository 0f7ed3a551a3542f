import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';

/** How long the server may need for an answer, beside the line. */
export const SERVER_MS = 2000;

/** Hears how many milliseconds the answer took. */
export type OnAnswer = (lag: number) => void;

interface Ping {
  readonly sentAt: number;
  readonly onAnswer: OnAnswer | undefined;
}

/** The pings that are under way on a line. It keeps the order: with the answer to one, all that was sent before has arrived. */
export class Pings {
  private readonly _sent: Ping[] = [];
  private readonly _waits: IDelay[] = [];

  add(onAnswer: OnAnswer | undefined): void {
    this._sent.push({ sentAt: performance.now(), onAnswer });
  }

  /** The first one is answered. Gives how long that took. */
  take(): number | undefined {
    const ping = this._sent.shift();
    const lag = ping && performance.now() - ping.sentAt;
    if (lag !== undefined) ping?.onAnswer?.(lag);
    return lag;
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
