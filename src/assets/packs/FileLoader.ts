/*
 * Loads one file at a time and hands its converted content to callbacks. `loadInstruction` chooses
 * a route by download method: `fetch`, an image element or an audio element. The routes meet in
 * `complete`, which unpacks archives and reports the content. Failed requests, images and archives
 * go to `failed`, which calls `loadInstruction` again until `triesLeft` is 0 and then reports an
 * error. The `callbacks` field also tells whether the loader is still wanted: `destructor` clears
 * it, and late results are dropped when it is empty.
 */
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { FileUtils } from '../download/FileUtils';
import { DownloadMethod } from './DownloadMethod';
import { expectedSize, type LoadInstruction } from './LoadInstruction';
import { ResourceType } from './ResourceType';

export interface FileLoaderCallbacks {
  progress(loader: FileLoader, total: number, loaded: number): void;
  complete(loader: FileLoader, content: unknown): void;
  error(message: string, loader: FileLoader): void;
  /** Called when an attempt fails and another one follows. */
  warning?(loader: FileLoader): void;
}

const ARCHIVES: string[] = [ResourceType.VECTOR_BUNDLE, ResourceType.ZIP];

/** Functions that convert the content of a file, by download method. */
const CONTENTS: Partial<Record<DownloadMethod, (body: Blob) => unknown>> = {
  [DownloadMethod.XML]: async body => new DOMParser().parseFromString(await body.text(), 'text/xml'),
  [DownloadMethod.JSON]: async body => JSON.parse(await body.text()),
  [DownloadMethod.TEXT]: body => body.text(),
  [DownloadMethod.BINARY]: body => body.arrayBuffer(),
  [DownloadMethod.BLOB]: body => body,
};

/** Loads one file of a pack, with several attempts, and converts its content as its entry requires. */
export class FileLoader {
  static readonly CROSSORIGIN_DEFAULT = 'anonymous';
  static readonly REQUEST_OK_STATUS = 200;
  /**
   * Number of repeats after the first attempt, so a file that keeps failing is requested four
   * times.
   */
  static readonly LOAD_ATTEMPTS = 3;

  private _instruction: LoadInstruction | undefined = undefined;
  /**
   * Starts as the expected size. Once data arrives, it is the announced length, or 0 if that is
   * unknown.
   */
  private _totalSize = 0;
  private _loadedSize = 0;
  private _loading = false;
  private triesLeft = 0;

  constructor(private callbacks: FileLoaderCallbacks | undefined) {}

  get instruction(): LoadInstruction | undefined {
    return this._instruction;
  }

  get path(): string {
    return this._instruction?.path ?? '';
  }

  get totalSize(): number {
    return this._totalSize;
  }

  get loadedSize(): number {
    return this._loadedSize;
  }

  get loading(): boolean {
    return this._loading;
  }

  toString(): string {
    return '[- FileLoader -]';
  }

  /** Ignores all data that arrives later. */
  destructor(): void {
    this._instruction = this.callbacks = undefined;
  }

  /**
   * Only logs an error if another file is still loading. `retry` is for `failed`: it uses up one
   * try instead of restoring them all.
   */
  loadInstruction(instruction: LoadInstruction, retry = false): void {
    if (this._loading) {
      QVLog.error('Trying to load another instructuion while loading=true', this);
      return;
    }
    // A new file starts with 3 tries left. Repeats bring it to 2, 1 and 0, and a failure at 0 is
    // final.
    this.triesLeft = retry ? this.triesLeft - 1 : FileLoader.LOAD_ATTEMPTS;
    this._instruction = instruction;
    this._totalSize = expectedSize(instruction);
    this._loadedSize = 0;
    this._loading = true;
    const { downloadMethod } = instruction;
    if (downloadMethod === DownloadMethod.IMAGE) this.loadImage();
    else if (downloadMethod === DownloadMethod.AUDIO) this.loadAudio();
    else if (CONTENTS[downloadMethod]) void this.request(CONTENTS[downloadMethod]);
    else throw new Error('Unknown way to load a resource!');
  }

  private async request(read: (body: Blob) => unknown): Promise<void> {
    let status: number;
    let body: Blob | undefined;
    try {
      const response = await fetch(this.path);
      ({ status } = response);
      // Any other status, even 204, leaves `body` undefined and counts as a failed attempt. An
      // empty file still gives a `Blob` object, so it passes the check below.
      if (status === FileLoader.REQUEST_OK_STATUS || status === 0) body = await this.readBody(response);
    } catch {
      const known = `total:${this._totalSize}, loaded: ${this._loadedSize}`;
      return this.requestFailed(`type:error, ${known}, lengthComputable: ${this._totalSize > 0}`);
    }
    if (!body) return this.requestFailed(`Error: xhr.status=${status}`);
    let content: unknown;
    // Content that can't be converted is reported at once, without `failed`, so the file isn't
    // requested again.
    try {
      content = await read(body);
    } catch (error) {
      if (!this.callbacks) return;
      const text = await body.text();
      const message = `Invalid content: ${this.path};\ndata:${text};\nError:${error}`;
      QVLog.error(StringUtils.highlightComments(message), this);
      this._loading = false;
      this.callbacks.error(`Error! ${error} ${JSON.stringify(this._instruction)}`, this);
      return;
    }
    await this.complete(content);
  }

