/*
 * Deals pocket cards by turning each card into a flight from the dealer's point to a slot in its
 * player's row. `distribute` works out slot, length and delay, then passes all flights to
 * `playAll` as one list. An instant deal places the cards directly, so that list stays empty.
 * `animationComplete` reports the end of the deal.
 */
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { CardConstants } from '../../../controls/cards/CardConstants';
import type { CardRecord } from '../../../net/parsers/table/GameStateDataParser.actions';
import { DistributorActions } from '../../contracts/DistributorActions';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { ACards } from './ACards';

export interface PocketDeal {
  readonly seats?: {
    readonly seat: readonly { readonly id: number; readonly cards?: readonly CardRecord[] | null }[];
  };
  readonly mySeat?: number;
}

/** Deals cards to the players, one after another around the table. */
export class ACardsInPlayerSmooth extends ACards {
  animationCardSize: string = CardConstants.SIZE_MINI;

  override distribute({ seats, mySeat }: PocketDeal, instantly = false): void {
    const dealt = seats?.seat ?? [];
    const { CARD_IN_DELAY, SPEED_IN_PLAYER } = DistributorConstants;
    const from = this.dealerPoint;
    // `turn` is the position in the list, not the seat id. An entry without a row or cards still
    // uses up its turn, so the others keep their delays.
    const moves = dealt.flatMap(({ id, cards }, turn) => {
      const row = this._elements.seats[id]?.cards;
      if (!row || !cards) return [];
      const held = row.cards.length;
      // Cards go out round by round. With 3 entries in the list, the second card of the first
      // player waits 0 + 1 * 3 = 3 delays, one more than the first card of the third player.
      return cards.flatMap(({ value }, round) => {
        const deal = { value, row, length: held + cards.length, slot: held + round, own: id === mySeat };
        if (instantly) this.instantlyDeal(deal);
        if (instantly) return [];
        return this.smoothDeal(deal, {
          size: this.animationCardSize,
          from,
          duration: this.timeOf(from, row, SPEED_IN_PLAYER),
          delay: (CARD_IN_DELAY * (turn + round * dealt.length)) / 1000,
          sound: PokerSounds.SOUND_CARDS_DEALT,
        });
      });
    });
    this.playAll(moves);
  }

  override animationComplete(): void {
    this.report(DistributorActions.PLAYER_CARDS_DISTRIBUTE);
  }
}
