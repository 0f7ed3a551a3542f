/**
 * One direction of a bar: its length, the paddings at both ends, and the length of a cell if the style sets
 * it.
 */
export interface BarAxis {
  readonly length: number;
  readonly before: number;
  readonly after: number;
  readonly fixed: number;
}

export interface Span {
  readonly at: number;
  readonly length: number;
}

/**
 * Returns the positions of cells in a row. Cells of fixed length are centred. Others fill the bar, and the
 * last one absorbs rounding errors.
 */
export function spansAlong({ length, before, after, fixed }: BarAxis, count: number, gap: number): Span[] {
  const gaps = gap * (count - 1);
  const cell = fixed || Math.floor((length - before - after - gaps) / count);
  const first = fixed ? Math.round((length - count * cell - gaps) / 2) : before;
  return Array.from({ length: count }, (_, index) => {
    const at = first + index * (cell + gap);
    return { at, length: index === count - 1 && !fixed ? length - after - at : cell };
  });
}

/** Returns the position of each cell across the bar. It is centred. */
export function spanAcross({ length, before, after, fixed }: BarAxis): Span {
  const cell = fixed || length - before - after;
  return { at: Math.round((length - cell) / 2), length: cell };
}
