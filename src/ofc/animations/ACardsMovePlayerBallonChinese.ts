/*
 * Slides the cards of the rows to their requested positions, with the short time for a simple swap
 * and the long one otherwise, and then reports the end for the seat.
 */
import { ROWS } from '../../sessions/ofc/rows';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { CardsRequest } from '../contracts';
import { AChineseCards } from './AChineseCards';

/** Moves the player's cards to their positions in the three rows. */
export class ACardsMovePlayerBallonChinese extends AChineseCards {
  override distribute(request: CardsRequest, instantly = false): void {
    const { TIME_PLAYER_BALLON_CARD_MOVE_SHORT: short, TIME_PLAYER_BALLON_CARD_MOVE_LONG: long } =
      DistributorConstants;
    const { seatIndex, simpleSwap, isCardSwitch } = request;
    const moves = this.gather(request, ROWS, simpleSwap ? short : long, instantly);
    // `isCardSwitch` asks for a sound at the end. Without moves, `play` reports the end at once
    // and leaves the sound out.
    this.play(moves, DistributorActions.PLAYER_BALLON_CARDS_MOVE, { seatIndex }, isCardSwitch);
  }
}
