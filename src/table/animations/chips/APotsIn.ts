import { DistributorActions } from '../../contracts/DistributorActions';
import { AChips, type PotChange } from './AChips';

/** Moves the bets of a street into the pots. All arrive at the same time. */
export class APotsIn extends AChips {
  /** Replaces the general speed of chips. */
  potsInChipSpeed: number | string | undefined;

  override distribute(
    { pots }: { pots: readonly (PotChange & { seat: number })[] },
    instantly = false,
  ): void {
    this.stop();
    let duration = 0;
    const moves = pots.flatMap(({ seat, pot, change }) => {
      const source = this._elements.seats[seat]?.chips;
      if (!source || !(change > 0)) return [];
      const transfer = { source, target: this.pots, amount: change, pot };
      if (instantly) this.transferNow(transfer);
      else duration ||= this.timeOf(source, this.pots, Number(this.potsInChipSpeed) || undefined);
      return instantly ? [] : this.classicTransfer(transfer, duration);
    });
    if (moves.length) this.fastStart([moves]);
    else this.animationComplete();
  }

  override animationComplete(): void {
    this.report(DistributorActions.POTS_DISTRIBUTE);
  }
}
