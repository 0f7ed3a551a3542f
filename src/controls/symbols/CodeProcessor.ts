import { QVLog } from '../../core/log/QVLog';
import type { SpecialSymbolConfig } from '../../text/markup/SpecialSymbolConfig';
import type { SpecialSymbolProcessor } from '../../text/markup/SpecialSymbolProcessor';
import { SymbolLocation } from '../../text/markup/SymbolLocation';
import type { TextSymbol } from '../../text/markup/TextSymbol';

/** Replaces the codes that its checkers find with pictures. Never changes the text. */
export abstract class CodeProcessor implements SpecialSymbolProcessor {
  abstract readonly processorId: string;
  abstract readonly symbolId: string;
  abstract readonly checkers: readonly RegExp[];

  shouldChangeText(): boolean {
    return false;
  }

  tryChangeText(): null {
    return null;
  }

  /** Returns null if the symbol can't be drawn. */
  getSymbolLocation(symbol: TextSymbol | null | undefined): SymbolLocation | null {
    const config = symbol?.specialSymbolConfig;
    if (symbol && config?.originalText)
      return this.measure(new SymbolLocation(symbol), config.originalText, config);
    QVLog.error(`${symbol ? 'specialSymbolConfig' : 'specialSymbol'} is empty ${symbol}`, this);
    return null;
  }

  protected abstract measure(
    location: SymbolLocation,
    code: string,
    config: SpecialSymbolConfig,
  ): SymbolLocation | null;
}

/** Returns the sizes of a picture that is vertically centred in its line. */
export const centredBox = (width: number, height: number, gap: number): Partial<SymbolLocation> => ({
  width,
  height,
  xAdvance: Math.round(width + gap),
  yJustify: true,
  realBaseline: height,
  fontBaseLine: height,
  fontLineHeight: height,
});
