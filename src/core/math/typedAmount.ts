/**
 * Amount with thousands separators, such as 1,500 or 1.500. Money never has three decimals, so this is no
 * decimal point.
 */
const GROUPED = /^[1-9]\d{0,2}([.,])(?:\d{2,3}\1)*\d{3}(?!\d)/;

/**
 * Returns the amount that a player has typed or pasted, with the separators of any language. `NaN` if it is
 * not a number.
 */
export const typedAmount = (text: string): number =>
  Number(text.replace(GROUPED, digits => digits.replace(/\D/g, '')).replaceAll(',', '.'));
