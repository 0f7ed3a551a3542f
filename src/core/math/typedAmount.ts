/** Thousands as amounts are written, 1,500 or 1.500: money has no third decimal. */
const GROUPED = /^[1-9]\d{0,2}([.,])(?:\d{2,3}\1)*\d{3}(?!\d)/;

/** The amount that a player has typed or pasted, with the separators of any language; `NaN` if it is none. */
export const typedAmount = (text: string): number =>
  Number(text.replace(GROUPED, digits => digits.replace(/\D/g, '')).replaceAll(',', '.'));
