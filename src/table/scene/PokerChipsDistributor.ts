/*
 * Turns a distribution request into a chip animation. The request type selects a key in KEYS, and
 * the animation found under that key receives the data together with a flag for instant play. The
 * latest details and status of the game are kept here, so elements created later start with them,
 * while elements that already exist are updated in place.
 */
import { PokerSettings } from '../../core/settings/PokerSettings';
import { isInstant } from '../contracts/animationTable';
import { DistributorActions } from '../contracts/DistributorActions';
import type { TableElements } from '../contracts/markers';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';
import { Distributor } from './Distributor';
import { TableChipElements } from './TableChipElements';

/** For each request, the key in the animation table. */
const KEYS: Record<string, string> = {
  [DistributorActions.RAKE_DISTRIBUTE]: 'ARakeIn',
  [DistributorActions.POTS_DISTRIBUTE]: 'APotsIn',
  [DistributorActions.WINS_DISTRIBUTE]: 'APotsWin',
  [DistributorActions.FEE_DISTRIBUTE]: 'AJPFeeIn',
  [DistributorActions.JACKPOT_POTS_DISTRIBUTE]: 'AJPPotsWin',
  [DistributorActions.SPLIT_BOARDS]: 'ASplitBoards',
  [DistributorActions.SHOWDOWN_DISTRIBUTE]: 'APotsInShowdown',
};

/** Moves chips at the table: bets into the pots, and the pots to the winners and the house. */
export class PokerChipsDistributor extends Distributor<TableChipElements> {
  private details: GameDetails | undefined;
  private status: GameStatus | undefined;

  setGameInfo(details: GameDetails, status: GameStatus): void {
    this.details = details;
    this.status = status;
    // Changes the existing object instead of replacing it, so its holders see the new values.
    // Before the elements exist, createElements hands over the stored fields.
    if (this.elements) Object.assign(this.elements, { gameDetails: details, gameStatus: status });
  }

  distribute(type: string, data: unknown, instantly = false): void {
    const key = KEYS[type];
    // A type that KEYS doesn't list is ignored and starts no animation.
    if (key)
      this.getAnimation(key).distribute(
        data,
        instantly || isInstant(PokerSettings.PERFORMANCE_CHIPS_ANIMATION),
      );
  }

  protected createElements(elements: TableElements): TableChipElements {
    return new TableChipElements(this, elements, this.details, this.status);
  }
}
