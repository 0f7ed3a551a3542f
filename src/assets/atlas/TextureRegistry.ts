import { Texture, type TextureSource } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { AtlasName } from '../../display/skins/AtlasName';
import { TextureUtils } from '../../display/skins/TextureUtils';
import { CanvasUtils, type DrawableImage } from '../images/CanvasUtils';
import { DynamicAtlas } from './DynamicAtlas';
import { DynamicAtlasVector } from './DynamicAtlasVector';
import { UniversalAtlas } from './UniversalAtlas';

/** Sender name of the registry in the log. */
export const SENDER = '[- SkinsResources -]';

/** Initial sizes of run-time atlases. Some have different sizes for mobile and desktop. */
const ATLASES_SIZE: Partial<Record<string, number>> = {
  [`${AtlasName.AVATARS}:mobile`]: 512,
  [`${AtlasName.AVATARS}:desktop`]: 256,
  [AtlasName.ICONS]: 256,
  [AtlasName.BANNERS]: 1024,
  [AtlasName.SVG]: 256,
};
const DEFAULT_SIZE = 512;
const VECTOR_ATLASES: readonly string[] = [AtlasName.SVG, AtlasName.LOTTIE];
/** Delay in milliseconds, because views often return a texture and request it again shortly after. */
const DELAY_TO_DESTROY = 150;

interface TextureUse {
  count: number;
  release?: Delay | undefined;
}

/**
 * Textures of images that appear at run time. Each has an id, and is in a run-time atlas or has its own
 * source. An image is released shortly after its last use.
 */
export class TextureRegistry {
  private static readonly _dynamicAtlases = new Map<string, DynamicAtlas>();
  private static readonly _universalAtlases = new Map<string, UniversalAtlas>();
  private static readonly _sources = new Map<string, TextureSource>();
  private static readonly _uses = new Map<string, TextureUse>();

  /** Returns the texture of an image. Packs the image if the atlas doesn't have this id yet. */
  static receiveTextureDynamic(
    image: DrawableImage,
    imageId: string,
    atlasId: string,
    vector = false,
    smoothing = false,
  ): Texture | undefined {
    try {
      const isElement = image instanceof HTMLImageElement;
      const source = isElement ? CanvasUtils.extractImage(image, undefined, smoothing) : image;
      let atlas = TextureRegistry._dynamicAtlases.get(atlasId);
      if (!atlas) {
        atlas = new (vector ? DynamicAtlasVector : DynamicAtlas)(atlasId, initialSize(atlasId));
        TextureRegistry._dynamicAtlases.set(atlasId, atlas);
      }
      const texture = atlas.getOrCreateImage(imageId, source);
      if (texture) TextureRegistry.registerTexture(imageId);
      return texture;
    } catch (error) {
      const reason = StringUtils.extractError(error);
      QVLog.error(`[skins][image] Fatal while receiveTextureDynamic ${reason}`, SENDER);
      return undefined;
    }
  }

  /**
   * Returns the texture of an image. Without an atlas, each call creates a new texture with the image's
   * shared source.
   */
  static async receiveTexture(image: DrawableImage, imageId: string, atlasId?: string): Promise<Texture> {
    if (atlasId) {
      const vector = VECTOR_ATLASES.includes(atlasId);
      const texture = TextureRegistry.receiveTextureDynamic(image, imageId, atlasId, vector);
      if (!texture) throw new Error(`Atlas ${atlasId} can not take ${imageId}`);
      return texture;
    }
    const { _sources } = TextureRegistry;
    if (!_sources.has(imageId)) {
      const source = await TextureUtils.createBaseTexture(image as HTMLImageElement);
      if (_sources.has(imageId)) source.destroy();
      else _sources.set(imageId, source);
    }
    return TextureRegistry.getTexture(imageId)!;
  }

  /** Returns the texture of an image that was already added. */
  static getTexture(imageId: string, atlasId?: string): Texture | undefined {
    let texture: Texture | undefined;
    if (atlasId) {
      const atlas = TextureRegistry._dynamicAtlases.get(atlasId);
      if (atlas?.hasImage(imageId)) texture = atlas.getOrCreateImage(imageId);
    } else {
      const source = TextureRegistry._sources.get(imageId);
      if (source) texture = new Texture({ source });
    }
    if (texture) TextureRegistry.registerTexture(imageId);
    return texture;
  }

  static registerTexture(imageId: string): void {
    let use = TextureRegistry._uses.get(imageId);
    if (!use) TextureRegistry._uses.set(imageId, (use = { count: 0 }));
    use.count++;
    use.release?.destructor();
    use.release = undefined;
  }

  static unregisterTexture(imageId: string, atlasId?: string): void {
    const use = TextureRegistry._uses.get(imageId);
    if (!use) return;
    use.count--;
    if (use.count !== 0 || use.release) return;
    use.release = Delay.wait(DELAY_TO_DESTROY, TextureRegistry.destroyTexture, TextureRegistry, [
      imageId,
      atlasId,
    ]);
  }

  /** Releases an image if it is not in use. */
  static destroyTexture(imageId: string, atlasId?: string): void {
    const use = TextureRegistry._uses.get(imageId);
    if (use) {
      use.release?.destructor();
      use.release = undefined;
      if (use.count > 0) return;
      TextureRegistry._uses.delete(imageId);
    }
    if (atlasId) {
      const atlas = TextureRegistry._dynamicAtlases.get(atlasId);
      if (atlas) atlas.removeImage(imageId);
      else QVLog.error(`Atlas ${atlasId} not found`, SENDER);
    } else {
      TextureRegistry._sources.get(imageId)?.destroy();
      TextureRegistry._sources.delete(imageId);
    }
  }

  // Atlases of skeletons from archives

  static hasUniversalAtlas(key: string): boolean {
    return TextureRegistry._universalAtlases.has(key);
  }

  static getUniversalAtlas(key: string): UniversalAtlas | undefined {
    return TextureRegistry._universalAtlases.get(key);
  }

  static registerUniversalAtlas(key: string, image: HTMLImageElement, text: string): void {
    if (TextureRegistry.hasUniversalAtlas(key)) {
      QVLog.error(`[skins][core] Duplicate universal atlas '${key}'!?`, SENDER);
    } else TextureRegistry._universalAtlases.set(key, new UniversalAtlas(image, text));
  }

  static disposeUniversalAtlas(key: string): void {
    const atlas = TextureRegistry._universalAtlases.get(key);
    if (atlas) atlas.dispose();
    else QVLog.error(`[skins][core] Unload undefined universal atlas '${key}'!?`, SENDER);
  }

  static toString(): string {
    return SENDER;
  }
}

function initialSize(atlasId: string): number {
  const client = AppInfo.mobile ? 'mobile' : 'desktop';
  return ATLASES_SIZE[`${atlasId}:${client}`] ?? ATLASES_SIZE[atlasId] ?? DEFAULT_SIZE;
}
