/** One axis of a bar: its length, the room at both ends, and the length of a cell where the style fixes it. */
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

/** Cells one after another. Fixed ones stand in the middle; others fill the bar, the last taking up the rounding. */
export function spansAlong({ length, before, after, fixed }: BarAxis, count: number, gap: number): Span[] {
  const gaps = gap * (count - 1);
  const cell = fixed || Math.floor((length - before - after - gaps) / count);
  const first = fixed ? Math.round((length - count * cell - gaps) / 2) : before;
  return Array.from({ length: count }, (_, index) => {
    const at = first + index * (cell + gap);
    return { at, length: index === count - 1 && !fixed ? length - after - at : cell };
  });
}

/** Across the bar, every cell stands in the middle. */
export function spanAcross({ length, before, after, fixed }: BarAxis): Span {
  const cell = fixed || length - before - after;
  return { at: Math.round((length - cell) / 2), length: cell };
}
