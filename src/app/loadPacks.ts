/*
 * Wraps one run of the shared, event-based pack loader in a promise, which resolves on COMPLETE
 * and rejects with the loader's message on ERROR.
 */
import type { LoadingProgress } from '../assets/packs/QueueLoader';
import { ResourceManager } from '../assets/packs/ResourceManager';
import { SimpleCall } from '../core/events/SimpleCall';

/** Loads packs; tells how much of them is there, from 0 to 1. */
export function loadPacks(addresses: readonly string[], tell?: (part: number) => void): Promise<void> {
  const { loader } = ResourceManager;
  return new Promise((resolve, reject) => {
    const listeners: Record<string, (type: string, target: unknown, data: any) => void> = {
      // An unknown total of 0 counts as no progress, which avoids a division by zero.
      [SimpleCall.PROGRESS]: (_type, _loader, { loadedBytes, totalBytes }: LoadingProgress) =>
        tell?.(totalBytes ? loadedBytes / totalBytes : 0),
      [SimpleCall.COMPLETE]: () => end(resolve),
      [SimpleCall.ERROR]: (_type, _loader, message: string) => end(() => reject(new Error(message))),
    };
    // The loader outlives this call, so all three listeners go before the promise settles;
    // otherwise later loads would still reach them.
    const end = (settle: () => void) => {
      for (const [type, listener] of Object.entries(listeners)) loader.removeEvent(type, listener);
      settle();
    };
    for (const [type, listener] of Object.entries(listeners)) loader.addEvent(type, listener);
    loader.load(addresses);
  });
}
