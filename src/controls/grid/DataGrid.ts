/*
 * Shows the rows of a data provider as a table with headers and reuses a small window of cells
 * while it scrolls. Styles give the parts their skins, properties bind the data to the cells, and
 * the layout measures the frame and then places scroller, cells and headers. The scroller reports
 * the visible area back, which moves the window and binds the rows that came into view. Flags for
 * scrolling, dragging and the enabled state together decide whether the grid takes input. The
 * parts are only arranged once `configurate` has created the scroller.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Measure } from '../../core/geometry/Measure';
import type { Rectangle } from '../../core/geometry/Rectangle';
import { bounded } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import type { IDataGrid } from '../contracts/listMarkers';
import type { IScrollController, IScroller } from '../contracts/scrollMarkers';
import { rowsHeight, windowSize } from '../lists/rowGeometry';
import { createScroller } from '../scrolling/createScroller';
import { Scroller } from '../scrolling/Scroller';
import { ScrollerMobile } from '../scrolling/ScrollerMobile';
import { EmptyMessage } from './EmptyMessage';
import { GridBase } from './GridBase';
import { GRID_HOTKEYS, GridInput } from './GridInput';
import type { GridMeasures } from './gridParts';
import { GridStyle } from './GridStyle';

/** In milliseconds. A loading provider waits this long after the last scrolling. */
const LOADING_WAIT = 1000;

/**
 * Table of rows with column headers. Only creates the cells that are visible.
 * Raises "select" when a row is clicked, and "resize". Raises "action" for the actions of its cells and
 * headers, and with "select" when another row is selected.
 */
export class DataGrid extends GridBase implements IDataGrid, IScrollController {
  static readonly HOTKEYS_BINDS = GRID_HOTKEYS;

  /**
   * The base class has created `_body` and `_selection` by now, because the fields of a subclass
   * are set after the super constructor has run.
   */
  private readonly _input: GridInput = new GridInput(this, this._body.cells, this._selection);
  private _gridStyle: GridStyle | undefined;
  private _scroller: IScroller | undefined;
  private _background: Background | undefined;
  private _message: EmptyMessage | undefined;
  private _enabled = true;
  /**
   * The value that the owner asked for. It is kept apart because the effective value is also false
   * while the grid is disabled, and must return afterwards.
   */
  private _coreClickable = true;
  private _scrollActive = false;
  private _dragActive = false;
  /** True while the grid moves its parts. Reports of the scroller are wrong until then. */
  private _arranging = false;

  override destructor(): void {
    if (this.destroyed) return;
    // Must come before the super call: `drawAvailable` does nothing on a destroyed grid, so the
    // input could not be switched off that way later.
    this._input.setAvailable(false);
    this._scroller?.destructor();
    this._scroller = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const scroller = (this._scroller = createScroller());
    Object.assign(scroller, {
      theme: this.theme,
      style: this.style,
      content: this._body.content,
      controller: this,
    });
    if (this.scrollerSkin) scroller.skin = this.scrollerSkin;
    scroller.addEvent(Scroller.EVENT_SCROLL_BAR_CHANGED, this.resizeByScrollerEventHandler, this);
    this.addElement(scroller);
    this._body.addEvent(SimpleCall.ACTION, this._input.eventListenerCellAction, this._input);
    this._columns.addEvent(SimpleCall.CHANGE, this.invalidateAll, this);
    // Moves the cells along when the widths of the headers change.
    this._resizeController.addEvent(SimpleCall.RESIZE, () => this._body.place());
    this._resizeController.addEvent(SimpleCall.ACTIVATE, this.eventListenerResizerState, this);
    this._resizeController.addEvent(SimpleCall.DEACTIVATE, this.eventListenerResizerState, this);
    // Without a scroller the input stays off, so its state has to be worked out again here.
    this.drawAvailable();
    this.configurateHeadersAndResizers();
    // Sort the rows that were set before the headers existed.
    if (this.dataProvider) this.eventListenerDataChange();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._gridStyle = new GridStyle(this._configurator!);
    this._input.overDownOnly = this._gridStyle.overDownOnly;
    // The style may be set before `configurate` has run. The scroller then takes it over when it
    // is created.
    if (!this._scroller) return;
    this._scroller.style = this.style;
    this.invalidateAll();
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = value;
    this.drawAvailable();
  }

