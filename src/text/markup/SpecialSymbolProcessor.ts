import type { SymbolLocation } from './SymbolLocation';
import type { TextSymbol } from './TextSymbol';

/**
 * Finds symbols such as cards, smiles or icons in a text and measures them. One shared instance serves all fields and
 * keeps nothing about any of them.
 */
export interface SpecialSymbolProcessor {
  /** Names the implementation; `excludeProcessors` of the `text` tag refers to it. */
  readonly processorId: string;
  /** Names the kind of symbol; a field holds one processor for each. */
  readonly symbolId: string;
  readonly checkers: readonly RegExp[];
  /** A text to show in place of the match; without one the match becomes a special symbol. */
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
