/*
 * Measures card codes and decides what draws them. The base class passes a code with a fresh
 * location; this class chooses the skin, computes the box, and writes both into the location
 * together with `ChatMessageIconCard` as the renderer. If the skin is missing, the result is null
 * and nothing is filled in.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { PixelSize } from '../../core/geometry/PixelSize';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import type { SpecialSymbolConfig } from '../../text/markup/SpecialSymbolConfig';
import type { SymbolLocation } from '../../text/markup/SymbolLocation';
import { ChatMessageIconCard } from './ChatMessageIconCard';
import { centredBox, CodeProcessor } from './CodeProcessor';
import { EmojiSupport } from './EmojiSupport';
import { ProcessorID, SymbolID } from './symbolIds';

/** Large enough for "10 ♥" in normal text. */
const USUAL_SIZE = new PixelSize('48', '32');

/** Shows card codes as small cards. */
export class CardsSymbolProcessor extends CodeProcessor {
  static readonly CARD_SKIN_DEFAULT = 'bgMiniCard';
  static readonly JOKER_CARD = 'Joker';
  static readonly JOKER_SEKA_CARD = 'seka';
  static readonly instance = new CardsSymbolProcessor();

  readonly processorId = ProcessorID.CARD;
  readonly symbolId = SymbolID.CARD;
  readonly checkers = [EmojiSupport.CARDS_REGEXP];

  protected override measure(
    location: SymbolLocation,
    code: string,
    config: SpecialSymbolConfig,
  ): SymbolLocation | null {
    const { CARD_SKIN_DEFAULT, JOKER_CARD, JOKER_SEKA_CARD } = CardsSymbolProcessor;
    const joker = code.startsWith(JOKER_CARD) || code.startsWith(JOKER_SEKA_CARD);
    // "Joker1" and "seka9c" both use the skin "bgMiniCardJoker", while "Ah" uses "bgMiniCard".
    const skin = CARD_SKIN_DEFAULT + (joker ? JOKER_CARD : '');
    if (!SkinsManager.hasSource('com', skin)) {
      QVLog.error(joker ? 'Joker card skin not found' : 'Card skin not found', this);
      return null;
    }
    // A `PixelSize` in `styles` takes precedence over the usual 48 by 32.
    const { width, height } = config.styles instanceof PixelSize ? config.styles : USUAL_SIZE;
    // Rounded to two decimals: 1.337 becomes 1.34, which makes the usual card 64 by 43.
    const scale = Math.round(Resolution.constrainScale * 100) / 100;
    const box = centredBox(Math.round(width.value * scale), Math.round(height.value * scale), 0);
    return Object.assign(location, box, { skin, renderer: ChatMessageIconCard });
  }
}
