/*
 * Turns paths into addresses, creates folders and puts file errors into words. The address depends
 * on the platform, so `configurate` must run before `pathToUrl` on iOS. `reasonOf` and
 * `createDirectory` both use `generateError`, so a code reads the same in each message.
 */
import { ClientType } from '../../../core/container/CrossData';
import { native } from '../Native';

export const NOT_FOUND = 1;

/** Texts for the standard file-error codes, which start at 1. */
const REASONS = [
  'not found',
  'security',
  'abort',
  'not readable',
  'encoding',
  'no modification allowed',
  'invalid state',
  'syntax',
  'invalid modification',
  'quota exceeded',
  'type mismatch',
  'path exists',
];

export const codeOf = (error: unknown): number | undefined => (error as { code?: number } | null)?.code;

export function reasonOf(error: unknown): string {
  const code = codeOf(error);
  // Errors without a code, or with the code 0, give their own message.
  return code ? FileService.generateError(code) : error instanceof Error ? error.message : String(error);
}

/** Helper functions for paths, addresses and folders on the phone. */
export class FileService {
  private static _ios = false;

  static configurate(clientType: string): void {
    this._ios = clientType === ClientType.IOS;
  }

  static cleanupPath(path: string): string {
    return path.replaceAll('\\', '/').replace(/\/+$/, '');
  }

  static pathToUrl(path: string): string {
    const [scheme, ...parts] = this.cleanupPath(path).split('/');
    const address = [scheme, ...parts.map(encodeURIComponent)].join('/');
    return this._ios ? native().convertFilePath(address) : address;
  }

  static readFileAsBlob(address: string): Promise<Blob> {
    return native().files.read(address);
  }

  /** Creates a folder and all missing parents. */
  static async createDirectory(path: string): Promise<void> {
    const { files } = native();
    const missing: string[] = [];
    // Walks up to the first folder that exists. For "x/a/b" with only "x" present, it collects
    // "x/a" and "x/a/b".
    for (let folder = this.cleanupPath(path); ; folder = this.parentOf(folder)) {
      try {
        await files.typeOf(folder);
        break;
      } catch (error) {
        const code = codeOf(error);
        // An empty path has no parent but itself, so the walk must end here.
        if (!code || !folder)
          throw new Error(`FileService, cant create directory... ${path}`, { cause: error });
        if (code !== NOT_FOUND)
          throw new Error(this.generateError(code, 'createDirectory'), { cause: error });
        // Parents go to the front, because `createFolder` needs an existing parent.
        missing.unshift(folder);
      }
    }
    for (const folder of missing) await files.createFolder(folder);
  }

  static parentOf(path: string): string {
    // Without a slash, the index is -1. The limit of 0 then gives an empty path, where -1 would
    // only cut off the last character.
    return path.slice(0, Math.max(0, path.lastIndexOf('/')));
  }

  static generateError(code: number, caller = ''): string {
    return `FileService ${caller} : "${REASONS[code - 1] ?? 'unknown'} [${code}]" error..`;
  }
}
