import { ImageSource } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';

export type LoadedImage = HTMLImageElement | HTMLCanvasElement | OffscreenCanvas | ImageBitmap;

/** What the resource store reads of an atlas description; the skin entries are read where skins are cut. */
export interface AtlasDescription {
  id: string;
  skinsIds?: string[];
  /** The skin names of older descriptions. */
  skins?: string[];
  skinsInfo?: Record<string, AtlasSkinEntry>;
  uploadToGPU?: boolean;
}

export interface AtlasSkinEntry {
  type?: string;
  frame?: { f: { x: number; y: number; w: number; h: number }; i?: number };
}

/** A loaded image, atlas or font sheet, with the data that belongs to it. */
export class ImageResource {
  /** Counts the prepared textures of all records, for the log. */
  static _global = 0;

  /** The pack entry of an image, the description of an atlas, nothing for fonts. */
  data: any = undefined;
  source: LoadedImage | undefined = undefined;
  /** The pages of a paged atlas by their number, or the images of a vector bundle. */
  sources: LoadedImage[] | undefined = undefined;
  /** The glyph table of a bitmap or MSDF font. */
  xmlFontData: Document | undefined = undefined;
  /** The states map of a vector bundle. */
  svgData: unknown = undefined;
  texture: ImageSource | undefined = undefined;
  textures: ImageSource[] | undefined = undefined;

  private _prepared = false;

  constructor(readonly type: string) {}

  /** Makes the texture sources, once; uploads them right away when the data asks for it. */
  prepare(): void {
    if (this._prepared) return;
    this._prepared = true;
    const upload = this.data?.uploadToGPU === true;
    const made = (this.sources ?? (this.source ? [this.source] : [])).map(image => {
      const texture = new ImageSource({ resource: image });
      // Its atlas knows when nobody shows it any more. What only waits behind another page stays.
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

  /** Releases the copies on the graphics processor; the renderer uploads them again when they are drawn. */
  unload(): void {
    QVLog.info(`Disposing:${this.data?.id}`, ImageResource);
    this.texture?.unload();
    this.textures?.forEach(texture => texture.unload());
  }
}
