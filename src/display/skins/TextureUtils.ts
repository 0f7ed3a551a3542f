import { Rectangle, Texture, TextureSource } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Size } from '../../core/geometry/Size';
import { fitImage, type FillType } from './scaleTypes';
import { SkinScaleType } from './SkinScaleType';

/** The scale types that show a part of an image, or the image in a larger area. */
const CUTTING = new Set<string>([
  SkinScaleType.PROPORTIONAL,
  SkinScaleType.NONE,
  SkinScaleType.FIT,
  SkinScaleType.FIT_VERTICAL,
]);

export class TextureUtils {
  /** For scale types that need one, a copy of the texture whose region can change. */
  static createTextureWithScaleType(texture: Texture, scaleType: string): Texture {
    if (!CUTTING.has(scaleType)) return texture;
    const { width, height } = TextureUtils.extractCoreSize(texture);
    return new Texture({
      source: texture.source,
      frame: texture.frame.clone(),
      orig: new Rectangle(0, 0, width, height),
      trim: texture.trim?.clone() ?? new Rectangle(0, 0, width, height),
      rotate: texture.rotate,
      dynamic: true,
    });
  }

  /** Has the copy show what a box of this size shows of the texture. */
  static updateTextureFrame(
    texture: Texture | null | undefined,
    modifiedTexture: Texture | null | undefined,
    width: number,
    height: number,
    scaleType: string,
    fillType: FillType,
  ): void {
    if (!texture || !modifiedTexture || !(width > 0) || !(height > 0)) return;
    const { frame, trim, rotate } = texture;
    const image = { frame, trim, rotated: rotate !== 0, orig: TextureUtils.extractCoreSize(texture) };
    const fitted = fitImage(image, width, height, scaleType, fillType);
    Object.assign(modifiedTexture.frame, fitted.frame);
    Object.assign(modifiedTexture.orig, fitted.orig);
    Object.assign(modifiedTexture.trim!, fitted.trim);
    modifiedTexture.update();
  }

  /** The untrimmed size. */
  static extractCoreSize({ orig, frame, rotate }: Texture, size = new Size()): Size {
    const upright = rotate ? { width: frame.height, height: frame.width } : frame;
    size.setTo(orig?.width || upright.width, orig?.height || upright.height);
    return size;
  }

  /** The source of a picture, once it can be drawn. */
  static async createBaseTexture(
    source: string | HTMLCanvasElement | HTMLImageElement | ImageBitmap,
  ): Promise<TextureSource> {
    let resource = source;
    // Browser tools show what an address holds, but not what a canvas does.
    if (AppInfo.debugLaunch && resource instanceof HTMLCanvasElement) resource = resource.toDataURL();
    if (typeof resource === 'string') resource = Object.assign(new Image(), { src: resource });
    if (resource instanceof HTMLImageElement) {
      if (!resource.complete) await TextureUtils.waitToTextureValid(resource);
      // One that has failed before raises no more events.
      else if (!resource.width) throw new Error('Fail to validate texture\nbroken image');
    }
    return TextureSource.from(resource);
  }

  static waitToTextureValid(image: HTMLImageElement): Promise<void> {
    return new Promise((resolve, reject) => {
      image.addEventListener('load', () => resolve(), { once: true });
      const fail = (event: ErrorEvent) =>
        reject(new Error(`Fail to validate texture\n${event.message ?? event.type}`));
      image.addEventListener('error', fail, { once: true });
    });
  }
}
