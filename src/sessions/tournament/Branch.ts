import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { DataService } from '../../data/DataService';
import { refill } from '../lobby/Lobby';

/**
 * A branch of the data tree. Its records and lists always stay the same objects, so that open views can follow them.
 */
export class Branch {
  constructor(readonly root: string) {}

  get<T>(key: string): T | undefined {
    return DataService.getData(DataService.join(this.root, key)) as T | undefined;
  }

  /** Writes a value. Undefined removes the key. A new list only refills the existing one. */
  set(key: string, value: unknown): void {
    const path = DataService.join(this.root, key);
    const held = this.get(key);
    if (Object.is(held, value)) return;
    if (held instanceof ArrayCollection && value instanceof ArrayCollection) refill(held, value.toArray());
    else if (value !== undefined) DataService.setData(path, value);
    else {
      // The tree announces a cleared field only if the field itself was written before, not its whole record.
      if (!(held instanceof ArrayCollection)) DataService.setData(path, held);
      DataService.clearData(path);
    }
  }

  /**
   * Writes some fields of a record one by one, so that only watchers of changed fields are called. `exists` is
   * written last, when the other fields are ready.
   */
  merge(key: string, fields: object): void {
    if (!this.get(key)) return this.set(key, fields);
    const { exists, ...rest } = fields as { readonly exists?: unknown };
    for (const [name, value] of Object.entries({ ...rest, ...('exists' in fields && { exists }) }))
      this.set(DataService.join(key, name), value);
  }

  /** Like `merge`, but also removes fields that the new record doesn't have, except those in `keep`. */
  replace(key: string, record: object, keep: readonly string[] = []): void {
    const stale = Object.keys(this.get<object>(key) ?? {}).filter(name => !keep.includes(name));
    this.merge(key, { ...Object.fromEntries(stale.map(name => [name, undefined])), ...record });
  }
}
