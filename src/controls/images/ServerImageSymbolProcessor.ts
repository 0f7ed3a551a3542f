import { SkinsManager } from '../../assets/skins/SkinsManager';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Size } from '../../core/geometry/Size';
import { QVLog } from '../../core/log/QVLog';
import { AtlasName } from '../../display/skins/AtlasName';
import type { SkinObject } from '../../display/skins/SkinObject';
import { SkinType } from '../../display/skins/SkinType';
import { Resolution } from '../../display/stage/Resolution';
import type { ImageStyles } from '../../text/markup/SpecialSymbolConfig';
import type { SpecialSymbolProcessor } from '../../text/markup/SpecialSymbolProcessor';
import { SymbolLocation } from '../../text/markup/SymbolLocation';
import type { TextSymbol } from '../../text/markup/TextSymbol';
import { textureOf } from './textureOf';

const UNKNOWN_SIZE = 10;

interface Picture {
  readonly image: SkinObject;
  /** The size that the text requests. Set once the picture is loaded. */
  size?: Size;
}

/** Measures the pictures of `img` tags. A picture takes no space until it is loaded. */
export class ServerImageSymbolProcessor implements SpecialSymbolProcessor {
  static readonly instance = new ServerImageSymbolProcessor();

  readonly processorId = 'image';
  readonly symbolId = 'image';
  /** Pictures come only from the tag, never from words in the text. */
  readonly checkers = [];
  /**
   * Pictures for all texts. They are kept here because a vector image would be destroyed together with its
   * text.
   */
  private readonly _pictures = new Map<string, Picture>();
  /** Addresses that failed. The text is laid out again after a failure and would otherwise retry forever. */
  private readonly _failed = new Set<string>();

  tryChangeText(): null {
    return null;
  }

  getSymbolLocation(
    symbol: TextSymbol | undefined,
    _previous?: unknown,
    maxWidth = 0,
  ): SymbolLocation | null {
    if (!symbol) {
      QVLog.error(`specialSymbol is empty ${symbol}`, this);
      return null;
    }
    const location = new SymbolLocation(symbol);
    const { src, width: tagWidth, height: tagHeight }: ImageStyles = symbol.specialSymbolConfig?.styles ?? {};
    if (!src || this._failed.has(src)) return location;
    const picture = this.receive(src, `${src}|${tagWidth}|${tagHeight}`);
    const { image } = picture;
    if (!image.valid) {
      location.validCaller = image;
      return location;
    }
    if (!picture.size) {
      const core = image.getCoreSize(Resolution.constrainScale);
      picture.size = new Size(
        tagWidth || core?.width || UNKNOWN_SIZE,
        tagHeight || core?.height || UNKNOWN_SIZE,
      );
      image.setSize(picture.size.width, picture.size.height);
    }
    const { width, height } = picture.size;
    const scale = maxWidth && width > maxWidth ? maxWidth / width : 1;
    location.symbolTexture = textureOf(image);
    location.width = Math.round(width * scale);
    location.height = location.realBaseline = location.fontBaseLine = Math.round(height * scale);
    location.fontLineHeight = location.height + location.yOffset;
    location.xAdvance = Math.round(location.width + 2 * Resolution.stage.devicePixelRatio);
    return location;
  }

  private receive(src: string, key: string): Picture {
    let picture = this._pictures.get(key);
    if (picture) return picture;
    const image = SkinsManager.createSkin(SkinType.IMAGE, src, { dynamicAtlasId: AtlasName.BANNERS });
    picture = { image };
    this._pictures.set(key, picture);
    if (image.valid) return picture;
    image.addEvent(SimpleCall.VALID, (_type, _image, valid) => {
      if (valid) return;
      this._pictures.delete(key);
      this._failed.add(src);
      SkinsManager.storeSkin(image);
    });
    return picture;
  }
}
