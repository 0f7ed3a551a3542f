/*
 * Turns the events of the shared loader into one promise: completion resolves it, an error rejects
 * it with the loader's message, and progress is passed on in between.
 */
import type { LoadingProgress } from '../../assets/packs/QueueLoader';
import { ResourceManager } from '../../assets/packs/ResourceManager';
import { SimpleCall } from '../../core/events/SimpleCall';

/** Loads packs. Calls `tell` with the number of loaded bytes. */
export function loadPacks(
  addresses: readonly string[],
  tell?: (progress: LoadingProgress) => void,
): Promise<void> {
  const { loader } = ResourceManager;
  return new Promise((resolve, reject) => {
    const listeners: Record<string, (type: string, target: unknown, data: any) => void> = {
      [SimpleCall.PROGRESS]: (_type, _loader, progress: LoadingProgress) => tell?.(progress),
      [SimpleCall.COMPLETE]: () => end(resolve),
      [SimpleCall.ERROR]: (_type, _loader, message: string) => end(() => reject(new Error(message))),
    };
    const end = (settle: () => void) => {
      // The loader outlives this call, so a listener left behind would also react to the next
      // load.
      for (const [type, listener] of Object.entries(listeners)) loader.removeEvent(type, listener);
      settle();
    };
    // The listeners are added before `load`, so an event raised during that call isn't missed.
    for (const [type, listener] of Object.entries(listeners)) loader.addEvent(type, listener);
    loader.load(addresses);
  });
}
