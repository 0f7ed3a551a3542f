/*
 * Packs the in-memory logs into a zip with one text file per log group, optionally with a
 * password, and clears them only on a 'full' cleanup.
 */
import { QVLog } from '../../core/log/QVLog';
import type { LogsService } from '../../services/containers';

/** Packs the logs of a browser for support. They only exist in memory. */
export class SimpleLogsService implements LogsService {
  cleanup(mode?: 'old' | 'full'): void {
    if (mode === 'full') QVLog.clearLogs();
  }

  async generateLogsPack(password = ''): Promise<Blob> {
    QVLog.info(`Simple logs zip start${password && ' [password]'}`, this);
    // The texts are joined before the first await, so lines logged during the import or the
    // packing stay out.
    const groups = Object.entries(QVLog.getLogs()).map(
      ([group, lines]) => [group, lines.join('\n')] as const,
    );
    const { BlobWriter, TextReader, ZipWriter } = await import('@zip.js/zip.js');
    const zip = new ZipWriter(new BlobWriter('application/zip'), {
      useWebWorkers: false,
      ...(password && { password, zipCrypto: true }),
    });
    for (const [group, text] of groups) await zip.add(`${group}.txt`, new TextReader(text));
    return zip.close();
  }
}
