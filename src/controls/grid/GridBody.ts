/*
 * Manages a limited set of cells that are reused while the grid scrolls. `fit` must run first: it
 * sets the number of cells and the measurements that the other methods rely on. `moveTo` then
 * assigns rows to cells and places those that moved, and `bind` gives cells their data. Cells lie
 * row by row in one array, so a cell's place in it determines its column. Actions of cells are
 * raised again by the body, so listeners need only one subscription.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { RowRange } from '../../core/lists/LoadingArrayCollection';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { ActionSupport, type ActionData } from '../../display/objects/ActionSupport';
import { Content } from '../../framework/components/Content';
import { RowWindow } from '../lists/RowWindow';
import { StatesQVComponent } from '../states/StatesQVComponent';
import type { DataGridColumnHeader } from './DataGridColumnHeader';
import { edgeEnding, type GridCell, type GridLooks, type GridMeasures } from './gridParts';

/** Cells of a grid. Only creates as many as the view needs. Raises the "action" of each cell. */
export class GridBody extends EventCaller {
  readonly content = Object.assign(new Content(), { fill: true });
  readonly window = new RowWindow<GridCell>();
  /**
   * The same array that the window works with. Change it only in place, as `splice` does; a new
   * array would separate the two.
   */
  readonly cells = this.window.cells;
  private readonly _rows = { cellHeight: 0, rowGap: 0, columnGap: 0, cellsInRow: 0 };
  private _left = 0;

  constructor(
    private readonly _grid: GridLooks,
    private readonly _columns: { readonly visible: readonly DataGridColumnHeader[] },
  ) {
    super();
  }

  override destructor(): void {
    // The array is emptied before the cells are destroyed, so a late `moveTo` finds no cells and
    // returns false.
    for (const part of [...this.cells.splice(0), this.content]) part.destructor();
    super.destructor();
  }

  get pitch(): number {
    return this._rows.cellHeight + this._rows.rowGap;
  }

  /**
   * The index of the first cell, counted from the first cell of the first row. -1 until the cells have data.
   */
  get startCell(): number {
    // With 3 columns and the first row at index 4, the result is 4 * 3 = 12.
    return this.window.startRow < 0 ? -1 : this.window.startRow * this._rows.cellsInRow;
  }

  /** Creates this number of rows, with the skin of each column. The next `moveTo` fills them with data. */
  fit(
    rows: number,
    { cellHeight, rowGap, columnGap, padding }: GridMeasures,
    Cell: new () => GridCell,
  ): void {
    const { cells } = this;
    const columns = this._columns.visible.length;
    Object.assign(this._rows, { cellHeight, rowGap, columnGap, cellsInRow: columns });
    this._left = padding.left;
    // Forgets the position, so that the next `moveTo` counts as a move even if the grid hasn't
    // been scrolled. Otherwise new cells could stay without rows.
    this.window.startRow = -1;
    // Going from 5 to 4 rows with 3 columns keeps the cells 0 to 11 and destroys the last 3.
    for (const surplus of cells.splice(rows * columns)) {
      surplus.removeFromParent();
      surplus.destructor();
    }
    for (let place = 0; place < rows * columns; place++) {
      const cell = (cells[place] ??= this.createCell(Cell));
      // Set again for reused cells too, because another number of columns shifts them. Place 7 is
      // column 1 with 3 columns, but column 3 with 4. The cell is then dressed for its new column.
      cell.columnIndex = place % columns;
      this.dress(cell);
      if (!cell.parent) this.content.addChild(cell);
    }
  }

  /** Shows the rows up to this height. `Infinity` also shows the spare rows. */
  showRows(height: number): void {
    // Rounds to whole rows. With a pitch of 40, a height of 130 gives 3 rows, and with 4 columns
    // the first 12 cells are drawn. The others keep their data and are only not rendered.
    const shown = Math.round(height / this.pitch) * this._rows.cellsInRow;
    this.cells.forEach((cell, place) => (cell.renderable = place < shown));
  }

  /** Returns true if cells now show other rows. `window.moved` has these cells. */
  moveTo(top: number): boolean {
    const { window, cells } = this;
    // After the visible columns change in number, the cells no longer match the headers. Nothing
    // moves until `fit` has run again.
    if (!cells.length || this._rows.cellsInRow !== this._columns.visible.length) return false;
    // With a pitch of 40, a top of 95 gives row 2. A negative top gives row 0, and so does the NaN
    // that results from 0 / 0.
    if (!window.moveTo(Math.max(0, Math.floor(top / this.pitch) || 0), this._rows, 0)) return false;
    this.place(window.moved.first, window.moved.end);
    return true;
  }

