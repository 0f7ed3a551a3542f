import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { DataService } from '../../data/DataService';
import { refill } from '../lobby/Lobby';

/** A branch of the data tree whose records and lists stay the same objects, so that open views follow them. */
export class Branch {
  constructor(readonly root: string) {}

  get<T>(key: string): T | undefined {
    return DataService.getData(DataService.join(this.root, key)) as T | undefined;
  }

  /** Undefined removes the key; a new list hands its rows to the one that is there. */
  set(key: string, value: unknown): void {
    const path = DataService.join(this.root, key);
    const held = this.get(key);
    if (Object.is(held, value)) return;
    if (held instanceof ArrayCollection && value instanceof ArrayCollection) refill(held, value.toArray());
    else if (value !== undefined) DataService.setData(path, value);
    else {
      // The tree tells of a cleared field only when it was written by itself, not with its whole record.
      if (!(held instanceof ArrayCollection)) DataService.setData(path, held);
      DataService.clearData(path);
    }
  }

  /**
   * Writes some fields of the record at a key, one by one: only the watchers of those that changed are told. That it
   * `exists` they hear last, when the rest is there.
   */
  merge(key: string, fields: object): void {
    if (!this.get(key)) return this.set(key, fields);
    const { exists, ...rest } = fields as { readonly exists?: unknown };
    for (const [name, value] of Object.entries({ ...rest, ...('exists' in fields && { exists }) }))
      this.set(DataService.join(key, name), value);
  }

  /** Like `merge`, and the fields that the new record lacks go away, but for those to `keep`. */
  replace(key: string, record: object, keep: readonly string[] = []): void {
    const stale = Object.keys(this.get<object>(key) ?? {}).filter(name => !keep.includes(name));
    this.merge(key, { ...Object.fromEntries(stale.map(name => [name, undefined])), ...record });
  }
}
