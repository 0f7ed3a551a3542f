/*
 * Puts replacement cards into a hand in two passes. The first pass inserts an invisible card for
 * each new one, which gives the row its final length. The second reads the final slots, and each
 * deal then replaces its invisible card, either at once or by a flight from the dealer's point. A
 * missing row or an instant deal reports the end directly.
 */
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { CardsPool } from '../../../controls/cards/CardsPool';
import type { CardRecord } from '../../../net/parsers/table/GameStateDataParser.actions';
import { DistributorActions } from '../../contracts/DistributorActions';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { ACards } from './ACards';

/** Deals new cards to a player, into the slots of the discarded ones. */
export class AChangeInSmooth extends ACards {
  override distribute(
    change: { seat: number; cards?: readonly CardRecord[] | null },
    instantly = false,
  ): void {
    const row = this._elements.seats[change.seat]?.cards;
    if (!row) return this.animationComplete();
    // Invisible cards keep the slots free, from left to right.
    const gaps = (change.cards ?? [])
      .toSorted((one, other) => one.id - other.id)
      .map(({ id, value }) => {
        // The ascending order matters here. With 3 cards left and ids 1 and 3, the new cards end
        // up in slots 1 and 3. In reverse order, the insertion at 1 would push the other from 3 to
        // 4.
        const keeper = Object.assign(CardsPool.create(row.theme), { size: row.cardSize, visible: false });
        // A negative id, or one beyond the end, appends the card. Id 4 in a row of 3 gives slot 3.
        const slot = id >= 0 ? Math.min(id, row.cards.length) : row.cards.length;
        row.cards.splice(slot, 0, keeper);
        return { value, keeper };
      });
    // Slots are looked up only now, because later insertions move earlier ones. In a row of 3, id
    // -1 first gets slot 3, and id 0 then moves it to 4.
    const deals = gaps.map(({ value, keeper }) => {
      return { value, row, length: row.cards.length, slot: row.cards.indexOf(keeper), replace: true };
    });
    if (instantly) {
      for (const deal of deals) this.instantlyDeal(deal);
      return this.animationComplete();
    }
    const from = this.dealerPoint;
    const duration = this.timeOf(from, row, DistributorConstants.SPEED_IN_CHANGE);
    const flight = { size: row.cardSize, from, duration, sound: PokerSounds.SOUND_CARDS_DEALT };
    const gap = DistributorConstants.CARD_IN_DELAY / 1000;
    this.playAll(deals.map((deal, index) => this.smoothDeal(deal, { ...flight, delay: gap * index })));
  }

  override animationComplete(): void {
    this.report(DistributorActions.PLAYER_CARDS_CHANGE_IN);
  }
}
