import type { Entry } from '@zip.js/zip.js';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { AssetsUtils } from './AssetsUtils';

const AUDIO_TYPES = new Map([
  ['wav', 'audio/x-wav'],
  ['mp3', 'audio/mpeg'],
  ['m4a', 'audio/mp4'],
  ['flac', 'audio/flac'],
  ['ogg', 'audio/ogg'],
]);
const IMAGE_TYPES = new Map([
  ['png', 'image/png'],
  ['jpg', 'image/jpeg'],
  ['svg', 'image/svg+xml'],
]);
const TEXTS = ['atlas', 'txt', 'xml', 'info', 'md', 'properties'];

/** Entry of a zip archive. */
export class ArchiveData {
  readonly path: string;
  readonly isDirectory: boolean;
  /** File name without folders. */
  readonly name: string;
  /** Undefined for folders. If the path has no dot, the whole path is the extension. */
  readonly extension: string | undefined;
  /** Data URL of a sound, decoded image, parsed JSON or text. Undefined for other extensions. */
  data: any = undefined;

  constructor(private readonly entry: Entry) {
    this.path = entry.filename;
    this.isDirectory = entry.directory;
    this.name = this.path.slice(this.path.lastIndexOf('/') + 1);
    this.extension = entry.directory ? undefined : this.path.slice(this.path.lastIndexOf('.') + 1);
  }

  get isFile(): boolean {
    return !this.isDirectory;
  }

  /** Reads the content and never fails. If the entry can't be read, it has no data. */
  async prepare(): Promise<void> {
    try {
      this.data = await this.read(this.extension ?? '');
    } catch (error) {
      const reason = StringUtils.extractError(error);
      QVLog.error(`[assets][resource] Fail to parse zip data '${this.path}'\n${reason}`, this);
    }
  }

  private async read(extension: string): Promise<unknown> {
    const sound = AUDIO_TYPES.get(extension);
    if (sound) return this.readDataUrl(sound);
    const picture = IMAGE_TYPES.get(extension);
    if (picture) {
      const image = await AssetsUtils.base64ToHtmlImage(await this.readDataUrl(picture));
      return Object.assign(image, { name: this.name });
    }
    if (extension === 'json') return JSON.parse(await (await this.readBlob()).text());
    if (TEXTS.includes(extension)) return (await this.readBlob()).text();
    return undefined;
  }

  private async readDataUrl(type: string): Promise<string> {
    return AssetsUtils.blobToBase64(await this.readBlob(type));
  }

  private async readBlob(type = ''): Promise<Blob> {
    const { BlobWriter } = await import('@zip.js/zip.js');
    if (this.entry.directory) throw new Error('A folder has no content');
    return this.entry.getData(new BlobWriter(type));
  }
}
