// The open-face table as its modules know it.
import type { Change } from '../../sessions/table/state/records';
import type { TableCore } from '../../table/game/TableCore';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';
import type { ChineseActionsManager } from './ChineseActionsManager';

export interface ChineseTable extends TableCore<ChineseSeatMobile> {
  /** The server wants to hear of the player's moves in this turn. */
  sendMoveCards: boolean;
  /** A fantasy was dealt, and the next turn announces it. */
  playFantasySound: boolean;
  readonly roundInfo: Change<'getRoundInfo'>;
  /** The actions manager, for whatever only runs while the table is built. */
  readonly buttons: ChineseActionsManager;
}
