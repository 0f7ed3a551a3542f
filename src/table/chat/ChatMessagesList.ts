/*
 * Keeps a row with a height and a position for each message, but creates cells just for the rows
 * inside the view. Adding, clearing and layout all go through moveView, which fits the content to
 * the rows, corrects the scroll position and draws the cells. The lock decides where the view
 * goes: to the newest message, or to wherever the first visible row has moved. The scroller
 * reports drags to this list as its controller, and a stop near the top can request older
 * messages. Such a request stays open until restoreMessages or clear is called.
 */
import { ScrollBarCall } from '../../controls/scrolling/ScrollBar';
import { ScrollerMobile } from '../../controls/scrolling/ScrollerMobile';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Delay } from '../../core/time/Delay';
import { classRegistry } from '../../display/objects/classRegistry';
import type { RootContainer } from '../../display/objects/RootContainer';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { Content } from '../../framework/components/Content';
import type { IScrollController } from '../../framework/info/infoMarkers';
import { ChatRows, type ChatRow, type ListLine } from './ChatRows';
import { TableChatCellMobile } from './TableChatCellMobile';

/** Sets its own height as soon as it has a row. */
type Cell = RootContainer & { data: ChatRow | null };
type CellKind = new () => Cell;

/**
 * Checked for each kind of cell separately. A released cell is destroyed if its pool already has
 * more cells than this.
 */
const POOL_LIMIT = 100;
const RESTORE_PAUSE_MS = 2;
/** Unused cells of all lists. */
const pools = new Map<CellKind, Cell[]>();

/**
 * Scrollable list of chat messages. Only visible messages have cells. Raises "action" to request older
 * messages, and "stop_scrolling".
 */
export class ChatMessagesList extends ComplexQVComponent implements IScrollController {
  /**
   * Applied before a new row is added, so a list that follows new messages has at most 81 rows.
   */
  readonly messagesLimit = 80;
  readonly restoringMessagesCount = 80;
  action = '';
  /** If there are few messages, shows them at the bottom. */
  stickToBottom = false;

  protected override _instantDraw = false;
  private readonly _rows = new ChatRows();
  private readonly _cells = new Map<ChatRow, Cell>();
  private readonly _content = Object.assign(new Content(), { fill: true });
  private readonly _scroller = new ScrollerMobile();
  private _cellKind: CellKind = TableChatCellMobile;
  private _cellSkin = '';
  private _checkLimit = true;
  /**
   * "bottom" follows new messages. "top" keeps the visible messages. "none" is only used between a drag and
   * the next layout.
   */
  private _lock: 'bottom' | 'top' | 'none' = 'bottom';
  private _opened = false;
  private _scrolling = false;
  private _restoring = false;
  /**
   * True while code changes the size or the position. Calls from the scroller during this time
   * must not count as a drag or start a request.
   */
  private _layouting = false;
  private _movingUp = false;
  private _lastPosition = 0;
  /** The width for which the row heights were calculated. */
  private _measuredAt = 0;
  private _restoreCheck: Delay | undefined;

  override destructor(): void {
    if (this.destroyed) return;
    this._restoreCheck?.destructor();
    // Moves the cells to the shared pool before the content is destroyed, because other lists may
    // use them again.
    this.releaseAll();
    this._rows.all = [];
    this._scroller.destructor();
    this._content.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { theme, style, _content: content, _opened: enabled } = this;
    this.addChild(Object.assign(this._scroller, { theme, style, content, controller: this, enabled }));
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const name = this._configurator!.string('cellRenderer');
    const kind: CellKind = name ? classRegistry.value.getClass(name) : TableChatCellMobile;
    // Must run before the kind changes, because releaseCell finds the pool by the current kind.
    // Otherwise old cells would get into the pool of the new kind.
    if (kind !== this._cellKind) this.releaseAll();
    this._cellKind = kind;
    this._checkLimit = this._configurator!.boolean('checkLimit', true);
  }

  get cellSkin(): string {
    return this._cellSkin;
  }

  set cellSkin(value: string) {
    this._cellSkin = value;
    this.invalidateStyles();
  }

  get opened(): boolean {
    return this._opened;
  }

  /** A closed list can't be scrolled. */
  set opened(value: boolean) {
    if (value === this._opened) return;
    this._opened = value;
    this.interruptScrolling();
    this._scroller.enabled = value;
    if (value && this._lock === 'bottom') this.drawLayout();
  }

  /**
   * Doesn't scroll by itself. The next message or layout uses the new lock.
   */
  set lockToBottom(value: boolean) {
    this._lock = value ? 'bottom' : 'top';
  }

  get restoring(): boolean {
    return this._restoring;
  }

