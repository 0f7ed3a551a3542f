import { gsap } from 'gsap';
import { MobileCard } from './MobileCard';

let CardClass: new () => MobileCard = MobileCard;

/** Makes and ends cards. The cards are not used again, only the pictures in them. */
export class CardsPool {
  static setCardConstructor(type: (new () => MobileCard) | null | undefined): void {
    if (type) CardClass = type;
  }

  /** Without a theme the caller sets face, back and colours. */
  static create(theme?: string | null): MobileCard {
    const card = new CardClass();
    if (theme) card.loadSettings(theme);
    return card;
  }

  static destruct(card: MobileCard): void {
    if ('_gsap' in card) gsap.killTweensOf(card);
    card.removeFromParent();
    card.rotation = 0;
    card.alpha = 1;
    card.pivot.set(0, 0);
    card.setPosition(0, 0);
    card.destructor();
  }
}