  /**
   * A class that overrides only the setter would hide the inherited getter, and reading would give
   * undefined.
   */
  override get clickable(): boolean {
    return super.clickable;
  }

  override set clickable(value: boolean) {
    this._coreClickable = value;
    this.drawAvailable();
  }

  // Size

  override get height(): number {
    // Calculated at each read, so the height is right even before a layout has stored it. Without
    // a provider the stored height counts.
    return this.isAutoSize && this.dataProvider ? this.getAutoHeight() : this._height;
  }

  override set height(value: number) {
    this.setSize(this._width, value);
  }

  /**
   * Returns 0 without a style or a provider. The limits apply to the whole grid including header
   * and padding, not just to the rows.
   */
  getAutoHeight(): number {
    const { measures, dataProvider } = this;
    if (!measures || !dataProvider) return 0;
    const rows = rowsHeight(dataProvider.length, { ...measures, cellsInRow: 1 });
    return bounded(rows + frameHeight(measures), this.minHeight, this.maxHeight);
  }

  /**
   * The automatic height is the sum of these lengths, so they can't be percentages of it. Use the height that
   * was set.
   */
  override convertPixelValue(value: number, measure: string): number {
    // With a set height of 400, 10 percent are 40, however many rows there are.
    if (measure === `${Measure.PERCENT}h`) return (value * this._height) / 100;
    return super.convertPixelValue(value, measure);
  }

  get numCellRows(): number {
    const { measures } = this;
    // A grid of 118 with a frame of 18 leaves 100 for the body. Rows of 18 with a gap of 2 then
    // need a window of seven, more than the five that fit, because rows can be cut at both edges.
    return measures ? windowSize(this.height - frameHeight(measures), { ...measures, cellsInRow: 1 }) : 0;
  }

  /** The number of cells. */
  get size(): number {
    return this._body.cells.length;
  }

  /** The number of cells in a row. */
  get rowsNum(): number {
    return this._columns.visible.length;
  }

  get startCell(): number {
    return this._body.startCell;
  }

  // Scrolling

  get scroller(): IScroller | undefined {
    return this._scroller;
  }

  startScrolling(): void {
    this._scrollActive = true;
    this.drawAvailable();
    for (const cell of this._body.cells) cell.startScrolling();
  }

  updateScrolling(vision: Rectangle): void {
    const { _body: body, dataProvider: provider } = this;
    // While the parts are being moved, a report would not match the new sizes. `arrange` asks for
    // a fresh one at its end, so none is lost.
    if (this._arranging || !vision.width || !vision.height) return;
    // If the window doesn't move, the cells keep their rows, and nothing is bound or requested.
    if (!body.moveTo(vision.y - (this._scroller?.scrollBarPadding?.top ?? 0))) return;
    const { moved, startRow } = body.window;
    // Binds just the range that the move has changed. The other cells already show the right rows.
    body.bind(provider, moved.first, moved.end);
    this._input.drawSelectionRange(moved.first, moved.end);
    // No request is made while updates are blocked, which lasts until the next layout, nor while
    // the placeholder is shown, nor for a provider that doesn't load.
    if (this._disableDataUpdate || this.showPlugBeforeLoad || !Interfaces.check(provider, 'ILoadingList'))
      return;
    // Turns cells into rows: 14 cells in 2 columns are 7 rows, so a window that starts at row 150
    // requests 150 to 157.
    provider.requestUpdate(startRow, startRow + this.size / this.rowsNum, LOADING_WAIT);
  }

  stopScrolling(): void {
    this._scrollActive = false;
    this.drawAvailable();
    for (const cell of this._body.cells) cell.stopScrolling();
  }

  isScrollingNow(): boolean {
    return this._scrollActive;
  }

  interruptScrolling(): void {
    this._scroller?.interruptScrolling();
    // Resets the grid's own flag and the cells whether or not the scroller reports the stop.
    this.stopScrolling();
  }

