/** The kinds of skins that stand on a server. */
export const SkinType = {
  IMAGE: 'image',
  SCALABLE: 'scalable',
  ADAPTIVE: 'adaptive',
  PATTERN: 'pattern',
  CLIP: 'clip',
  SPINE: 'spine',
  SPINE3D: 'spine3d',
  /** Whatever the download turns out to be. */
  UNKNOWN_IMAGE: 'unknownImage',
} as const;

export type SkinType = (typeof SkinType)[keyof typeof SkinType];
