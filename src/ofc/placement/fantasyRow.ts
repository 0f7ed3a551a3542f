import type { Spot } from '../contracts';

/** Kept free at the ends of the row: always, and on its side for the buttons in the corners. */
const MARGIN = 8;
const LANDSCAPE_MARGIN = 138;
/** So much of a card's width holds its rank. */
const INDEX_SHARE = 0.54;

/**
 * The spots of a hand of more than five cards like `card`: centred, `step` apart, overlapping where that is too wide,
 * and smaller where their ranks would be covered.
 */
export function fantasyRow(
  count: number,
  card: Spot,
  step: number,
  bounds: Spot,
  landscape: boolean,
): Spot[] {
  const inset = landscape ? LANDSCAPE_MARGIN : 0;
  const room = bounds.width - inset * 2;
  const span = Math.min(step * (count - 1) + card.width, room - MARGIN * 2);
  const width = Math.min(card.width, Math.floor(span / (1 + (count - 1) * INDEX_SHARE)));
  const height = Math.round((card.height * width) / card.width);
  const start = Math.round((room - span) / 2);
  const spacing = (span - width) / (count - 1);
  return Array.from({ length: count }, (_, index) => ({
    x: Math.floor(start + spacing * index) + bounds.x + inset,
    y: card.y + card.height - height,
    width,
    height,
  }));
}
