/*
 * Shows one open card per listed seat, marks the dealer by dimming the other cards, and then
 * requests folds. `distribute` starts the flights together with three delayed calls, which get
 * only the dealer's seat number and look up the cards when they run. An instant deal has no
 * flights, so it shows the cards for a fixed number of frames instead. Both ways rely on
 * `animationComplete` to clear the seats before the report.
 */
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { CardConstants } from '../../../controls/cards/CardConstants';
import { ATween } from '../../../display/animation/ATween';
import { DistributorActions } from '../../contracts/DistributorActions';
import { DistributorConstants } from '../../contracts/DistributorConstants';
import { foldRequest } from '../../contracts/foldRequest';
import type { PokerSeatMobile } from '../../seats/PokerSeatMobile';
import { ACards } from './ACards';

/** Number of frames for which the cards are visible if there is no animation. */
const INSTANT_FRAMES = 120;

/** Deals an open card to each player to find the dealer. Then folds them all, the dealer's card last. */
export class ADeterminateDealerSmooth extends ACards {
  animationCardSize: string = CardConstants.SIZE_MINI;

  override distribute(
    { dealer, card }: { dealer: number; card: readonly { seat: number; value: string }[] },
    instantly = false,
  ): void {
    const from = this.dealerPoint;
    const moves = card.flatMap(({ seat: index, value }, turn) => {
      const seat = this._elements.seats[index];
      if (!seat) return [];
      seat.cardSize = CardConstants.SIZE_NORMAL;
      // Counts the new card too, because it isn't in the row yet.
      const deal = { value, row: seat.cards, length: seat.cards.cards.length + 1 };
      if (instantly) this.instantlyDeal(deal);
      if (instantly) return [];
      return this.smoothDeal(deal, {
        size: this.animationCardSize,
        from,
        duration: this.timeOf(from, seat.cards, DistributorConstants.SPEED_IN_PLAYER),
        delay: (DistributorConstants.CARD_IN_DELAY * turn) / 1000,
        sound: PokerSounds.SOUND_CARDS_DEALT,
      });
    });
    // Also covers a list in which no seat exists: the end is still reported, after the same wait.
    if (!moves.length) return this.waitFrames(INSTANT_FRAMES, () => this.animationComplete());
    this.startSimple(
      moves,
      ATween.delayedCall(0.04, this.showWinner, [dealer], this),
      ATween.delayedCall(1, this.foldCards, [dealer], this),
      ATween.delayedCall(1, this.fold, [dealer], this),
    );
  }

  /**
   * Seats are cleared before the report, so listeners find a table without the cards of this draw.
   */
  override animationComplete(): void {
    for (const seat of this._elements.seats) seat.clear();
    this.report(DistributorActions.DETERMINATE_DEALER);
  }

  /**
   * Leaves out seats without cards. `showWinner` depends on this, because it reads the first card
   * without a check.
   */
  private losers(dealer: number): PokerSeatMobile[] {
    return this._elements.seats.filter((seat, index) => index !== dealer && seat.cards.cards.length);
  }

  private showWinner(dealer: number): void {
    for (const seat of this.losers(dealer)) seat.cards.cards[0]!.state = CardConstants.STATE_DISABLE;
  }

  private foldCards(dealer: number): void {
    for (const seat of this.losers(dealer)) this.fold(seat.seatIndex);
  }

  /**
   * Doesn't move the card itself. It reports a fold request for the seat, and `foldCards` does so
   * once for each loser.
   */
  private fold(seat: number): void {
    this.report(DistributorActions.PLAYER_CARDS_FOLD, {
      data: foldRequest(seat, { front: 'true', noEvent: 'true' }),
    });
  }
}
