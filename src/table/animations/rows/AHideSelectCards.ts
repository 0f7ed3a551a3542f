/*
 * Lowers the cards that aren't burned to their normal height and size, then sets the hit area at
 * once, without waiting for them to arrive. The moves are separate tweens from moveCard, not part
 * of the timeline in ARow, so stop() doesn't end them.
 */
import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { ARow, isAmong, slotX } from './ARow';
import { CARD_GAP, moveCard, setHitArea, sizeOf } from './selection';

/** Moves the raised cards back to their positions. */
export class AHideSelectCards extends ARow {
  play({ owner: row, burnedCards = [] }: RowPlay): void {
    const count = row.cards.length;
    row.cards
      .filter(card => !isAmong(card, burnedCards))
      .forEach((card, slot) => {
        // The filter renumbers the slots, so the cards after a burned one move up.
        const x = burnedCards.length ? slotX(row, card, slot, count) : row.getPaddingX(slot);
        moveCard(card, { x, y: row.paddingTop, smartScale: 1, duration: 0.16, ease: 'none' });
      });
    const { width, height } = sizeOf(row, row.cardSize);
    const left = row.getPaddingX(0, count);
    setHitArea(
      row,
      left,
      row.paddingTop,
      row.getPaddingX(count, count) - left + width + CARD_GAP * count,
      height,
    );
  }
}
