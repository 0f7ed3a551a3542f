// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { holdServices, type Services } from '../../services/NetworkServices';
import { ChipStack } from './ChipStack';
import { PotChipStack } from './PotChipStack';

test('each pot has its exact amount, and is never negative', () => {
  // The mock keeps the expected error out of the test output and counts it for the check below.
  const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
  const stack = new PotChipStack();
  stack.pushToPot(0.1, 1);
  stack.pushToPot(0.2, 1);
  // Plain floating point would give 0.30000000000000004 here, so this passes only with decimal
  // sums.
  expect([stack.pots[1], stack.value]).toEqual([0.3, 0.3]);
  stack.pushToPot(7);
  // Pot 1 holds 0.3 and stops at 0 with one logged error, while the total loses the full 5: 7.3 -
  // 5 = 2.3.
  stack.removeFromPot(5, 1);
  expect([stack.pots, stack.value]).toEqual([[7, 0], 2.3]);
  expect(error).toHaveBeenCalledOnce();
  expect(() => stack.push()).toThrow('Use IPotChipStack methods!');
});

test('a negative amount is a critical error and changes nothing', () => {
  const handleCriticalError = vi.fn();
  holdServices({ networks: { handleCriticalError } } as unknown as Services);
  const stack = new ChipStack();
  stack.push(7);
  stack.push(-5);
  stack.remove(-5);
  expect(stack.value).toBe(7);
  // One code comes from the refused push and one from the refused remove.
  expect(handleCriticalError.mock.calls.map(([code]) => code)).toEqual(['8005', '8005']);
});
