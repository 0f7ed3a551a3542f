/*
 * Measures symbols and draws whole lines with one distance field font. getSymbolLocation scales
 * the font's own measures to the size of the symbol, while drawSymbols empties the container and
 * adds one text object per line. Until the font is available, symbols have no location, the line
 * height is 0 and nothing is drawn.
 */
import type { Container, Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import type { LineOfSymbols } from '../layout/LineOfSymbols';
import { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyle } from '../markup/TextStyle';
import { TextStyleHelper } from '../markup/TextStyleHelper';
import type { TextSymbol } from '../markup/TextSymbol';
import type { ITextFieldRenderStrategy } from './ITextFieldRenderStrategy';
import { getMsdfFont, MSDFText, type MSDFTextOptions } from './MSDFText';
import { selectionTexture } from './selectionTexture';
import { releaseChildren } from './SpritePainter';

/**
 * Measuring and drawing must use the same face, or the laid out widths won't fit the drawn text.
 */
const FONT_FACE = 'Arial-Unicode-Regular';
const WEIGHT = 0.51;
/**
 * Bold text changes only the weight and keeps the font face, so the advances in the font data stay
 * the same.
 */
const BOLD_WEIGHT = 0.71;

/** Draws plain texts in a signed distance field font, in the style of their first symbol. */
export class MsdfRenderStrategy implements ITextFieldRenderStrategy {
  getSymbolLocation(symbol: TextSymbol): SymbolLocation | undefined {
    const font = getMsdfFont(FONT_FACE);
    // A negative character code or a character that the font lacks gives no location.
    const char = symbol.charCode < 0 ? undefined : font?.chars[symbol.grapheme];
    if (!font || !char) return undefined;
    const style = TextStyleHelper.getFromPool();
    style.configure(symbol);
    const { realSize } = style;
    TextStyleHelper.returnToPool(style);

    // With a size of 20 and a font measured at 40, the scale is 0.5, so an advance of 10 becomes
    // 5.
    const scale = realSize / font.baseMeasurementFontSize;
    const location = new SymbolLocation(symbol);
    location.width = location.xAdvance = char.xAdvance * scale;
    location.height = (char.texture?.frame.height ?? 0) * scale;
    location.fontLineHeight = this.getLineHeight(symbol.defaultStyle, realSize);
    return location;
  }

  getSelectionTexture(): Texture {
    return selectionTexture();
  }

  drawSymbols(lines: readonly LineOfSymbols[], container: Container | null | undefined): void {
    if (!container) return;
    // The old texts go first, so the container ends up empty even if there are no lines or no
    // font.
    releaseChildren(container);
    const first = lines[0]?.symbols[0];
    if (!first || !getMsdfFont(FONT_FACE)) return;

    const style = TextStyleHelper.getFromPool();
    style.configure(first.symbol);
    // The values are copied before the helper returns to the pool, and all lines share them.
    const options: MSDFTextOptions = {
      fontFace: FONT_FACE,
      fontSize: style.realSize,
      fillColor: style.color,
      weight: style.bold ? BOLD_WEIGHT : WEIGHT,
      baselineOffset: 4,
      // The text is already parsed, so it must not be converted again.
      noCheck: true,
    };
    TextStyleHelper.returnToPool(style);
    for (const line of lines) {
      const text = container.addChild(new MSDFText(line.toText(), options));
      text.position.set(line.x, line.y);
    }
  }

  getBaseLine(): number {
    return 0;
  }

  getLineHeight(style: TextStyle, realFontSize?: number): number {
    const font = getMsdfFont(FONT_FACE);
    if (!font) return 0;
    // A font line height of 48 measured at 40 gives 24 for size 20. A given real size takes
    // precedence over that of the style.
    return Math.round((font.lineHeight * (realFontSize ?? style.size ?? 0)) / font.baseMeasurementFontSize);
  }
}

Interfaces.mark(MsdfRenderStrategy, 'ITextFieldRenderStrategy');
