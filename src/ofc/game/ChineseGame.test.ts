// @vitest-environment happy-dom
import { afterEach, expect, it } from 'vitest';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { ChineseProtocolHandler } from '../../sessions/ofc/ChineseProtocolHandler';
import type { GameState } from '../../sessions/table/state/records';
import { TableNetwork } from '../../sessions/table/TableNetwork';
import { cashTable, TestTable, turn } from '../../sessions/table/testTable';
import type { Release } from '../../table/game/Pacing';
import { spies, TestHost, withGames } from '../../table/game/testGame';
import type { ChineseLayout } from '../scene/ChineseLayout';
import { ChineseGame } from './ChineseGame';

const { show } = withGames();
const games: ChineseGame[] = [];
// A table follows the settings until it ends.
afterEach(() => games.splice(0).forEach(game => game.destructor()));

/** Has the real buttons' manager, but draws no seats. */
class BareGame extends ChineseGame {
  override getTableLayout(): ChineseLayout {
    return spies('create rebuild setSize destructor') as unknown as ChineseLayout;
  }

  override parseGameState(_state: GameState, release: Release): void {
    release();
    this.tableCompleted();
  }
}

/** The player has placed all cards as soon as they have their turn. */
function open() {
  TableNetwork.openFaceHandler.fill(ChineseProtocolHandler);
  const table = TestTable.joined(cashTable('OFC_PINEAPPLE', 'cap="10" pointScore="1"'));
  const game = new BareGame();
  show(game, table, new TestHost());
  games.push(game);
  const placed = { IChineseSeat: true, allActiveCards: [], showReady: true, canReady: true };
  Object.assign(game.ownSeat!, placed, spies('setDelay clearFantasy'));
  const ready = Object.assign(new InteractiveContainer(), { IButton: true });
  (game.elements as Map<string, unknown>).set('buttonGameReady', ready);
  return { table, ready };
}

it('gives "Ready" back when a ban is lifted in the turn', () => {
  const { table, ready } = open();
  const seen = [turn(0, '<LayOut/>'), '<Ban/>', '<Unban/>'].map(change => {
    table.play(change);
    return ready.visible;
  });
  expect(seen).toEqual([true, false, true]);
});
