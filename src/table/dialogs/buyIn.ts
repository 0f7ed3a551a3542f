// Calculates the possible buy-in of a player.
import { BigMath } from '../../core/math/BigMath';

export interface BuyInTerms {
  readonly min: number;
  /** -1 or NaN means no maximum. */
  readonly max: number | undefined;
  readonly available: number;
  /** Remaining amount of the spending limit. -1 means that there is none. */
  readonly lossAmountLeft: number;
}

const DEFAULT_ENTRIES = 4;
const MAX_ENTRIES = 10;

/** Returns the highest possible buy-in. Less than the minimum if the player can't afford the table. */
export function buyInMaximum({ max = -1, available, lossAmountLeft }: BuyInTerms): number {
  const allowed = lossAmountLeft > 0 ? lossAmountLeft : Infinity;
  return Math.min(max >= 0 ? max : available, allowed, available);
}

export const limitIsReached = ({ min, lossAmountLeft }: BuyInTerms): boolean =>
  lossAmountLeft !== -1 && (lossAmountLeft === 0 || lossAmountLeft < min);

export function mayBuyIn(terms: BuyInTerms): boolean {
  const most = buyInMaximum(terms);
  return most > 0 && most >= terms.min && !limitIsReached(terms);
}

/** Returns the number of tables that the player can afford, but at least one. */
export function affordableEntries(offered: number | undefined, amount: number, available: number): number {
  const most = Math.min(offered || DEFAULT_ENTRIES, MAX_ENTRIES);
  let count = 1;
  while (count < most && BigMath.multiply(count + 1, amount) <= available) count++;
  return count;
}
