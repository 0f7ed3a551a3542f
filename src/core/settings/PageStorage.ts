import { page } from '../environment/page';
import { QVLog } from '../log/QVLog';

/**
 * Local storage of the page. Records that can't be stored are kept in memory, for instance if the storage is
 * full, forbidden or missing.
 */
export class PageStorage {
  private readonly _kept = new Map<string, string>();
  private readonly _storage = openStorage();

  getItem(key: string): string | null {
    return this._kept.get(key) ?? this._storage?.getItem(key) ?? null;
  }

  setItem(key: string, value: string): void {
    try {
      if (!this._storage) throw new Error('there is no storage');
      this._storage.setItem(key, value);
      this._kept.delete(key);
    } catch (error) {
      this._kept.set(key, value);
      if (this._storage) QVLog.error(`Can't store "${key}": ${String(error)}`, this);
    }
  }

  removeItem(key: string): void {
    this._kept.delete(key);
    this._storage?.removeItem(key);
  }

  keys(): string[] {
    const keys = new Set<string>();
    for (let i = 0; i < (this._storage?.length ?? 0); i++) keys.add(this._storage!.key(i)!);
    for (const key of this._kept.keys()) keys.add(key);
    return [...keys];
  }
}

function openStorage(): Storage | undefined {
  try {
    return page.localStorage;
  } catch {
    return undefined;
  }
}