  /** Places cells below their headers. The column gaps are centred on the boundaries. */
  place(first = 0, end = this.cells.length): void {
    const { visible } = this._columns;
    const { cellHeight, columnGap } = this._rows;
    for (let place = first; place < end; place++) {
      const cell = this.cells[place]!;
      const header = visible[cell.columnIndex];
      if (!header) continue;
      const atEdge = header.index === 0 || header.index === visible.length - 1;
      cell.x = Math.floor(header.x + (header.index ? columnGap / 2 : 0) - this._left);
      // Outer columns give up half a gap, inner ones a whole gap. With three headers of width 100,
      // a gap of 4 and no padding, the cells cover 0 to 98, 102 to 198 and 202 to 300.
      cell.setSize(header.width - (atEdge ? columnGap / 2 : columnGap), cellHeight);
      if (Interfaces.check(cell, 'IAutoSize')) cell.minHeight = cellHeight;
    }
  }

  bind(provider: ArrayCollection | null, first = 0, end = this.cells.length): void {
    const { cellDataSource } = this._grid;
    for (let place = first; place < end; place++) {
      const cell = this.cells[place]!;
      // Spare cells can have a row before the first or after the last one. They get null, which
      // removes the data of the row they showed before.
      const shows = !!provider && cell.rowIndex >= 0 && cell.rowIndex < provider.length;
      cell.data = shows ? provider.getItemAt(cell.rowIndex) : null;
      // An empty cell loses its data source even if the grid names none. A filled cell keeps its
      // own source unless the grid names one.
      if (Interfaces.check(cell, 'IDataSource') && (!shows || cellDataSource)) {
        cell.dataSource = shows ? cellDataSource : '';
      }
    }
  }

  /** Sets the loading state of the cells from the top to the first cell outside the range. */
  markLoading({ from, to }: RowRange, loading: boolean): void {
    for (const cell of this.cells) {
      if (cell.rowIndex < from || cell.rowIndex > to || !Interfaces.check(cell, 'ILoadingCell')) return;
      cell.isLoading = loading;
    }
  }

  private createCell(Cell: new () => GridCell): GridCell {
    const cell = new Cell();
    // Set once, on creation, so reused cells keep this format when `cellSkin` changes later. The
    // skin itself is renewed by `dress`.
    if (cell instanceof StatesQVComponent && this._grid.cellSkin)
      cell.defaultFormat = `${this._grid.cellSkin}Text`;
    Interfaces.cast(cell, 'IActionElement')?.addEvent(SimpleCall.ACTION, this.eventListenerCellAction, this);
    return cell;
  }

  private dress(cell: GridCell): void {
    const { _grid: grid } = this;
    const { visible } = this._columns;
    // The header exists, because `fit` has just derived the column index from the number of
    // visible columns.
    const header = visible[cell.columnIndex]!;
    if (Interfaces.check(cell, 'IQVThemeComponent')) cell.theme = grid.theme;
    if (Interfaces.check(cell, 'IStyled')) cell.style = grid.style;
    if (Interfaces.check(cell, 'ISkinned') && grid.cellSkin) {
      // The ending depends on the position of the column, so a cell that moves from an inner to an
      // outer column needs another skin.
      cell.skin = grid.cellSkin + edgeEnding(grid, grid.cellSkin, header.index, visible.length);
    }
    if (Interfaces.check(cell, 'IAlignHolder')) cell.align = header.cellTextAlign;
    if (Interfaces.check(cell, 'IFormated')) cell.format = header.cellFormat;
    if (Interfaces.check(cell, 'IDataFields')) cell.dataFields = String(header.dataFields);
    // Leaves the method for cells without a placeholder, so settings for other cells must be added
    // above this line.
    if (!Interfaces.check(cell, 'IPluggedCell')) return;
    if (header.cellPlugSize) ObjectUtils.applyPropertyToObject(cell, 'plugSize', header.cellPlugSize);
    cell.showPlugBeforeLoad = grid.showPlugBeforeLoad;
  }

  private eventListenerCellAction(_type: string, cell: GridCell, data: ActionData): void {
    this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, cell));
  }
}
