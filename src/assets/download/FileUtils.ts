import { ArchiveData } from './ArchiveData';

export class FileUtils {
  /** Reads a whole archive, entry by entry; fails when its list of entries can't be read. */
  static async readZip(bytes: Blob | ArrayBuffer): Promise<ArchiveData[]> {
    const { BlobReader, ZipReader } = await import('@zip.js/zip.js');
    const reader = new ZipReader(new BlobReader(bytes instanceof Blob ? bytes : new Blob([bytes])), {
      useWebWorkers: false,
    });
    try {
      const entries = (await reader.getEntries({ commentEncoding: 'utf-8' })).map(
        entry => new ArchiveData(entry),
      );
      for (const entry of entries) await entry.prepare();
      return entries;
    } finally {
      await reader.close();
    }
  }
}
