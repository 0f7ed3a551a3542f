/** Styles that a font can have sheets for. */
export const TextStyleConstant = { REGULAR: 0, BOLD: 1, ITALIC: 2, BOLD_ITALIC: 3 } as const;

export type TextStyleConstant = (typeof TextStyleConstant)[keyof typeof TextStyleConstant];
