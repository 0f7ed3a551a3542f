/** Kinds of rounding, as money formats name them. */
export const RoundType = {
  /** Towards zero. */
  FLOOR: 'floor',
  /** To the nearest number. Halves are rounded away from zero. */
  ROUND_UP: 'roundUp',
  /** To the nearest number. Halves are rounded to the even neighbour. */
  ROUND_DOWN: 'roundDown',
  /** Away from zero. */
  CEIL: 'ceil',
} as const;
export type RoundType = (typeof RoundType)[keyof typeof RoundType];

/** Rounding modes of the decimal library. */
export const ROUND_MODE_MAP = { floor: 0, roundUp: 1, roundDown: 2, ceil: 3 } as const satisfies Readonly<
  Record<RoundType, number>
>;
export type RoundMode = (typeof ROUND_MODE_MAP)[RoundType];
