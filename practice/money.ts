/** An amount in whole cents, so that sums are exact. In the protocol, amounts are decimal texts. */
export type Cents = number;

/** Returns the shortest decimal text, such as "12.5" for 1250. */
export function toAmount(cents: Cents): string {
  const sign = cents < 0 ? '-' : '';
  const whole = Math.floor(Math.abs(cents) / 100);
  const rest = String(Math.abs(cents) % 100).padStart(2, '0');
  return `${sign}${whole}${`.${rest}`.replace(/\.?0+$/, '')}`;
}

/**
 * Returns the cents of a decimal text. Further digits are cut off. Returns `undefined` for a negative or
 * invalid amount.
 */
export function fromAmount(text: string | undefined): Cents | undefined {
  const match = /^(\d{1,12})(?:\.(\d{0,2})\d*)?$/.exec(text ?? '');
  return match ? Number(match[1]) * 100 + Number((match[2] ?? '').padEnd(2, '0')) : undefined;
}
