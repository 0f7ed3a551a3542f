import { Interfaces } from '../../core/events/Interfaces';
import type { ClickData } from '../../display/objects/ClickData';
import type { IDataGrid } from '../contracts/listMarkers';
import type { ICollapsableScrolling, IScroller } from '../contracts/scrollMarkers';
import { ScrollerMobile } from './ScrollerMobile';

/**
 * Scroller for a header with a list below it. A drag first collapses the header and then scrolls the list.
 * The content itself never moves. The position is the sum of both.
 */
export class CollapseScroller extends ScrollerMobile {
  private _vPosition = 0;
  private _header: ICollapsableScrolling | undefined;
  private _scrollableChildren: (IDataGrid | IScroller)[] = [];
  /** The position at the start of the drag. The movement of the finger is added to it. */
  private _collectedVPos = 0;
  /**
   * Set while the content continues to scroll after the release. Compensates `_collectedVPos`, because the
   * steps already include it.
   */
  private _afterAnimationVPos = 0;
  private _mouseDown = false;

  override configurate(): void {
    const elements: unknown[] = this._content?.children ?? [];
    this._header = elements.find(element => Interfaces.check(element, 'ICollapsableScrolling'));
    this._scrollableChildren = elements.filter(
      element => Interfaces.check(element, 'IDataGrid') || Interfaces.check(element, 'IScroller'),
    );
    super.configurate();
  }

  get currentScroller(): IDataGrid | IScroller | undefined {
    return this._scrollableChildren.find(element => element.visible);
  }

  override get vPosition(): number {
    return this._vPosition;
  }

  /** Only a drag can pull the content below its top. */
  override set vPosition(value: number) {
    const offset = this._mouseDown ? value : Math.min(value, 0);
    this._vPosition = this._collectedVPos + offset - this._afterAnimationVPos;
    const { _header: header, currentScroller: list } = this;
    const inner = scrollerOf(list);
    if (!header || !inner) return;
    const { minHeight, maxHeight } = header;
    const collapsed = header.height <= minHeight;
    if (!collapsed) inner.interruptScrolling();
    if (inner.vPosition < 0) header.progressHeight = minHeight;
    else if (inner.vScrollable) header.progressHeight = maxHeight + this._vPosition;
    if (Interfaces.check(list, 'IDataGrid')) list.startScrolling();
    inner.vPosition = collapsed ? maxHeight - minHeight + this._vPosition : 0;
  }

  /** Limits a position to the distance that header and list can scroll. */
  override dropPositionToCorrect(value: number): number {
    const list = scrollerOf(this.currentScroller);
    const { minHeight = 0, maxHeight = 0 } = this._header ?? {};
    const way = maxHeight - minHeight + Math.max(0, (list?.content?.height ?? 0) - (list?.height ?? 0));
    return Math.min(0, Math.max(value, 0 - way));
  }

  reset(): void {
    this._collectedVPos = this._afterAnimationVPos = this._vPosition = 0;
    const inner = scrollerOf(this._scrollableChildren[0]);
    if (inner) inner.vPosition = 0;
    if (this._header) this._header.progressHeight = this._header.maxHeight;
  }

  override eventListenerDown(type: string, target: unknown, data: ClickData): void {
    this._afterAnimationVPos = 0;
    this._mouseDown = true;
    this.collect();
    super.eventListenerDown(type, target, data);
  }

  override eventListenerUp(type: string, target: unknown, data: ClickData): void {
    this._mouseDown = false;
    this._header?.springBack();
    super.eventListenerUp(type, target, data);
  }

  /** The list handles the wheel first. Stop its scrolling, so that the content doesn't move twice. */
  override eventListenerWheel(type: string, target: unknown, data: ClickData): void {
    if (!data.delta) return;
    this.currentScroller?.interruptScrolling();
    this.collect();
    this._vPosition = this._afterAnimationVPos = this._collectedVPos;
    super.eventListenerWheel(type, target, data);
  }

  override afterAnimation(): void {
    this._afterAnimationVPos = this._collectedVPos;
    if (this._vPosition < 0) super.afterAnimation();
    else this.stopScrolling();
  }

  override stopScrolling(): void {
    super.stopScrolling();
    this.collect();
    this.currentScroller?.interruptScrolling();
  }

  /** Keeps the position of the list. The header is collapsed if the list isn't at its top. */
  override drawLayout(): void {
    super.drawLayout();
    const header = this._header;
    if (header) header.progressHeight = this.listPosition < 0 ? header.minHeight : header.maxHeight;
  }

  private get listPosition(): number {
    return scrollerOf(this.currentScroller)?.vPosition ?? 0;
  }

  private collect(): void {
    const header = this._header;
    this._collectedVPos = (header ? header.height - header.maxHeight : 0) + this.listPosition;
  }
}

const scrollerOf = (element: IDataGrid | IScroller | undefined): IScroller | undefined =>
  Interfaces.check(element, 'IScroller') ? element : element?.scroller;
