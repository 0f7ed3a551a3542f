/*
 * Lays out the header row and moves the boundary between two neighbouring columns while the player
 * drags it. `fitResizers` matches the number of resizers to the visible columns, and
 * `resizeHeaders` places the headers and then the resizers. A drag runs from a press on a resizer
 * through moves on the stage to a release, and each step passes through `applyColumnSize`. Widths
 * and percentages live in the headers themselves; `_sizeState` is the copy that is compared to
 * find out whether something has changed.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import type { INode } from '../../core/xml/INode';
import type { ClickData } from '../../display/objects/ClickData';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { boundaryRange, fitColumns, percentsByWidth } from './columnWidths';
import type { DataGridColumnHeader } from './DataGridColumnHeader';
import { DataGridColumnResizer } from './DataGridColumnResizer';

/** Area of the header row, and the height of the line that a dragged resizer shows. */
export interface HeaderRow {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly previewHeight: number;
}

const TOO_WIDE =
  "Headers are wider(or taller) than grid! Please, change 'width', 'minWidth' or 'maxWidth' params of headers in grid config";

/**
 * Sets the column widths of a grid, and lets the player drag the column boundaries.
 * Raises "deactivate" at the start of a drag and "activate" at its end. Raises "resize" when columns have
 * moved. Raises "change" if a drag has changed the percentages.
 */
export class ResizeController extends EventCaller {
  /**
   * The resizer at index i stands between the visible columns i and i + 1.
   */
  readonly resizers: DataGridColumnResizer[] = [];
  private readonly _drag = new Subscriptions(this);
  /**
   * Set only during a drag. Holds where the resizer and the pointer started, and the percentages
   * at that time as text.
   */
  private _resizing:
    { resizer: DataGridColumnResizer; x: number; stageX: number; percents: string } | undefined;
  private _resizerOver = false;
  /**
   * Area of the last layout. Undefined until the first `resizeHeaders`, and reused when new
   * percentages arrive.
   */
  private _row: HeaderRow | undefined;
  private _sizeState: readonly number[] = [];

  constructor(
    private readonly _grid: InteractiveContainer,
    private readonly _columns: { readonly visible: readonly DataGridColumnHeader[] },
  ) {
    super();
  }

  override destructor(): void {
    this._drag.clear();
    // The cursor belongs to the whole page, so it is reset only if this controller may have
    // changed it.
    if (this._resizing || this._resizerOver) drawCursor(false);
    for (const resizer of this.resizers.splice(0)) resizer.destructor();
    super.destructor();
  }

  /** The percentage of each visible column. 0 if the width is fixed. */
  get sizeState(): readonly number[] {
    return this._sizeState;
  }

  /**
   * Writes the percentages to the headers and repeats the last layout if they differ from the
   * current ones. Before the first layout they only wait in the headers. The layout then replaces
   * `_sizeState` with the values that the headers really have.
   */
  set sizeState(percents: readonly number[]) {
    const changed = percents.join() !== this._sizeState.join();
    this._sizeState = percents;
    for (const header of this._columns.visible.slice(0, percents.length)) {
      // Relies on `index` being the position among the visible columns. Missing, NaN and negative
      // values become 0, which means a fixed width.
      header.percentWidth = Math.max(0, percents[header.index] || 0);
    }
    if (changed && this._row) this.resizeHeaders(this._row);
  }

  /** Creates or removes resizers, so that there is one for each boundary. They are above the headers. */
  fitResizers(attributes: INode): void {
    const { resizers } = this;
    const count = Math.max(0, this._columns.visible.length - 1);
    // Ends the drag before its resizer is destroyed. The column to its right is already gone, so
    // no widths are changed, but the cursor is reset and "activate" is still raised.
    if (this._resizing && this._resizing.resizer.index >= count) this.eventListenerStopOnOut();
    for (const surplus of resizers.splice(count)) {
      surplus.removeFromParent();
      surplus.destructor();
    }
    while (resizers.length < count) {
      const resizer = new DataGridColumnResizer();
      ObjectUtils.applyAttributesToTarget(attributes, resizer);
      resizer.index = resizers.length;
      resizer.addEvent(MouseCall.DOWN, this.eventListenerResizerStartOnDown, this);
      resizer.addEvent(MouseCall.OVER, this.eventListenerResizerOverOut, this);
      resizer.addEvent(MouseCall.OUT, this.eventListenerResizerOverOut, this);
      resizers.push(resizer);
    }
    for (const resizer of resizers) this._grid.addElement(resizer);
  }

  /**
   * Places the headers from left to right and then updates the resizers. A width of 0 is logged
   * and leaves the headers where they are. Columns that don't fill the row properly are logged
   * too, but are still placed.
   */
  resizeHeaders(row: HeaderRow): void {
    this._row = row;
    const headers = this._columns.visible;
    const fitting = row.width ? fitColumns(row.width, headers) : undefined;
    if (!fitting?.fills) {
      const unfit = row.width ? 'Scalable width less then 0?' : 'Set header positions with empty width..';
      QVLog.error(`[component][grid] ${fitting ? TOO_WIDE : unfit}`, this);
    }
    if (!fitting) return;
    let { x } = row;
    headers.forEach((header, index) => {
      header.setPosition(x, row.y);
      header.setSize(fitting.widths[index]!, row.height);
      header.redraw();
      // Adds the width that the header reports, not the one requested, so that the next header
      // starts where this one ends.
      x += header.width;
    });
    for (const resizer of this.resizers) {
      resizer.setHandlerHeight(row.height);
      resizer.setPreviewHeight(row.previewHeight);
    }
    this._sizeState = headers.map(header => header.percentWidth);
    this.columnsMoved();
  }

