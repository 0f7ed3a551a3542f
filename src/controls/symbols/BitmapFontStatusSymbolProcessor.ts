import { BitmapFontSymbolProcessor } from './BitmapFontSymbolProcessor';
import { EmojiSupport } from './EmojiSupport';
import { ProcessorID, SymbolID } from './symbolIds';

/** Shows codes of the tournament status, such as "(time)", as pictures. */
export class BitmapFontStatusSymbolProcessor extends BitmapFontSymbolProcessor {
  static readonly instance = new BitmapFontStatusSymbolProcessor();

  readonly processorId = ProcessorID.STATUS_BMP;
  readonly symbolId = SymbolID.STATUS;
  readonly checkers = [EmojiSupport.STATUS_SMILES_MOBILE_REGEXP];
}
