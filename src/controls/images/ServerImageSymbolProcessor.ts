import { SkinsManager } from '../../assets/skins/SkinsManager';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AtlasName } from '../../display/skins/AtlasName';
import { SkinType } from '../../display/skins/SkinType';
import { Resolution } from '../../display/stage/Resolution';
import type { ImageStyles } from '../../text/markup/SpecialSymbolConfig';
import type { SpecialSymbolProcessor } from '../../text/markup/SpecialSymbolProcessor';
import { SymbolLocation } from '../../text/markup/SymbolLocation';
import type { TextSymbol } from '../../text/markup/TextSymbol';
import { textureOf } from './textureOf';

const UNKNOWN_SIZE = 10;

/** Measures the pictures of `img` tags. One that is not there yet takes no room. */
export class ServerImageSymbolProcessor implements SpecialSymbolProcessor {
  static readonly instance = new ServerImageSymbolProcessor();

  readonly processorId = 'image';
  readonly symbolId = 'image';
  /** Only the tag makes a picture; no word of a text does. */
  readonly checkers = [];
  /** Each failure lays the text out again, which would ask again without end. */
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
    const image = SkinsManager.createSkin(SkinType.IMAGE, src, { dynamicAtlasId: AtlasName.BANNERS });
    if (!image.valid) {
      image.addEvent(SimpleCall.VALID, (_type, _image, valid) => {
        if (!valid) this._failed.add(src);
        SkinsManager.storeSkin(image);
      });
      location.validCaller = image;
      return location;
    }
    const core = image.getCoreSize(Resolution.constrainScale);
    const width = tagWidth || core?.width || UNKNOWN_SIZE;
    const height = tagHeight || core?.height || UNKNOWN_SIZE;
    const scale = maxWidth && width > maxWidth ? maxWidth / width : 1;
    location.symbolTexture = textureOf(image);
    location.width = Math.round(width * scale);
    location.height = location.realBaseline = location.fontBaseLine = Math.round(height * scale);
    location.fontLineHeight = location.height + location.yOffset;
    location.xAdvance = Math.round(location.width + 2 * Resolution.stage.devicePixelRatio);
    SkinsManager.storeSkin(image);
    return location;
  }
}
