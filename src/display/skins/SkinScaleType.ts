/** How an image meets a box of another size. */
export const SkinScaleType = {
  /** At its own size: cropped where larger, aligned where smaller. */
  NONE: 'none',
  /** Covers the box with its proportions; the rest is cropped. */
  PROPORTIONAL: 'proportional',
  /** Whole, inside the box; never enlarged. */
  FIT: 'fit',
  /** At full height; the shown width follows the box. */
  FIT_VERTICAL: 'fitVertical',
  STRETCH: 'stretch',
  /** Sliced images only: the caps follow the constrain scale. */
  RESOLUTION: 'resolution',
} as const;