  /** Scrolls the shortest distance that makes the selected row visible. */
  scrollToSelected(): void {
    const { _scroller: scroller, _body: body } = this;
    const [first] = body.cells;
    if (!scroller || !first || this.selectedIndex < 0) return;
    const top = this.selectedIndex * body.pitch;
    // Row 5 with a pitch of 20 and a height of 18 starts at 100. In a view of 100 that shows the
    // top, the larger value is 100 + 18 - 100 = 18, so the grid moves by 18. If the view starts at
    // 200, the result is 100, the top of the row. A row that is fully visible changes nothing.
    const wanted = Math.min(top, Math.max(-scroller.vPosition, top + first.height - scroller.height));
    this.scrollTo(scroller, wanted);
  }

  // Drawing

  override invalidateComplexLabel(): void {
    for (const part of [...this._columns.headers, ...this._body.cells, this._message?.label]) {
      Interfaces.cast(part, 'IComplexLabelContainer')?.invalidateComplexLabel();
    }
  }

  /** Also redraws the cells, so that their changes don't appear one frame late. */
  override redraw(): void {
    super.redraw();
    for (const cell of this._body.cells) Interfaces.cast(cell, 'IQVRender')?.redraw();
  }

  override drawStyles(): void {
    const { theme, _scroller: scroller } = this;
    if (!scroller) return;
    if (this.skin) {
      this._background = Object.assign(this._background ?? new Background(), {
        theme,
        skin: `${this.skin}Bg`,
      });
      // Index 0 keeps the background behind all other parts.
      this.addElementAt(this._background, 0);
    }
    scroller.theme = theme;
    this._columns.drawSkins(scroller.scrollBarPadding);
    this._resizeController.fitResizers(this._gridStyle!.resizers);
    if (this.messageWhenEmpty) this._message ??= new EmptyMessage();
    // An existing message is updated even if its text is now empty, so that no old text remains.
    if (this._message) {
      const { label } = this._message;
      Object.assign(label, {
        theme,
        format: `${this.cellSkin}Text.noData`,
        labelFormat: this.messageWhenEmpty,
      });
      this.addElement(label);
    }
    // The layout also sets the skins of the cells.
    this.invalidateSize();
  }

  override drawProperties(): void {
    const { dataProvider: provider } = this;
    this._columns.button.action = this.scrollBarButtonAction;
    // No range is passed, because new data can concern cells that have not moved.
    this._body.bind(provider);
    this._input.drawSelectionRange();
    this.drawContentSizeOfData();
    // A missing provider counts as empty too.
    this._message?.show(!this.showPlugBeforeLoad && this.messageWhenEmptyEnabled && !provider?.length);
  }

  override drawLayout(): void {
    const { _scroller: scroller, _height: before } = this;
    // Stores the automatic height first, since `arrange` sizes the background and the scroller by
    // the stored value.
    if (this.isAutoSize) this._height = bounded(this.getAutoHeight(), this.minHeight, this.maxHeight);
    // Each read measures the grid anew, so this has to follow the change of the height.
    const { measures } = this;
    if (scroller && measures && this._width && this._height) this.arrange(scroller, measures);
    // Cleared after `arrange`, so the report at its end doesn't request rows yet if updates were
    // blocked. It is also cleared if nothing could be arranged.
    this._disableDataUpdate = false;
    // Compares stored heights, so more rows raise no event once the maximum is reached.
    if (this._height !== before) this.callEvent(SimpleCall.RESIZE);
  }

  protected override configurateHeadersAndResizers(): void {
    if (!this._scroller || !this.config) return;
    // The headers must exist before the stored sorting and widths can be applied to them.
    this._columns.build(this.config, this._gridStyle!);
    this.loadSorting();
    this.loadSizeState();
    this.invalidateAll();
    this.redraw();
  }

  private get measures(): GridMeasures | undefined {
    return this._gridStyle?.measure(this, this.headerVisible);
  }

