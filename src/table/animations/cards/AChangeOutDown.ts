/*
 * Takes discarded cards out of a hand. `discardedIndexes` matches the discards with the held
 * cards, and `distribute` removes the matches from the row before any of them moves. The removed
 * cards are then destroyed at once, or fall to the fold position of the seat. `animationComplete`
 * closes the gaps in the row and reports the end.
 */
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { CardConstants } from '../../../controls/cards/CardConstants';
import { CardsPool } from '../../../controls/cards/CardsPool';
import type { CardRecord } from '../../../net/parsers/table/GameStateDataParser.actions';
import { DistributorActions } from '../../contracts/DistributorActions';
import type { PokerCardStack } from '../../pieces/PokerCardStack';
import { ACards } from './ACards';

const DROP_TIME = 0.15;

/** Returns the indexes of discarded cards in a hand. Cards with unknown values only have a position. */
export function discardedIndexes(hand: readonly string[], discarded: readonly CardRecord[]): Set<number> {
  const indexes = new Set<number>();
  for (const { id, value } of discarded) {
    // Skips indexes that are already taken, so equal values match different cards: discarding AH
    // twice from ah, kd, ah gives 0 and 2. Held values must be in lower case to match.
    const isIt = (held: string, index: number) => held === value.toLowerCase() && !indexes.has(index);
    // A value that isn't in the hand adds -1, which equals no index of the row and so removes
    // nothing.
    indexes.add(value === CardConstants.BACK ? id || 0 : hand.findIndex(isIt));
  }
  return indexes;
}

/** Discards cards of a player. They fall behind the seat, one after another. */
export class AChangeOutDown extends ACards {
  override distribute(
    change: { seat: number; lastAction?: { cards?: readonly CardRecord[] | null } },
    instantly = false,
  ): void {
    const seat = this._elements.seats[change.seat];
    if (!seat) return this.animationComplete();
    const row = seat.cards;
    const indexes = discardedIndexes(
      row.cards.map(card => card.value),
      change.lastAction?.cards ?? [],
    );
    // All cards are collected before the first removal, because each removal shifts the indexes
    // after it. The rightmost card comes first.
    const gone = row.cards.filter((_, index) => indexes.has(index)).toReversed();
    for (const card of gone) row.cards.splice(row.cards.indexOf(card), 1);
    if (instantly) for (const card of gone) CardsPool.destruct(card);
    else this.audioPlayer.play(PokerSounds.SOUND_FOLD);
    if (instantly || !gone.length) return this.animationComplete(row);
    // The fall is relative to the row, so the row's own position is subtracted from the fold
    // position.
    const offset = ACards.getSeatFoldPosition(seat).y - row.y;
    this.startExtended([row], ...gone.map(card => this.downFold(card, offset, DROP_TIME, 0)));
  }

  /**
   * The row is missing if the seat doesn't exist. Then there is nothing to rearrange, but the end
   * is still reported.
   */
  override animationComplete(row?: PokerCardStack): void {
    row?.refreshCardPosition();
    this.report(DistributorActions.PLAYER_CARDS_CHANGE_OUT);
  }
}
