/** Types of rules that change a text property with the size. */
export const TextResizeType = {
  /** Scales with the stage, with a coefficient and limits. */
  BY_COEF: 'byCoef',
  /** Depends on the scale of the stage, by range. */
  LINEAR_SCALE: 'linearScale',
  /** Depends on the real size of the text, by range. */
  LINEAR_SIZE: 'linearSize',
} as const;

export type TextResizeType = (typeof TextResizeType)[keyof typeof TextResizeType];
