// Conversions that all formatters use for the values of label templates.

/**
 * Returns the text of a value. Maps of the data tree have no `toString`, so they get the text of a plain
 * object.
 */
export function toText(value: unknown): string {
  if (typeof value === 'string') return value;
  try {
    return String(value);
  } catch {
    return Object.prototype.toString.call(value);
  }
}

/** Converts a value to a number. An empty text gives 0, and other values give `NaN`. */
export function toNumber(value: unknown): number {
  try {
    return Number(value);
  } catch {
    return NaN;
  }
}

/** True for the value true and for the text "true". */
export const toFlag = (value: unknown): boolean => value === true || value === 'true';
