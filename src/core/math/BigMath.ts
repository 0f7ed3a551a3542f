import BigConstructor, { type Big } from 'big.js';
import { ROUND_MODE_MAP } from './RoundType';

/** Number, or text that can be read as a number. */
export type BigSource = number | string | Big;

/** Separate constructor, so that other code can't change the settings for money. */
const Decimal = BigConstructor();
Decimal.DP = 20;
Decimal.RM = ROUND_MODE_MAP.roundUp;

/** Missing, malformed and infinite values count as 0. */
const amountOf = (value: BigSource | null | undefined): BigSource =>
  !value || value === Infinity || value === -Infinity ? 0 : value;

/** Decimal arithmetic for money. Takes and returns amounts as numbers. */
export class BigMath {
  static big(value: BigSource): Big {
    return new Decimal(value);
  }

  static sum(
    value1: BigSource | null | undefined,
    value2: BigSource | null | undefined,
    ...more: BigSource[]
  ): number {
    return more
      .reduce<Big>(
        (sum, value) => sum.plus(amountOf(value)),
        new Decimal(amountOf(value1)).plus(amountOf(value2)),
      )
      .toNumber();
  }

  static multiply(value1: BigSource | null | undefined, value2: BigSource | null | undefined): number {
    return new Decimal(amountOf(value1)).times(amountOf(value2)).toNumber();
  }

  /** Ignores an empty or zero divisor and returns the dividend. */
  static divide(value1: BigSource | null | undefined, value2: BigSource | null | undefined): number {
    const ignored = !amountOf(value2) || Number(value2) === 0;
    if (ignored) console.error(`[big] try divide tod '${String(value2)}', ignored...`);
    return new Decimal(amountOf(value1)).div(ignored ? 1 : amountOf(value2)).toNumber();
  }

  static pow(value: BigSource, exponent: number): number {
    return new Decimal(value).pow(exponent).toNumber();
  }

  static round(value: BigSource, decimals = 0): number {
    return new Decimal(value).round(decimals, ROUND_MODE_MAP.roundUp).toNumber();
  }

  /** Rounds towards zero. */
  static floor(value: BigSource, decimals = 0): number {
    return new Decimal(value).round(decimals, ROUND_MODE_MAP.floor).toNumber();
  }

  /** Rounds away from zero. */
  static ceil(value: BigSource, decimals = 0): number {
    return new Decimal(value).round(decimals, ROUND_MODE_MAP.ceil).toNumber();
  }
}
