import { Resolution } from '../../../display/stage/Resolution';
import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { ARow, isAmong, slotX } from './ARow';
import { CARD_GAP, moveCard, setHitArea, sizeOf } from './selection';

const LIFT = 40;

/** Raises and spreads the player's cards, so that each can be selected. */
export class AShowSelectCards extends ARow {
  /** New size of the cards. */
  scaleSizeDropCard = '';
  /**
   * In portrait, maximum distance between the middle of the row and its left end, because there are buttons.
   * Longer rows move to the right.
   */
  reachPortrait = Infinity;
  /** In landscape, maximum width of the row, so that it doesn't cover the neighbours. */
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
