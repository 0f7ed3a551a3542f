/*
 * Slides the cards of the hand to their requested positions and reports the end for the seat. The
 * sound comes at the start, not at the end as for the rows.
 */
import { BOARD } from '../../sessions/ofc/rows';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { CardsRequest } from '../contracts';
import { AChineseCards } from './AChineseCards';

/** Moves the player's cards to their positions in the hand. */
export class ACardsMovePlayerBoardChinese extends AChineseCards {
  override distribute(request: CardsRequest, instantly = false): void {
    const { TIME_PLAYER_BOARD_CARD_MOVE_SHORT: short, TIME_PLAYER_BOARD_CARD_MOVE_LONG: long } =
      DistributorConstants;
    if (!instantly) this.playSound();
    // `gather` leaves out cards that already lie in place and the one whose spot is
    // `request.over`, so these get neither a tween nor a report of their own.
    const moves = this.gather(request, [BOARD], request.simpleSwap ? short : long, instantly);
    this.play(moves, DistributorActions.PLAYER_BOARD_CARDS_MOVE, { seatIndex: request.seatIndex });
  }
}
