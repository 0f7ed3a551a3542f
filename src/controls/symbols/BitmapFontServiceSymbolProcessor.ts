/*
 * Supplies the ids and the pattern for the service codes; the base class finds the glyph of a code
 * and measures it.
 */
import { BitmapFontSymbolProcessor } from './BitmapFontSymbolProcessor';
import { EmojiSupport } from './EmojiSupport';
import { ProcessorID, SymbolID } from './symbolIds';

/** Shows "(mark)" and "(balance)" as pictures. */
export class BitmapFontServiceSymbolProcessor extends BitmapFontSymbolProcessor {
  static readonly instance = new BitmapFontServiceSymbolProcessor();

  readonly processorId = ProcessorID.SERVICE_BMP;
  readonly symbolId = SymbolID.SERVICE;
  readonly checkers = [EmojiSupport.SERVICE_SMILES_MOBILE_REGEXP];
}
