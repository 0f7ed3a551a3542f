/*
 * Closes the row around its remaining cards while the burned ones slide to the middle, fade out
 * and are then removed. In instant mode the cards are removed at once and the row is laid out
 * again.
 */
import { CardConstants } from '../../../controls/cards/CardConstants';
import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { ARow, findCard, isAmong, removeCard } from './ARow';

/** Moves the burned cards back into the middle of the row, which closes. */
export class AHideBurnCard extends ARow {
  play({ owner: row, cards = [] }: RowPlay): void {
    const count = row.cards.length;
    if (!count) return;
    // Card backs all have the same value, so they are found by index. All cards are looked up
    // before the first removal, which would shift the indexes.
    const burned = cards.map(record =>
      record.value === CardConstants.BACK ? row.cards[record.id] : findCard(row, record),
    );
    if (this.instant) {
      for (const card of burned) removeCard(row, card);
      return row.refreshCardPosition();
    }
    const timeline = this.startTimeline({ defaults: { duration: 0.2 } });
    row.cards.forEach((card, slot) => {
      if (!isAmong(card, cards)) timeline.to(card, { x: row.getPaddingX(slot, count - cards.length) }, 0);
    });
    const x = row.getPaddingX(Math.floor(count / 2), count - 1);
    for (const card of burned) {
      if (!card) continue;
      // Near the left edge the card goes behind the others.
      const onUpdate = () => void (card.x < card.width / 2 && row.setChildIndex(card, 0));
      timeline.to(card, { x, alpha: 0, onUpdate, onComplete: () => removeCard(row, card) }, 0);
    }
  }
}