  /**
   * Moves the resizers to the boundaries and sets how far they can be dragged. If the left column
   * starts at 100 and may be 40 to 160 wide, `xMin` is 140 and `xMax` is 260. If one of the two
   * isn't resizable, both limits are equal, which also prevents a drag from starting.
   */
  private columnsMoved(): void {
    for (const resizer of this.resizers) {
      const [left, right] = this._columns.visible.slice(resizer.index);
      resizer.visible = !!left?.resizable && !!right?.resizable;
      if (!left || !right) continue;
      const [min, max] = resizer.visible ? boundaryRange(left, right) : [left.width, left.width];
      resizer.setPosition(right.x, right.y);
      resizer.xMin = left.x + min;
      resizer.xMax = left.x + max;
    }
    this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Moves one boundary to `x` and keeps the total width of the two columns. With a left column at
   * 0 of width 100 and a right one of width 80, `x` = 120 gives widths of 120 and 60.
   */
  private applyColumnSize(resizer: DataGridColumnResizer, x: number, final: boolean): void {
    const headers = this._columns.visible;
    const [left, right] = headers.slice(resizer.index);
    if (!left || !right) return;
    left.width = x - left.x;
    // Needs the old `right.x`, so it must come before the next assignment.
    right.width += right.x - x;
    right.x = x;
    // Two percentage columns share anew between themselves on every move. If one of them is fixed,
    // the percentages of the whole row are affected, and they are computed once at the end of the
    // drag.
    if (left.percentWidth && right.percentWidth) sharePercents([left, right]);
    else if (final) sharePercents(headers.filter(header => header.percentWidth));
    left.redraw();
    right.redraw();
    this.columnsMoved();
    const percents = headers.map(header => header.percentWidth);
    // Compares with the percentages from the start of the drag, so "change" is raised at most once
    // for each drag.
    if (!final || percents.join() === this._resizing?.percents) return;
    this._sizeState = percents;
    this.callEvent(SimpleCall.CHANGE);
  }

  private eventListenerResizerOverOut(type: string): void {
    this._resizerOver = type === MouseCall.OVER;
    // During a drag the resize cursor stays, even if the pointer leaves the resizer.
    drawCursor(this._resizerOver || !!this._resizing);
  }

  private eventListenerResizerStartOnDown(
    _type: string,
    resizer: DataGridColumnResizer,
    data: ClickData,
  ): void {
    // Ignores a boundary without room to move, and a second press while a drag is running.
    if (resizer.xMin >= resizer.xMax || this._resizing) return;
    this._resizing = { resizer, x: resizer.x, stageX: data.stageX, percents: this._sizeState.join() };
    this._drag.on(Resolution.stage, {
      [MouseCall.MOVE]: this.eventListenerMove,
      [MouseCall.UP]: this.eventListenerStopOnOut,
      [MouseCall.LEAVE]: this.eventListenerStopOnOut,
    });
    drawCursor(true);
    this.callEvent(SimpleCall.DEACTIVATE);
  }

  private eventListenerMove(_type: string, _target: unknown, data: ClickData): void {
    if (!this._resizing) return;
    const { resizer, x, stageX } = this._resizing;
    resizer.setPressed(true);
    // Measured from the start of the drag, so rounding doesn't add up over many moves. A resizer
    // from 200, pressed at 500 and now at 530, wants 230; with an `xMax` of 220 it stops there.
    const wanted = Math.floor(x + data.stageX - stageX);
    this.applyColumnSize(resizer, Math.min(Math.max(wanted, resizer.xMin), resizer.xMax), false);
  }

  private eventListenerStopOnOut(): void {
    this._drag.clear();
    if (!this._resizing) return;
    const { resizer } = this._resizing;
    // Must run while `_resizing` is still set, because the starting percentages are read from it.
    this.applyColumnSize(resizer, resizer.x, true);
    resizer.setPressed(false);
    this._resizing = undefined;
    drawCursor(this._resizerOver);
    // Raised last, when the drag state is already cleared and a listener can start a new layout.
    this.callEvent(SimpleCall.ACTIVATE);
  }
}

function sharePercents(headers: readonly DataGridColumnHeader[]): void {
  // The percentages of the whole group are computed before the first one is written.
  const percents = percentsByWidth(headers);
  headers.forEach((header, index) => (header.percentWidth = percents[index]!));
}

function drawCursor(resizing: boolean): void {
  // Does nothing where there is no document, such as outside a browser.
  if (globalThis.document) document.body.style.cursor = resizing ? 'ew-resize' : 'default';
}
