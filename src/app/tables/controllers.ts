import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { ChineseMobile } from '../../ofc/game/ChineseMobile';
import { PokerGameMobile } from '../../table/game/poker/PokerGameMobile';
import type { TableController } from './TableController';

/** A table whose details never came is shown, closed, by the poker controller. */
export const createController = (gameType: string): TableController =>
  GameTypes.CHINESE_GAMES.includes(gameType) ? new ChineseMobile() : new PokerGameMobile();
