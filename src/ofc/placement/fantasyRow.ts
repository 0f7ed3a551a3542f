interface Span {
  readonly x: number;
  readonly width: number;
}

/** Kept free at the ends of the row: always, and on its side for the buttons in the corners. */
const MARGIN = 3;
const LANDSCAPE_MARGIN = 130;

/** The left edges of a hand of more than five cards: centred, `step` apart, and overlapping where that is too wide. */
export function fantasyRow(
  count: number,
  cardWidth: number,
  step: number,
  bounds: Span,
  landscape: boolean,
): number[] {
  const inset = landscape ? LANDSCAPE_MARGIN : 0;
  const room = bounds.width - inset * 2;
  const width = Math.min(step * (count - 1) + cardWidth, room - MARGIN * 2);
  const start = Math.round((room - width) / 2);
  const spacing = (width - cardWidth) / (count - 1);
  return Array.from({ length: count }, (_, index) => Math.floor(start + spacing * index) + bounds.x + inset);
}
