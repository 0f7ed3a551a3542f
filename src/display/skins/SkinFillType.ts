/** Options for filling an area with an image. */
export const SkinFillType = {
  /** Repeats the image as tiles. */
  REPEAT: 'repeat',
  /** Sliced image with a pointer that moves along one edge. */
  POINTED: 'pointed',
  TOP: 'top',
  BOTTOM: 'bottom',
  LEFT: 'left',
  RIGHT: 'right',
  CENTER: 'center',
} as const;
