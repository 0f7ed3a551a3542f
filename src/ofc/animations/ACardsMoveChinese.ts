/*
 * Slides the cards of the rows and of the hand to their requested positions, all with the same
 * duration, and then reports OTHER_PLAYER_CARDS_MOVE for the seat.
 */
import { BOARD, ROWS } from '../../sessions/ofc/rows';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { CardsRequest } from '../contracts';
import { AChineseCards } from './AChineseCards';

/** Shows how another player arranges their cards. */
export class ACardsMoveChinese extends AChineseCards {
  override distribute(request: CardsRequest, instantly = false): void {
    // Played before the moves are gathered, so it doesn't depend on whether a card has to move.
    if (!instantly) this.playSound();
    const moves = this.gather(request, [...ROWS, BOARD], DistributorConstants.TIME_MOVE, instantly);
    this.play(moves, DistributorActions.OTHER_PLAYER_CARDS_MOVE, { seatIndex: request.seatIndex });
  }
}
