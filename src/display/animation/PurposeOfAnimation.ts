/** Bit flags: 1 shows, 2 hides, and 4 continues from the state of an interrupted animation. */
export const PurposeOfAnimation = {
  SHOW_FULL: 1,
  SHOW_FINALIZE: 5,
  HIDE_FULL: 2,
  HIDE_FINALIZE: 6,
} as const;

export type PurposeOfAnimation = (typeof PurposeOfAnimation)[keyof typeof PurposeOfAnimation];
