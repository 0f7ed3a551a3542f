/*
 * Takes each fee out of its pot and, if the table has a fee stack, transfers it there with or
 * without a flight. Moves that are still running are stopped first.
 */
import { DistributorActions } from '../../contracts/DistributorActions';
import { AChips, type PotChange } from './AChips';

/** Moves the jackpot fee out of the pots. */
export class AJPFeeIn extends AChips {
  override distribute({ jackpotFee }: { jackpotFee: readonly PotChange[] }, instantly = false): void {
    this.stop();
    const { pots: source } = this;
    const target = this._elements.jpFeeChips;
    const moves = jackpotFee.flatMap(({ pot, change: amount }) => {
      // Written as a negation so that a missing amount or NaN is skipped too, not just zero and
      // negative ones.
      if (!(amount > 0)) return [];
      // Without a fee stack the pot must still shrink, so the amount is removed with no flight.
      if (!target) source.removeFromPot(amount, pot || 0);
      else if (instantly) this.transferNow({ source, target, amount, pot });
      else return this.classicTransfer({ source, target, amount, pot }, this.timeOf(source, target));
      return [];
    });
    this.playAll(moves);
  }

  override animationComplete(): void {
    this.report(DistributorActions.FEE_DISTRIBUTE);
  }
}
