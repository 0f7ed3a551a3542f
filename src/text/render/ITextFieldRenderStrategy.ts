import type { Container, Texture } from 'pixi.js';
import type { LineOfSymbols } from '../layout/LineOfSymbols';
import type { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyle } from '../markup/TextStyle';
import type { TextSymbol } from '../markup/TextSymbol';

/** Measures the symbols of texts and draws their lines. One instance serves all fields and keeps nothing of them. */
export interface ITextFieldRenderStrategy {
  /** Nothing when the symbol can't be measured. `previous` stands before it on the same line. */
  getSymbolLocation(symbol: TextSymbol, previous?: SymbolLocation | undefined): SymbolLocation | undefined;
  /** What the marks of selected text are made of. */
  getSelectionTexture(): Texture;
  /** Replaces what the container shows by the lines. */
  drawSymbols(lines: readonly LineOfSymbols[], container: Container | null | undefined): void;
  getBaseLine(style: TextStyle, realFontSize?: number): number;
  getLineHeight(style: TextStyle, realFontSize?: number): number;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    ITextFieldRenderStrategy: ITextFieldRenderStrategy;
  }
}
