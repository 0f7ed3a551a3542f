/*
 * Arranges the items of a target collection along one main axis and follows the collection
 * afterwards. configure stores the collection and listens to it; each change reads the items again
 * and asks the owner for a relayout. arrange runs flow or fill, which set the container's width
 * and height first and then position the items if isPlacing is true. The resize listeners belong
 * to the items in the array, so they are removed before that array is replaced.
 */
import { Interfaces, type Markers } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { MathQV } from '../../../core/utils/MathQV';
import { alignOf, endOf, isStretched, lengthOf, pixelOf, placeOf, roundLength, startOf } from '../axes';
import { BaseContainer } from './BaseContainer';
import type { LayoutNode } from '../LayoutNode';
import type { CollectionItem } from '../layoutTypes';

/**
 * Places the items of a collection, which is the node's first target, and follows its changes. Items that
 * size themselves are placed one after the other. Other items are placed in a grid, and the first one sets
 * the size of the cells.
 */
export abstract class CollectionContainer extends BaseContainer {
  /** True if the items go from left to right. "Length" means this axis here. */
  protected abstract readonly isRow: boolean;

  private collection: Markers['ICollection'] | undefined;
  private items: readonly CollectionItem[] = [];

  override clear(): void {
    // The listeners go first, because removing them needs the old items and the old collection. A
    // late event then finds no collection and does nothing.
    this.listenToItems(false);
    this.collection?.removeEvent(SimpleCall.CHANGE, this.eventListenerChange, this);
    this.collection = undefined;
    this.items = [];
    super.clear();
  }

  protected override configure({ targets }: LayoutNode): void {
    const collection: unknown = targets[0];
    if (!Interfaces.check(collection, 'ICollection')) {
      throw new Error('CollectionContainer needs a target that is an ICollection');
    }
    this.collection = collection;
    collection.addEvent(SimpleCall.CHANGE, this.eventListenerChange, this);
    this.readItems();
  }

  protected override arrange(isPlacing: boolean): void {
    const { items, isRow } = this;
    const [first] = items;
    if (!first) {
      // An empty collection takes no room, not even for its margin.
      this.width = this.height = 0;
      return;
    }
    // flow redraws items, which can change their sizes. With the listeners still on, such a change
    // could start a relayout in the middle of this pass.
    this.listenToItems(false);
    const margin = this.convSides(this.owner.margin);
    const gap = this.conv(this.owner.margin.gap, false);
    const ends = startOf(margin, isRow) + endOf(margin, isRow);
    const sides = startOf(margin, !isRow) + endOf(margin, !isRow);
    if (Interfaces.check(first, 'IAutoSize') && first.isAutoSize) this.flow(isPlacing, gap, ends, sides);
    else this.fill(first, isPlacing, gap, ends, sides);
    this.listenToItems(true);
  }

  private flow(isPlacing: boolean, gap: number, ends: number, sides: number): void {
    const { items, isRow, owner } = this;
    let length = ends;
    let breadth = 0;
    for (const item of items) {
      item.redraw();
      length += lengthOf(item, isRow) + gap;
      breadth = Math.max(breadth, lengthOf(item, !isRow) + sides);
    }
    const { value, valueMeasure } = pixelOf(owner.size, !isRow);
    // A breadth that the container already has, or else the one configured for the node, replaces
    // the measured one. The limits apply only if both are 0.
    const given = lengthOf(this, !isRow) || this.convertPixelValue(value, valueMeasure, !isRow);
    if (given) {
      breadth = given;
    } else {
      breadth = Math.max(breadth, this.limitOf('min', !isRow));
      // The maximum is applied last and so wins over the minimum. 0 means no maximum: a breadth of
      // 120 then stays 120, while a maximum of 100 makes it 100.
      breadth = Math.min(breadth, this.limitOf('max', !isRow) || breadth);
    }
    this.takeExtent(length, breadth);
    if (!isPlacing) return;

    const margin = owner.margin.source;
    const align = isStretched(owner, !isRow) ? 'c' : alignOf(owner, !isRow);
    let offset = this.originOf(isRow) + startOf(margin, isRow);
    for (const item of items) {
      const side = placeOf(
        align,
        breadth,
        startOf(margin, !isRow),
        endOf(margin, !isRow),
        lengthOf(item, !isRow),
      );
      this.place(item, roundLength(offset), roundLength(this.originOf(!isRow) + side));
      offset += lengthOf(item, isRow) + gap;
    }
  }

  private fill(first: CollectionItem, isPlacing: boolean, gap: number, ends: number, sides: number): void {
    const { items, isRow, owner } = this;
    const length = lengthOf(first, isRow);
    const breadth = lengthOf(first, !isRow);
    const { value, valueMeasure } = pixelOf(owner.size, isRow);
    let limit = this.limitOf('max', isRow);
    // Only rows fall back to the configured size. Columns without a maximum keep the limit 0 and
    // so put all items in one line.
    if (limit <= 0 && isRow) limit = this.convertPixelValue(value, valueMeasure, isRow);
    // Each item counts with one gap. With a limit of 320, a length of 100 and a gap of 10,
    // floor(320 / 110) gives 2 per line, so 5 items need 3 lines. A quotient of 0 falls back to
    // one line for all items.
    const perLine = Math.min(Math.floor(limit / (length + gap)), items.length) || items.length;
    const lines = Math.ceil(items.length / perLine);
    this.takeExtent(
      MathQV.round(perLine * length + (perLine - 1) * gap + ends, 2),
      MathQV.round(lines * breadth + (lines - 1) * gap + sides, 2),
    );
    if (!isPlacing) return;

    const margin = owner.margin.source;
    const start = this.originOf(isRow) + startOf(margin, isRow);
    let offset = start;
    let side = this.originOf(!isRow) + startOf(margin, !isRow);
    items.forEach((item, index) => {
      // Without the check for index 0, the first item would already start on the second line.
      // Lines are spaced by the breadth of the first item.
      if (index && index % perLine === 0) {
        offset = start;
        side += breadth + gap;
      }
      this.place(item, offset, side);
      offset += lengthOf(item, isRow) + gap;
    });
  }

  private place(item: CollectionItem, offset: number, side: number): void {
    if (this.isRow) item.setPosition(offset, side);
    else item.setPosition(side, offset);
  }

  private takeExtent(length: number, breadth: number): void {
    this.width = this.isRow ? length : breadth;
    this.height = this.isRow ? breadth : length;
  }

  /**
   * Items of a relative node are placed from 0. Otherwise their positions include the container's
   * own x or y.
   */
  private originOf(horizontal: boolean): number {
    if (this.owner.relative) return 0;
    return horizontal ? this.x : this.y;
  }

  /** Returns a limit of the node. Without one, returns the limit of its box in auto-size mode. */
  private limitOf(part: 'min' | 'max', horizontal: boolean): number {
    const { size, box } = this.owner;
    const pixel = pixelOf(size, horizontal);
    const own = this.convertPixelValue(pixel[part], pixel[`${part}Measure`], horizontal);
    return own || (box.isAutoSize ? box[`${part}${horizontal ? 'Width' : 'Height'}`] : 0);
  }

  private readItems(): void {
    this.items = this.collection!.items.filter(item => item != null);
    this.listenToItems(true);
  }

  private listenToItems(isListening: boolean): void {
    for (const item of this.items) {
      if (isListening) item.addEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
      else item.removeEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
    }
  }

  private eventListenerResize(): void {
    if (this.collection) this.owner.relayout();
  }

  private eventListenerChange(): void {
    if (!this.collection) return;
    this.listenToItems(false);
    this.readItems();
    this.owner.relayout();
  }
}
