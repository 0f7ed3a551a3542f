/** Nearly a whole unit more counts; what the measuring of texts adds by chance does not. */
export const roundUp = (length: number): number => Math.floor(length + 0.9501);

export const roundDown = (length: number): number => Math.floor(length + 0.001);
