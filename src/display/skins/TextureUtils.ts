import { Rectangle, Texture, TextureSource } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Size } from '../../core/geometry/Size';
import { fitImage, type FillType } from './scaleTypes';
import { SkinScaleType } from './SkinScaleType';

/** Scale types that crop the image or place it in a larger area. */
const CUTTING = new Set<string>([
  SkinScaleType.PROPORTIONAL,
  SkinScaleType.NONE,
  SkinScaleType.FIT,
  SkinScaleType.FIT_VERTICAL,
]);

export class TextureUtils {
  /** If the scale type needs it, returns a copy of the texture with its own region. */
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

  /** Updates the copy, so that it shows the part of the texture for this size. */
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

  /** Returns the untrimmed size. */
  static extractCoreSize({ orig, frame, rotate }: Texture, size = new Size()): Size {
    const upright = rotate ? { width: frame.height, height: frame.width } : frame;
    size.setTo(orig?.width || upright.width, orig?.height || upright.height);
    return size;
  }

  /** Returns the source of a picture when it is ready to be drawn. */
  static async createBaseTexture(
    source: string | HTMLCanvasElement | HTMLImageElement | ImageBitmap,
  ): Promise<TextureSource> {
    let resource = source;
    // The browser's developer tools can show the picture of an address, but not of a canvas.
    if (AppInfo.debugLaunch && resource instanceof HTMLCanvasElement) resource = resource.toDataURL();
    if (typeof resource === 'string') resource = Object.assign(new Image(), { src: resource });
    if (resource instanceof HTMLImageElement) {
      if (!resource.complete) await TextureUtils.waitToTextureValid(resource);
      // An image that has already failed raises no more events.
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
