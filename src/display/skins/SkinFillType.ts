/** How an image fills its box. */
export const SkinFillType = {
  /** Tiles. */
  REPEAT: 'repeat',
  /** A sliced image with a pointer that moves along one edge. */
  POINTED: 'pointed',
  TOP: 'top',
  BOTTOM: 'bottom',
  LEFT: 'left',
  RIGHT: 'right',
  CENTER: 'center',
} as const;
