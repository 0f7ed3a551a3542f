import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';

/** The maximum time that the server needs for an answer, without the time on the network. */
export const SERVER_MS = 2000;

export type OnAnswer = () => unknown;

/**
 * The unanswered pings of a connection. The order is kept: when a ping is answered, the server has received
 * everything that was sent before it.
 */
export class Pings {
  private readonly _sent: (OnAnswer | undefined)[] = [];
  private readonly _waits: IDelay[] = [];

  add(onAnswer: OnAnswer | undefined): void {
    this._sent.push(onAnswer);
  }

  /** Handles the answer to the oldest ping. */
  take(): void {
    this._sent.shift()?.();
  }

  /** Calls back after the server's maximum time, unless the connection is lost. */
  wait(then: () => unknown): void {
    this._waits.push(Delay.wait(SERVER_MS, then, null, null, this._waits));
  }

  /** Forgets all pings after a lost connection: nobody knows what has arrived. */
  clear(): void {
    this._sent.length = 0;
    for (const delay of this._waits.splice(0)) delay.destructor();
  }
}
