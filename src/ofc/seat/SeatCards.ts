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

/** What the cards need to know of their seat. */
export interface CardsOwner {
  readonly theme: string;
  readonly seatIndex: number;
  /** 0 for the player's own seat at its place. */
  readonly chinaIndex: number;
  readonly tableBounds: Spot | undefined;
}

/** The views of a seat's cards. They follow the grid: each card goes to the spot of its slot, in that spot's size. */
export class SeatCards {
  readonly grid = new CardGrid<MobileCard>();
  readonly arrangement = new Arrangement(this.grid);
  readonly spots = new Spots();
  readonly laid = Object.assign(new Content(), { name: 'laidCards', clickable: false });
  readonly moving = Object.assign(new Content(), { name: 'movingCards', clickable: false });

  constructor(private readonly owner: CardsOwner) {}

  /** What every request to the distributor begins with. */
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

  /** Gives the hand the spots that it needs now. */
  drawHand(): void {
    const { grid, spots, owner } = this;
    if (owner.chinaIndex === 0)
      spots.drawOwnHand(this.arrangement.handSlots, grid.isFantasy, owner.tableBounds);
    else spots.drawOtherHand(grid.row(BOARD).length);
  }

  /** Cards that are placed lie below those of the hand, which overlap from the left. */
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

  /** Cards that are on their way arrive at once. */
  stopMoves(): void {
    for (const card of this.grid.all) {
      gsap.killTweensOf(card);
      Object.assign(card, { alpha: 1, visible: true });
    }
    this.drawCardsLayout();
  }
}
