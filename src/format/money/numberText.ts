import { MathQV } from '../../core/utils/MathQV';
import type { NumberFormatRules } from './ClientCurrency';
import { toText } from '../templateValue';

export interface NumberOptions {
  readonly large: boolean;
  readonly largeWithLosses: boolean;
  readonly cutFraction: boolean;
  readonly trimTrailingZeros: boolean;
  readonly cutZeroInteger: boolean;
  readonly decimalSeparator: string;
  readonly groupingSeparator: string;
  readonly precision: number;
}

interface NumberData {
  /** Absolute value, rounded to the precision. */
  readonly rounded: number;
  readonly integer: string;
  /** Fraction digits as a whole number. */
  readonly fraction: number;
  readonly postfix?: string;
}

/** Corrects floating-point values that are just below a whole number. */
const correctNumber = (value: number): number => value + 0.0000001;

/** Formats a number by the rules of the session. */
export function formatNumber(value: number, rules: NumberFormatRules, options: NumberOptions): string {
  const { precision } = options;
  const full = getNumberData(value, precision);
  const short = options.large || options.largeWithLosses ? shorten(value, full, rules, options) : undefined;
  const { integer, fraction, postfix = '' } = short ?? full;
  let text = group(integer, rules.groupingRules, options.groupingSeparator);
  if (!options.cutFraction && precision > 0) {
    let digits = fraction ? String(fraction) : '';
    if (!short && (fraction || !options.cutZeroInteger)) digits = digits.padStart(precision, '0');
    if (options.trimTrailingZeros) digits = digits.replace(/0+$/, '');
    if (digits) text += options.decimalSeparator + digits;
  }
  return (value < 0 ? '-' : '') + text + postfix;
}

/**
 * Returns a plain number below the threshold. From the threshold on, uses a postfix and at most one decimal.
 */
export function formatToSimpleShortValue(
  value: number,
  threshold: number,
  rules: NumberFormatRules | undefined,
): string {
  const rounded = MathQV.round(value, 1);
  if (rounded < threshold) return toText(rounded);
  if (!rules) return toText(value);
  const { patterns } = rules;
  const pattern = patterns.find(
    (_, i) => i === patterns.length - 1 || rounded < 10 ** patterns[i + 1]!.power,
  );
  if (!pattern) return toText(rounded);
  return toText(MathQV.floor(rounded / 10 ** pattern.power, 1)) + pattern.postfix;
}

/** Returns the number of fraction digits of a value. */
export function getFractionLength(value: number): number {
  const text = toText(value);
  const point = text.indexOf('.');
  return point < 0 ? 0 : text.length - point - 1;
}

function getNumberData(value: number, precision: number): NumberData {
  const power = 10 ** precision;
  const significant = Math.round(Math.abs(value) * power);
  const rounded = significant / power;
  const integer = String(Math.trunc(correctNumber(rounded)));
  return { rounded, integer, fraction: significant % power };
}

/**
 * Returns the short form with the largest possible postfix. If no digit may be lost, a smaller postfix may be
 * needed, or there is none.
 */
function shorten(
  value: number,
  { rounded }: NumberData,
  { patterns }: NumberFormatRules,
  { large, largeWithLosses }: NumberOptions,
): NumberData | undefined {
  const pattern = patterns.findLast(({ power }) => {
    const divider = 10 ** power;
    return rounded >= divider && (!large || (Number.isInteger(value) && value % (divider / 10) === 0));
  });
  return pattern && getLargeNumberData(rounded, 10 ** pattern.power, largeWithLosses, pattern.postfix);
}

function getLargeNumberData(
  value: number,
  divider: number,
  withLosses: boolean,
  postfix: string,
): NumberData {
  const quotient = value / divider;
  const short = MathQV.floor(correctNumber(quotient), withLosses && quotient >= 10 ? 0 : 1);
  const isCut = withLosses && short < quotient && quotient % 1 !== 0;
  return { ...getNumberData(short, 1), postfix: isCut ? `${postfix}+` : postfix };
}

/** Separates groups of digits, starting from the right. The last group size repeats. */
function group(digits: string, sizes: readonly number[], separator: string): string {
  let end = digits.length;
  let text = '';
  for (let i = 0; ; i++) {
    const size = sizes[Math.min(i, sizes.length - 1)] ?? 0;
    if (!(size > 0) || size >= end) return digits.slice(0, end) + text;
    text = separator + digits.slice(end - size, end) + text;
    end -= size;
  }
}
