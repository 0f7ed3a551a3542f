/*
 * Shows a scrolling list whose rows are as high as their content needs, with cells for the visible
 * span of rows. A layout binds the items one after another to a hidden sample cell and stores the
 * measured heights in them. updateScrolling uses these heights to find the rows in view and moves
 * the cells there. An anchor remembers the item at the top, so a new layout can scroll back to it.
 * Scrolling is blocked until the heights and the content size agree, and cells that are no longer
 * needed wait in a pool.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Rectangle } from '../../core/geometry/Rectangle';
import { TimeTracer } from '../../core/log/TimeTracer';
import { bounded } from '../../framework/components/autoSizing';
import type { IAutoSizeCell, Row } from '../contracts/listMarkers';
import { findSpan, rowTop, type HeightMap, type RowSpan } from './heightMap';
import { List } from './List';
import { rotate } from './rowGeometry';

/**
 * The item at the top of the view. `shift` is the distance from the edge of the view to the top of the item
 * (0 or less).
 */
interface Anchor {
  item: Row | null;
  /**
   * Used as a fallback if the item is no longer found in the data.
   */
  row: number;
  shift: number;
}

/**
 * The height map is timed inside the timing of the layout, so the two calls need different ids.
 */
function timed(id: string, label: string, work: () => void): void {
  TimeTracer.start(id);
  work();
  console.debug(`Autosize list ${label} ${TimeTracer.stop(id)} ms`);
}

/**
 * List whose rows have different heights. A hidden cell measures them. The items store the result as
 * "height".
 */
export class AutosizeList extends List<IAutoSizeCell> {
  static readonly SAMPLE_CELL = 'sampleCell';
  static readonly EMPTY_CELL = 'emptyCell';

  /** The field that identifies the item at the top after the provider is replaced. */
  idField = '';

  private _sampleCell: IAutoSizeCell | undefined;
  /** Fills the space that the rows leave empty. */
  private _emptyCell: IAutoSizeCell | undefined;
  private readonly _cellPool: IAutoSizeCell[] = [];
  /** The height of all rows, separators and the filler. */
  private _cellsHeight = 0;
  /**
   * True while drawLayout changes the size of the scroller and the heights, so that
   * updateScrolling does not place cells by an incomplete height map.
   */
  private _disableScrolling = false;
  private readonly _anchor: Anchor = { item: null, row: -1, shift: 0 };
  private readonly _span: RowSpan = { start: 0, count: 0, top: 0 };
  /**
   * One object serves all queries. The heights getter refreshes the length and the gap, while
   * heightAt reads the current provider and counts a missing or negative height as 0.
   */
  private readonly _heights = {
    length: 0,
    gap: 0,
    heightAt: (index: number): number => Math.max(0, this._dataProvider!.getItemAt(index).height ?? 0),
  };

  override getAutoHeight(): number {
    return bounded(this._height, this._minHeight, this._maxHeight);
  }

  override updateScrolling(vision: Rectangle): void {
    const provider = this._dataProvider;
    // Before the first layout the items have no heights. The first item stands for the others,
    // because refreshHeightMap measures the whole list in one loop.
    if (this._disableScrolling || !this.height || !provider?.length || !('height' in provider.getItemAt(0)))
      return;
    const { cells, separators } = this._window;
    const { heights } = this;
    const { start, count, top } = findSpan(heights, vision.top, vision.bottom, this._span);
    const moved = start !== this._window.startRow || count !== cells.length;
    if (moved) {
      // Cells keep their rows if these are still visible.
      const first = cells[0]?.rowIndex ?? start;
      // drawCells removes cells from the end. On the way down from row 3 to row 5, the cells 3, 4,
      // 5, 6 become 5, 6, 3, 4, so those that left the view are the first to go.
      if (start > first) rotate(cells, start - first);
      this.drawCells(count);
      // On the way up, the rows that leave are already at the end. The rotation comes after the
      // removal and brings free or new cells to the front.
      if (start < first) rotate(cells, start - first);
    }
    let y = top;
    for (let place = 0; place < count; place++) {
      const cell = cells[place]!;
      // The item is compared too, because another item can stand at the same row after a change of
      // the data. A cell that still matches is moved without being filled again.
      if (cell.rowIndex !== start + place || this.itemOf(cell) !== provider.getItemAt(start + place)) {
        cell.rowIndex = start + place;
        this.drawPropertiesRange(place, place + 1);
      }
      cell.y = y;
      y += heights.heightAt(start + place);
      // The last row can be without a separator, so there may be fewer separators than cells.
      if (place < separators.length) separators[place]!.y = y;
      y += heights.gap;
    }
    if (this._emptyCell?.visible) this._emptyCell.y = y;
    this._window.startRow = this._anchor.row = start;
    this._anchor.item = this.itemOf(cells[0]);
    this._anchor.shift = top - vision.top;
    if (moved) this.requestRows(start);
  }

