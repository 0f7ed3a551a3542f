// The two conversions that every formatter applies to the values of label templates.

/** The text form of a value. Records without a text form of their own (maps of the data tree) count as objects. */
export function toText(value: unknown): string {
  if (typeof value === 'string') return value;
  try {
    return String(value);
  } catch {
    return Object.prototype.toString.call(value);
  }
}

/** Reads a value as a number: texts whole, an empty one as 0; not a number for anything else. */
export function toNumber(value: unknown): number {
  try {
    return Number(value);
  } catch {
    return NaN;
  }
}

/** A flag as it comes from a template or from code. */
export const toFlag = (value: unknown): boolean => value === true || value === 'true';
