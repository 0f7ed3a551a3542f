import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { FileService, reasonOf } from '../files/FileService';
import { native } from '../Native';

const MEDIA_IMAGES = 'READ_MEDIA_IMAGES';
/** Since this API level, Android has a separate permission for pictures. */
const MEDIA_API_LEVEL = 33;

const STORAGE_LINES: Partial<Record<string, string>> = {
  GRANTED: 'allowed',
  NOT_REQUESTED: 'never request',
  DENIED_ONCE: 'denied on this try. Ask again?',
  DENIED_ALWAYS: 'permanently denied! Avatars upload not working!',
};

const hasMediaPermission = () => (native().device.apiLevel ?? 0) >= MEDIA_API_LEVEL;

/**
 * Stores texts in a file, because the system may clear the web view's storage. Also handles the permission to
 * read the player's pictures. Never logs a value.
 */
export class DataManager {
  static readonly DATA_STORAGE_FILE = 'data.json';

  private readonly _path: string;
  private _data: Record<string, string> = {};
  /** The current operation: first the read, then one write after another. */
  private _busy: Promise<void>;

  constructor(folder: string) {
    this._path = folder + DataManager.DATA_STORAGE_FILE;
    this._busy = this.load();
  }

  getString(key: string): string | undefined {
    return this._data[key];
  }

  setString(key: string, value: string): Promise<void> {
    this._data[key] = value;
    return (this._busy = this._busy.then(() => this.dump()));
  }

  /** True if the permission must still be requested. */
  async statusStoragePermission(): Promise<boolean> {
    if (hasMediaPermission()) {
      const granted = await native().permissions.check(MEDIA_IMAGES);
      ContainerConsole.info(`Media images permission ${granted ? '' : 'not '}allowed `, this);
      return !granted;
    }
    const status = await native().diagnostic.storageStatus();
    const line = STORAGE_LINES[status];
    if (line) ContainerConsole.info(`External storage permission ${line}`, this);
    else ContainerConsole.error(`The following error occurred: ${status}`, this);
    return !!line && status !== 'GRANTED';
  }

  async requestStoragePermission(): Promise<boolean> {
    const granted = hasMediaPermission()
      ? await native().permissions.request(MEDIA_IMAGES)
      : (await native().diagnostic.requestStorage()) === 'GRANTED';
    ContainerConsole.info(
      `Authorization request for external storage use was ${granted ? 'granted' : 'denied'}`,
      this,
    );
    return granted;
  }

  private async load(): Promise<void> {
    let text: string;
    try {
      text = await (await FileService.readFileAsBlob(FileService.pathToUrl(this._path))).text();
    } catch (error) {
      return ContainerConsole.error(`Fail to load: ${this._path} error: ${reasonOf(error)}`, this);
    }
    try {
      // Values that were set during the read are newer.
      this._data = { ...JSON.parse(text), ...this._data };
    } catch {
      ContainerConsole.error(`textValue: ${text.length} characters that are no JSON`, this);
    }
    const keys = Object.keys(this._data).join(', ');
    ContainerConsole.info(`DataManager load data from file: ${this._path}\n${keys}`, this);
  }

  private async dump(): Promise<void> {
    try {
      await native().files.write(
        this._path,
        new Blob([JSON.stringify(this._data)], { type: 'application/json' }),
      );
    } catch {
      ContainerConsole.error('Fail to dump', this);
    }
  }
}
