/** Where a value lies between two others, from 0 to 1; 0 when there is nothing between them. */
export const share = (value: number, low: number, high: number): number =>
  high > low ? Math.min(Math.max((value - low) / (high - low) || 0, 0), 1) : 0;

export const hasAny = (keys: ReadonlySet<string>, ...names: string[]): boolean =>
  names.some(name => keys.has(name));