  /**
   * Returns -1 for an empty list, and also for messages without an id.
   */
  get firstMessageId(): number {
    return this._rows.all[0]?.data.id ?? -1;
  }

  get lastMessageId(): number {
    return this._rows.all.at(-1)?.data.id ?? -1;
  }

  // ---------------------------------------------------------------- messages

  addMessage(line: ListLine): void {
    const follows = this._lock === 'bottom';
    if (follows && this._checkLimit)
      for (const row of this._rows.keepNewest(this.messagesLimit)) this.releaseCell(row);
    this.measure(this._rows.append(line));
    // The new row is below the visible ones, so a list that doesn't follow can keep its position.
    // The value -Infinity is corrected to the lowest valid position.
    this.moveView(follows ? -Infinity : this._scroller.vPosition);
    if (follows) this.interruptScrolling();
  }

  /**
   * Adds older messages, sorted from new to old. Must also be called with an empty list, because this ends
   * the request.
   */
  restoreMessages(lines: readonly ListLine[]): void {
    if (lines.length && this._rows.all.length) {
      // Ends a drag while _restoring is still true, so that stopScrolling can't schedule another
      // request. The lock is set afterwards, because a stop at the bottom would change it to
      // "bottom".
      this.interruptScrolling();
      this._lock = 'top';
    }
    this._restoring = false;
    if (!lines.length) return;
    for (const row of this._rows.prepend(lines)) {
      this.measure(row);
      // Must happen before drawLayout. The new rows still have the position 0, so a remaining cell
      // could become the anchor, and the view would jump to the older messages.
      this.releaseCell(row);
    }
    if (this.width) this.drawLayout();
    else this._rows.place();
  }

  clear(): void {
    // An open request ends here as well. Otherwise startScrolling would ignore drags until
    // restoreMessages is called.
    this._restoring = false;
    // Without rows there is nothing to keep in place. The next layout changes "none" to "bottom".
    if (this._lock === 'top') this._lock = 'none';
    this.releaseAll();
    this._rows.all = [];
    this.moveView(0);
    this.interruptScrolling();
  }

  // ---------------------------------------------------------------- scrolling

  isScrollingNow(): boolean {
    return this._scrolling;
  }

  interruptScrolling(): void {
    this._scroller.interruptScrolling();
  }

  startScrolling(): void {
    if (this._restoring) return;
    this._lock = 'none';
    this._scrolling = true;
    this._lastPosition = this._scroller.vPosition;
  }

  updateScrolling(): void {
    if (this._restoring || this._layouting) return;
    const position = this._scroller.vPosition;
    // Otherwise the drag would end immediately, while the list is still at the bottom.
    if (position === this._lastPosition) return;
    // The position is 0 at the top and negative below it, so a larger value means a movement up.
    this._movingUp = position > this._lastPosition;
    this._lastPosition = position;
    this.drawCells();
    if (!this.atBottom) return;
    this._lock = 'bottom';
    this.interruptScrolling();
  }

  stopScrolling(): void {
    if (this._scrolling && this.atBottom) this._lock = 'bottom';
    // Must be false before the event is raised, because a listener may check isScrollingNow before
    // it adds waiting messages.
    this._scrolling = false;
    const busy = this._restoring || this._layouting;
    // The id 0 belongs to the oldest message, so after it is loaded there is nothing left to
    // request.
    if (this._checkLimit && this._opened && !busy && this._lock !== 'bottom' && this.firstMessageId !== 0) {
      this._restoreCheck?.destructor();
      this._restoreCheck = Delay.wait(RESTORE_PAUSE_MS, () => this.checkRestoring());
    }
    this.callEvent(ScrollBarCall.STOP_SCROLLING);
  }

  /** Allows a difference of 1, because the position is a whole number, but the heights are not. */
  private get atBottom(): boolean {
    // Example: with a height of 260 and a content of 2080.4, the position -1820 gives 2081, which
    // is enough. Without the added 1, the list would not count as being at the bottom.
    return this.height - this._scroller.vPosition + 1 > this._content.height;
  }

  /** Requests older messages if the player scrolls up into the top third. */
  private checkRestoring(): void {
    // Example: 80 rows of 26 are 2080 high. In a view of 260, the limit is 1820 / 3, about 607, so
    // the position -600 starts a request and -700 doesn't.
    const area = (this._content.height - this.height) / 3;
    if (this._restoring || !this._movingUp || -this._scroller.vPosition >= area) return;
    this._restoring = true;
    this._lock = 'top';
    this.callEvent(SimpleCall.ACTION, this.action);
  }

  // ---------------------------------------------------------------- drawing

