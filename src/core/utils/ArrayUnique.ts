import { QVLog } from '../log/QVLog';
import { toJson } from './toJson';

/** Ordered list without duplicates. */
export class ArrayUnique<T> extends Array<T> {
  /** Lists made from this one (`map`, `filter`, `slice`) are normal arrays. */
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
