import { DistributorActions } from '../../contracts/DistributorActions';
import { AChips } from './AChips';

/** Only reports its end, because a split doesn't move the pots. */
export class ASplitBoards extends AChips {
  override distribute(): void {
    this.report(DistributorActions.SPLIT_BOARDS, null);
  }
}
