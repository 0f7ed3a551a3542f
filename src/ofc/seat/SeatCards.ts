import { gsap } from 'gsap';
import { CardConstants as Card } from '../../controls/cards/CardConstants';
import { CardsPool } from '../../controls/cards/CardsPool';
import { MobileCard } from '../../controls/cards/MobileCard';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';
import { BOARD, DISCARD } from '../../sessions/ofc/rows';
import type { CardsRequest, Spot } from '../contracts';
import { Arrangement } from '../placement/Arrangement';
import { CardGrid } from '../placement/CardGrid';
import { Spots } from './Spots';

/** The parts of a seat that its cards use. */
export interface CardsOwner {
  readonly theme: string;
  readonly seatIndex: number;
  /** 0 for the player's own seat at its position. */
  readonly chinaIndex: number;
  readonly tableBounds: Spot | undefined;
}

/** Views of a seat's cards. Each card has the position and size of its slot in the grid. */
export class SeatCards {
  readonly grid = new CardGrid<MobileCard>();
  readonly arrangement = new Arrangement(this.grid);
  readonly spots = new Spots();
  readonly laid = Object.assign(new Content(), { name: 'laidCards', clickable: false });
  readonly moving = Object.assign(new Content(), { name: 'movingCards', clickable: false });

  constructor(private readonly owner: CardsOwner) {}

  /** Common part of all requests to the distributor. */
  get request(): CardsRequest {
    return { cards: this.grid.rows, positions: this.spots.positions, seatIndex: this.owner.seatIndex };
  }

  create(id: number, value: string): MobileCard {
    const card = Object.assign(CardsPool.create(this.owner.theme), { id, value, name: `card${id}` });
    return this.moving.addChild(card);
  }

  clear(): void {
    this.arrangement.select();
    for (const card of this.grid.clear()) CardsPool.destruct(card);
  }

  /** Updates the positions of the hand. */
  drawHand(): void {
    const { grid, spots, owner } = this;
    if (owner.chinaIndex === 0)
      spots.drawOwnHand(this.arrangement.handSlots, grid.isFantasy, owner.tableBounds);
    else spots.drawOtherHand(grid.row(BOARD).length);
  }

  /** Moves the cards of the hand above the placed ones. They overlap from left to right. */
  raiseHand(): void {
    for (const card of this.grid.hand) this.moving.addChild(card);
  }

  fixCardLayout(card: MobileCard): void {
    const slot = this.grid.slotOf(card);
    const spot = slot && this.spots.at(slot);
    if (!spot?.width) return;
    card.size = this.owner.chinaIndex === 0 && slot?.row !== DISCARD ? Card.SIZE_PUPER : Card.SIZE_NORMAL;
    const { width = spot.width } = MobileCard.getDefaultCardSize(card.size, card.face) ?? {};
    card.smartScale = spot.width / width / Resolution.constrainScale;
    card.scale.set(1);
    card.setPosition(spot.x, spot.y);
    card.redraw();
  }

  drawCardsLayout(): void {
    this.drawHand();
    for (const card of this.grid.all) this.fixCardLayout(card);
    this.raiseHand();
  }

  /** Ends all moves. The cards are at their final positions immediately. */
  stopMoves(): void {
    for (const card of this.grid.all) {
      gsap.killTweensOf(card);
      Object.assign(card, { alpha: 1, visible: true });
    }
    this.drawCardsLayout();
  }
}
