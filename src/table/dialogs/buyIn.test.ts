/*
 * Checks the highest buy-in, whether it is allowed, and how many entries a balance covers.
 */
import { expect, test } from 'vitest';
import { affordableEntries, buyInMaximum, mayBuyIn } from './buyIn';

test.each([
  [{}, 1000, true],
  [{ max: NaN }, 1000, true],
  [{ max: 400 }, 400, true],
  [{ lossAmountLeft: 500 }, 500, true],
  [{ lossAmountLeft: 150 }, 150, false],
  [{ lossAmountLeft: 0 }, 1000, false],
  [{ available: 150 }, 150, false],
  [{ min: 0, max: 0 }, 0, false],
])('with %j, the maximum is %i, and a buy-in is possible: %s', (given, most, possible) => {
  // Each row overrides only the terms it tests. A lossAmountLeft of 0 doesn't lower the maximum,
  // yet still forbids the buy-in.
  const terms = { min: 200, max: -1, available: 1000, lossAmountLeft: -1, ...given };
  expect([buyInMaximum(terms), mayBuyIn(terms)]).toEqual([most, possible]);
});

// In plain floating point, 3 times 0.1 is slightly more than 0.3.
test.each([
  [4, 300, 1000, 3],
  [0, 1, 1000, 4],
  [20, 1, 1000, 10],
  [4, 0.1, 0.3, 3],
  [4, 300, 100, 1],
])('for %i offered entries at %d, a balance of %d is enough for %i', (offered, amount, available, count) => {
  expect(affordableEntries(offered, amount, available)).toBe(count);
});
