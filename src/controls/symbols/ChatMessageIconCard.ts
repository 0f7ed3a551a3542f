/*
 * Draws a card inside a text: the base class shows the skin as the background, and a text field
 * above it shows the rank and suit. The code from the symbol's configuration is translated to this
 * face by a fixed table, and its suit selects the text format. The text is then shrunk if
 * necessary and centred in the card.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { CardSetting } from '../../core/settings/CardSetting';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { QVTextField } from '../../text/field/QVTextField';
import { EmojiSupport } from './EmojiSupport';
import { SymbolIcon } from './SymbolIcon';

const SUITS = Object.entries(EmojiSupport.SUITS);
const FORMATS: Partial<Record<string, string>> = { s: 'spades', h: 'hearts', d: 'diamonds', c: 'clubs' };

/** Used if a text style has no formats for the suits. */
const COMMON_STYLE = 'miniCardText';

/** Small card in a text, with its rank and suit. */
export class ChatMessageIconCard extends SymbolIcon {
  /**
   * Holds the 52 cards, such as "Th" for "10 ♥", the joker with and without a suit letter, and
   * "seka9c".
   */
  static readonly USUAL_CARDS: Readonly<Partial<Record<string, string>>> = Object.fromEntries([
    ...[...'23456789TJQKA'].flatMap(rank =>
      SUITS.map(([suit, sign]) => [rank + suit, `${rank === 'T' ? 10 : rank} ${sign}`]),
    ),
    ...['', ...SUITS.map(([suit]) => suit)].map(suit => [`Joker${suit}`, '🃏']),
    ['seka9c', '9 ♣'],
  ]);

  private readonly _text = Object.assign(new QVTextField(), { isAutoSize: true });

  constructor() {
    super();
    // The text sizes itself, so it has to be centred again when its size changes.
    this._text.addEvent(SimpleCall.RESIZE, this.drawLayout, this);
  }

  override destructor(): void {
    this._text.destructor();
    super.destructor();
  }

  override drawProperties(): void {
    super.drawProperties();
    const { originalText, theme = '', format = '' } = this.data?.symbol.specialSymbolConfig ?? {};
    if (!originalText) return;
    // A joker that represents a card shows that card.
    const code = originalText.replace(/^Joker[01](?=..$)/, '');
    // "Joker0As" has become "As" by now, so its face is "A ♠".
    const face = ChatMessageIconCard.USUAL_CARDS[code];
    if (!face) return QVLog.warn(`Something wrong with symbol: ${code}`, this);
    // The last letter is the suit. "Joker" ends with none of the four letters and gets the format
    // for spades.
    const suit = FORMATS[code.slice(-1)];
    const name = suit ? suit + (CardSetting.fourColored() ? 'FourColored' : '') : 'spades';
    // The part before the first dot is the style: "chat.bold" gives "chat".
    const [own = ''] = format.split('.');
    const style = QVStyleSheet.hasFormat(theme, own, name) ? own : COMMON_STYLE;
    Object.assign(this._text, { theme, format: `${style}.${name}`, label: face });
    this.addElement(this._text);
    this._text.redraw();
  }

  override drawLayout(): void {
    super.drawLayout();
    const text = this._text;
    // Make the text smaller if it is too wide, such as "10 ♠".
    const scale = Math.min(1, (this.width - 3) / (text.width || 1));
    // On a card 48 wide, a text 60 wide gets the scale 45 / 60 = 0.75.
    text.scale.set(scale);
    text.setPosition(
      Math.round((this.width - text.width * scale) / 2),
      Math.round((this.height - text.height * scale) / 2),
    );
  }
}
