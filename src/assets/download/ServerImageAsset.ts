import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { ResourceType } from '../packs/ResourceType';
import { AssetsUtils } from './AssetsUtils';
import { checkPixels } from './checkPixels';
import { pngChunks } from './pngChunks';
import { ServerAssetRoot } from './ServerAssetRoot';

const TYPES = new Map<string | null, ResourceType>([
  ['image/webp', ResourceType.WEBP],
  ['image/gif', ResourceType.GIF],
  ['image/svg', ResourceType.VECTOR_IMAGE],
  ['image/svg+xml', ResourceType.VECTOR_IMAGE],
  ['video/lottie+json', ResourceType.LOTTIE],
  ['application/json', ResourceType.LOTTIE],
]);
const PNG = 'image/png';

/** Image or animation from a server, or picture that was given as a data URL. */
export class ServerImageAsset extends ServerAssetRoot {
  private _source: ArrayBuffer | undefined = undefined;
  /** Data URL, if the picture was given as text. */
  private _dataUrl = '';
  private _image: HTMLImageElement | undefined = undefined;

  constructor(url: string) {
    super(url, 15_000);
  }

  /** Downloaded bytes of an animation. */
  get source(): ArrayBuffer | undefined {
    return this._source;
  }

  /** Picture as base64 text. If it was given as a data URL, the whole data URL. */
  get base64(): string {
    if (this._dataUrl || !this._image) return this._dataUrl;
    return this._image.src.slice(this._image.src.indexOf(',') + 1);
  }

  /** Decoded picture. Undefined for animations. */
  get image(): HTMLImageElement | undefined {
    return this._image;
  }

  /** Loads the picture from a data URL instead of the server. */
  async setLocalData(dataUrl: string): Promise<void> {
    this._dataUrl = dataUrl;
    this._working = true;
    try {
      const image = await AssetsUtils.base64ToHtmlImage(dataUrl, 'png');
      checkPixels([image]);
      this._image = image;
    } catch (error) {
      return this.fail('Fail to prepare', error, true);
    }
    this._resourceType = ResourceType.IMAGE;
    this.complete();
  }

  override destructor(): void {
    super.destructor();
    this._source = undefined;
    this._dataUrl = '';
    this._image = undefined;
  }

  protected async processResponse(response: Response): Promise<boolean> {
    this._source = await response.arrayBuffer();
    return true;
  }

  protected override detectResourceType(contentType: string | null): ResourceType {
    if (contentType === PNG && isAnimated(this._source!)) return ResourceType.APNG;
    const type = TYPES.get(contentType) ?? ResourceType.IMAGE;
    // Most iPhones can't decode the frames of an animated WebP. They show its first frame as a picture.
    return type === ResourceType.WEBP && !('ImageDecoder' in globalThis) ? ResourceType.IMAGE : type;
  }

  protected async processResult(): Promise<boolean> {
    const vector = this._resourceType === ResourceType.VECTOR_IMAGE;
    if (!vector && this._resourceType !== ResourceType.IMAGE) return true;
    try {
      const text = AssetsUtils.arrayBufferToBase64(this._source!);
      const image = await AssetsUtils.base64ToHtmlImage(text, vector ? 'svg' : 'png');
      // Vector images need no check, because they are drawn only in the size that is shown.
      if (!vector) checkPixels([image]);
      this._image = image;
      // The image has its own copy of the bytes.
      this._source = undefined;
      return true;
    } catch (error) {
      const message = isEvent(error)
        ? `${error.type} ${(error as ErrorEvent).message}`
        : StringUtils.extractError(error);
      QVLog.error(`Server image asset error: ${message} ${this._resourceType}`, this);
      return false;
    }
  }
}

function isEvent(error: unknown): error is Event {
  return typeof Event !== 'undefined' && error instanceof Event;
}

/** True if a PNG has the chunk that marks an animation. */
function isAnimated(source: ArrayBuffer): boolean {
  for (const { type } of pngChunks(source)) if (type === 'acTL') return true;
  return false;
}
