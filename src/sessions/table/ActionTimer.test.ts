import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ActionTimer } from './ActionTimer';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// A turn of 15 s offers the bank 5 s before its end. A view that is built later misses that event and asks for
// `bankDue`.
it.each([
  [9000, 30_000, false],
  [11_000, 30_000, true],
  [11_000, 0, false],
])('after %d ms of a turn, with a bank of %d ms, the bank is due: %s', (gone, bank, due) => {
  const timer = new ActionTimer();
  timer.setDelay(15_000, 1, 1 + gone, bank, false, !bank);
  expect(timer.bankDue).toBe(due);
  timer.destructor();
});
