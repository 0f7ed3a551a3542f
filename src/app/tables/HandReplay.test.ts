// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { BackList } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { gameState, hand } from '../../sessions/table/testTable';
import { withGames } from '../../table/game/testGame';
import { HandReplay } from './HandReplay';
import { PageLocks } from './PageLocks';

const { open } = withGames();

function replayed() {
  const { game, table } = open();
  const back = new BackList();
  // Replaces the shared list of back actions with one the test can trigger and measure.
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(back);
  table.play(hand(5));
  // Gives the state the number of the stored hand, so that both refer to hand 5.
  table.receive(gameState().replace('<GameState ', '<GameState hand="5" '));
  const locks = new PageLocks(() => {});
  const replay = new HandReplay(locks);
  replay.show({ game, network: table });
  return { game, table, replay, back, locks };
}

it('replays the only stored hand, even if the state still shows it', () => {
  const { game, replay, back } = replayed();
  expect(game.session.details.isHistory).toBe(true);
  // "Back" returns to the game. It doesn't leave the table.
  back.back();
  // A size of 0 shows that the replay leaves no entry behind that would catch the next "back".
  expect([game.session.details.isHistory, back.size]).toEqual([false, 0]);
  replay.destructor();
});

it('ends behind a table that slides in, and keeps the page locked for that slide', () => {
  const { game, replay, locks } = replayed();
  // The page is unlocked after this event, as `wasLocked` records, so the lock found at the end
  // can only be the one set for the slide.
  game.callEvent('complete');
  const wasLocked = locks.any;
  locks.set('Switching', true, 'slide');
  replay.backToGame(true);
  // Another "complete" after the replay has ended must not lift the lock of the slide.
  game.callEvent('complete');
  expect([game.session.details.isHistory, wasLocked, locks.any]).toEqual([false, false, true]);
  replay.destructor();
});

it('returns to a table without a connection with the dialog about it', () => {
  const { game, table, replay } = replayed();
  // Initialised but not connected is the state of a table that has lost its connection.
  vi.spyOn(table, 'inited', 'get').mockReturnValue(true);
  vi.spyOn(table, 'connected', 'get').mockReturnValue(false);
  replay.backToGame();
  // Compares the whole list of dialogs, so one left over from the replay would fail too.
  expect([...game.layer.dialogs.keys()]).toEqual([InteractionIds.DIALOG_CONNECTION]);
  replay.destructor();
});
