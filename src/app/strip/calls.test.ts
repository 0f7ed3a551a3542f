// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { TestTable, turn } from '../../sessions/table/testTable';
import { withGames } from '../../table/game/testGame';
import { MiniTable } from './MiniTable';

const { open } = withGames();
const REBUY = '<WaitingForRebuy time="9000" startTime="0"><Seat id="0"/></WaitingForRebuy>';

it.each([
  ['in front', true, 0],
  ['behind', false, 1],
  ['left for the lobby', undefined, 1],
])('the strip calls the player to a table %s only if that is not heard itself', (_where, active, calls) => {
  const table = TestTable.joined();
  const mini = new MiniTable();
  mini.network = table;
  const { game } = open(table);
  game.active = !!active;
  if (active === undefined) game.destructor();
  const play = vi.spyOn(AudioPlayer, 'play').mockReturnValue(undefined);
  table.play(turn(0));
  expect(play).toHaveBeenCalledTimes(calls);
  table.play(REBUY);
  table.receive('<BalanceInfo time="9000" min="1" max="2"/>');
  expect(play).toHaveBeenCalledTimes(3 * calls);
});
