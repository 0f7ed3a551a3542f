import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { ARow, isAmong, slotX } from './ARow';
import { CARD_GAP, moveCard, setHitArea, sizeOf } from './selection';

const LIFT = 40;

/** The player's cards rise and spread, so that each can be pressed. */
export class AShowSelectCards extends ARow {
  /** The size that the cards take. */
  scaleSizeDropCard = '';

  play({ owner: row, burnedCards = [], instantly }: RowPlay): void {
    const { width, height } = sizeOf(row, this.scaleSizeDropCard || row.cardSize);
    const smartScale = height / sizeOf(row, row.cardSize).height || 1;
    const step = width + CARD_GAP;
    const count = row.cards.length;
    const pace = { duration: instantly ? 0 : 0.33, ease: 'sine.out' };
    row.cards
      .filter(card => !isAmong(card, burnedCards))
      .forEach((card, slot, { length }) => {
        const x = burnedCards.length
          ? slotX(row, card, slot, length, step)
          : row.getPaddingX(slot, count, step);
        moveCard(card, { x, y: -LIFT, smartScale, ...pace });
      });
    const left = row.getPaddingX(0, count, step);
    setHitArea(
      row,
      left,
      -LIFT,
      row.getPaddingX(count - 1, count, step) - left + width + CARD_GAP * (count - 1),
      height,
    );
  }
}
