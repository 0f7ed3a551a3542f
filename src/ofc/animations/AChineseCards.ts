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

/** Returns all cards of these rows and the positions to which they move. */
export const waysOf = ({ cards, positions }: CardsRequest, rows: readonly number[]): Way[] =>
  rows.flatMap(row =>
    (cards[row] ?? []).flatMap((card, col) => {
      const spot = positions[row]?.[col];
      return card && spot ? { card, spot, col } : [];
    }),
  );

/** Base class for animations that move the cards of an open-face seat. The seat keeps the cards. */
export abstract class AChineseCards extends ACards<ChineseSeatMobile> {
  /** Several animations may run at the same time, so each reports its own end. */
  override animationComplete(action: string, fields: object, sound = false): void {
    if (sound) this.playSound();
    this.report(action, fields);
  }

  /** Plays the moves. With `sound`, plays a sound at the end. */
  protected play(moves: readonly gsap.core.Tween[], action: string, fields: object, sound = false): void {
    if (moves.length) this.startExtended([action, fields, sound], moves);
    else this.animationComplete(action, fields);
  }

  protected playSound(): void {
    this.audioPlayer.play(PokerSounds.SOUND_CARD_DEAL);
  }

  /** Moves a card and scales it to the size of its new position. */
  protected moveCard(card: MobileCard, { x, y, width }: Spot, vars: gsap.TweenVars): gsap.core.Tween {
    const scale = width / card.width || 1;
    return gsap.to(card, { x, y, scaleX: scale, scaleY: scale, alpha: 1, ease: 'none', ...vars });
  }

  protected onCardMoved(card: MobileCard, seatIndex: number): void {
    this.report(DistributorActions.PLAYER_CARD_CHECK_POSITION, { card, seatIndex });
  }

  /** Returns the moves of all cards that are not at their positions. Cancels older moves. */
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
