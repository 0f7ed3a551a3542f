/** Arrangement of the variants of a skin in an atlas. */
export const SkinGroup = {
  /** One variant. */
  NONE: 'none',
  /** One variant for each state. */
  STATES: 'states',
  /** Rows and columns of variants. */
  MATRIX: 'matrix',
} as const;
