// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { SubScreenBuyIn } from './SubScreenBuyIn';

// `Number('')` is 0, so without its own check an empty input would become "0".
test.each([
  ['025', '25'],
  ['2.50', '2.5'],
  ['', ''],
  ['1.2.3', ''],
  ['NaN', ''],
])('the amount "%s" is stored as "%s"', (typed, stored) => {
  expect(SubScreenBuyIn.validateInputValue(typed)).toBe(stored);
});
