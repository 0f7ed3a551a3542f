/** Rounds up, but ignores fractions below 0.05, which are measuring errors of texts. */
export const roundUp = (length: number): number => Math.floor(length + 0.9501);

export const roundDown = (length: number): number => Math.floor(length + 0.001);
