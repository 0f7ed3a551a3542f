/*
 * Measures symbols with the registered bitmap fonts and paints their sprites, while a symbol
 * without a sheet goes to a canvas-based strategy. Measuring comes first: it fills a
 * SymbolLocation with the size, offsets, base line and texture of a glyph. The drawing hooks read
 * that location later, to tint a sprite or to stretch a line along a run. The style helper is
 * borrowed from a pool for one measurement, so results travel in the location.
 */
import { BitmapFonts } from '../../assets/fonts/BitmapFonts';
import type { BitmapChar } from '../../assets/fonts/BitmapChar';
import { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyle } from '../markup/TextStyle';
import { TextStyleHelper } from '../markup/TextStyleHelper';
import type { TextSymbol } from '../markup/TextSymbol';
import { MixedRenderStrategy } from './MixedRenderStrategy';
import { offsetIndex } from './offsetIndex';
import type { PaintedSprite, SpritePainter } from './SpritePainter';
import { SpriteRenderStrategy, type LineRun } from './SpriteRenderStrategy';
import { visibleThickness } from './visibleThickness';

/** Draws texts with the bitmap fonts and emoticons of the client. */
export class BitmapRenderStrategy extends SpriteRenderStrategy {
  /**
   * Draws symbols that no font sheet has, such as the emojis of the platform. Also draws all texts until a
   * font is loaded.
   */
  private readonly _canvas = new MixedRenderStrategy();

  getSymbolLocation(symbol: TextSymbol, previous?: SymbolLocation | undefined): SymbolLocation | undefined {
    // Only the canvas strategy receives `previous`. A bitmap glyph carries its kerning data along
    // instead, so measuring it doesn't depend on the symbol before it.
    if (!hasSheet(symbol)) return this._canvas.getSymbolLocation(symbol, previous);
    // Borrowed until `returnToPool` below. Nothing may use it after that, because another caller
    // can get the same object and configure it for a different symbol.
    const style = TextStyleHelper.getFromPool();
    style.configure(symbol);
    const fontName = BitmapFonts.hasFont(style.fontName)
      ? style.fontName
      : BitmapFonts.getLastRegisteredFontName();
    const char = BitmapFonts.getChar(symbol, style);

    const location = new SymbolLocation(symbol);
    location.width = char.width;
    location.height = char.height;
    location.xAdvance = char.xAdvance;
    location.xOffset = char.xOffset;
    location.kerningData = kerningOf(char);
    location.fontBaseLine = BitmapFonts.getBaseLine(fontName, symbol, style);
    location.fontLineHeight = BitmapFonts.getLineHeight(fontName, symbol, style);
    // Part of the glyph's height above the base line. With a base line of 30 and a yOffset of 8,
    // it is 22.
    location.realBaseline = location.fontBaseLine - char.yOffset;
    location.symbolTexture = char.texture;
    offsetIndex(location, style);
    TextStyleHelper.returnToPool(style);
    return location;
  }

  getBaseLine(style: TextStyle): number {
    return BitmapFonts.getBaseLineForFont(style.fontName ?? '', style.size ?? 0);
  }

  getLineHeight(style: TextStyle, realFontSize?: number): number {
    return BitmapFonts.getLineHeightForFont(style.fontName ?? '', realFontSize ?? style.size ?? 0);
  }

  protected drawSymbol(
    sprite: PaintedSprite,
    { symbol, font }: SymbolLocation,
    style: TextStyleHelper,
  ): void {
    // Emoticons and glyphs from the canvas have their own colours.
    if (symbol.charCode >= 0 && !font) sprite.alter().tint = style.color;
  }

  protected drawLineFragment(
    painter: SpritePainter,
    { first, color }: LineRun,
    last: SymbolLocation,
    x: number,
    y: number,
  ): void {
    const texture = BitmapFonts.getAdditionalLineFragmentTexture();
    if (!texture) return;
    const fragment = painter.sprite(texture, x + first.x, y);
    // Stretches one texture from the left edge of the first symbol to the right edge of the last.
    // For a run from x 10 to a last symbol at 50 with width 8, a texture 4 wide is scaled by 48 /
    // 4 = 12.
    fragment.alter().scale.x = (last.x + last.width - first.x) / texture.width;
    fragment.scale.y = visibleThickness(texture.height) / texture.height;
    fragment.tint = color;
  }
}

/**
 * A negative character code marks a symbol that isn't text, which needs a symbolID in its
 * configuration. For characters, one registered font of any name is enough.
 */
const hasSheet = ({ charCode, specialSymbolConfig }: TextSymbol): boolean =>
  charCode >= 0 ? !!BitmapFonts.getLastRegisteredFontName() : !!specialSymbolConfig?.symbolID;

/** Converts kerning data: fonts store it by character code, texts read it by grapheme. */
export function kerningOf(char: BitmapChar): SymbolLocation['kerningData'] {
  const kernings = char.getKerningData();
  // Looks up the first UTF-16 unit only, so "A" reads the entry 65. Without kerning data, the
  // falsy value is passed on as it is.
  return kernings && { get: grapheme => kernings.get(grapheme.charCodeAt(0)) };
}
