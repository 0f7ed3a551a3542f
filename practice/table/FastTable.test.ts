/*
 * Runs `foldFast` on a hand-built table and counts the calls of `settle`.
 */
import { expect, it, vi } from 'vitest';
import type { Account } from '../accounts/Account';
import type { BaseTable } from './BaseTable';
import { foldFast } from './FastTable';

it.each([
  ['leaves the hand', false, 1],
  ['wins the hand if all others have folded in the meantime', true, 0],
])('a player who uses fast fold %s', (_what, folded, times) => {
  const players = [
    { seat: 0, stack: 100, folded: false },
    { seat: 1, stack: 100, folded },
  ];
  // In the second case seat 1 has folded, so `alive` has one entry. The guard needs more than one
  // and returns before `settle`.
  const alive = players.filter(player => !player.folded);
  const hand = { betting: true, alive, player: (seat: number) => players[seat] };
  const table = { seatOf: () => 0, tell() {}, dealer: { hand, abandon() {} } };
  const settle = vi.fn();
  foldFast(table as unknown as BaseTable, {} as Account, settle);
  expect(settle).toHaveBeenCalledTimes(times);
});
