/** Bits: 1 shows, 2 hides, 4 goes on from where an interrupted transition left the popout. */
export const PurposeOfAnimation = {
  SHOW_FULL: 1,
  SHOW_FINALIZE: 5,
  HIDE_FULL: 2,
  HIDE_FINALIZE: 6,
} as const;

export type PurposeOfAnimation = (typeof PurposeOfAnimation)[keyof typeof PurposeOfAnimation];