  /** Measures the rows only once for all changes in one frame. */
  override eventListenerDataChange(): void {
    this.deferred(() => {
      // Surplus cells go first, so that none stays bound to a row beyond the new end of the data.
      this.dropSurplus();
      this.invalidateProperties();
      this.invalidateStyles();
      this.invalidateSize();
    });
  }

  override drawStyles(): void {
    super.drawStyles();
    if (!this._emptyCell || !this._sampleCell) return;
    this.drawCellStyle(this._emptyCell);
    // The filler is made transparent instead of invisible, because its visible flag tells other
    // methods whether there is free space.
    this._emptyCell.alpha = this._configurator!.boolean('emptyCellVisible', true) ? 1 : 0;
    this.drawCellStyle(this._sampleCell);
  }

  override drawProperties(): void {
    super.drawProperties();
    if (Interfaces.check(this._scroller, 'IEnableElement')) this._scroller.enabled = !this._isAutoSize;
  }

  override drawLayout(): void {
    const { _scroller: scroller, _width: width, _height: before } = this;
    // A fixed size must have an area. An auto-sized list can start with a height of 0, because the
    // layout calculates it.
    if (!scroller || !this._emptyCell || (!this._isAutoSize && (width <= 0 || before <= 0))) return;
    timed('AutosizeList-drawLayout', 'resized for', () => {
      // Make a copy, because placing the cells changes it.
      const anchor = { ...this._anchor };
      const { top, left, right, bottom } = this.getPadding().clone();
      this._disableScrolling = true;
      // The scroller gets its width before the heights are measured, because the rows are measured
      // at the width of its content.
      scroller.setSize(width - left - right, this.height - top - bottom);
      scroller.setPosition(left, top);
      if (!AppInfo.desktop) this._content!.width = scroller.width;
      timed('heightMap', 'height map', () => this.refreshHeightMap());
      if (this._isAutoSize) {
        // Rows of 300 with 10 above and below need 320. With a maximum of 200 the list is 200 high
        // and the scroller 180.
        this._height = bounded(this._cellsHeight + top + bottom, this._minHeight, this._maxHeight);
        scroller.height = this._height - top - bottom;
      }
      this.drawFiller(scroller.height);
      this.drawContentSizeOfData();
      // The heights are complete now, and returnTo needs scrolling to place the cells.
      this._disableScrolling = false;
      this.drawSeparators();
      for (const cell of this.cells) this.drawLayoutCell(cell);
      this.returnTo(anchor);
      this._background?.setSize(width, this._height);
    });
    if (this._isAutoSize && this._height !== before) this.callEvent(SimpleCall.RESIZE);
  }

  protected override configurateContent(): void {
    super.configurateContent();
    // Unlike the cells from addNewCell, these two are not passed to listenToCell, so their size
    // changes during measuring do not reach eventListenerResize.
    const special = (name: string) => Object.assign(this.createCell(), { name, visible: false });
    this._sampleCell = special(AutosizeList.SAMPLE_CELL);
    this._emptyCell = special(AutosizeList.EMPTY_CELL);
    this.drawCellSizing(this._sampleCell);
    // The filler stays in the content, while refreshHeightMap adds the sample just for the
    // measuring.
    this._content!.addChild(this._emptyCell);
  }

