// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { gameState, hand } from '../../sessions/table/testTable';
import { withGames } from '../../table/game/testGame';
import { HandReplay } from './HandReplay';
import { PageLocks } from './PageLocks';

const { open } = withGames();

function replayed() {
  const { game, table } = open();
  table.play(hand(5));
  table.receive(gameState().replace('<GameState ', '<GameState hand="5" '));
  const replay = new HandReplay(new PageLocks(() => {}));
  replay.show({ game, network: table });
  return { game, table, replay };
}

it('replays the only stored hand after a state that still names it', () => {
  const { game, replay } = replayed();
  expect(game.session.details.isHistory).toBe(true);
  replay.destructor();
});

it('comes back to a table without a line with the word that it is being restored', () => {
  const { game, table, replay } = replayed();
  vi.spyOn(table, 'inited', 'get').mockReturnValue(true);
  replay.backToGame();
  expect([...game.layer.dialogs.keys()]).toEqual([InteractionIds.DIALOG_CONNECTION]);
  replay.destructor();
});