  private arrange(scroller: IScroller, measures: GridMeasures): void {
    const { top, left, right, bottom, gap } = measures.padding;
    // Remembers the position before the sizes change, so that the same rows can be shown again
    // afterwards.
    const [width, position] = [this._width - left - right, scroller.vPosition];
    this._arranging = true;
    this._background?.setSize(this._width, this._height);
    scroller.setPosition(left, top + measures.headerHeight + gap);
    scroller.setSize(width, Math.max(0, this._height - frameHeight(measures)));
    scroller.vStep = measures.cellHeight + measures.rowGap;
    this._body.fit(this.numCellRows, measures, this._gridStyle!.cellRenderer);
    // Has to come before `scrollTo`, which limits the position by the height of the content.
    this.drawContentSizeOfData();
    this.scrollTo(scroller, -position);

    const { left: barLeft = 0, right: barRight = 0 } = scroller.scrollBarPadding ?? {};
    if (this.config) {
      // Leaves out the space of the scroll bars, as the content does, so that headers and cells
      // line up. With 500 pixels and a bar of 10, both share 490.
      this._resizeController.resizeHeaders({
        x: left + barLeft,
        y: top,
        width: width - barLeft - barRight,
        height: measures.headerHeight,
        previewHeight: this._height - top - bottom,
      });
    }
    const { button } = this._columns;
    // A configured size of 0 means that the button fills the corner between the scroll bar and the
    // header. Without a bar its width is then 0, which hides it below.
    button.setSize(
      measures.button.width || barLeft + barRight,
      measures.button.height || measures.headerHeight,
    );
    // The button follows the bar: to the left edge if the bar is there, otherwise to the right
    // edge.
    button.setPosition(
      left + (barLeft ? 0 : width - button.width) + measures.button.x,
      top + measures.button.y,
    );
    button.visible = button.width > 0 && button.height > 0 && !!button.skin;
    if (button.visible) this.addElement(button);

    this._arranging = false;
    // Makes up for the reports that were ignored above. The flag must be cleared first, or this
    // one would be ignored too.
    scroller.updateScrolling();
    this._message?.place(left, scroller.y, width, measures.cellHeight);
  }

  private drawContentSizeOfData(): void {
    const { _scroller: scroller, measures } = this;
    if (!scroller || !measures) return;
    const { content } = this._body;
    const rows = rowsHeight(this.dataProvider?.length ?? 0, { ...measures, cellsInRow: 1 });
    // At least as high as the view, so that a short list has no distance to scroll.
    content.height = Math.max(scroller.height, rows);
    const bars = scroller.scrollBarPadding;
    content.width = scroller.width - (bars ? bars.left + bars.right : 0);
    if (!(scroller instanceof ScrollerMobile)) return;
    // If all rows fit and the view ends with a row, hide the spare rows. Then no mask is needed.
    const fits = rows <= scroller.height && (scroller.height + measures.rowGap) % this._body.pitch === 0;
    // With a pitch of 20 and a gap of 2, a view of 98 ends with a row, since 98 + 2 divides by 20.
    // A view of 100 leaves a remainder of 2 and keeps the mask and all rows.
    scroller.cuts = !fits;
    this._body.showRows(fits ? scroller.height : Infinity);
  }

  /** Stays within the range. Otherwise the scroller would treat the position as a pull by the player. */
  private scrollTo(scroller: IScroller, top: number): void {
    // A content of 3998 in a view of 100 allows positions from 0 to -3898.
    const position = -Math.max(0, Math.min(top, this._body.content.height - scroller.height));
    if (position === scroller.vPosition) return;
    scroller.vPosition = position;
    scroller.updateEndPosition(true, false);
  }

  private drawAvailable(): void {
    // Scrolling may still be reported as stopped after the grid was destroyed.
    if (this.destroyed) return;
    super.clickable = this._coreClickable && this._enabled;
    this._input.setAvailable(!!this._scroller && this._enabled && !this._scrollActive && !this._dragActive);
  }

  private resizeByScrollerEventHandler(): void {
    // The skins of the headers depend on the space of the bars, so a new layout alone is not
    // enough. Drawing the styles also requests the layout.
    this.invalidateStyles();
  }

  private eventListenerResizerState(type: string): void {
    this._dragActive = type === SimpleCall.DEACTIVATE;
    this.drawAvailable();
  }
}

/** The height of everything except the body. */
const frameHeight = ({ padding, headerHeight }: GridMeasures) =>
  padding.top + headerHeight + padding.gap + padding.bottom;

// Interfaces don't exist at run time, so other code can only recognise the grid's abilities by
// these marks.
Interfaces.mark(DataGrid, 'IDataGrid', 'IScrollController', 'IEnableElement', 'IFocusTarget');
