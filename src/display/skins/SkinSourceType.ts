/** How a skin is stored in the description of an atlas. */
export const SkinSourceType = {
  /** One frame of an atlas page. */
  SIMPLE: 'simple',
  /** A frame for each quality scale. */
  QUALITY: 'quality',
  /** Frames of growing size; the shown size picks one. */
  SCALABLE: 'scalable',
  /** The frames of an animation, all of one size. */
  CLIP: 'clip',
  /** A skeleton with its attachment frames. */
  SPINE: 'spine',
  /** A skeleton that plays at a given size. */
  SPINE3D: 'spine3d',
  /** No skin: a colour swatch for the theme's colour table. */
  COLOR: 'color',
} as const;
