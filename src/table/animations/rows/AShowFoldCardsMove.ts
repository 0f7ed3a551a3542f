/*
 * Empties the row and fills it with the folded cards, which all grow at the same time from zero
 * size at the row's lower left to their slots. In instant mode they are simply pushed into the
 * row.
 */
import { SimpleCall } from '../../../core/events/SimpleCall';
import { SeatCardStackActions } from '../../contracts/SeatCardStackActions';
import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { appendCard, ARow } from './ARow';

const TIME_FOLD = 0.1875;

/** Shows the folded cards again. They grow out of the seat. */
export class AShowFoldCardsMove extends ARow {
  play({ owner: row, cards = [], instantly }: RowPlay): void {
    // Don't use `row.clear()`, because it also destroys this animation.
    while (row.cards.length) row.pop();
    if (instantly || this.instant) {
      for (const { value } of cards) row.push(value);
      return;
    }
    // Raised only when the timeline reaches its end. The instant path returns earlier, and a
    // killed timeline doesn't complete.
    const onComplete = () =>
      this.callEvent(SimpleCall.ACTION, { action: SeatCardStackActions.PLAYER_CARDS_FOLD });
    const timeline = this.startTimeline({ defaults: { duration: TIME_FOLD, ease: 'none' }, onComplete });
    cards.forEach(({ value }, slot) => {
      const card = appendCard(row, value);
      // appendCard sets no position or scale, so the starting point of the tween is set here.
      card.setPosition(0, row.height);
      card.scale.set(0);
      timeline.to(
        card,
        { x: row.getPaddingX(slot, cards.length), y: row.getPaddingY(slot), scaleX: 1, scaleY: 1 },
        0,
      );
    });
  }
}
