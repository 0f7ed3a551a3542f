import type { SymbolLocation } from './SymbolLocation';
import type { TextSymbol } from './TextSymbol';

/**
 * Finds and measures symbols such as cards, emoticons or icons in a text. All fields share one instance, so
 * it must not store data of a field.
 */
export interface SpecialSymbolProcessor {
  /** Name of the implementation. The attribute `excludeProcessors` of the `text` tag refers to it. */
  readonly processorId: string;
  /** Name of the symbol type. A field has one processor for each. */
  readonly symbolId: string;
  readonly checkers: readonly RegExp[];
  /** Returns a text that replaces the match. Without one, the match becomes a special symbol. */
  tryChangeText(
    text: string,
    previous: TextSymbol | undefined,
    format: string | undefined,
  ): string | null | undefined;
  getSymbolLocation(
    symbol: TextSymbol,
    previous: SymbolLocation | undefined,
    maxWidth: number,
  ): SymbolLocation | null | undefined;
}
