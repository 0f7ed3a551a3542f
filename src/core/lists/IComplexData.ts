import type { IEventCaller } from '../events/Interfaces';

/**
 * Value that raises "change" itself when its content changes. Without data, everything changed. With a key or
 * a set of keys, only these members changed.
 * The data tree keeps such values by reference and notifies the watchers of their paths.
 */
export type IComplexData = IEventCaller;

declare module '../events/Interfaces' {
  interface Markers {
    IComplexData: IComplexData;
  }
}
