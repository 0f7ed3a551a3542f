// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { gameState, hand } from '../../sessions/table/testTable';
import { withGames } from '../../table/game/testGame';
import { HandReplay } from './HandReplay';
import { PageLocks } from './PageLocks';

const { open } = withGames();

it('replays the only stored hand after a state that still names it', () => {
  const { game, table } = open();
  table.play(hand(5));
  table.receive(gameState().replace('<GameState ', '<GameState hand="5" '));
  const replay = new HandReplay(new PageLocks(() => {}));
  replay.show({ game, network: table });
  expect(game.session.details.isHistory).toBe(true);
  replay.destructor();
});
