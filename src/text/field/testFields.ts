/*
 * Replaces glyph measuring with plain arithmetic on a symbol's real size, so that a layout can be
 * checked by hand, and keeps the text of the lines last given to it.
 */
import { Texture } from 'pixi.js';
import { LineOfSymbols } from '../layout/LineOfSymbols';
import { SymbolLocation } from '../markup/SymbolLocation';
import { TextStyleHelper } from '../markup/TextStyleHelper';
import type { TextSymbol } from '../markup/TextSymbol';
import type { ITextFieldRenderStrategy } from '../render/ITextFieldRenderStrategy';

/** Measures without drawing. At size 16, each symbol is 10 wide, a dot is 4 wide, and a line is 16 high. */
export class TestStrategy implements ITextFieldRenderStrategy {
  drawn: string[] = [];

  getSymbolLocation(symbol: TextSymbol): SymbolLocation {
    const location = new SymbolLocation(symbol);
    const { realSize } = new TextStyleHelper(symbol);
    // At a real size of 24, a letter gets 24 * 10 / 16 = 15 and a dot gets 6.
    location.width = location.xAdvance = Math.round((realSize * (symbol.grapheme === '.' ? 4 : 10)) / 16);
    location.height = location.fontLineHeight = realSize;
    location.fontBaseLine = realSize * 0.75;
    return location;
  }

  getSelectionTexture(): Texture {
    return Texture.EMPTY;
  }

  drawSymbols(lines: readonly LineOfSymbols[]): void {
    this.drawn = lines.map(line => line.toText());
  }

  getBaseLine(): number {
    // Equals `fontBaseLine` at a real size of 16: 16 * 0.75.
    return 12;
  }

  getLineHeight(): number {
    return 16;
  }
}
