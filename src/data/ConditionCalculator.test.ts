/*
 * Checks the priorities of operators, the conversion of operands, the error messages and the cast
 * of values for conditions.
 */
import { expect, test } from 'vitest';
import { ConditionCalculator } from './ConditionCalculator';

const data: Record<string, unknown> = { $list: [10, 20], $zero: 0, $open: '(', $and: '[and]', $no: false };
/**
 * Names from `data` give their value, and any other operand stands for its own text.
 */
const read = (operand: string): unknown => (operand in data ? data[operand] : operand);

// "9[-]3[-]2" is 4 because equal priorities go from left to right. "!0" is false because the
// operand is the text "0", which isn't empty, while "$zero" is the number 0. "[AND]" in upper case
// is no operator, so "a [AND] b" is a single text.
test.each([
  ['5[>]3', true],
  ['5[>]abc', false],
  ['abc[==]abc', true],
  ['abc[<]abd', false],
  ['2[+]3[==]5[and]x[!=]y', true],
  ['1[or]0[and]0', true],
  ['(1[or]0)[and]0', false],
  ['[-]5[==]-5', true],
  ['9[-]3[-]2[==]4', true],
  ['!$zero[and]!$no', true],
  ['!0', false],
  ['$list[has]0', true],
  ['(5[>]3)[has]t', false],
  ['a [AND] b', true],
  // Values that look like operators stay values.
  ['$open[==]x', false],
  ['$and[!=]x', true],
])('%s is %s', (expression, result) => {
  expect(ConditionCalculator.calculate(expression, read)).toBe(result);
});

test.each([
  ['', "Arrived empty input = '"],
  ['(a[or]b', '(openBrackets != closeBrackets)'],
  [')a(', 'incorrect brackets order'],
  ['a[and]()', 'with empty brackets - ()'],
  ['!(a[or]b)', 'Something wrong happened in calculations'],
  ['true[+]1', "This 'true' cannot be converted to number."],
])("'%s' fails", (expression, message) => {
  expect(() => ConditionCalculator.calculate(expression, read)).toThrow(message);
});

test('converts objects, empty values and lists for a condition', () => {
  const list = ['a', {}];
  const cast = [undefined, NaN, 'x', list, [], [Object.create(null)], { a: 1 }].map(
    ConditionCalculator.castToSimpleData,
  );
  expect(cast).toEqual([0, 0, 'x', list, true, true, true]);
});
