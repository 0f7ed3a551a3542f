import { gsap } from 'gsap';
import { MobileCard } from './MobileCard';

let CardClass: new () => MobileCard = MobileCard;

/** Creates and destroys cards. Only the pictures of a card are used again, not the card. */
export class CardsPool {
  static setCardConstructor(type: (new () => MobileCard) | null | undefined): void {
    if (type) CardClass = type;
  }

  /** If there is no theme, the caller must set face, back and colours. */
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