  private async readBody(response: Response): Promise<Blob> {
    const reader = response.body?.getReader();
    if (!reader) return response.blob();
    // The length of compressed content doesn't match the bytes that arrive here.
    const { headers } = response;
    // A missing header gives `Number(null)`, which is 0. So 0 stands for an unknown length, and
    // `QueueLoader` then counts the expected size.
    const total = headers.has('content-encoding') ? 0 : Number(headers.get('content-length'));
    const pieces: Uint8Array<ArrayBuffer>[] = [];
    let loaded = 0;
    for (;;) {
      const { done, value } = await reader.read();
      if (done) return new Blob(pieces);
      pieces.push(value);
      loaded += value.length;
      this._totalSize = total;
      this._loadedSize = loaded;
      this.callbacks?.progress(this, total, loaded);
    }
  }

  private loadImage(): void {
    const image = new Image();
    // Must be set before `src`, which starts the request, so that the image is requested with CORS
    // and its pixels stay readable.
    image.crossOrigin = FileLoader.CROSSORIGIN_DEFAULT;
    image.addEventListener('load', () => void this.complete(image), { once: true });
    const onError = () => {
      if (!this.callbacks) return;
      QVLog.info(`File (Image) loading fail: ${this.path}; attempts left: ${this.triesLeft}`, this);
      this.failed();
    };
    image.addEventListener('error', onError, { once: true });
    image.src = this.path;
  }

  private loadAudio(): void {
    const audio = new Audio();
    audio.preload = 'auto';
    // Metadata is enough to complete, so the sound itself may still be loading.
    audio.addEventListener('loadedmetadata', () => void this.complete(audio), { once: true });
    const onError = () => {
      QVLog.info(`File (Audio) loading fail: ${this.path}`, this);
      // A sound that fails is not tried again. It completes without content, so a queue treats it
      // as a loaded file.
      void this.complete(undefined);
    };
    audio.addEventListener('error', onError, { once: true });
    audio.src = this.path;
    document.body.append(audio);
  }

  private async complete(content: any): Promise<void> {
    if (!this.callbacks) return;
    const { loadingInfo } = this._instruction!;
    if (ARCHIVES.includes(loadingInfo.type)) {
      try {
        content = await FileUtils.readZip(content);
      } catch (error) {
        const reason = StringUtils.extractError(error);
        // An unreadable archive counts as a failed attempt, so the file is downloaded again while
        // tries are left.
        return this.requestFailed(`Bad archive data ${this._instruction?.id}: ${reason}`);
      }
      // The loader may have been destroyed during the unpacking.
      if (!this.callbacks) return;
    }
    const isImage = typeof HTMLImageElement !== 'undefined' && content instanceof HTMLImageElement;
    const dimensions = isImage && content.width ? `, dimensions:${content.width}x${content.height}` : '';
    QVLog.info(`File downloaded: ${this.path}${dimensions}`, this);
    this.checkSizes(content);
    // Cleared before the callback, so that the receiver can start another file on this loader.
    this._loading = false;
    this.callbacks.complete(this, content);
  }

  /** Logs a warning if a pack description has a total size different from the sum of its entries. */
  private checkSizes(content: any): void {
    const resources = content?.resources;
    if (!Array.isArray(resources) || !resources.length) return;
    // An entry without a numeric size counts as 0. With sizes 10 and 15 and a stated total of 30,
    // the log shows 30/25.
    const sum = resources.reduce((sum: number, { size }) => sum + (Number(size) || 0), 0);
    if (sum === content.size) return;
    QVLog.warn(`Size control sum mismatch:${content.size}/${sum} path:${this.path}`, this);
  }

  private requestFailed(note: string): void {
    if (!this.callbacks) return;
    QVLog.info(`File (XHR) loading fail: ${this.path} attempts left: ${this.triesLeft}\n${note}`, this);
    this.failed();
  }

  private failed(): void {
    const instruction = this._instruction!;
    // Must come before the retry, because `loadInstruction` refuses to start while this is true.
    this._loading = false;
    if (this.triesLeft > 0) {
      this.callbacks!.warning?.(this);
      this.loadInstruction(instruction, true);
    } else this.callbacks!.error(`Error! No attempts left ${JSON.stringify(instruction)}`, this);
  }
}
