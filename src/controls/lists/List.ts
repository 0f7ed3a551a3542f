/*
 * Shows the items of a data provider in a scroller, using a small set of cells that take on other
 * rows while the content moves. Configuration reads the style, builds the content and the
 * scroller, and then draws styles, properties and layout; later changes mostly just invalidate one
 * of these three. The layout decides how many cells and separators exist, and then makes the
 * scroller report its position. That report leads to updateScrolling, which moves the shared
 * window, refills only the cells that changed rows, and asks a loading provider for data. Tearing
 * down empties the window and drops the parts, after which the drawing methods return early until
 * the list is configured again.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Measure } from '../../core/geometry/Measure';
import type { Padding } from '../../core/geometry/Padding';
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import type { Rectangle } from '../../core/geometry/Rectangle';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { KeyboardCall } from '../../display/input/KeyboardCall';
import { MouseCall } from '../../display/objects/MouseCall';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { bounded } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import type { IDataGrid, IListCell } from '../contracts/listMarkers';
import type { IScrollController } from '../contracts/scrollMarkers';
import { createScroller } from '../scrolling/createScroller';
import { ListBase } from './ListBase';
import { ListCell } from './ListCell';
import { cellWidth, rowsHeight, windowSize, type RowMeasures } from './rowGeometry';

/** In milliseconds. A loading provider waits this long after the last scrolling. */
const LOADING_WAIT = 1000;

/**
 * List with rows of equal height. Only creates the cells that the view needs, even for a large number of
 * items.
 */
