import type { Spot } from '../contracts';

/**
 * Horizontal margins of the row. The second one is added in landscape, because there are buttons in the
 * corners.
 */
const MARGIN = 8;
const LANDSCAPE_MARGIN = 138;
/** Part of a card's width that contains its rank. */
const INDEX_SHARE = 0.54;

/**
 * Returns the positions for a hand of more than five cards. They are centred with the distance `step`. If
 * there is not enough space, they overlap, and become smaller so that all ranks are visible.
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
