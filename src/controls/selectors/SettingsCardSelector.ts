import { CardConstants } from '../cards/CardConstants';
import { MobileCard } from '../cards/MobileCard';
import type { Extent } from './iconGrid';
import { SettingsIconSelector } from './SettingsIconSelector';

/**
 * An item for a card back has `back`, `state` (the design) and `face`. An item for a card face has `cards`,
 * `cardType` and `cardFourColored`.
 */
type CardItem = Partial<
  Record<'back' | 'state' | 'face' | 'cards' | 'cardType' | 'cardFourColored' | 'size', string>
>;

/** Selector for card faces or card backs. */
export class SettingsCardSelector extends SettingsIconSelector {
  protected override getIconSize(): Extent {
    const [card] = this._icons;
    return (
      (card instanceof MobileCard && MobileCard.getDefaultCardSize(card.size, card.face)) ||
      super.getIconSize()
    );
  }

  protected override getIcon(item: CardItem): MobileCard {
    const look =
      item.back === undefined
        ? {
            value: item.cards ?? CardConstants.BACK,
            fourColored: item.cardFourColored === 'true',
            face: item.cardType ?? '',
          }
        : { value: CardConstants.BACK, back: item.state ?? '', face: item.face ?? '' };
    return Object.assign(new MobileCard(), look, { size: item.size ?? CardConstants.SIZE_NORMAL });
  }
}