  protected override dataDropped(): void {
    this.dropSurplus();
  }

  protected override dataReplaced(): void {
    this.dropSurplus();
    super.dataReplaced();
    this.invalidateStyles();
  }

  protected override drawContentSizeOfData(): void {
    const { _scroller: scroller, _content: content } = this;
    if (!this._dataProvider || !scroller || !content) return;
    const height = Math.max(scroller.height, this._cellsHeight);
    if (height === content.height) return;
    content.height = height;
    scroller.updateEndPosition();
  }

  /** Stores unused cells in a pool. */
  protected override drawCells(count: number): void {
    const { cells } = this;
    while (cells.length < count) cells.push(this.addNewCell());
    while (cells.length > count) {
      const cell = cells.pop()!;
      // The listener goes first, so that the next steps cannot store a height for a row that is
      // leaving. A rowIndex of -1 marks the cell as unbound.
      this.listenToCell(cell, 'removeEvent');
      cell.removeFromParent();
      cell.rowIndex = -1;
      if (Interfaces.check(cell, 'IStoreComponent')) cell.store();
      this._cellPool.push(cell);
    }
    this.drawSeparators();
    this.drawCellsEnable();
  }

  protected override addNewCell(): IAutoSizeCell {
    const pooled = this._cellPool.pop();
    if (Interfaces.check(pooled, 'IStoreComponent')) pooled.restore();
    const cell = pooled ?? this.createCell();
    this.drawCellSizing(cell);
    this.listenToCell(cell, 'addEvent');
    this.drawCellStyle(cell);
    this.drawCellPlug(cell);
    this.drawLayoutCell(cell);
    // The cell hasn't received the last start or end of scrolling.
    if (this.isScrollingNow()) cell.startScrolling();
    else if (pooled) cell.stopScrolling();
    return this._content!.addChild(cell);
  }

  protected override listenToCell(cell: IAutoSizeCell, operation: 'addEvent' | 'removeEvent'): void {
    super.listenToCell(cell, operation);
    // The operation is passed by name, so the listener is removed with exactly the arguments it
    // was added with.
    cell[operation](SimpleCall.RESIZE, this.eventListenerResize, this);
  }

  protected override tearDown(): void {
    // splice(0) empties the pool while it hands over the cells, so a second call would not meet
    // them again.
    for (const cell of [this._sampleCell, this._emptyCell, ...this._cellPool.splice(0)])
      this.utilizeCell(cell);
    this._sampleCell = this._emptyCell = undefined;
    super.tearDown();
  }

  private get heights(): HeightMap {
    // The shared object is updated at each access, so an earlier result is not a snapshot of the
    // list.
    this._heights.length = this.length;
    this._heights.gap = this.measures.rowGap;
    return this._heights;
  }

  /** On desktop, the scroller makes the content narrower to leave space for its bar. */
  private get rowWidth(): number {
    return this._content!.width;
  }

  private get showLastSeparator(): boolean {
    return this._configurator!.boolean('showLastSeparator');
  }

  private refreshHeightMap(): void {
    const sample = this._content!.addChild(this._sampleCell!);
    const { length, gap } = this.heights;
    // Style and width are the same for the whole list, so they are set once before the loop.
    this.drawCellStyle(sample);
    this.drawLayoutCell(sample);
    for (let index = 0; index < length; index++) {
      const item = this._dataProvider!.getItemAt(index);
      // A layout binds the sample to every item, so its cost grows with the length of the data and
      // not with the size of the view.
      this.bindCell(sample, item);
      item.height = sample.getFastHeight();
    }
    // Some cells become visible when they get data.
    sample.removeFromParent();
    // The top of the row after the last includes a gap below each row. Three rows of 20 with a gap
    // of 5 give 75, and 70 without the last gap. An empty list has no gap to subtract.
    this._cellsHeight = rowTop(this.heights, length) - (length && !this.showLastSeparator ? gap : 0);
  }

