/** Returns the position of a value between two others, from 0 to 1. Returns 0 if the range is empty. */
export const share = (value: number, low: number, high: number): number =>
  high > low ? Math.min(Math.max((value - low) / (high - low) || 0, 0), 1) : 0;

export const hasAny = (keys: ReadonlySet<string>, ...names: string[]): boolean =>
  names.some(name => keys.has(name));
