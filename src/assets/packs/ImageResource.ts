import { ImageSource } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';

export type LoadedImage = HTMLImageElement | HTMLCanvasElement | OffscreenCanvas | ImageBitmap;

/** Fields of an atlas description that the resource manager uses. The skin entries are parsed elsewhere. */
export interface AtlasDescription {
  id: string;
  skinsIds?: string[];
  /** Skin names in older descriptions. */
  skins?: string[];
  skinsInfo?: Record<string, AtlasSkinEntry>;
  uploadToGPU?: boolean;
}

export interface AtlasSkinEntry {
  type?: string;
  frame?: { f: { x: number; y: number; w: number; h: number }; i?: number };
}

/** Loaded image, atlas or font sheet, with its data. */
export class ImageResource {
  /** Number of textures created by all resources, for the log. */
  static _global = 0;

  /** Pack entry of an image, or description of an atlas. Undefined for fonts. */
  data: any = undefined;
  source: LoadedImage | undefined = undefined;
  /** Pages of an atlas by their number, or images of a vector bundle. */
  sources: LoadedImage[] | undefined = undefined;
  /** Glyph table of a bitmap or MSDF font. */
  xmlFontData: Document | undefined = undefined;
  /** States map of a vector bundle. */
  svgData: unknown = undefined;
  texture: ImageSource | undefined = undefined;
  textures: ImageSource[] | undefined = undefined;

  private _prepared = false;

  constructor(readonly type: string) {}

  /** Creates the textures once. Uploads them immediately if the data requires it. */
  prepare(): void {
    if (this._prepared) return;
    this._prepared = true;
    const upload = this.data?.uploadToGPU === true;
    const made = (this.sources ?? (this.source ? [this.source] : [])).map(image => {
      const texture = new ImageSource({ resource: image });
      // The atlas decides when to release the texture. The renderer would also remove textures of pages that
      // are only hidden.
      texture.autoGarbageCollect = false;
      if (upload) Resolution.stage.renderer.prepare.upload(texture);
      return texture;
    });
    if (this.sources) this.textures = made;
    else this.texture = made[0];
    ImageResource._global += made.length;
    const id = this.data ? ` ${this.data.id}` : '';
    const sizes = made.map(({ width, height }) => ` ${width}x${height}`).join('');
    QVLog.info(
      `[Resource] Prepare resource ${id}${upload ? '(uploaded)' : ''} ${ImageResource._global},${sizes}`,
      ImageResource,
    );
  }

  /** Releases the copies in graphics memory. The renderer uploads them again when they are drawn. */
  unload(): void {
    QVLog.info(`Disposing:${this.data?.id}`, ImageResource);
    this.texture?.unload();
    this.textures?.forEach(texture => texture.unload());
  }
}
