import { BitmapFontSymbolProcessor } from './BitmapFontSymbolProcessor';
import { EmojiSupport } from './EmojiSupport';
import { ProcessorID, SymbolID } from './symbolIds';

/** Shows card codes as glyphs if card images are switched off. */
export class BitmapFontSmilesSymbolProcessor extends BitmapFontSymbolProcessor {
  static readonly instance = new BitmapFontSmilesSymbolProcessor();

  readonly processorId = ProcessorID.SMILE_BMP;
  readonly symbolId = SymbolID.SMILE;
  readonly checkers = [EmojiSupport.CARDS_REGEXP];
}
