/*
 * Slides the cards of the BOARD row to their requested positions and reports
 * PLAYER_BOARD_CARDS_SORT for the seat. The base class picks the cards that have to move and runs
 * their tweens.
 */
import { BOARD } from '../../sessions/ofc/rows';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { CardsRequest } from '../contracts';
import { AChineseCards } from './AChineseCards';

/** Sorts the cards of the hand. */
export class ABoardCardsSortChinese extends AChineseCards {
  override distribute(request: CardsRequest, instantly = false): void {
    if (!instantly) this.playSound();
    const moves = this.gather(request, [BOARD], DistributorConstants.TIME_SORT, instantly);
    // An instant run yields no moves, so the end is reported at once.
    this.play(moves, DistributorActions.PLAYER_BOARD_CARDS_SORT, { seatIndex: request.seatIndex });
  }
}
