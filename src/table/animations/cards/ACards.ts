import { gsap } from 'gsap';
import type { Container, PointData } from 'pixi.js';
import type { SimpleSoundPlayer } from '../../../assets/sound/SimpleSoundPlayer';
import { CardConstants } from '../../../controls/cards/CardConstants';
import { CardsPool } from '../../../controls/cards/CardsPool';
import type { MobileCard } from '../../../controls/cards/MobileCard';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { ATween } from '../../../display/animation/ATween';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import type { PokerCardStack } from '../../pieces/PokerCardStack';
import type { TableCardElements } from '../../scene/TableCardElements';
import type { PokerSeatMobile } from '../../seats/PokerSeatMobile';
import type { TableSeatMobile } from '../../seats/TableSeatMobile';

/** A card that moves into a row. */
export interface Deal {
  readonly value: string;
  readonly row: PokerCardStack;
  /** The number of cards in the final layout of the row. */
  readonly length?: number;
  /** The index of the card in the row. By default, it is added at the end. */
  readonly slot?: number;
  /** True if the card replaces the one in this slot. */
  readonly replace?: boolean;
  /** True for the player's own cards, which a setting may hide. */
  readonly own?: boolean;
}

export interface Flight {
  readonly size: string;
  readonly from: PointData;
  /** In seconds. */
  readonly duration: number;
  readonly delay?: number;
  readonly sound?: string;
  readonly faceUp?: boolean;
}

/** Distance between folded cards and the edge of the player's plate. */
const FOLD_MARGIN = 10;

/** Base class for card animations. Contains the moving cards that are in no row. */
export abstract class ACards<Seat extends TableSeatMobile = PokerSeatMobile> extends ATween {
  protected _elements!: TableCardElements<Seat>;
  protected readonly _cards: MobileCard[] = [];

  static getSeatFoldPosition({ ballon, cards }: PokerSeatMobile): PointData {
    const y = ballon.y > cards.y ? FOLD_MARGIN : ballon.height - FOLD_MARGIN - cards.getCardHeight();
    return { x: ballon.x + (ballon.width - cards.getCardWidth()) / 2, y: ballon.y + y };
  }

  init(elements: TableCardElements<Seat>): void {
    this._elements = elements;
  }

  override stop(): void {
    super.stop();
    while (this._cards.length) CardsPool.destruct(this._cards.pop()!);
  }

  protected get audioPlayer(): SimpleSoundPlayer {
    return this._elements.audioPlayer;
  }

  /** The start position of all cards. */
  protected get dealerPoint(): PointData {
    return { x: this._elements.container.width / 2, y: this._elements.dealerCards.y };
  }

  /** Returns the duration in seconds. */
  protected timeOf(from: PointData, to: PointData, speed: number, minLength = 0): number {
    return (
      DistributorConstants.getTimeByPercentSpeed(from, to, speed, this._elements.container, minLength) / 1000
    );
  }

  protected report(action: string, fields?: object): void {
    this.callEvent(SimpleCall.ACTION, { action, ...fields });
  }

  /** Plays all moves at the same time. Without moves, ends immediately. */
  protected playAll(moves: readonly gsap.core.Tween[]): void {
    if (moves.length) this.startSimple(moves);
    else this.animationComplete();
  }

  /** Creates a card in the layer of the distributor. */
  protected launch(value: string, { size, from, faceUp }: Omit<Flight, 'duration'>, own = false): MobileCard {
    const card = this.createCard(value, own);
    card.size = size;
    card.state = faceUp ? '' : CardConstants.STATE_BACK;
    card.setPosition(from.x, from.y);
    card.fastRender();
    this._cards.push(card);
    return this._elements.container.addChild(card);
  }

  protected smoothDeal(deal: Deal, flight: Flight): gsap.core.Tween {
    const { row, length = -1, slot = row.cards.length } = deal;
    const card = this.launch(deal.value, flight, deal.own);
    // Later cards start below earlier ones.
    (card.parent as Container).setChildIndex(card, 0);
    card.alpha = 0;
    // During the move, the card scales to its size in the row.
    const scale = row.getCardWidth() / card.width || 1;
    return gsap.to(card, {
      x: row.x + row.getPaddingX(slot, length),
      y: row.y + row.getPaddingY(slot, length),
      alpha: 1,
      scaleX: scale,
      scaleY: scale,
      duration: flight.duration,
      delay: flight.delay ?? 0,
      ease: 'none',
      onStart: () => void (flight.sound && this.audioPlayer.play(flight.sound)),
      onComplete: () => {
        card.scale.set(1);
        this.destructCard(card, !card.value);
        if (card.value) this.lay(card, deal);
      },
    });
  }

  protected instantlyDeal(deal: Deal): void {
    this.lay(this.createCard(deal.value, deal.own), deal);
  }

  /** Moves the cards of a row together and fades them out. With `indexes`, only these cards. */
  protected marsFold(row: PokerCardStack, offset: number, duration: number, indexes?: readonly number[]) {
    const cards = row.cards.splice(0);
    row.clear();
    const folded = cards.filter((_, index) => indexes?.includes(index) ?? true);
    const kept = cards.filter(card => !folded.includes(card));
    for (const card of kept) row.push(card, kept.length);
    return folded
      .toReversed()
      .map(card => this.fadeAway(card, { x: -card.width / 2, y: card.y + offset, alpha: 0, duration }));
  }

  protected downFold(card: MobileCard, offset: number, duration: number, alpha = 1): gsap.core.Tween {
    return this.fadeAway(card, { y: card.y + offset, alpha, duration });
  }

  /** Removes a card from this animation. With `end`, also destroys it. Otherwise it is used elsewhere. */
  protected destructCard(card: MobileCard, end = false): void {
    const index = this._cards.indexOf(card);
    if (index >= 0) this._cards.splice(index, 1);
    card.alpha = 1;
    if (end) CardsPool.destruct(card);
  }

  private createCard(value: string, own = false): MobileCard {
    const card = CardsPool.create(this._elements.theme);
    card.value = value;
    card.hiddenCard = own && AppSettings.boolean(PokerSettings.TABLE_HIDE_POCKET_CARDS);
    return card;
  }

  private fadeAway(card: MobileCard, move: gsap.TweenVars): gsap.core.Tween {
    this._cards.push(card);
    return gsap.to(card, { ...move, ease: 'none', onComplete: () => this.destructCard(card, true) });
  }

  private lay(card: MobileCard, { row, length = -1, slot = -1, replace }: Deal): void {
    const old = replace ? row.cards[slot] : undefined;
    if (!old) return row.push(card, length);
    const cards = row.cards.splice(0).with(slot, card);
    CardsPool.destruct(old);
    for (const laid of cards) row.push(laid, length);
  }
}
