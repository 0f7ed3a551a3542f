// Interface of the open-face table for its modules.
import type { Change } from '../../sessions/table/state/records';
import type { TableCore } from '../../table/game/TableCore';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';
import type { ChineseActionsManager } from './ChineseActionsManager';

export interface ChineseTable extends TableCore<ChineseSeatMobile> {
  /** True if the server wants reports about the player's moves in this turn. */
  sendMoveCards: boolean;
  /** True after a fantasy was dealt. The next turn plays its sound. */
  playFantasySound: boolean;
  readonly roundInfo: Change<'getRoundInfo'>;
  /** The actions manager. Throws if the table is not built. */
  readonly buttons: ChineseActionsManager;
}
