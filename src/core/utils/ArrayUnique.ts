import { QVLog } from '../log/QVLog';
import { toJson } from './toJson';

/** An ordered list that never holds one element twice. */
export class ArrayUnique<T> extends Array<T> {
  /** Lists derived from this one (`map`, `filter`, `slice`) are ordinary. */
  static override get [Symbol.species](): ArrayConstructor {
    return Array;
  }

  override push(...items: T[]): number {
    for (const item of items) {
      if (this.includes(item)) QVLog.error(`Trying to store twice ${toJson(item)}`, this);
      else super.push(item);
    }
    return this.length;
  }
}
