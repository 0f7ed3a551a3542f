import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AvatarPicker } from './AvatarPicker';

const TYPES = '.jpg, .png, .jpeg, .gif, .bmp';

const inContainer = (os: 'android' | 'ios') => AppInfo.isContainer3D && AppInfo.os(os);
const isSafari = () => AppInfo.browser.type === 'safari';

/**
 * The decoder is large, so it is loaded only when the player chooses a picture. This build of it works with
 * the page's security policy.
 */
async function decodeHeic(blob: Blob): Promise<Blob> {
  const { heicTo } = await import('heic-to/csp');
  return heicTo({ blob, type: 'image/png' });
}

const readDataUrl = (file: Blob) =>
  new Promise<string>((done, fail) => {
    const reader = new FileReader();
    reader.addEventListener('load', () => done(reader.result as string));
    for (const type of ['error', 'abort'])
      reader.addEventListener(type, () =>
        fail(new Error(`Error while loading picture, event type: ${type}`)),
      );
    reader.readAsDataURL(file);
  });

/**
 * Lets the player choose a picture in the page's file chooser. Raises "prepare", then "complete" with a PNG
 * data address, or "error".
 */
export class AvatarLoader extends EventCaller {
  static readonly TIMEOUT = 60_000;
  static readonly MAX_DESKTOP_TEXTURE = 8192;
  static readonly MAX_MOBILE_TEXTURE = 4096;

  private static _instance: AvatarLoader | undefined;

  private readonly _input = document.createElement('input');

  static get instance(): AvatarLoader {
    // The decoder runs in a worker.
    return (AvatarLoader._instance ??= new AvatarLoader(
      typeof Worker === 'function' ? decodeHeic : undefined,
    ));
  }

  constructor(private readonly _converter: ((file: Blob) => Promise<Blob>) | undefined) {
    super();
    this._input.style.cssText = 'position: absolute; inset: 0';
    this._input.addEventListener('change', () => void this.takeFile());
    this.log(`HEIC converter is ${_converter ? 'present' : 'absent'}`, _converter ? 'info' : 'warn');
  }

  selectAvatarFile(): void {
    this.updateDataInputParams(inContainer('android'));
    if (!inContainer('ios')) return this._input.click();
    // In the iOS web view, a plain `click` call doesn't open the file chooser.
    const at = { screenX: 10, screenY: 10, clientX: 10, clientY: 10 };
    const press = { bubbles: true, cancelable: true, detail: 1, ctrlKey: true, metaKey: true, button: 1 };
    this._input.dispatchEvent(new MouseEvent('click', { ...at, ...press }));
  }

  takePhoto(): void {
    this.updateDataInputParams(true);
    this._input.click();
  }

  updateDataInputParams(takePhoto: boolean): void {
    const input = this._input;
    input.type = 'file';
    input.accept =
      (takePhoto ? 'image/*, ' : '') + TYPES + (this._converter || isSafari() ? ', .heic, .heif' : '');
    if (takePhoto) input.setAttribute('capture', 'user');
    else input.removeAttribute('capture');
  }

  private async takeFile(): Promise<void> {
    const file = this._input.files?.[0];
    if (!file) return this.log('Photo choosing was canceled before');
    // Reset the input. Otherwise choosing the same file again raises no "change".
    Object.assign(this._input, { value: '', type: '' }).type = 'file';
    this.log('Avatar file is chosen by user, begin reading...');
    this.callEvent(SimpleCall.PREPARE);
    let picture: string;
    try {
      picture = await this.reduce(await readDataUrl(await this.convert(file)));
    } catch (error) {
      this.log((error as Error).message, 'error');
      return this.callEvent(SimpleCall.ERROR);
    }
    this.log('Image resized successfully');
    this.callEvent(SimpleCall.COMPLETE, picture);
  }

  /**
   * Converts a picture. If the converter fails, returns the original file, because the browser may be able to
   * read it.
   */
  private convert(file: Blob): Promise<Blob> {
    const converter = isSafari() ? undefined : this._converter;
    if (!converter) return Promise.resolve(file);
    return new Promise((done, fail) => {
      const { TIMEOUT } = AvatarLoader;
      const timer = setTimeout(() => fail(new Error(`File error: no picture within ${TIMEOUT} ms`)), TIMEOUT);
      void converter(file)
        .then(done, () => done(file))
        .finally(() => clearTimeout(timer));
    });
  }

  private async reduce(picture: string): Promise<string> {
    this.log('Avatar loaded successfully');
    const { MAX_DESKTOP_TEXTURE, MAX_MOBILE_TEXTURE } = AvatarLoader;
    const size = AppInfo.platform('desktop') ? MAX_DESKTOP_TEXTURE : MAX_MOBILE_TEXTURE;
    try {
      return await AvatarPicker.resize.value(picture, size);
    } catch (cause) {
      throw new Error(`Loaded file is not an image! ${String(cause)}`, { cause });
    }
  }

  private log(text: string, level: 'info' | 'warn' | 'error' = 'info'): void {
    QVLog[level](`[settings][avatars] ${text}`, this);
  }
}
