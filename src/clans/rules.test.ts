/*
 * Tests the clans' rules that work without a screen: actions by role, the limit of an amount, the
 * transfers made from a dialog's answer, and the picked members.
 */
import { expect, test } from 'vitest';
import type { MemberRow } from '../sessions/clan/records';
import { memberActions } from './members/tooltipActions';
import { affordable, transfersOf } from './transfers/amounts';
import { Picks } from './transfers/Picks';

/**
 * Ids are A, B, C by position, so it takes three balances at most. A new call gives new objects
 * with the same ids, like a refresh.
 */
const rows = (...balances: number[]) =>
  balances.map((balance, at) => ({ id: 'ABC'[at], balance: String(balance) }) as MemberRow);

test.each([
  ['DIRECTOR', 'DIRECTOR', 'memberSetRole memberKick playerNote'],
  ['MANAGER', 'MEMBER', 'memberKick playerNote'],
  ['MANAGER', 'MANAGER', 'playerNote'],
  ['MEMBER', 'MEMBER', 'playerNote'],
])('a %s has these actions for a %s: %s; for themselves only leave', (role, other, actions) => {
  expect(memberActions({ uuid: 'me', role }, { uuid: 'you', role: other }).join(' ')).toBe(actions);
  expect(memberActions({ uuid: 'me', role }, { uuid: 'me', role })).toEqual(['memberLeave']);
});

// Sending 5000 to three from 1000 is cut to a whole 333, yet 333.33 passes as it is affordable.
// Below 1 the cents stay: 2 for three gives 0.66. Claiming is limited by the lowest positive
// balance, here 20.5, while 0 and -5 set no limit.
test.each([
  [true, [0, 0, 0], 1000, 5000, 333],
  [true, [0, 0, 0], 1000, 333.33, 333.33],
  [true, [0, 0], 5, 9, 2],
  [true, [0], 20.5, 20.5, 20.5],
  [true, [0, 0, 0], 2, 9, 0.66],
  [true, [0, 0, 0], 0, 9, 0],
  [true, [0], NaN, 9, 9],
  [true, [], 100, 90, 90],
  [true, [0], 100, 12.509, 12.5],
  [true, [0], 100, NaN, 0],
  [false, [70, 20.5], 0, 205, 20.5],
  [false, [70, 0], 0, 9, 9],
  [false, [70, -5], 0, 9, 9],
])(
  'sending out: %s, members with %j, a clan with %d: of %d each gets %d',
  (out, balances, clan, wanted, each) => {
    expect(affordable(wanted, out, rows(...balances), clan)).toBe(each);
  },
);

test.each([
  [{ action: 'sendOut', amount: '100' }, 'C 100, B 100, A 100'],
  [{ action: 'claimBack', amount: '50' }, 'A -50, B -50'],
  [{ action: 'claimBack', claimAll: true }, 'A -12.5, B -0'],
  [{ action: 'sendOut', amount: '-5' }, ''],
  [{ action: 'claimBack', amount: '-5' }, ''],
  [{ action: 'sendOut', amount: '0' }, ''],
  [{ action: 'sendOut', claimAll: true }, ''],
])('%j requests "%s" if C has left the clan in the meantime', (answer, expected) => {
  // A, B and C were picked, but only A and B are still members. Sending out still includes C, and
  // claiming back skips C.
  const transfers = transfersOf({ ...answer, selectedToTransfer: rows(1, 1, 1) }, rows(12.5, 0));
  expect(transfers.map(each => each.join(' ')).join(', ')).toBe(expected);
});

test('selected members keep their order when the rows are refreshed, and are dropped when their row is gone', () => {
  const picks = new Picks();
  // The second toggle of B removes it, which leaves C, then A. The rows without C drop it for
  // good, so it isn't picked again when its row returns.
  for (const at of [2, 1, 0, 1]) picks.toggle(rows(0, 0, 0)[at]!);
  expect(picks.keepIn(rows(1, 2, 3)).map(({ balance }) => balance)).toEqual(['3', '1']);
  picks.keepIn(rows(1, 2));
  expect(picks.keepIn(rows(1, 2, 3)).map(({ id }) => id)).toEqual(['A']);
});
