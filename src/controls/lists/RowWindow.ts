import type { Background } from '../../framework/components/Background';
import type { IListCell } from '../contracts/listMarkers';
import { rotate, type RowMeasures } from './rowGeometry';

/** Visible cells of a list and the separators between them. Moves them when the list scrolls. */
export class RowWindow<Cell extends IListCell = IListCell> {
  readonly cells: Cell[] = [];
  readonly separators: Background[] = [];
  /** The row of the first cell. -1 if all cells must be placed again. */
  startRow = -1;
  /** The cells that show another row since the last move. `end` is not included. */
  readonly moved = { first: 0, end: 0 };
  private _placedCount = 0;

  /**
   * Moves the cells to a new start row. Cells keep their rows if these are still visible. Returns true if
   * anything has moved.
   */
  moveTo(startRow: number, measures: RowMeasures, columnPitch: number): boolean {
    if (startRow === this.startRow) return false;
    const { cells, separators, moved } = this;
    const { cellHeight, rowGap, cellsInRow } = measures;
    const count = cells.length;
    const rows = startRow - this.startRow;
    const shift = rows * cellsInRow;
    const keeps = this.startRow >= 0 && count === this._placedCount && Math.abs(shift) < count;
    moved.first = keeps && rows > 0 ? count - shift : 0;
    moved.end = keeps && rows < 0 ? -shift : count;
    if (keeps) {
      rotate(cells, shift);
      rotate(separators, rows);
    }
    const pitch = cellHeight + rowGap;
    for (let i = moved.first; i < moved.end; i++) {
      const cell = cells[i]!;
      const row = startRow + Math.floor(i / cellsInRow);
      cell.rowIndex = row;
      cell.setPosition(columnPitch * (i % cellsInRow), row * pitch);
    }
    for (let i = 0; i < separators.length; i++) separators[i]!.y = (startRow + i) * pitch + cellHeight;
    this.startRow = startRow;
    this._placedCount = count;
    return true;
  }
}
