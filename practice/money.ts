/**
 * Amounts are whole hundredths inside the server, so that every sum is exact. On the wire they are decimal texts.
 */
export type Cents = number;

/** "12.5" for 1250; the shortest form. */
export function toAmount(cents: Cents): string {
  const sign = cents < 0 ? '-' : '';
  const whole = Math.floor(Math.abs(cents) / 100);
  const rest = String(Math.abs(cents) % 100).padStart(2, '0');
  return `${sign}${whole}${`.${rest}`.replace(/\.?0+$/, '')}`;
}

/** The hundredths of a decimal text, finer digits cut off; `undefined` when it is no amount or negative. */
export function fromAmount(text: string | undefined): Cents | undefined {
  const match = /^(\d{1,12})(?:\.(\d{0,2})\d*)?$/.exec(text ?? '');
  return match ? Number(match[1]) * 100 + Number((match[2] ?? '').padEnd(2, '0')) : undefined;
}
