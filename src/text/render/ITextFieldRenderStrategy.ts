import type { Container, Texture } from 'pixi.js';
import type { LineOfSymbols } from '../layout/LineOfSymbols';
import type { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyle } from '../markup/TextStyle';
import type { TextSymbol } from '../markup/TextSymbol';

/**
 * Measures the symbols of texts and draws their lines. All fields share one instance, so it must not store
 * data of a field.
 */
export interface ITextFieldRenderStrategy {
  /**
   * Returns undefined if the symbol can't be measured. `previous` is the symbol before it on the same line.
   */
  getSymbolLocation(symbol: TextSymbol, previous?: SymbolLocation | undefined): SymbolLocation | undefined;
  /** Returns the texture that marks selected text. */
  getSelectionTexture(): Texture;
  /** Replaces the content of the container with these lines. */
  drawSymbols(lines: readonly LineOfSymbols[], container: Container | null | undefined): void;
  getBaseLine(style: TextStyle, realFontSize?: number): number;
  getLineHeight(style: TextStyle, realFontSize?: number): number;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    ITextFieldRenderStrategy: ITextFieldRenderStrategy;
  }
}