  private drawFiller(viewHeight: number): void {
    const filler = this._emptyCell!;
    // Rows of 70 in a view of 100 leave 30 for the filler. An auto-sized list has no free space to
    // fill.
    const free = this._isAutoSize ? 0 : Math.max(0, viewHeight - this._cellsHeight);
    filler.visible = free > 0;
    filler.minHeight = free;
    if (!free) return;
    filler.y = this._cellsHeight;
    filler.minWidth = filler.maxWidth = this.rowWidth;
    filler.setSize(this.rowWidth, free);
    // The total now equals the height of the view, so returnTo finds no room to scroll and keeps
    // the list at the top.
    this._cellsHeight = viewHeight;
  }

  private drawSeparators(): void {
    const rows = this.cells.length + (this._emptyCell?.visible ? 1 : 0);
    // Five rows need four separators between them. A visible filler counts as one more row, so the
    // last cell gets a separator too.
    this.fitSeparators(this.showLastSeparator ? this.cells.length : rows - 1);
    for (const separator of this._window.separators) separator.setSize(this.rowWidth, this.measures.rowGap);
  }

  private drawCellSizing(cell: IAutoSizeCell): void {
    if (Interfaces.check(cell, 'IAutoSize')) cell.isAutoSize = this._configurator!.boolean('autosizeCells');
  }

  private drawLayoutCell(cell: IAutoSizeCell): void {
    cell.minWidth = cell.maxWidth = this.rowWidth;
    // The configured height is a lower limit here, and content can make the row higher.
    cell.minHeight = this.measures.cellHeight;
  }

  /** Scrolls so that the item that was at the top has the same position again, as far as possible. */
  private returnTo({ item, row, shift }: Anchor): void {
    const scroller = this._scroller!;
    const found = item ? this.findRow(item) : -1;
    // If the top of the item is now at 120 and its shift was -30, the view starts at 150, again 30
    // below the top of the item. If the item is gone, the view starts at the top of the old row
    // number.
    const y = found < 0 ? rowTop(this.heights, row) : rowTop(this.heights, found) - shift;
    // The scroller counts downwards as negative. With a content of 500 and a view of 200, y is
    // limited to 300, so the end of the list does not leave a blank area.
    scroller.vPosition = -Math.max(0, Math.min(y, this._cellsHeight - scroller.height));
    scroller.updateEndPosition();
    scroller.updateScrolling();
  }

  private findRow(item: Row): number {
    const items: Row[] = this._dataProvider?.toArray() ?? [];
    const same = items.indexOf(item);
    const id = item[this.idField];
    // The same object is preferred. The id finds a new object for the same item, and 7 matches "7"
    // because both are compared as strings. A missing id ends the search, since "undefined" would
    // match another item without one.
    return same >= 0 || id == null
      ? same
      : items.findIndex(other => String(other[this.idField]) === String(id));
  }

  private dropSurplus(): void {
    if (this.length < this.cells.length) this.drawCells(this.length);
  }

  private deferred(invalidate: () => void): void {
    // The earlier value is put back afterwards, so a nested call does not turn instant drawing on
    // too early.
    const before = this._instantDraw;
    this._instantDraw = false;
    invalidate();
    this._instantDraw = before;
  }

  /** Stores the new height of a cell. The rows below it move at the next placement. */
  private eventListenerResize(_type: string, cell: IAutoSizeCell): void {
    const { rowIndex, height } = cell;
    const data = this.itemOf(cell);
    if (!cell.visible || rowIndex < 0 || rowIndex >= this.length) return;
    // After a change of the data, a cell can still show another item than its row has, and its
    // height must not be stored there. An equal height needs no new placement.
    if (data !== this._dataProvider!.getItemAt(rowIndex) || data.height === height) return;
    data.height = height;
    this.deferred(() => this.invalidateProperties());
  }
}
