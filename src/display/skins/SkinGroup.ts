/** How the looks of a skin are arranged in an atlas. */
export const SkinGroup = {
  /** One look. */
  NONE: 'none',
  /** One look per state. */
  STATES: 'states',
  /** Rows and columns of looks. */
  MATRIX: 'matrix',
} as const;
