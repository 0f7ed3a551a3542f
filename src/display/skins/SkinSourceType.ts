/** Types of skins in the description of an atlas. */
export const SkinSourceType = {
  /** One frame of an atlas page. */
  SIMPLE: 'simple',
  /** One frame for each quality scale. */
  QUALITY: 'quality',
  /** Frames of increasing size. The displayed size selects one. */
  SCALABLE: 'scalable',
  /** Frames of an animation. All have the same size. */
  CLIP: 'clip',
  /** Skeleton with the frames of its attachments. */
  SPINE: 'spine',
  /** Skeleton that plays at a given size. */
  SPINE3D: 'spine3d',
  /** Not a skin, but a colour for the colour table of the theme. */
  COLOR: 'color',
} as const;
