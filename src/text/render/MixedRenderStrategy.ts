/*
 * Measures and draws text from glyphs that a shared atlas registers for each symbol and its style.
 * Layout calls getSymbolLocation with the previous symbol, which yields size, advance, base line
 * and kerning. The inherited drawing code then calls drawSymbol for textured symbols and
 * drawLineFragment for underlines and strike-throughs. Style helpers come from a pool, so their
 * values are read before they go back.
 */
import { Texture } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { devicePixelRatio } from '../layout/devicePixelRatio';
import { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyle } from '../markup/TextStyle';
import { TextStyleHelper } from '../markup/TextStyleHelper';
import { TextSymbol } from '../markup/TextSymbol';
import { DynamicAtlasFont, type FontMeasurement, type GlyphData } from './DynamicAtlasFont';
import { offsetIndex } from './offsetIndex';
import type { PaintedSprite, SpritePainter } from './SpritePainter';
import { SpriteRenderStrategy, type LineRun } from './SpriteRenderStrategy';
import { visibleThickness } from './visibleThickness';

/** Draws texts with glyphs that the canvas creates in the font, size and colour of each symbol. */
export class MixedRenderStrategy extends SpriteRenderStrategy {
  /** The only glyph atlas of the client. */
  static readonly ATLAS = new DynamicAtlasFont();

  /**
   * Returns the offset of a glyph after the previous symbol. The drawn width of that symbol may differ from
   * its width in the font.
   */
  static getKerningData(
    glyph: GlyphData | undefined,
    previous: SymbolLocation | undefined,
  ): SymbolLocation['kerningData'] {
    // There is no offset at the start of a line, after a symbol without a font, or after a special
    // symbol.
    if (!glyph || !previous?.font || previous.symbol.specialSymbolConfig) return undefined;
    if (previous.font !== glyph.fontDescription) {
      // Glyphs of different fonts have no common kerning, so only the gap between advance and
      // drawn width is corrected. With an advance of 9 and a width of 11, every lookup gives -2.
      const shift = previous.fontAdvance - previous.width;
      return { get: () => shift };
    }
    const { grapheme } = previous.symbol;
    // Kerning is calculated once for each preceding grapheme and then kept in the glyph's own map,
    // which is returned as it is.
    if (grapheme && !glyph.kernings.has(grapheme)) {
      glyph.kernings.set(grapheme, DynamicAtlasFont.calculateKerning(glyph, previous));
    }
    return glyph.kernings;
  }

  getSymbolLocation(symbol: TextSymbol, previous?: SymbolLocation | undefined): SymbolLocation | undefined {
    const style = TextStyleHelper.getFromPool();
    style.configure(symbol);
    const glyph = MixedRenderStrategy.ATLAS.registerSymbol(symbol, style);
    // Without a glyph or a measurement of its font, the result is undefined, but the helper still
    // goes back to the pool.
    const font = glyph && DynamicAtlasFont.FONT_MEASUREMENT_CACHE.get(glyph.fontDescription);
    let location: SymbolLocation | undefined;
    if (font) {
      location = new SymbolLocation(symbol);
      const ratio = devicePixelRatio();
      const { texture } = glyph;
      location.symbolTexture = texture;
      location.width = texture?.width ?? glyph.advance ?? 0;
      location.height = texture?.height ?? font.symbolHeight / ratio;
      location.xAdvance = location.width;
      location.font = glyph.fontDescription;
      location.fontAdvance = glyph.advance ?? 0;
      location.fontBaseLine = font.ascent / ratio;
      location.fontLineHeight = font.symbolHeight / ratio;
      location.realBaseline = (glyph.ascent ?? 0) / ratio;
      // A special symbol gets fixed extra space instead of kerning.
      if (symbol.specialSymbolConfig) location.xAdvance += 2 * ratio;
      else location.kerningData = MixedRenderStrategy.getKerningData(glyph, previous);
      // This needs fontBaseLine from above and a style that is still configured for this symbol,
      // so it can't move after returnToPool.
      offsetIndex(location, style);
    }
    TextStyleHelper.returnToPool(style);
    return location;
  }

  /** In device pixels. */
  getBaseLine(style: TextStyle, realFontSize?: number): number {
    return this.getMeasurementByStyle(style, realFontSize)?.ascent ?? 0;
  }

  /** In device pixels. */
  getLineHeight(style: TextStyle, realFontSize?: number): number {
    return this.getMeasurementByStyle(style, realFontSize)?.symbolHeight ?? 0;
  }

  /**
   * Returns undefined as long as the atlas can't start, and then getBaseLine and getLineHeight
   * report 0.
   */
  getMeasurementByStyle(style: TextStyle, realFontSize?: number): FontMeasurement | undefined {
    const size = realFontSize ?? this.calculateRealFontSize(style);
    const { ATLAS } = MixedRenderStrategy;
    if (!ATLAS.started && !ATLAS.tryInit()) return undefined;
    const description = DynamicAtlasFont.createFontDescription(style, size);
    return DynamicAtlasFont.measureFont(description, size, style.color ?? 0);
  }

  /**
   * Configures a helper for a space in this style, so the size follows the same rules as that of
   * real symbols.
   */
  calculateRealFontSize(style: TextStyle): number {
    const helper = TextStyleHelper.getFromPool();
    helper.configure(new TextSymbol(' ', style));
    const { realSize } = helper;
    TextStyleHelper.returnToPool(helper);
    return realSize;
  }

  protected drawSymbol(sprite: PaintedSprite, location: SymbolLocation, style: TextStyleHelper): void {
    // Each glyph is drawn in its colour, so another colour needs another glyph.
    if (!location.recolored) return;
    const glyph = MixedRenderStrategy.ATLAS.registerSymbol(location.symbol, style);
    if (glyph?.texture) sprite.texture = glyph.texture;
  }

  protected drawLineFragment(
    painter: SpritePainter,
    run: LineRun,
    last: SymbolLocation,
    x: number,
    y: number,
  ): void {
    const ratio = devicePixelRatio();
    const thickness = visibleThickness(AppInfo.mobile ? 2 : 1);
    // Snaps the centre of the line to a multiple of the pixel ratio. With a ratio of 2, a y of 125
    // becomes 126, and half the thickness is then taken off.
    const top = Math.round(y / ratio) * ratio - thickness / 2;
    const fragment = painter.sprite(Texture.WHITE, x + run.first.x, top);
    // The white texture is one pixel in size, so the scale is the size of the line. One call of
    // alter() also covers the tint and alpha below.
    fragment.alter().scale.set(last.x + last.width - run.first.x, thickness);
    fragment.tint = run.color;
    fragment.alpha = run.alpha;
  }
}
