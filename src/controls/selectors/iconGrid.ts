import type { Padding } from '../../core/geometry/Padding';

export interface Extent {
  readonly width: number;
  readonly height: number;
}

/** Grid of icons with equal sizes. Width and height include the paddings. */
export interface IconGrid extends Extent {
  readonly columns: number;
  /** Position of the first icon. */
  readonly left: number;
  readonly top: number;
  /** Distance from one icon to the next. */
  readonly stepX: number;
  readonly stepY: number;
}

/** Returns the number of columns, which is at least one. A limit of 0 means no limit. */
export function columnsIn(
  width: number,
  iconWidth: number,
  { left, right, gap }: Padding,
  limit = 0,
): number {
  const fitting = Math.floor((width - left - right + gap) / (iconWidth + gap));
  return Number.isFinite(fitting) ? Math.min(Math.max(1, fitting), limit || Infinity) : 1;
}

export function iconGrid(count: number, columns: number, icon: Extent, padding: Padding): IconGrid {
  const { top, left, right, bottom, gap } = padding;
  const [stepX, stepY] = [icon.width + gap, icon.height + gap];
  const width = Math.floor(left + right + columns * stepX - gap);
  const height = Math.floor(top + bottom + Math.ceil(count / (columns || 1)) * stepY - gap);
  return { columns, left, top, stepX, stepY, width, height };
}

/** Distributes the columns evenly across the width, with equal gaps between them and at both ends. */
export function spreadOver(width: number, grid: IconGrid, iconWidth: number): IconGrid {
  const gap = (width - iconWidth * grid.columns) / (grid.columns + 1);
  return { ...grid, left: gap, stepX: iconWidth + gap };
}

export const placeIn = (
  { columns, left, top, stepX, stepY }: IconGrid,
  index: number,
): [x: number, y: number] => [left + (index % columns) * stepX, top + Math.floor(index / columns) * stepY];
