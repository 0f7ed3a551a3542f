import { BlobReader, BlobWriter, ZipWriter } from '@zip.js/zip.js/lib/zip-core-native.js';
import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { logTargets, type LogTarget } from '../../../core/log/logTargets';
import { reasonOf } from './FileService';
import type { SimpleFile } from './SimpleFile';
import type { SimpleFileService } from './SimpleFileService';

const newArchive = (password = '') =>
  new ZipWriter(new BlobWriter('application/zip'), {
    useWebWorkers: false,
    ...(password && { password, zipCrypto: true }),
  });

/**
 * Writes the page's log into one folder for each start. Keeps earlier starts as archives, and packs
 * everything for support.
 */
export class ClientLogsService implements LogTarget {
  static readonly STORAGE_LOG_ID = 'cross/@logStamp';
  /** Total size of all archives, in bytes. */
  static readonly LOG_LIMIT_SIZE = 6_000_000;
  static readonly LOG_MAX_ITEMS = 30;
  static readonly LOG_MIN_ITEMS = 1;

  private readonly _root: string;
  /** Lines that wait while a pack is created, each with the path of its file. */
  private _aside: [string, string][] | undefined;

  constructor(
    coreFolder: string,
    private readonly _id: string,
    private readonly _files: SimpleFileService,
  ) {
    this._root = `${coreFolder.replace(/[/\s]+$/, '')}/logs`;
    logTargets().push(this);
  }

  /** Returns an id that starts with the time, so that sorting by id also sorts by time. */
  static generateStorageId(version: string, siteId: string): string {
    const now = new Date();
    const date = [now.getFullYear(), now.getMonth() + 1, now.getDate()];
    const time = [now.getHours(), now.getMinutes(), now.getSeconds()];
    const stamps = [date, time].map(parts => parts.map(part => String(part).padStart(2, '0')).join('.'));
    return [...stamps, version, siteId].join('_');
  }

  putLog(line: string, group: string): void {
    const path = `${this._root}/${this._id}/${group}.txt`;
    if (this._aside) this._aside.push([path, line]);
    else this._files.appendToFile(path, line);
  }

  /** Resolves when all lines so far are written. */
  flush(): Promise<void> {
    return this._files.closeStreams(this._root);
  }

  /**
   * Turns the logs of earlier starts into archives, and deletes the oldest. With a mode, deletes them all.
   * Never fails.
   */
  async cleanup(mode = ''): Promise<void> {
    const { LOG_MIN_ITEMS, LOG_MAX_ITEMS, LOG_LIMIT_SIZE } = ClientLogsService;
    this.log(`Logs cleanup start${mode && ` [remove-${mode}]`}`);
    try {
      const entries = await this._files.readDirectory(this._root);
      let [removing, count, size] = [!!mode, 0, 0];
      for (const entry of entries.toSorted((a, b) => (a.name < b.name ? 1 : -1))) {
        if (entry.name === this._id) continue;
        if (removing) {
          await this.remove(entry.name);
          continue;
        }
        const isFolder = entry.type === 'DIRECTORY';
        const archive = await (isFolder ? this.archive(entry) : this.readArchive(entry));
        if (!archive) continue;
        removing = count >= LOG_MIN_ITEMS && (size + archive.size > LOG_LIMIT_SIZE || count >= LOG_MAX_ITEMS);
        if (removing) await this.remove(isFolder ? `${entry.name}.zip` : entry.name);
        else [count, size] = [count + 1, size + archive.size];
      }
      this.log(`Logs cleanup complete ${removing && !count ? '[remove]' : `[size=${size}, count=${count}]`}`);
    } catch (error) {
      ContainerConsole.error(`Fail to cleanup logs\n${reasonOf(error)}`, this);
    }
  }

  /**
   * Returns an archive that contains one archive for each start. If the files can't be read, it contains the
   * log that the shell has in memory.
   */
  async generateLogsPack(password = ''): Promise<Blob> {
    const aside = (this._aside ??= []);
    this.log(`Client logs zip start${password && ' [password]'}`);
    const pack = newArchive(password);
    try {
      await this.flush();
      for (const entry of await this._files.readDirectory(this._root)) {
        const isFolder = entry.type === 'DIRECTORY';
        const archive = await (isFolder ? this.zipFolder(entry.path) : this.readArchive(entry));
        if (archive) await pack.add(isFolder ? `${entry.name}.zip` : entry.name, new BlobReader(archive));
      }
      const bytes = await pack.close();
      this.log('Client logs zip complete');
      return bytes;
    } catch (error) {
      ContainerConsole.error(`Fail to prepare logs pack\n${reasonOf(error)}`, this);
      await pack.add('container.txt', new BlobReader(new Blob([ContainerConsole.getLogs().join('\n')])));
      const bytes = await pack.close();
      this.log('Container session logs zip complete');
      return bytes;
    } finally {
      this._aside = undefined;
      for (const [path, line] of aside.splice(0)) this._files.appendToFile(path, line);
    }
  }

  async zipFolder(path: string): Promise<Blob> {
    this.log(`Zip folder '${path}'`);
    const archive = newArchive();
    for (const entry of await this._files.readDirectory(path)) {
      if (entry.type === 'DIRECTORY') ContainerConsole.error('Directory in logs folder?', this);
      else if (await entry.read()) await archive.add(entry.name, new BlobReader(entry.data!));
    }
    return archive.close();
  }

  private async readArchive(entry: SimpleFile): Promise<Blob | undefined> {
    return entry.extension === 'zip' && (await entry.read()) ? entry.data : undefined;
  }

  /** Replaces a folder with an archive. */
  private async archive({ path }: SimpleFile): Promise<Blob> {
    await this._files.closeStreams(path);
    const archive = await this.zipFolder(path);
    await this._files.writeFile(`${path}.zip`, archive);
    await this._files.deleteFile(path);
    return archive;
  }

  private remove(name: string): Promise<void> {
    this.log(`Logs cleanup remove '${name}'`);
    return this._files.deleteFile(`${this._root}/${name}`);
  }

  private log(text: string): void {
    ContainerConsole.info(text, this);
  }
}
