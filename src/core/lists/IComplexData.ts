import type { IEventCaller } from '../events/Interfaces';

/**
 * Raises "change" itself when it changes inside: without data when all of it changed, with a key or a set of keys when
 * only these members did. The data tree keeps such values by reference and tells the watchers of their paths.
 */
export type IComplexData = IEventCaller;

declare module '../events/Interfaces' {
  interface Markers {
    IComplexData: IComplexData;
  }
}
