/*
 * Turns one jackpot record into a name, an icon and a formatted amount. show fills the three parts
 * and place then measures and positions them, so a new record needs both calls in that order. The
 * icon must have its size before place, which reads its width but doesn't set it.
 */
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { ServerImage } from '../../controls/images/ServerImage';
import { Screening } from '../../core/xml/Screening';
import { Content } from '../../framework/components/Content';
import type { Jackpot } from '../../net/parsers/records/NetworkDataParser.promotions';
import { JackpotTypes } from '../../net/vocabulary/lobby/JackpotTypes';
import { autoLabel, measure, middle } from '../widgetParts';
import { BAD_BEAT_JACKPOTS, badBeatKey } from './jackpotKeys';

const WINDFALL_JACKPOT = 'WindfallJackpot';
export const BANNER_KEYS: readonly string[] = [
  ...BAD_BEAT_JACKPOTS,
  WINDFALL_JACKPOT,
  JackpotTypes.BOUNTY_JACKPOT,
];
/**
 * From this amount on, the icon is hidden and place gives its width to the other parts.
 */
const MAX_AMOUNT_WITH_ICON = 1e9;

/**
 * The key selects both the text format of the amount and the skin of the icon.
 */
const keyOf = ({ type, name }: Jackpot): string =>
  type === JackpotTypes.TOURNAMENT_JACKPOT
    ? WINDFALL_JACKPOT
    : type === JackpotTypes.BAD_BEAT_JACKPOT
      ? badBeatKey(name, BANNER_KEYS)
      : type;

/** One jackpot in the lobby's banner, with name, icon and amount. */
export class JackpotSlide extends Content {
  readonly icon = this.addChild(new ServerImage());
  private readonly _amount = this.addChild(autoLabel());
  private readonly _name = this.addChild(autoLabel({ wordWrap: true }));

  override invalidateComplexLabels = true;

  show(jackpot: Jackpot, skin: string, cutMantissa: boolean): void {
    const { amount, wallet, bannerColor, name, icon } = jackpot;
    const key = keyOf(jackpot);
    const value = `{currency|${amount}|${wallet}|${cutMantissa ? 'cutFraction' : ''}}`;
    this._amount.format = `${skin}.${key}`;
    this._amount.labelFormat = bannerColor
      ? `{color|${value}|${Screening.convertRawString(bannerColor)}}`
      : value;
    this._name.format = `${skin}.jpName`;
    this._name.labelFormat = name;
    this.icon.skin = `${skin}Icon${key}`;
    this.icon.imageUrl = SkinsManager.getServerAssetUrl(icon);
    this.icon.visible = amount < MAX_AMOUNT_WITH_ICON;
  }

  /** Places all parts in one line, or the name above the others. */
  place(
    width: number,
    height: number,
    { left, right, gap }: Record<'left' | 'right' | 'gap', number>,
    oneLine: boolean,
  ): void {
    const { icon, _amount: amount, _name: name } = this;
    measure(amount);
    if (oneLine) {
      // The name gets what the amount and icon leave. With a width of 400, a gap of 10, 20 on both
      // sides, an amount of 100 and an icon of 40, that is 210.
      const room = width - gap - left - right - amount.width - (icon.visible ? icon.width : 0);
      measure(name, room);
      name.setPosition(left + middle(room, name.width), middle(height, name.height));
      amount.setPosition(Math.round(width - amount.width - right), middle(height, amount.height));
      icon.setPosition(amount.x - gap - icon.width, middle(height, icon.height));
      return;
    }
    measure(name, width - left - right);
    // Treats the name, the gap and the amount as one block and centres it vertically.
    name.setPosition(middle(width, name.width), middle(height, gap + name.height + amount.height));
    const y = name.y + name.height + gap;
    icon.setPosition(middle(width, icon.width + gap + amount.width), y + middle(amount.height, icon.height));
    // Without an icon, the amount is centred on its own.
    amount.setPosition(icon.visible ? icon.x + icon.width + gap : middle(width, amount.width), y);
  }
}