export class List<Cell extends IListCell = IListCell>
  extends ListBase<Cell>
  implements IDataGrid, IScrollController
{
  static readonly DFT_CELL_HEIGHT = new Pixel('18');

  /** Free for use by owners. Cells format their fields themselves. */
  dataFormat = '';

  protected _content: Content | undefined;
  protected _background: Background | undefined;
  protected _padding = PixelPadding.ZERO;
  private _cellRenderer: new () => IListCell = ListCell;
  private _cellComponent: INode | undefined;
  private _cellHeight = List.DFT_CELL_HEIGHT;
  /**
   * Only sets the gap between columns. Separators are drawn between rows, with _sepHeight as their
   * height.
   */
  private _sepWidth: Pixel | undefined;
  private _sepHeight: Pixel | undefined;
  /**
   * One object for all reads, so that scrolling doesn't create a new one each time. Don't keep it
   * to compare old values with new ones.
   */
  private readonly _measures = { cellHeight: 0, rowGap: 0, columnGap: 0, cellsInRow: 1 };
  private _showPlugBeforeLoad = false;
  private _skin = '';
  private _cellSkin = '';
  private _cellIcon = '';
  private _separatorSkin = '';
  private _scrollerSkin = '';

  override destructor(): void {
    // A listener of the list may already have destroyed it, so a second call must do nothing.
    if (this.destroyed) return;
    this.tearDown();
    super.destructor();
  }

  /** Clears the list. It is configured again when it returns to the stage. */
  reset(): void {
    this.tearDown();
    this.removeEvents();
    // Until the next configuration, getAutoHeight returns 0. A cellComponent that an owner has set
    // is also gone, because tearDown clears it, and must be set again unless the style provides
    // one.
    this._configured = false;
  }

  override configurate(): void {
    // Must exist before configurateContent, which hands it to the scroller.
    this._content = Object.assign(new Content(), { fill: true });
    super.configurate();
    this.configurateContent();
    // Drawing needs the scroller, so this comes after configurateContent. At first there are no
    // cells to draw. The layout creates them and then fills them by way of updateScrolling.
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
    if (AppInfo.desktop) this.addEvent(KeyboardCall.HOTKEY, this.eventListenerHotkey, this);
  }

  protected configurateContent(): void {
    const scroller = createScroller();
    scroller.theme = this.theme;
    scroller.style = this.style;
    if (this._scrollerSkin) scroller.skin = this._scrollerSkin;
    scroller.content = this._content!;
    // Makes the scroller report its movements to updateScrolling of this list.
    scroller.controller = this;
    this._scroller = scroller;
    this.addElement(scroller);
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const style = this._configurator!;
    const renderer = style.string('cellRenderer');
    this._padding = style.padding('padding', PixelPadding.ZERO);
    this._cellHeight = style.pixel('cellHeight', List.DFT_CELL_HEIGHT);
    this._sepWidth = style.pixel('separatorWidth');
    this._sepHeight = style.pixel('separatorHeight');
    // An unknown class name falls back to ListCell instead of failing.
    this._cellRenderer =
      renderer && ObjectBuilder.hasClass(renderer) ? ObjectBuilder.getClass(renderer) : ListCell;
    // The description set by an owner is only the default, so one in the style takes precedence.
    this._cellComponent = style.node('cellComponent', this._cellComponent);
    this._hideEmpty = style.boolean('hideEmpty');
    // Removes all separators, since the style may have changed whether there are any. The next
    // layout creates those that are needed.
    this.fitSeparators(0);
  }

  // Look

  override get style(): string {
    return super.style;
  }

  override set style(value: string) {
    if (value === super.style) return;
    super.style = value;
    // Before configuration there is nothing to pass the style to. configurateContent and
    // createCell read it later.
    if (!this._scroller) return;
    this._scroller.style = value;
    for (const cell of this.cells) if (Interfaces.check(cell, 'IStyled')) cell.style = value;
    // Another style can bring other paddings and row heights, so new looks alone are not enough.
    this.invalidateSize();
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    if (value === this._skin) return;
    this._skin = value;
    this.invalidateStyles();
  }

  get cellSkin(): string {
    return this._cellSkin;
  }

  set cellSkin(value: string) {
    if (value === this._cellSkin) return;
    this._cellSkin = value;
    this.invalidateStyles();
  }

  get cellIcon(): string {
    return this._cellIcon;
  }

  set cellIcon(value: string) {
    if (value === this._cellIcon) return;
    this._cellIcon = value;
    this.invalidateStyles();
  }

  get separatorSkin(): string {
    return this._separatorSkin;
  }

  set separatorSkin(value: string) {
    if (value === this._separatorSkin) return;
    this._separatorSkin = value;
    this.invalidateStyles();
    // The skin also decides whether separators exist at all, and only the layout creates or
    // removes them.
    this.invalidateSize();
  }

  get scrollerSkin(): string {
    return this._scrollerSkin;
  }

  set scrollerSkin(value: string) {
    this._scrollerSkin = value;
    if (this._scroller) this._scroller.skin = value;
  }

  /** The description of the composite component that is used as cell. */
  get cellComponent(): INode | undefined {
    return this._cellComponent;
  }

  set cellComponent(value: INode | undefined) {
    this._cellComponent = value;
    // The description is stored even then, but existing cells are not rebuilt. Only cells created
    // later use it.
    if (this._configured) QVLog.error('[composite] Set cell component before configurate..', this);
  }

  /** While true, cells show placeholders and no rows are requested. */
  get showPlugBeforeLoad(): boolean {
    return this._showPlugBeforeLoad;
  }

  set showPlugBeforeLoad(value: boolean) {
    if (value === this._showPlugBeforeLoad) return;
    this._showPlugBeforeLoad = value;
    // All cells are created the same way, so the first one speaks for the rest. If there are none
    // yet, addNewCell passes the flag on later.
    if (!Interfaces.check(this.cells[0], 'IPluggedCell')) return;
    for (const cell of this.cells) this.drawCellPlug(cell);
    this.drawProperties();
    // The layout places the window anew and so gets to requestRows. Turning the flag off therefore
    // requests the rows that were held back.
    this.drawLayout();
  }

  // Size

  override get height(): number {
    // The automatic height is calculated from the current number of items, so it is right even
    // before the next layout stores it in _height.
    return this._isAutoSize ? this.getAutoHeight() : this._height;
  }

  override set height(value: number) {
    this.setSize(this._width, value);
  }

  /** A list has no natural width, so both limits set the width. */
  override get minWidth(): number {
    return 0;
  }

  override set minWidth(value: number) {
    this.width = value;
  }

  override get maxWidth(): number {
    return 0;
  }

  override set maxWidth(value: number) {
    this.width = value;
  }

  /** Returns the height for this number of items, or for all items. */
  getAutoHeight(count = 0): number {
    // Paddings and row heights are only known once the style has been read.
    if (!this._configured) return 0;
    const items = count || this.length;
    // An empty list has the minimum height, without paddings. Otherwise, five rows of 18 with gaps
    // of 2 and paddings of 4 and 4 give 90 + 8 + 8 = 106, which is then limited.
    if (!items) return this._minHeight;
    const { top, bottom } = this.getPadding();
    return bounded(rowsHeight(items, this.measures) + top + bottom, this._minHeight, this._maxHeight);
  }

  /**
   * The automatic height is the sum of these lengths, so they can't be percentages of it. Use the height that
   * was set.
   */
  override convertPixelValue(value: number, measure: string): number {
    // For example, 10 percent of a set height of 200 is 20.
    if (measure === `${Measure.PERCENT}h`) return (value * this._height) / 100;
    return super.convertPixelValue(value, measure);
  }

  // Scrolling

  updateScrolling(vision: Rectangle): void {
    const window = this._window;
    // Without a height, rows measured in percent would be 0 high, and the division below would
    // give no usable row.
    if (!this.size || !this._height) return;
    const { measures } = this;
    const { left, right } = this.getPadding();
    // With rows of 18 and gaps of 2, a position of 65 gives row 3, which is partly cut off at the
    // top.
    const start = Math.floor(vision.y / (measures.cellHeight + measures.rowGap));
    // The last argument is the distance from one column to the next. Nothing needs drawing if the
    // window already begins at this row.
    if (!window.moveTo(start, measures, cellWidth(this._width - left - right, measures) + measures.columnGap))
      return;
    // Cells that keep their row are left alone, which keeps scrolling cheap.
    this.drawPropertiesRange(window.moved.first, window.moved.end);
    this.requestRows(start);
  }

  /**
   * Scrolls the row of the item to the top, unless the row is part of the first screen and already visible.
   */
  override scrollToIndex(index: number): void {
    const { _scroller: scroller, measures } = this;
    const [first] = this.cells;
    // Without cells there is no row height to calculate with, and an index outside of the items is
    // ignored.
    if (!scroller || !first || index < 0 || index >= this.length) return;
    const top = Math.floor(index / measures.cellsInRow) * (first.height + measures.rowGap);
    // With a view of 200 and rows 20 apart, item 5 at 100 stays where it is when the list is
    // scrolled by 40. When it is scrolled by 5000, the item is above the view and the list scrolls
    // back to 100.
    if (top + first.height <= scroller.height && top >= -scroller.vPosition) return;
    // Stay within the range. Otherwise the scroller would treat the position as a pull by the player.
    scroller.vPosition = -Math.min(top, Math.max(0, this._content!.height - scroller.height));
    scroller.updateEndPosition(true, false);
  }

  // Drawing

  override redraw(): void {
    const height = this._content?.height;
    super.redraw();
    // The content can grow while the height of the list stays at its maximum. drawLayout sees no
    // change then, so the owner is notified here.
    if (this._isAutoSize && height !== this._content?.height) this.callEvent(SimpleCall.RESIZE);
  }

  override drawStyles(): void {
    if (!this._scroller) return;
    if (this._skin) {
      if (!this._background) {
        // Index 0 puts it behind the scroller. It gets its size right away because a change of
        // styles alone doesn't run the layout.
        this.addElementAt((this._background = this.createBackground()), 0);
        this._background.setSize(this._width, this._height);
      }
      this._background.theme = this.theme;
      this._background.skin = this._skin;
    }
    for (const separator of this._window.separators) this.drawSeparatorStyle(separator);
    if (this._cellSkin) for (const cell of this.cells) this.drawCellStyle(cell);
    this._scroller.theme = this.theme;
  }

  override drawProperties(): void {
    const { _scroller: scroller, _content: content } = this;
    if (!scroller || !content) return;
    this.drawPropertiesRange(0, this.cells.length);
    // Must be read before the content gets its new height. In a scroller of 200, going from 9 rows
    // to 11 makes the content 218 high and starts an overflow, while going from 11 to 12 changes
    // nothing about it.
    const overflowed = content.height > scroller.height;
    this.drawContentSizeOfData();
    // A scroll bar may have appeared or disappeared.
    if (overflowed !== content.height > scroller.height) this.invalidateSize();
  }

  override drawLayout(): void {
    const { _scroller: scroller, _content: content, _height: before } = this;
    if (!scroller || !content) return;
    // Comes first because the background, the scroller and the number of cells all depend on this
    // height.
    if (this._isAutoSize) this._height = this.getAutoHeight();
    this._background?.setSize(this._width, this._height);
    const { top, left, right, bottom, gap } = this.getPadding();
    const width = this._width - left - right;
    const height = this._height - top - bottom;
    // The content height and the scroller size decide whether a scroll bar is needed, so both are
    // set before the paddings of the bars are read.
    this.drawContentSizeOfData();
    scroller.setSize(width, height);
    scroller.setPosition(left, top);
    const bars = scroller.scrollBarPadding;
    content.width = width - (bars ? bars.left + bars.right : 0);

    // The bar uses the space of the gap instead of adding to it: a gap of 10 and a bar of 14 take
    // 14, not 24.
    const rowWidth = width - Math.max(gap, bars?.right ?? 0);
    this.drawCells(windowSize(height, this.measures));
    const { measures } = this;
    for (const cell of this.cells) cell.setSize(cellWidth(rowWidth, measures), measures.cellHeight);
    for (const separator of this._window.separators) separator.setSize(rowWidth, measures.rowGap);
    // No real row is -1, so the window counts as moved and places and fills all cells. Otherwise
    // new or resized cells would keep their old places while the first row is the same.
    this._window.startRow = -1;
    scroller.updateScrolling();
    if (this._isAutoSize && this._height !== before) this.callEvent(SimpleCall.RESIZE);
  }

  protected override dataReplaced(): void {
    // Then the layout detects a change of the height and notifies the owner.
    if (this._isAutoSize) this._height = 0;
    super.dataReplaced();
  }

  override eventListenerDataChange(): void {
    this.invalidateProperties();
    // A set height doesn't depend on the items. In that case drawProperties adapts the content and
    // asks for a layout only if the overflow changes.
    if (this._isAutoSize) this.invalidateSize();
  }

  /** Always returns the same object with updated values. */
  protected get measures(): RowMeasures {
    const measures = this._measures;
    measures.cellHeight = this.conv(this._cellHeight);
    measures.rowGap = this.convGap(this._sepHeight);
    measures.columnGap = this.convGap(this._sepWidth);
    measures.cellsInRow = this.cellsInRow;
    return measures;
  }

  protected requestRows(start: number): void {
    const provider = this._dataProvider;
    // Only a provider marked as ILoadingList takes requests. While placeholders are shown, nothing
    // is requested.
    if (this._showPlugBeforeLoad || !Interfaces.check(provider, 'ILoadingList')) return;
    provider.requestUpdate(start, start + this.size, LOADING_WAIT);
  }

  protected getPadding(): Padding {
    // Converted at each call, because paddings in percent follow the current size.
    return this._padding.convert(this.conv, this);
  }

  protected drawContentSizeOfData(): void {
    if (!this._dataProvider || !this._content) return;
    const { top, bottom } = this.getPadding();
    // The content is at least as high as the view inside the paddings: three rows need 58, but in
    // a view of 200 the content is 200 high.
    this._content.height = Math.max(rowsHeight(this.length, this.measures), this._height - top - bottom);
  }

  protected drawCells(count: number): void {
    const { cells } = this._window;
    // There is one separator fewer than rows: 36 cells with 3 in a row make 12 rows and 11
    // separators. Without cells this is -1, which fitSeparators treats as 0.
    this.fitSeparators(Math.floor(count / this.cellsInRow) - 1);
    // Cells are added and removed at the end only, so the others survive a change of size.
    while (cells.length < count) cells.push(this.addNewCell());
    while (cells.length > count) this.utilizeCell(cells.pop());
    this.drawCellsEnable();
  }

  /** Creates or removes separators. There are none if their height or skin is missing. */
  protected fitSeparators(wanted: number): void {
    const { separators } = this._window;
    const count = this._sepHeight && this._separatorSkin ? Math.max(0, wanted) : 0;
    while (separators.length > count) this.utilizeCell(separators.pop());
    while (separators.length < count) {
      const separator = new Background();
      this.drawSeparatorStyle(separator);
      // Needs the content, unlike a call with 0, which only removes and so also works before the
      // content exists.
      separators.push(this._content!.addChild(separator));
    }
  }

  protected createBackground(): Background {
    return new Background();
  }

  protected createCell(): Cell {
    const node = this._cellComponent;
    if (!node) {
      const cell = new this._cellRenderer() as Cell;
      this.drawCellStyle(cell);
      return cell;
    }
    // The id names the component to build and is not a property of the cell, so it is taken out of
    // the data.
    const { id: _id, ...data } = ObjectBuilder.extractNodeData(node);
    const dataRoot = this.getDataRoot();
    // The theme comes after the data of the node and so replaces a theme given there. dataRoot is
    // left out entirely if there is none.
    return ObjectBuilder.createComponent(XPath.string(node, '@id'), {
      ...data,
      theme: this.theme,
      ...(dataRoot && { dataRoot }),
    });
  }

  protected addNewCell(): Cell {
    const cell = this.createCell();
    this.listenToCell(cell, 'addEvent');
    // Set before the cell joins the content, so that it already knows whether to show a
    // placeholder.
    this.drawCellPlug(cell);
    return this._content!.addChild(cell);
  }

  protected listenToCell(cell: Cell, operation: 'addEvent' | 'removeEvent'): void {
    // Adding and removing share this code, so that both cover the same listeners. The names of the
    // operations are the names of the methods on the cell.
    cell[operation](MouseCall.DOWN, this.eventListenerCellsDown, this);
    cell[operation](MouseCall.CLICK, this.eventListenerCellsClick, this);
    if (Interfaces.check(cell, 'IActionElement'))
      cell[operation](SimpleCall.ACTION, this.eventListenerAction, this);
  }

  protected utilizeCell(cell: Pick<IListCell, 'destructor' | 'removeFromParent'> | undefined): void {
    // Also used for separators, the scroller, the content and the background. A part that doesn't
    // exist is ignored.
    cell?.destructor();
    cell?.removeFromParent();
  }

  protected drawCellStyle(cell: Cell): void {
    if (Interfaces.check(cell, 'IQVThemeComponent')) cell.theme = this.theme;
    if (Interfaces.check(cell, 'IStyled')) cell.style = this.style;
    if (this._cellSkin) {
      if (Interfaces.check(cell, 'ISkinned')) cell.skin = this._cellSkin;
      // The text format follows from the skin, for example "cellText" for the skin "cell".
      if (Interfaces.check(cell, 'IFormated')) cell.format = `${this._cellSkin}Text`;
    }
    // An empty icon leaves the cell's own, and an equal one is not assigned again.
    if (this._cellIcon && Interfaces.check(cell, 'IIconElement') && cell.icon !== this._cellIcon) {
      cell.icon = this._cellIcon;
    }
  }

  protected override tearDown(): void {
    super.tearDown();
    this.fitSeparators(0);
    // splice empties the array before the first cell is destroyed, so no cell that is already
    // destroyed can be found in it.
    for (const cell of this.cells.splice(0).toReversed()) this.utilizeCell(cell);
    for (const part of [this._scroller, this._content, this._background]) this.utilizeCell(part);
    // Drawing methods check for the scroller or the content and return early from now on.
    this._scroller = this._content = this._background = this._cellComponent = undefined;
  }

  protected drawCellPlug(cell: Cell): void {
    if (Interfaces.check(cell, 'IPluggedCell')) cell.showPlugBeforeLoad = this._showPlugBeforeLoad;
  }

  private drawSeparatorStyle(separator: Background): void {
    separator.theme = this.theme;
    separator.skin = this._separatorSkin;
  }

  /** A gap above 0 is at least one pixel. */
  private convGap(gap: Pixel | undefined): number {
    // A gap that converts to 0.4 becomes 1 and so stays visible. A missing gap or one of 0 takes
    // no space.
    return gap && gap.value > 0 ? Math.max(1, this.conv(gap)) : 0;
  }
}

// TypeScript interfaces don't exist at runtime, so these marks are what Interfaces.check can find.
Interfaces.mark(List, 'ISkinned', 'IDataGrid', 'IScrollController');
