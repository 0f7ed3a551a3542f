// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { PokerTable } from '../PokerTable';
import { CHANGES } from './seka';

it.each([
  [true, 1],
  [false, 0],
])('returning the cards ends the turn of a player in the hand: %s', (meInGame, times) => {
  const hideButtons = vi.fn();
  // With no active seats the loop over cards does nothing, so hiding the buttons is the only
  // effect to count. Outside the hand the buttons must stay.
  const game = {
    session: { details: {}, status: { meInGame } },
    buttons: { hideButtons },
    seats: { active: [] },
  };
  CHANGES['DiscardAllCards']!(game as unknown as PokerTable, {}, () => {});
  expect(hideButtons).toHaveBeenCalledTimes(times);
});
