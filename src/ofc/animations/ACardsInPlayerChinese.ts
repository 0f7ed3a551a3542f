/*
 * Flies the cards of a seat from the shuffler to their spots with staggered delays. It reports
 * each card's arrival and then the end of the whole deal. An instant run skips the flights and
 * only sends the reports.
 */
import { BOARD, ROWS } from '../../sessions/ofc/rows';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { DealRequest } from '../contracts';
import { AChineseCards, waysOf } from './AChineseCards';

/** Deals cards to a seat, one after another. */
export class ACardsInPlayerChinese extends AChineseCards {
  override distribute(request: DealRequest, instantly = false): void {
    const { seatIndex, numberCards: count, fantasy, otherFantasy } = request;
    const { shuffler, seats } = this._elements;
    // The spots are relative to the seat, so its offset is subtracted: a shuffler at y 100 and a
    // seat at y 300 give -200.
    const from = { x: shuffler.x, y: shuffler.y - (seats[seatIndex]?.y ?? 0) };
    const placed = otherFantasy ? waysOf(request, ROWS) : [];
    // The turn sets the delay. With `otherFantasy`, three placed cards take turns 0 to 2 and the
    // whole hand follows together on turn 3. Otherwise the column of a hand card is its turn.
    const turns = [
      ...placed.map((way, turn) => ({ ...way, turn })),
      ...waysOf(request, [BOARD]).map(way => ({ ...way, turn: otherFantasy ? placed.length : way.col })),
    ];
    const moves = turns.flatMap(({ card, spot, turn }) => {
      const onComplete = () => this.onCardMoved(card, seatIndex);
      if (instantly) onComplete();
      if (instantly) return [];
      // The card waits unseen at the shuffler until its delay is over and `onStart` shows it.
      Object.assign(card, { alpha: 0, visible: false, ...from });
      return this.moveCard(card, spot, {
        duration: this.timeOf(from, spot, DistributorConstants.SPEED_IN_PLAYER),
        delay: (DistributorConstants.CARD_IN_DELAY * turn) / 1000,
        onStart: () => {
          card.visible = true;
          this.playSound();
        },
        onComplete,
      });
    });
    this.play(moves, DistributorActions.PLAYER_CARDS_DISTRIBUTE, { seatIndex, count, fantasy });
  }
}
