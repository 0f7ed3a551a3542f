/**
 * Fixed texts for two kinds of figure, read-only for the compiler.
 */
export const FigureType = { RECTANGLE: 'rect', ELLIPSE: 'ellipse' } as const;
