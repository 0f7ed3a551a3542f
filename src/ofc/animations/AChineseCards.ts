import { gsap } from 'gsap';
import { PokerSounds } from '../../assets/sound/PokerSounds';
import type { MobileCard } from '../../controls/cards/MobileCard';
import { ACards } from '../../table/animations/cards/ACards';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import type { CardsRequest, Spot } from '../contracts';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';

export interface Way {
  readonly card: MobileCard;
  readonly spot: Spot;
  readonly col: number;
}

/** Every card of some rows, with the spot of its slot. */
export const waysOf = ({ cards, positions }: CardsRequest, rows: readonly number[]): Way[] =>
  rows.flatMap(row =>
    (cards[row] ?? []).flatMap((card, col) => {
      const spot = positions[row]?.[col];
      return card && spot ? { card, spot, col } : [];
    }),
  );

/** The base of the animations that bring the cards of an open-face seat to their spots. The cards stay the seat's. */
export abstract class AChineseCards extends ACards<ChineseSeatMobile> {
  /** Several runs may overlap, so each carries its own end. */
  override animationComplete(action: string, fields: object, sound = false): void {
    if (sound) this.playSound();
    this.report(action, fields);
  }

  /** With `sound`, the cards are heard when they have moved. */
  protected play(moves: readonly gsap.core.Tween[], action: string, fields: object, sound = false): void {
    if (moves.length) this.startExtended([action, fields, sound], moves);
    else this.animationComplete(action, fields);
  }

  protected playSound(): void {
    this.audioPlayer.play(PokerSounds.SOUND_CARD_DEAL);
  }

  /** On its way the card takes the size of the spot. */
  protected moveCard(card: MobileCard, { x, y, width }: Spot, vars: gsap.TweenVars): gsap.core.Tween {
    const scale = width / card.width || 1;
    return gsap.to(card, { x, y, scaleX: scale, scaleY: scale, alpha: 1, ease: 'none', ...vars });
  }

  protected onCardMoved(card: MobileCard, seatIndex: number): void {
    this.report(DistributorActions.PLAYER_CARD_CHECK_POSITION, { card, seatIndex });
  }

  /** The moves of the cards that are not at their spots, or are on the way to others. The latest move decides. */
  protected gather(request: CardsRequest, rows: readonly number[], duration: number, instantly: boolean) {
    return waysOf(request, rows).flatMap(({ card, spot }) => {
      const lies = card.x === spot.x && card.y === spot.y && !gsap.getTweensOf(card).length;
      if (lies || spot === request.over) return [];
      const onComplete = () => this.onCardMoved(card, request.seatIndex);
      gsap.killTweensOf(card);
      card.visible = true;
      if (!instantly) return this.moveCard(card, spot, { duration, onComplete });
      card.alpha = 1;
      onComplete();
      return [];
    });
  }
}
