import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ActionTimer } from './ActionTimer';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// A turn of 15 s offers the bank 5 s before its end; who takes it up later hears of no event.
it.each([
  [9000, 30_000, false],
  [11_000, 30_000, true],
  [11_000, 0, false],
])('taken up after %d ms, with a bank of %d ms, a turn offers it: %s', (gone, bank, due) => {
  const timer = new ActionTimer();
  timer.setDelay(15_000, 1, 1 + gone, bank, false, !bank);
  expect(timer.bankDue).toBe(due);
  timer.destructor();
});
