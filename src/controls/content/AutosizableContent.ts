/*
 * Measures its visible children and takes their extent as its own size, within the limits of the
 * base class. Size and position events of children added through `addElement` lead to `refresh`,
 * which sets the size. The scrolling methods switch touches off and on for the whole content.
 */
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { LimitedContent, withinLimits } from './LimitedContent';

const CHILD_EVENTS = [SimpleCall.RESIZE, SimpleCall.POSITION];

/** Container that fits its visible children. In a scroller, it ignores touches during scrolling. */
export class AutosizableContent extends LimitedContent {
  /** Space below the lowest child. A change takes effect with the next measurement. */
  bottomPadding = 0;
  private _scrolling = false;

  constructor() {
    super();
    this.isAutoSize = true;
  }

  override destructor(): void {
    // The listeners go first, so that no child can trigger a measurement while the container is
    // being destroyed.
    this.children.forEach(this.unwatch, this);
    super.destructor();
  }

  refresh(): void {
    if (!this.isAutoSize) return;
    let width = 0;
    let height = 0;
    for (const child of this.children) {
      if (!child.visible || child === this.mask) continue;
      // The extent runs from 0, so parts at negative positions don't count. `|| 0` applies to the
      // whole sum and turns NaN into 0, which would otherwise spoil the maximum.
      width = Math.max(width, child.x + child.width || 0);
      height = Math.max(height, child.y + child.height || 0);
    }
    // Calls the base method because the override below ignores sizes from outside while
    // `isAutoSize` is on. The padding is added before the limits apply, so it can't push the
    // height past them.
    super.setSize(
      withinLimits(width, this.minWidth, this.maxWidth),
      withinLimits(height + this.bottomPadding, this.minHeight, this.maxHeight),
    );
  }

  override invalidateSize(): void {
    this.refresh();
  }

  override addElement(element: Container): void {
    if (Interfaces.check(element, 'IEventCaller')) {
      for (const type of CHILD_EVENTS) element.addEvent(type, this.eventListenerResize, this);
    }
    super.addElement(element);
  }

  override removeElement(element: Container): void {
    this.unwatch(element);
    super.removeElement(element);
  }

  eventListenerResize(): void {
    this.refresh();
  }

  override setSize(width: number, height: number): void {
    if (!this.isAutoSize) super.setSize(width, height);
  }

  startScrolling(): void {
    this._scrolling = true;
    this.clickable = this.interactiveChildren = false;
  }

  updateScrolling(_vision?: unknown): void {}

  /**
   * Sets both flags to true, whatever they were before scrolling started.
   */
  stopScrolling(): void {
    this._scrolling = false;
    this.clickable = this.interactiveChildren = true;
  }

  isScrollingNow(): boolean {
    return this._scrolling;
  }

  interruptScrolling(): void {
    this.stopScrolling();
  }

  private unwatch(child: Container): void {
    if (!Interfaces.check(child, 'IEventCaller')) return;
    for (const type of CHILD_EVENTS) child.removeEvent(type, this.eventListenerResize, this);
  }
}

Interfaces.mark(AutosizableContent, 'IScrollController');
