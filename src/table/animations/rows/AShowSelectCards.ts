import { Resolution } from '../../../display/stage/Resolution';
import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { ARow, isAmong, slotX } from './ARow';
import { CARD_GAP, moveCard, setHitArea, sizeOf } from './selection';

const LIFT = 40;

/** The player's cards rise and spread, so that each can be pressed. */
export class AShowSelectCards extends ARow {
  /** The size that the cards take. */
  scaleSizeDropCard = '';
  /** Upright, the row reaches only so far to the left of its middle, where buttons stand; the rest goes to the right. */
  reachPortrait = Infinity;
  /** On its side, the row is no wider, so that the neighbours stay in sight. */
  widthLandscape = Infinity;

  play({ owner: row, burnedCards = [], instantly }: RowPlay): void {
    const { width, height } = sizeOf(row, this.scaleSizeDropCard || row.cardSize);
    const smartScale = height / sizeOf(row, row.cardSize).height || 1;
    const count = row.cards.length;
    const upright = Resolution.isPortrait();
    const room = upright ? Infinity : (this.widthLandscape - width) / Math.max(1, count - 1);
    const step = Math.min(width + CARD_GAP, room);
    const shift = upright ? Math.max(0, (count * step) / 2 - this.reachPortrait) : 0;
    const pace = { duration: instantly ? 0 : 0.33, ease: 'sine.out' };
    row.cards
      .filter(card => !isAmong(card, burnedCards))
      .forEach((card, slot, { length }) => {
        const x = burnedCards.length
          ? slotX(row, card, slot, length, step)
          : row.getPaddingX(slot, count, step);
        moveCard(card, { x: x + shift, y: -LIFT, smartScale, ...pace });
      });
    const left = row.getPaddingX(0, count, step);
    setHitArea(
      row,
      left + shift,
      -LIFT,
      row.getPaddingX(count - 1, count, step) - left + width + CARD_GAP * (count - 1),
      height,
    );
  }
}
