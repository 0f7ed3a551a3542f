/*
 * Moves the single card of the request to its position, then reports its arrival and the end of
 * the switch for the seat.
 */
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { SwitchRequest } from '../contracts';
import { AChineseCards } from './AChineseCards';

/** Moves a dropped card to its position. */
export class ACardsSwitchChinese extends AChineseCards {
  override distribute({ card, position, seatIndex }: SwitchRequest, instantly = false): void {
    const onComplete = () => this.onCardMoved(card, seatIndex);
    const duration = DistributorConstants.TIME_SWITCH_CARDS;
    // The instant path sets no coordinates here. It only reports the card, and the empty list
    // makes `play` report the end at once.
    if (instantly) onComplete();
    const moves = instantly ? [] : [this.moveCard(card, position, { duration, onComplete })];
    this.play(moves, DistributorActions.PLAYER_CARDS_SWITCH, { seatIndex });
  }
}
