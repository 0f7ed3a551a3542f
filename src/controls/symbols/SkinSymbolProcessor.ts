/*
 * Takes the skin name out of a code; the base class measures that skin.
 */
import { SkinnedSymbolProcessor } from './SkinnedSymbolProcessor';

/** Shows "(skin|name)" as the skin with that name. */
export class SkinSymbolProcessor extends SkinnedSymbolProcessor {
  static readonly SKIN_REGEXP = /\(skin\|[a-zA-Z]+\)/gm;
  static readonly instance = new SkinSymbolProcessor();

  readonly processorId = 'skin';
  readonly symbolId = 'skin';
  readonly checkers = [SkinSymbolProcessor.SKIN_REGEXP];

  override getSkin(code: string): string | null {
    // "(skin|star)" gives "star"; without a match the result is null.
    return /\|([^)]+)\)/.exec(code)?.[1] ?? null;
  }
}
