/** Options for fitting an image into an area of another size. */
export const SkinScaleType = {
  /** Natural size. A larger image is cropped, a smaller one is aligned. */
  NONE: 'none',
  /** Fills the whole area and keeps the proportions. The rest is cropped. */
  PROPORTIONAL: 'proportional',
  /** The whole image is visible inside the area. It is never enlarged. */
  FIT: 'fit',
  /** Full height. The visible width depends on the area. */
  FIT_VERTICAL: 'fitVertical',
  STRETCH: 'stretch',
  /** Only for sliced images: the caps follow the constrain scale. */
  RESOLUTION: 'resolution',
} as const;
