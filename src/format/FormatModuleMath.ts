/*
 * Calculates with the parameters of a label unit, which may be texts. The id selects the
 * operation, and the operations differ in how they treat input that is not a number: a sum or a
 * division becomes 0, while minimum and maximum skip it.
 */
import { QVLog } from '../core/log/QVLog';
import { MathQV } from '../core/utils/MathQV';
import { CoreFormatIds } from './CoreFormatIds';
import type { FormatModule } from './Formatter';
import { toNumber, toText } from './templateValue';

/** Replaces a leading "!" with a minus sign. */
const negated = (value: unknown): string => toText(value).replace(/^!/, '-');

const WORDS: Readonly<Record<string, string>> = { null: '0', false: '0', true: '1' };

/** Arithmetic for label templates, with normal floating-point numbers. */
export class FormatModuleMath implements FormatModule {
  readonly ids = [
    CoreFormatIds.SUM,
    CoreFormatIds.MIN,
    CoreFormatIds.MAX,
    CoreFormatIds.MULTIPLY,
    CoreFormatIds.ROUND,
    CoreFormatIds.DIVIDE,
    CoreFormatIds.PERCENT,
  ];

  format(id: string, ...params: unknown[]): number | string | undefined {
    switch (id) {
      case CoreFormatIds.SUM:
        // The "!" is replaced before the word lookup, so 5, "!2" and true give 5 - 2 + 1 = 4. One
        // NaN operand makes the whole sum 0.
        return params.map(negated).reduce((total, text) => total + toNumber(WORDS[text] ?? text), 0) || 0;
      case CoreFormatIds.MIN:
        return Math.min(Number.MAX_VALUE, ...numbersOf(params));
      case CoreFormatIds.MAX: {
        const numbers = numbersOf(params);
        // Without numbers, Math.max would return -Infinity, which would then appear in the label.
        return numbers.length ? Math.max(...numbers) : '';
      }
      case CoreFormatIds.MULTIPLY:
        return params.reduce<number>((product, param) => product * toNumber(negated(param)), 1);
      case CoreFormatIds.ROUND:
        return MathQV.round(toNumber(params[0]), decimalsOf(params[1]));
      case CoreFormatIds.DIVIDE:
        return divide(params);
      case CoreFormatIds.PERCENT:
        return MathQV.round((toNumber(params[0]) / toNumber(params[1])) * 100, decimalsOf(params[2]));
    }
    return '';
  }
}

/** Returns the number of decimals, or 0 if the value is not a number. */
const decimalsOf = (value: unknown): number => toNumber(value) || 0;

const numbersOf = (params: readonly unknown[]): number[] =>
  params.map(toNumber).filter(number => !Number.isNaN(number));

/**
 * Divides from left to right, so 100, 5 and 2 give 10. Without parameters the result is undefined,
 * which FormatService.format turns into an empty text.
 */
function divide(params: readonly unknown[]): number | undefined {
  let result: number | undefined;
  for (let i = 0; i < params.length; i++) {
    const operand = toNumber(negated(params[i]));
    const seen = () => params.map((param, at) => (at <= i ? negated(param) : param)).join(',');
    // NaN needs its own check, because it is not equal to 0 and would otherwise reach the
    // division.
    if (Number.isNaN(operand)) {
      QVLog.warn(`Division operand NaN ${seen()}`, FormatModuleMath);
      return 0;
    }
    // The first operand is only stored, so a 0 is allowed there.
    if (result === undefined) result = operand;
    else if (operand === 0) {
      QVLog.warn(`Division by 0 is not allowed.  ${seen()}`, FormatModuleMath);
      return 0;
    } else result /= operand;
  }
  return result;
}
