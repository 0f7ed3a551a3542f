/*
 * Checks which step is selected for sizes below, between, on and above the steps.
 */
import { expect, test } from 'vitest';
import { selectStep } from './selectStep';

const steps = [16, 24, 32, 48].map(width => ({ width, height: 100 - width }));

test.each([
  [10, 16],
  [16, 16],
  [19, 16],
  [20, 24],
  [35, 32],
  [40, 48],
  [60, 48],
])('for %s the step %s', (value, width) => {
  // Between 16 and 24 the limit is 16 + 8 * 0.41 = 19.28.
  expect(steps[selectStep(steps, value, 0.41)]!.width).toBe(width);
});
