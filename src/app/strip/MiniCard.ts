/*
 * Shows one card as three icons, whose frames are worked out from the card's text value and the
 * player's face settings. `readFace` gathers the settings and lookup lists, and each card keeps
 * its copy until `updateSettings` reads them again. A new value or new settings go through
 * `drawValue`, which sets frames and visibility, while `drawLayout` deals only with size and
 * position.
 */
import { Themes } from '../../display/style/Themes';
import { VariableIcon } from '../../controls/states/VariableIcon';
import { AppSettings } from '../../core/settings/AppSettings';
import { CardSetting } from '../../core/settings/CardSetting';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { XPath } from '../../core/xml/XPath';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { BACK_VALUE, ZERO_VALUE } from './miniCards';

const SEKA_JOKER = 'seka';
const SIGN = { width: 26, height: 28 };
const SUIT = { width: 20, height: 21 };

/** Reads the player's card face: for each colour, the frames of its background, its suit and its rank. */
function readFace() {
  // A chosen face without a style of its own in the card theme falls back to the plain `cardFace`.
  const own = `cardFace_${CardSetting.face()}`;
  const style = ControlsConfigurator.exist('PokerCard', own, Themes.CARDS) ? own : 'cardFace';
  const config = ControlsConfigurator.link('PokerCard', style, Themes.CARDS);
  const read = (node: string, path: string) => XPath.string(config.node(node), path).split('|');
  const colors = read('colors', '@map');
  const frames = (name: string) => {
    // The list counts only if it has one entry for each colour; otherwise a colour's own index is
    // its frame. For three colours, `4|0|2` gives 4, 0, 2, but `4|0` gives 0, 1, 2.
    const list = read('colors', name);
    return colors.map((_color, index) => (list.length === colors.length ? Number(list[index]) : index));
  };
  return {
    colors,
    ranks: read('values', '@map'),
    base: frames('Base'),
    suit: frames('Suit'),
    kind: frames('Kind'),
    joker: XPath.string(config.node('colors'), 'Base/@sekaJokerMiniCardState'),
    fourColored: CardSetting.fourColored(),
    hidden: AppSettings.boolean(PokerSettings.TABLE_HIDE_POCKET_CARDS),
  };
}

/** Very small card, with the rank above the suit. */
export class MiniCard extends ComplexQVComponent {
  private readonly _base = new VariableIcon();
  private readonly _suit = new VariableIcon();
  private readonly _sign = new VariableIcon();
  private _face = readFace();
  private _value = ZERO_VALUE;

  /** `skin` is the prefix of the parts' skins. */
  constructor(skin: string) {
    super();
    this._base.skin = `${skin}Base`;
    this._suit.skin = `${skin}Suit`;
    this._sign.skin = `${skin}Sign`;
    // `drawValue` leaves the sign's state alone while the card isn't open, so it gets a first one
    // here.
    this._sign.state = '0x0';
    this.drawValue();
  }

  override configurate(): void {
    super.configurate();
    this.addChild(this._base, this._suit, this._sign);
    this.drawLayout();
  }

  get value(): string {
    return this._value;
  }

  set value(value: string) {
    if (value === this._value) return;
    this._value = value;
    this.drawValue();
  }

  updateSettings(): void {
    this._face = readFace();
    // Drawn directly, because the setter would skip an unchanged value although its look may
    // differ now.
    this.drawValue();
  }

  override drawLayout(): void {
    this._base.setSize(this.width, this.height);
    this._sign.setSize(SIGN.width, SIGN.height);
    this._sign.setPosition(Math.round((this.width - SIGN.width) / 2), 1);
    this._suit.setSize(SUIT.width, SUIT.height);
    // The suit starts at y = 27, and the sign ends at 29, so the two boxes overlap by 2 pixels.
    this._suit.setPosition(Math.round((this.width - SUIT.width) / 2), SIGN.height - 1);
  }

  /** Draws the card. A value that the face doesn't know shows the back of the card. */
  private drawValue(): void {
    const { colors, ranks, base, suit, kind, joker, fourColored, hidden } = this._face;
    const isJoker = this._value.startsWith(SEKA_JOKER);
    // The text after the joker prefix is read like a plain card: `seka7h` gives rank `7` and suit
    // `h`. Missing characters become empty strings.
    const [rankLetter = '', suitLetter = ''] = this._value.slice(isJoker ? SEKA_JOKER.length : 0);
    // With four colours, suit `h` is first looked up as `hc`. If the map has no such entry, -1
    // leads back to plain `h`.
    const variant = fourColored ? colors.indexOf(`${suitLetter}c`) : -1;
    const color = variant < 0 ? colors.indexOf(suitLetter) : variant;
    const rank = ranks.indexOf(rankLetter);
    const open = !hidden && this._value !== BACK_VALUE && color >= 0 && rank >= 0;
    this._base.visible = this._value !== ZERO_VALUE;
    this._suit.visible = this._sign.visible = open;
    // State 0 is the closed look, so open frames move up by one: base frame 2 becomes state 3. A
    // joker's own state is used as it is. `color` is a valid index here, since `open` requires it.
    this._base.state = !open ? '0' : isJoker && joker ? joker : String(base[color]! + 1);
    if (!open) return;
    this._suit.state = String(suit[color]);
    this._sign.state = `${kind[color]}x${rank}`;
  }
}
