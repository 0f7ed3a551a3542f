/*
 * Keeps files and folders as records in an IndexedDB store, found through an index on their path.
 * Reading joins the contents of all records with the same path. The index returns these by
 * ascending key, and keys count up, so the pieces keep the order in which they were appended.
 * Every modification goes through `change`, which deletes before it adds.
 */
import type { EntryType, NativeFiles } from '../Native';

const ROOT = 'stored://phone';
const NOT_FOUND = { code: 1 };

/** A folder is one record, and so is each piece of a file. So appending to a file copies nothing. */
interface Piece {
  readonly path: string;
  readonly type: EntryType;
  readonly content?: string | ArrayBuffer;
  readonly mediaType?: string;
}

const done = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.addEventListener('success', () => resolve(request.result));
    request.addEventListener('error', () => reject(request.error));
  });

/**
 * The slash keeps out the folder itself and its neighbours: for "logs", the range contains
 * "logs/1/a.txt", but neither "logs" nor "logs2". The folder must come without a slash at its end.
 */
const under = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);

/** The phone's files, stored in the browser's database. */
export class StoredFiles implements NativeFiles {
  readonly dataFolder = `${ROOT}/`;
  readonly documentsFolder = `${ROOT}/`;
  private readonly _database: Promise<IDBDatabase>;

  constructor(readonly applicationFolder: string) {
    const opening = indexedDB.open('phone-files');
    opening.addEventListener('upgradeneeded', () =>
      opening.result.createObjectStore('pieces', { autoIncrement: true }).createIndex('path', 'path'),
    );
    this._database = done(opening);
  }

  async typeOf(path: string): Promise<EntryType> {
    // The root has no record, so it is answered here. This also gives
    // `FileService.createDirectory` an existing folder at which its walk upwards ends.
    return path === ROOT ? 'DIRECTORY' : (await this.piecesOf(path, 1))[0]!.type;
  }

  async list(folder: string): Promise<{ name: string; type: EntryType }[]> {
    const pieces = await this.find(under(folder));
    // The map joins the pieces of a file into one entry. The range also returns deeper paths:
    // "1/a.txt" still contains a slash after the cut and is dropped below.
    const types = new Map(pieces.map(({ path, type }) => [path.slice(folder.length + 1), type]));
    return [...types].flatMap(([name, type]) => (name.includes('/') ? [] : { name, type }));
  }

  createFolder(path: string): Promise<void> {
    return this.change([], { path, type: 'DIRECTORY' });
  }

  async read(address: string): Promise<Blob> {
    // `FileService.pathToUrl` encodes the parts of a path, but the records have the plain path.
    const pieces = await this.piecesOf(decodeURIComponent(address));
    const parts = pieces.map(({ content = '' }) => content);
    return new Blob(parts, { type: pieces[0]!.mediaType ?? '' });
  }

  async write(path: string, blob: Blob): Promise<void> {
    // The bytes are read before `change` opens its transaction. A transaction ends by itself when
    // no request is waiting, so it wouldn't survive this wait.
    await this.change([path], {
      path,
      type: 'FILE',
      content: await blob.arrayBuffer(),
      mediaType: blob.type,
    });
  }

  append(path: string, content: string): Promise<void> {
    return this.change([], { path, type: 'FILE', content });
  }

  remove(path: string): Promise<void> {
    return this.change([path, under(path)]);
  }

  private async piecesOf(path: string, count?: number): Promise<Piece[]> {
    const pieces = await this.find(path, count);
    if (pieces.length === 0) throw NOT_FOUND;
    return pieces;
  }

  private async find(paths: string | IDBKeyRange, count?: number): Promise<Piece[]> {
    const store = (await this._database).transaction('pieces').objectStore('pieces');
    return done(store.index('path').getAll(paths, count));
  }

  /** Makes all changes in one transaction, so that none or all of them are saved. */
  private async change(removed: (string | IDBKeyRange)[], added?: Piece): Promise<void> {
    const transaction = (await this._database).transaction('pieces', 'readwrite', { durability: 'relaxed' });
    const store = transaction.objectStore('pieces');
    for (const paths of removed)
      for (const key of await done(store.index('path').getAllKeys(paths))) store.delete(key);
    // Must follow the deletions, or a rewritten file would lose its new content too.
    if (added) store.add(added);
    // A successful request isn't saved yet. Only "complete" confirms the whole transaction.
    await new Promise((resolve, reject) => {
      transaction.addEventListener('complete', resolve);
      transaction.addEventListener('abort', () => reject(transaction.error));
    });
  }
}
