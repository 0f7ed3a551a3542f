/** The figures that shapes can draw. */
export const FigureType = { RECTANGLE: 'rect', ELLIPSE: 'ellipse' } as const;
