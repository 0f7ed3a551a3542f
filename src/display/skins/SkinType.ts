/** Types of skins on a server. */
export const SkinType = {
  IMAGE: 'image',
  SCALABLE: 'scalable',
  ADAPTIVE: 'adaptive',
  PATTERN: 'pattern',
  CLIP: 'clip',
  SPINE: 'spine',
  SPINE3D: 'spine3d',
  /** The type is only known after the download. */
  UNKNOWN_IMAGE: 'unknownImage',
} as const;

export type SkinType = (typeof SkinType)[keyof typeof SkinType];
