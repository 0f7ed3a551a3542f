import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';

/** How long the server may need for an answer, beside the way there and back. */
export const SERVER_MS = 2000;

export type OnAnswer = () => unknown;

/**
 * The pings that are under way on a connection. It keeps the order: with the answer to a ping, all that was sent before has
 * arrived.
 */
export class Pings {
  private readonly _sent: (OnAnswer | undefined)[] = [];
  private readonly _waits: IDelay[] = [];

  add(onAnswer: OnAnswer | undefined): void {
    this._sent.push(onAnswer);
  }

  /** The first one is answered. */
  take(): void {
    this._sent.shift()?.();
  }

  /** Calls when the server has had its time, unless the connection is lost. */
  wait(then: () => unknown): void {
    this._waits.push(Delay.wait(SERVER_MS, then, null, null, this._waits));
  }

  /** The connection is lost, and nobody knows what has arrived. */
  clear(): void {
    this._sent.length = 0;
    for (const delay of this._waits.splice(0)) delay.destructor();
  }
}
