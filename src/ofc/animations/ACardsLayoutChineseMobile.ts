import { CardConstants } from '../../controls/cards/CardConstants';
import { Resolution } from '../../display/stage/Resolution';
import { DISCARD } from '../../sessions/ofc/rows';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { LayoutRequest } from '../contracts';
import { AChineseCards } from './AChineseCards';

/** Distance by which another player's discard moves down while it fades out. */
const SINK = 7;

/** Moves the cards of a street to the positions that the server has confirmed, and removes the discards. */
export class ACardsLayoutChineseMobile extends AChineseCards {
  override distribute(
    { moveCards, removeCards, positions, seatIndex }: LayoutRequest,
    instantly = false,
  ): void {
    const { TIME_LAYOUT_MOVE_CARD, TIME_LAYOUT_REMOVE_CARD } = DistributorConstants;
    const moves = moveCards.flatMap(({ card, value, row, col }) => {
      const spot = positions[row]?.[col];
      const ready = { card, value, discarded: row === DISCARD, seatIndex };
      const onComplete = () => this.report(DistributorActions.PLAYER_CARD_LAYOUT_READY, ready);
      // The card is turned over at the end of the move.
      card.state = card.value === CardConstants.BACK ? CardConstants.STATE_BACK : '';
      card.value = value;
      if (spot && !instantly)
        return this.moveCard(card, spot, { duration: TIME_LAYOUT_MOVE_CARD, onComplete });
      onComplete();
      return [];
    });
    const fades = removeCards.flatMap(({ card }) => {
      if (!instantly)
        return this.downFold(card, SINK * Resolution.constrainScale, TIME_LAYOUT_REMOVE_CARD, 0);
      this.destructCard(card, true);
      return [];
    });
    this.play([...moves, ...fades], DistributorActions.PLAYER_CARDS_LAYOUT, { seatIndex });
  }
}
