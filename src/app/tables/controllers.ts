import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { required } from '../../sessions/table/state/records';
import { PokerGameMobile } from '../../table/game/poker/PokerGameMobile';
import type { TableController } from './TableController';

type Family = 'poker' | 'openFace';

const CONTROLLERS: Partial<Record<Family, new () => TableController>> = { poker: PokerGameMobile };

/** A table whose details never came is shown, closed, by the poker controller. */
export function createController(gameType: string): TableController {
  const family = GameTypes.CHINESE_GAMES.includes(gameType) ? 'openFace' : 'poker';
  const Controller = required(CONTROLLERS[family] ?? CONTROLLERS.poker, `controller for '${gameType}'`);
  return new Controller();
}
