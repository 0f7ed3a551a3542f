/*
 * Makes room in the row for the burned cards, then moves them out from the middle card to the
 * slots after the kept cards. Burned cards that the row lacks are created first, and all moves run
 * together on one timeline.
 */
import { CardConstants } from '../../../controls/cards/CardConstants';
import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { appendCard, ARow, findCard, isAmong } from './ARow';

/** Opens the row, and shows the burned cards in its middle. */
export class AShowBurnCard extends ARow {
  /** In seconds. */
  centerCardTime: number | string = 0;
  /**
   * In seconds. Also used for the burned cards. Number() converts a string such as '0.3'.
   */
  sidesCardsTime: number | string = 0;

  play({ owner: row, cards }: RowPlay): void {
    if (!row.cards.length || !cards) return;
    const missing = cards.filter(record => !findCard(row, record));
    if (this.instant) {
      for (const { value } of missing) row.push(value);
      return;
    }
    // Counts the cards still to be added, so that the kept cards move directly to their final
    // places.
    const length = row.cards.length + missing.length;
    const middle = row.cards[Math.floor(row.cards.length / 2)]!;
    const kept = row.cards.filter(card => !isAmong(card, cards));
    const duration = Number(this.sidesCardsTime);
    const timeline = this.startTimeline();
    for (const card of kept) {
      const pace =
        card === middle ? { duration: Number(this.centerCardTime) } : { duration, ease: 'back.out(2)' };
      timeline.to(card, { x: row.getPaddingX(row.cards.indexOf(card), length), ...pace }, 0);
    }
    cards.forEach((record, index) => {
      let card = findCard(row, record);
      if (!card) {
        card = Object.assign(appendCard(row, record.value, CardConstants.STATE_BURN), { alpha: 0 });
        // Starts behind the other cards, and invisible, so that it seems to come out from under
        // them.
        row.setChildIndex(card, 0);
      }
      const shown = card;
      // In a row of 4 kept cards with one card to add, the length is 5 and the new card gets slot
      // 4.
      const x = row.getPaddingX(kept.length + index, length);
      // Near its target the card comes to the front, because addChild moves an existing child to
      // the top.
      const onUpdate = () => void (shown.x > x - row.paddingRight / 2 && row.addChild(shown));
      shown.setPosition(middle.x, middle.y);
      timeline.to(shown, { x, alpha: 1, duration, ease: 'back.out(2.2)', onUpdate }, 0);
    });
  }
}
