import { ArchiveData } from './ArchiveData';

/**
 * Maximum size of an unpacked archive, in bytes. Our archives are far smaller, and a phone has enough memory
 * for this.
 */
const LARGEST_ARCHIVE = 256 * 1024 * 1024;

export class FileUtils {
  /**
   * Reads all entries of an archive. Fails if the list of entries can't be read or the archive is too large.
   */
  static async readZip(bytes: Blob | ArrayBuffer): Promise<ArchiveData[]> {
    const { BlobReader, ZipReader } = await import('@zip.js/zip.js');
    const reader = new ZipReader(new BlobReader(bytes instanceof Blob ? bytes : new Blob([bytes])), {
      useWebWorkers: false,
    });
    try {
      const packed = await reader.getEntries({ commentEncoding: 'utf-8' });
      // An unpacked entry is never larger than its stated size, so the sum is safe.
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
