/** How a resize rule changes a property of a text. */
export const TextResizeType = {
  /** Scaled with the stage, by a coefficient and within bounds. */
  BY_COEF: 'byCoef',
  /** By the range that holds the stage's scale. */
  LINEAR_SCALE: 'linearScale',
  /** By the range that holds the text's real size. */
  LINEAR_SIZE: 'linearSize',
} as const;

export type TextResizeType = (typeof TextResizeType)[keyof typeof TextResizeType];
