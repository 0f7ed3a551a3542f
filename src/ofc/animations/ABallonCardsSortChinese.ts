import { ROWS } from '../../sessions/ofc/rows';
import { DistributorActions } from '../../table/contracts/DistributorActions';
import { DistributorConstants } from '../../table/contracts/DistributorConstants';
import type { RowSortRequest } from '../contracts';
import { AChineseCards } from './AChineseCards';

/** Sorts the cards of a row as they were scored. The end of the animation shows the label of the row. */
export class ABallonCardsSortChinese extends AChineseCards {
  override distribute(request: RowSortRequest, instantly = false): void {
    const { seatIndex, label, board, royalty, isCardSwitch } = request;
    const moves = this.gather(request, ROWS, DistributorConstants.TIME_SORT, instantly);
    this.play(
      moves,
      DistributorActions.PLAYER_BALLON_CARDS_SORT,
      { seatIndex, label, board, royalty },
      isCardSwitch,
    );
  }
}
