// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { withGames } from '../testGame';
import { handleSeatAction } from './seatActions';

/**
 * Checks with fake timers that mute requests leave one per pause, and that a later choice for the
 * same player replaces the waiting one.
 */
const { open } = withGames();

it('sends one mute request at a time, and finally the last choice of the player', () => {
  const { game, table } = open();
  const tap = (seatIndex: number, action: string) =>
    handleSeatAction(game, undefined, { action: `${action}Player`, seatIndex });
  for (const seat of game.seats.active) Object.assign(seat, { uuid: `U${seat.seatIndex}` });
  for (const action of ['mute', 'unmute', 'mute', 'unmute']) tap(1, action);
  tap(2, 'mute');
  const heard = [0, 1500, 1500, 1500].map(time => {
    vi.advanceTimersByTime(time);
    return table.sent();
  });
  // The first request leaves at once. At 1500 ms only the last choice for U1 follows, at 3000 ms
  // U2. At 4500 ms the list is empty, so the next tap is sent without waiting.
  expect(heard).toEqual([
    '<MutePlayer uuid="U1"/>',
    '<UnmutePlayer uuid="U1"/>',
    '<MutePlayer uuid="U2"/>',
    '',
  ]);
  tap(2, 'unmute');
  expect(table.sent()).toBe('<UnmutePlayer uuid="U2"/>');
});
