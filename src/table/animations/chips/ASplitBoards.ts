import { DistributorActions } from '../../contracts/DistributorActions';
import { AChips } from './AChips';

/** However many boards there are, the pots stay in their one pile. */
export class ASplitBoards extends AChips {
  override distribute(): void {
    this.report(DistributorActions.SPLIT_BOARDS, null);
  }
}
