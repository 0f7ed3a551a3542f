/*
 * Stores each secret as an encrypted entry in IndexedDB, together with its own key, or in memory
 * where encryption or the database is missing. All three operations pass through one queue, which
 * also turns a failure into a logged warning and an undefined result. Each access opens its own
 * connection and runs one transaction on it.
 */
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';

const DATABASE = 'credentials';
const ENTRIES = 'entries';
const CIPHER = 'AES-GCM';

interface Entry {
  /** Not extractable: scripts can use the key, but can't read it. */
  readonly key: CryptoKey;
  readonly iv: Uint8Array<ArrayBuffer>;
  readonly data: ArrayBuffer;
}

/** Secrets on platforms that can't encrypt them. They last only as long as the page. */
const unstored = new Map<string, string>();
/**
 * End of the queue. It never rejects, so a failed operation doesn't block the next.
 */
let last: Promise<unknown> = Promise.resolve();

/**
 * Keeps secrets encrypted in the page's database. Operations run in the order of the calls, and never fail.
 */
export class CredentialStore {
  /** Returns an empty string if nothing is stored. */
  static async get(name: string): Promise<string> {
    const secret = await inTurn(async () => {
      if (!protectable()) return unstored.get(name);
      const entry = await transact<Entry | undefined>(store => store.get(keyOf(name)));
      if (!entry) return undefined;
      return new TextDecoder().decode(
        await crypto.subtle.decrypt({ name: CIPHER, iv: entry.iv }, entry.key, entry.data),
      );
    });
    return secret ?? '';
  }

  static async set(name: string, secret: string): Promise<void> {
    await inTurn(async () => {
      if (!protectable()) return void unstored.set(name, secret);
      const key = await crypto.subtle.generateKey({ name: CIPHER, length: 256 }, false, [
        'encrypt',
        'decrypt',
      ]);
      const iv = crypto.getRandomValues(new Uint8Array(12));
      // Encryption must finish before the transaction opens, because IndexedDB commits a
      // transaction that has no requests left while other work is awaited.
      const data = await crypto.subtle.encrypt({ name: CIPHER, iv }, key, new TextEncoder().encode(secret));
      await transact(store => store.put({ key, iv, data } satisfies Entry, keyOf(name)));
    });
  }

  static async remove(name: string): Promise<void> {
    await inTurn(async () => {
      unstored.delete(name);
      if (protectable()) await transact(store => store.delete(keyOf(name)));
    });
  }
}

const protectable = () => !!globalThis.indexedDB && !!globalThis.crypto?.subtle;

/**
 * Read when the operation's turn comes, so a `storageId` changed while it waits already applies.
 */
const keyOf = (name: string) => AppSettings.status.storageId + name;

function inTurn<T>(operation: () => Promise<T>): Promise<T | undefined> {
  const result = last.then(operation).catch((error: unknown) => {
    QVLog.warn(`[storage][session] The credential store failed: ${String(error)}`, CredentialStore);
    return undefined;
  });
  last = result;
  return result;
}

function transact<T>(act: (store: IDBObjectStore) => IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    // Raising the version would fire "upgradeneeded" on existing databases too, where creating the
    // same store again throws.
    const opening = indexedDB.open(DATABASE, 1);
    opening.addEventListener('upgradeneeded', () => opening.result.createObjectStore(ENTRIES));
    opening.addEventListener('error', () => reject(opening.error));
    opening.addEventListener('success', () => {
      try {
        const transaction = opening.result.transaction(ENTRIES, 'readwrite');
        const request = act(transaction.objectStore(ENTRIES));
        // Waits for the commit, not just for the request, so a resolved `set` is really stored.
        transaction.addEventListener('complete', () => resolve(request.result));
        transaction.addEventListener('abort', () => reject(transaction.error));
      } catch (error) {
        reject(error);
      } finally {
        // The connection closes only after the running transaction has ended.
        opening.result.close();
      }
    });
  });
}
