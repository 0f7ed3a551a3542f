// Calculates the positions of cards in a row. Nothing is stored, because animations need positions of future
// cards.
import { Direction } from '../../core/geometry/Direction';

export interface RowMeasures {
  readonly cardWidth: number;
  /** Distance between two open cards. 0 means the width of a card, a negative value adds a gap. */
  readonly padding: number;
  /** Distance between two card backs. -1 means the same as for open cards. */
  readonly backPadding: number;
  readonly align: string;
  readonly stageScale: number;
  readonly resizable: boolean;
  /**
   * True for small cards. Their distance is not reduced on a small stage, because they would overlap too
   * much.
   */
  readonly small: boolean;
  readonly disorderly: boolean;
  readonly cardsInSubstack: number;
  readonly substackGap: number;
  /** For each card, true if it is face down. */
  readonly backs: readonly boolean[];
  /** Bounds of the row, relative to its origin. */
  readonly limits?: { readonly left: number; readonly right: number } | undefined;
}

const count = (flags: readonly boolean[]) => flags.filter(Boolean).length;

function steps(row: RowMeasures, padding: number): { face: number; back: number } {
  const { cardWidth, stageScale } = row;
  const scale = row.resizable && (stageScale >= 1 || !row.small) ? stageScale : 1;
  let face = Math.max(padding * scale, 0);
  let back = row.backPadding > -1 ? Math.max(row.backPadding * scale, 0) : row.backPadding;
  if (row.disorderly) return { face, back };
  if (row.padding === 0) [face, back] = [cardWidth, back > -1 ? cardWidth : back];
  if (row.padding < 0) face = cardWidth - Math.round(row.padding * stageScale);
  if (row.backPadding < 0) back = cardWidth - row.backPadding;
  return { face, back };
}

/**
 * Returns the x position of an open card in a row of `length` cards. -1 means the current number of cards.
 */
export function faceX(row: RowMeasures, index: number, length = -1, padding = row.padding): number {
  const { cardWidth, cardsInSubstack, limits } = row;
  const { face, back } = steps(row, padding);
  const backs = back > -1 ? row.backs : [];
  const gaps = (cards: number) =>
    cardsInSubstack > 0 ? row.substackGap * Math.floor(cards / cardsInSubstack) : 0;
  const offset = face * index + (back - face) * count(backs.slice(0, index)) + gaps(index);

  // The last card adds its full width.
  const backSteps = count(backs.slice(0, -1));
  const faceSteps = (length === -1 ? row.backs.length : length) - 1 - backSteps;
  const width = face * faceSteps + back * backSteps + cardWidth + gaps(faceSteps);

  const reach = width / 2 + 1;
  let shift = 0;
  if (limits && -reach < limits.left) shift = limits.left + reach;
  if (limits && reach > limits.right) shift = limits.right - reach;

  if (row.align === Direction.RIGHT) return Math.round(shift - offset - cardWidth);
  return Math.round(shift + offset - (row.align === Direction.CENTER ? width / 2 : 0));
}

export function backX(row: RowMeasures, index: number, length = -1): number {
  const { cardWidth, backPadding } = row;
  let step = backPadding <= 0 && !row.disorderly ? cardWidth - backPadding : backPadding;
  if (row.resizable && backPadding !== 0) step *= row.stageScale;
  const width = cardWidth + step * ((length === -1 ? row.backs.length : length) - 1);
  const start = row.align === Direction.CENTER ? -width / 2 : row.align === Direction.RIGHT ? width : -width;
  return Math.round(start + index * step);
}
