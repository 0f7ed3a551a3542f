/*
 * Places the dealer button, with a special case for observers that depends on the details and
 * status from setGameInfo.
 */
import type { PointData } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import type { GameDetails, GameStatus } from '../../table/contracts/tableInfo';
import { DealerChipControl } from '../../table/scene/DealerChipControl';

/** Dealer button of an open-face table. For observers, the lowest position has another layout. */
export class ChineseChipControl extends DealerChipControl {
  private details: GameDetails | undefined;
  private status: GameStatus | undefined;

  setGameInfo(details: GameDetails, status: GameStatus): void {
    this.details = details;
    this.status = status;
  }

  override getMarkerPosition(place?: number): PointData | undefined {
    // A negative mySeat means that the viewer has no seat. With 3 seats, place 0 then becomes 3,
    // the same number that chinaIndex gives the seat. Before setGameInfo the place stays
    // unchanged.
    const observed = place === 0 && !!this.status && this.status.mySeat < 0;
    return super.getMarkerPosition(observed ? this.details?.seatsTotal : place);
  }
}

Interfaces.mark(ChineseChipControl, 'IGameInfoDependent');
