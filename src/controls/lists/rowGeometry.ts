/** Sizes of rows with equal height, in stage pixels. */
export interface RowMeasures {
  readonly cellHeight: number;
  readonly rowGap: number;
  readonly columnGap: number;
  readonly cellsInRow: number;
}

/**
 * Returns the number of cells that a view needs: the rows that fit, plus two. Returns 0 for invalid sizes.
 */
export function windowSize(viewHeight: number, { cellHeight, rowGap, cellsInRow }: RowMeasures): number {
  const count = (Math.floor(viewHeight / (cellHeight + rowGap)) + 2) * cellsInRow;
  return Number.isFinite(count) && count > 0 ? Math.floor(count) : 0;
}

export function rowsHeight(items: number, { cellHeight, rowGap, cellsInRow }: RowMeasures): number {
  return (Math.ceil(items / cellsInRow) - 1) * (cellHeight + rowGap) + cellHeight;
}

export function cellWidth(rowWidth: number, { columnGap, cellsInRow }: RowMeasures): number {
  return Math.floor((rowWidth - (cellsInRow - 1) * columnGap) / cellsInRow);
}

/** Moves the first `count` members to the end. A negative count moves the last ones to the front. */
export function rotate(members: unknown[], count: number): void {
  if (!members.length) return;
  for (let i = count % members.length; i > 0; i--) members.push(members.shift());
  for (let i = count % members.length; i < 0; i++) members.unshift(members.pop());
}
