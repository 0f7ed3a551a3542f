// Texts about a jackpot, as label templates.
import type { Row } from '../../controls/contracts/listMarkers';
import { BigMath } from '../../core/math/BigMath';

/** This minimum means that any buy-in is accepted. */
const ANY_BUY_IN = 0.01;

/** Converts a chance in percent to "count in frequency": 0.29 becomes 29 in 10,000. */
export function oddsOf(percent: number): [count: number, frequency: number] {
  // The number of decimals gives the power of ten that makes the chance whole: 0.29 has two, so
  // the factor is 100.
  const decimals = BigMath.big(percent).toFixed().split('.')[1]?.length ?? 0;
  // Multiples of ten are shortened instead: 20 becomes 2 in 10, and 0 becomes 0 in 10.
  const factor = percent % 10 === 0 ? 0.1 : 10 ** decimals;
  return [BigMath.multiply(percent, factor), BigMath.multiply(100, factor)];
}

export function chanceText(percent: number): string {
  if (percent === 100) return '{locale|STR_BOUNTY_JACKPOT_CHANCE_100}';
  // A missing or NaN chance counts as 0.
  const [count, frequency] = oddsOf(percent || 0);
  // The extra flag starts above 1000: 1.5 percent, 15 in 1000, goes without it, while 0.29
  // percent, 29 in 10,000, gets it.
  return `{locale|STR_BOUNTY_JACKPOT_CHANCE|{currency|${count}}|{number|${frequency}${frequency > 1000 ? '|largeWithLosses' : ''}}}`;
}

/** Returns nothing for an unknown field. */
export function poolText(row: Row, field: string, wallet: string): string | undefined {
  // The default covers only an undefined field; null would be printed as it is.
  const { maxBuyIn, hasFractional, [field]: value = '' } = row;
  const exact = (amount: unknown) => `{currency|${amount}|${wallet}|ignoreSettingsMode}`;
  switch (field) {
    case 'minBuyIn':
      // Strict comparison, so the text "0.01" would not count as this minimum.
      if (value === ANY_BUY_IN)
        return maxBuyIn
          ? `{locale|STR_BOUNTY_JACKPOT_UP_TO} ${exact(maxBuyIn)}`
          : '{locale|STR_BUYIN_COST_ANY}';
      // A maximum of 0 is treated like a missing one: no upper limit.
      return `${exact(value)} ${maxBuyIn ? `- ${exact(maxBuyIn)}` : '{locale|STR_BUYIN_COST_MORE}'}`;
    case 'pool':
    case 'prizeAmount':
      return `{currency|${value}|${wallet}|cutZeroInteger=${!hasFractional}}`;
    case 'prizePercent':
      return `{number|${value}|cutZeroInteger=${hasFractional ? 'false|fractionPrecision=2|fractionPrecisionFull' : 'true'}}%`;
    case 'prizeMultiplier':
      return `${value} {locale|STR_MULTIPLIER_AMOUNT_ADC}`;
    case 'frequency':
      return `{currency|${value}}`;
    default:
      return undefined;
  }
}
