import { BitmapFontSymbolProcessor } from './BitmapFontSymbolProcessor';
import { EmojiSupport } from './EmojiSupport';
import { ProcessorID, SymbolID } from './symbolIds';

/** Draws the codes of a tournament status, such as "(time)". */
export class BitmapFontStatusSymbolProcessor extends BitmapFontSymbolProcessor {
  static readonly instance = new BitmapFontStatusSymbolProcessor();

  readonly processorId = ProcessorID.STATUS_BMP;
  readonly symbolId = SymbolID.STATUS;
  readonly checkers = [EmojiSupport.STATUS_SMILES_MOBILE_REGEXP];
}
