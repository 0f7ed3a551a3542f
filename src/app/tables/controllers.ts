import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { ChineseMobile } from '../../ofc/game/ChineseMobile';
import { PokerGameMobile } from '../../table/game/poker/PokerGameMobile';
import type { TableController } from './TableController';

/** If a table's details never arrived, the poker controller shows it as closed. */
export const createController = (gameType: string): TableController =>
  GameTypes.CHINESE_GAMES.includes(gameType) ? new ChineseMobile() : new PokerGameMobile();
