import { SkinnedSymbolProcessor } from './SkinnedSymbolProcessor';

/** Draws "(skin|name)" as the skin of that name. */
export class SkinSymbolProcessor extends SkinnedSymbolProcessor {
  static readonly SKIN_REGEXP = /\(skin\|[a-zA-Z]+\)/gm;
  static readonly instance = new SkinSymbolProcessor();

  readonly processorId = 'skin';
  readonly symbolId = 'skin';
  readonly checkers = [SkinSymbolProcessor.SKIN_REGEXP];

  override getSkin(code: string): string | null {
    return /\|([^)]+)\)/.exec(code)?.[1] ?? null;
  }
}
