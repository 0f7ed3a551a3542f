import { ArchiveData } from './ArchiveData';

/** Unpacked bytes: far more than any archive of ours has, and what a phone can still hold. */
const LARGEST_ARCHIVE = 256 * 1024 * 1024;

export class FileUtils {
  /** Reads a whole archive, entry by entry; fails when its list of entries can't be read or is too much. */
  static async readZip(bytes: Blob | ArrayBuffer): Promise<ArchiveData[]> {
    const { BlobReader, ZipReader } = await import('@zip.js/zip.js');
    const reader = new ZipReader(new BlobReader(bytes instanceof Blob ? bytes : new Blob([bytes])), {
      useWebWorkers: false,
    });
    try {
      const packed = await reader.getEntries({ commentEncoding: 'utf-8' });
      // No entry gets to be longer than it says.
      const size = packed.reduce((sum, { uncompressedSize }) => sum + uncompressedSize, 0);
      if (size > LARGEST_ARCHIVE) throw new Error(`The archive is too large: ${size} bytes`);
      const entries = packed.map(entry => new ArchiveData(entry));
      for (const entry of entries) await entry.prepare();
      return entries;
    } finally {
      await reader.close();
    }
  }
}