  override eventListenerAddedToStage(event?: unknown): void {
    super.eventListenerAddedToStage(event);
    // A row has no height if it was measured outside the stage. The widths then differ, and a new
    // layout measures all rows again.
    if (this._measuredAt !== this.width) this.invalidateSize();
  }

  override drawStyles(): void {
    for (const cell of this._cells.values()) this.dress(cell);
  }

  override drawLayout(): void {
    const { width, height, _rows: rows, _scroller: scroller } = this;
    if (!width || !this._configured) return;
    // The first visible row is the anchor. It must be found before releaseAll removes the cells
    // and before place changes the positions.
    const [anchor] = [...this._cells.keys()].toSorted((a, b) => a.cellY - b.cellY);
    const anchorY = (anchor?.cellY ?? 0) + scroller.vPosition;
    this._layouting = true;
    if (width !== this._measuredAt) {
      // Set before the loop, because measure reads a height only if this value equals the width. A
      // row without a height sets it back to 0.
      this._measuredAt = width;
      this.releaseAll();
      for (const row of rows.all) {
        this.measure(row);
        this.releaseCell(row);
      }
    }
    rows.place();
    scroller.setSize(width, height);
    if (this._lock !== 'top') this._lock = 'bottom';
    // Example: the anchor is at 598 and the position is -600, so it is drawn at -2. If 80 older
    // rows of 26 move it to 2678, the new position is -2680, and the player sees the same rows.
    this.moveView(this._lock === 'top' ? anchorY - (anchor?.cellY ?? 0) : -Infinity);
    if (this._scrolling) this.interruptScrolling();
  }

  /** Updates the size of the content, and scrolls to the nearest valid position. */
  private moveView(position: number): void {
    const scroller = this._scroller;
    this._layouting = true;
    this._content.setSize(this.width, Math.max(this.height, this._rows.height));
    // Needs the new size of the content, and must come before the position is corrected to the
    // valid range.
    scroller.updateEndPosition();
    const allowed = scroller.dropPositionToCorrect(position);
    if (allowed !== scroller.vPosition) scroller.vPosition = allowed;
    this._lastPosition = scroller.vPosition;
    this._layouting = false;
    this.drawCells();
  }

  private drawCells(): void {
    const { all, height } = this._rows;
    const top = -this._scroller.vPosition;
    const bottom = top + this.height;
    // Example: three rows of 26 in a view of 260 are moved down by 182.
    const shift = this.stickToBottom ? Math.max(0, this.height - height) : 0;
    // Releases cells before new ones are needed, so that the rows that come into view can use them
    // again.
    for (const row of this._cells.keys())
      if (row.cellY + row.cellHeight <= top || row.cellY >= bottom) this.releaseCell(row);
    for (let index = this._rows.indexAt(top); index < all.length && all[index]!.cellY < bottom; index++) {
      const row = all[index]!;
      this.cellOf(row).setPosition(0, row.cellY + shift);
    }
  }

  private measure(row: ChatRow): void {
    if (this.width && this.width === this._measuredAt) row.cellHeight = this.cellOf(row).height;
    // There is no height without a width or outside the stage. Measure again later.
    if (!row.cellHeight) this._measuredAt = 0;
  }

  private cellOf(row: ChatRow): Cell {
    let cell = this._cells.get(row);
    if (cell) return cell;
    cell = this.pool.pop() ?? new this._cellKind();
    this.dress(cell);
    cell.width = this.width;
    // Must come after the skin, the style and the width, because the cell calculates its height
    // when it gets the row.
    cell.data = row;
    this._cells.set(row, this._content.addChild(cell));
    return cell;
  }

  private dress(cell: Cell): void {
    if (Interfaces.check(cell, 'ISkinned')) cell.skin = this._cellSkin;
    if (Interfaces.check(cell, 'IQVThemeComponent')) cell.theme = this.theme;
    if (Interfaces.check(cell, 'IStyled')) cell.style = this.style;
  }

  private releaseCell(row: ChatRow): void {
    const cell = this._cells.get(row);
    if (!cell) return;
    this._cells.delete(row);
    cell.removeFromParent();
    cell.data = null;
    if (this.pool.length > POOL_LIMIT) cell.destructor();
    else this.pool.push(cell);
  }

  private releaseAll(): void {
    for (const row of this._cells.keys()) this.releaseCell(row);
  }

  private get pool(): Cell[] {
    let pool = pools.get(this._cellKind);
    if (!pool) pools.set(this._cellKind, (pool = []));
    return pool;
  }
}

// TypeScript interfaces don't exist at runtime, so the class is marked for checks by name.
Interfaces.mark(ChatMessagesList, 'IScrollController', 'IActionElement');
