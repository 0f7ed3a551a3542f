/*
 * Shares the length of a line among its children and aligns them across it. arrange keeps two
 * running numbers, used and free: sizeFixed adds to used, the later steps spend free in a fixed
 * order, and the totals become the container's size before place positions the children. offer
 * resizes and prepares a child's box, so the length read afterwards is the one the box really
 * took. Minimum sizes that a run overwrites are kept in minima and written back at the start of
 * the next run.
 */
import type { Pixel } from '../../../core/geometry/Pixel';
import {
  activeOf,
  endOf,
  isEqualised,
  isStretched,
  lengthOf,
  pixelOf,
  placeOf,
  resize,
  startOf,
} from '../axes';
import type { BaseBox } from '../boxes/BaseBox';
import { BaseContainer } from './BaseContainer';
import type { LayoutNode } from '../LayoutNode';

const takesSizeOfContent = ({ type }: BaseBox) => type === 'as' || type === 'cs';

/**
 * Places the children one after the other. Fixed and measured children get their length first. The free space
 * then goes to children with an aspect ratio, then to lengths in "space", then in equal parts to stretched
 * children.
 */
export abstract class LineContainer extends BaseContainer {
  /**
   * True if the children go from left to right. "Length" means this axis here, and "breadth" the other one.
   */
  protected abstract readonly isRow: boolean;
  protected abstract readonly minimumFault: string;
  protected abstract readonly flexibleFault: string;

  /** Configured minimum sizes of children that currently have the common breadth. */
  private readonly minima = new Map<Pixel, readonly [min: number, unit: string]>();

  override clear(): void {
    this.minima.clear();
    super.clear();
  }

  /** If only the breadth of a child changed, only that child moves. */
  override redraw(horizontal = true, vertical = true, target?: BaseBox): void {
    const { isRow, owner } = this;
    const isLengthKept = isRow ? !horizontal && vertical : !vertical && horizontal;
    // One equalised child is enough for a full redraw, because a new breadth of the target can
    // change the common breadth of its siblings.
    const isAlone = target && isLengthKept && !owner.children.some(child => isEqualised(child, !isRow));
    if (!isAlone) {
      super.redraw(horizontal, vertical, target);
    } else if (this.isSized) {
      // placeAcross reads the source of the margin and of the padding, so both are converted
      // first, although the results are not used here.
      this.convSides(owner.margin);
      this.convSides(target.owner.padding);
      const place = this.placeAcross(target.owner);
      target.setPosition(isRow ? target.x : place, isRow ? place : target.y);
      target.redraw();
    }
  }

  protected override configure({ children, box }: LayoutNode): void {
    const { isRow } = this;
    // equalise would replace the configured minimum of such a child with the common breadth, so
    // the two settings cannot both hold.
    const isFixed = (child: LayoutNode) =>
      isEqualised(child, !isRow) && takesSizeOfContent(child.box) && pixelOf(child.size, !isRow).min > 0;
    if (children.some(isFixed)) throw new Error(this.minimumFault);
    // A container that does not take its length from its content needs a child for the free space.
    // One without children fails here too.
    const isFilling = (child: LayoutNode) =>
      isStretched(child, isRow) || pixelOf(child.size, isRow).spaceDependent;
    if (box.type !== 'cs' && !box.isAutoSize && !children.some(isFilling)) {
      throw new Error(this.flexibleFault);
    }
  }

  protected override arrange(isPlacing: boolean): void {
    const { isRow, owner } = this;
    const { box, children } = owner;
    const active = activeOf(children);
    const isOpen = isRow ? box.horizontal : box.vertical;
    const isEqualising = (isRow ? children : active).some(child => isEqualised(child, !isRow));
    // This must come before any child is measured, because the previous run may have left its
    // common breadth as a minimum.
    this.restoreMinima();
    const margin = this.convSides(owner.margin);
    for (const child of children) {
      this.convSides(child.padding);
      // Children that size themselves are measured from a minimum of 0 in an equalising row.
      // setMinimum saves the configured value, which returns with the next run.
      if (isRow && isEqualising && !box.isAutoSize && takesSizeOfContent(child.box))
        this.setMinimum(child, 0);
    }

    let used = startOf(margin, isRow) + endOf(margin, isRow);
    used = this.sizeFixed(active, used);
    // An open axis has no bound yet, so free is infinite. In auto-size mode a positive minimum
    // gives one: 300 with 120 used leaves 180.
    let free = isOpen ? Infinity : lengthOf(this, isRow) - used;
    const limit = isRow ? box.minWidth : box.minHeight;
    if (box.isAutoSize && limit > 0) free = limit - used;

    for (const child of active) {
      if (child.box.type !== 's') continue;
      if (free <= 0) {
        child.box.setSize(0, 0);
        continue;
      }
      // The box is offered all the free space, but only the length it has after prepare is taken
      // off. Earlier children therefore go first, and later ones get the rest.
      resize(child.box, isRow, free, this.availableBreadth(child));
      child.box.prepare();
      free -= lengthOf(child.box, isRow);
      used += lengthOf(child.box, isRow);
    }
    const own = pixelOf(owner.size, isRow);
    if (isOpen && own.min > 0) {
      const least = this.conv(own, isRow);
      // A minimum of 500 with 320 used leaves 180 to give away, and the container counts as 500
      // long.
      free = least - used;
      used = Math.max(used, least);
    }
    if (free < 0 || free === Infinity) free = 0;

    // One unit of "space" is a hundredth of the free space. It is fixed before the loop, so with
    // 200 free, two lengths of 50 give 100 each, although free shrinks in between.
    this.space = free / 100;
    for (const child of active) {
      const size = pixelOf(child.size, isRow);
      if (!size.spaceDependent) continue;
      this.offer(child, this.conv(size, isRow));
      free -= lengthOf(child.box, isRow);
      if (box.isAutoSize) used += lengthOf(child.box, isRow);
    }
    // If the children took 120 of 100 free, free is -20. The used length grows by 20, and the
    // stretched children share 0 instead of a negative length.
    if (free < 0) {
      used -= free;
      free = 0;
    }
    this.shareOut(active, isOpen && own.min === 0 ? 0 : free);

    let breadth = 0;
    for (const child of active) {
      breadth = Math.max(breadth, lengthOf(child.box, !isRow) + this.insetsAcross(child));
    }
    if (isEqualising) {
      if (isRow) breadth = Math.max(breadth, box.height);
      this.equalise(breadth);
    }
    if (box.isAutoSize) breadth = Math.max(breadth, isRow ? box.minHeight : box.minWidth);
    // The size is set before place runs, because placeAcross aligns the children against the
    // container's new breadth.
    if (box.horizontal) this.width = this.extentOf(isRow ? used : breadth, true);
    if (box.vertical) this.height = this.extentOf(isRow ? breadth : used, false);
    if (isPlacing) this.place(active, startOf(margin, isRow));
    // Reset only after place, which still converts paddings in "space".
    this.space = 0;
  }

  /** Sizes the children that need no free space. Returns the used length, including all paddings. */
  private sizeFixed(active: readonly LayoutNode[], used: number): number {
    const { isRow } = this;
    const isLimited = this.owner.box.isAutoSize;
    for (const child of active) {
      const padding = child.padding.source;
      used += startOf(padding, isRow) + endOf(padding, isRow);
      if (child.box.isMeasured || this.isFlexible(child)) continue;
      this.offer(child, this.conv(pixelOf(child.size, isRow), isRow));
      used += lengthOf(child.box, isRow);
    }
    // The other fixed children are counted by now, so the measured ones share what is left of the
    // maximum. With a limit of 400 and 150 used, a first child of 100 leaves 150 for the next.
    let budget = isLimited ? this.limitOf(isRow) - used : 0;
    const breadth = isLimited ? this.limitOf(!isRow) : 0;
    for (const child of active) {
      const { box } = child;
      const size = pixelOf(child.size, isRow);
      if (!box.isMeasured || (isLimited ? size.spaceDependent : this.isFlexible(child))) continue;
      // 0 means no limit, so children have no limit when the space is used up.
      const length = Math.max(budget, 0);
      const across = Math.max(breadth - this.insetsAcross(child), 0);
      box.maxWidth = isRow ? length : across;
      box.maxHeight = isRow ? across : length;
      if (!isLimited && isEqualised(child, !isRow)) this.setMinimum(child, 1);
      this.offer(child, this.conv(size, isRow));
      used += lengthOf(box, isRow);
      budget -= lengthOf(box, isRow);
    }
    return used;
  }

  /** Returns the maximum size of the whole content in auto-size mode, or 0 for no limit. */
  private limitOf(horizontal: boolean): number {
    const { box, size } = this.owner;
    const { max, maxMeasure } = pixelOf(size, horizontal);
    return this.convertPixelValue(max, maxMeasure, horizontal) || (horizontal ? box.maxWidth : box.maxHeight);
  }

  /** Gives equal parts to the stretched children. The last child gets the rounding difference. */
  private shareOut(active: readonly LayoutNode[], free: number): void {
    const stretched = active.filter(child => isStretched(child, this.isRow));
    // For 100 and three children the shares are 33, 33 and 34. Without stretched children the
    // quotient is not finite, but then it is not used.
    const share = Math.round(free / stretched.length);
    const last = stretched.length > 1 ? free - share * (stretched.length - 1) : share;
    stretched.forEach((child, index) => this.offer(child, index < stretched.length - 1 ? share : last));
  }

  private equalise(breadth: number): void {
    for (const child of this.owner.children) {
      // Inactive children take part only if they are equalised. Active children all get the common
      // breadth.
      if (!child.isActive && !isEqualised(child, !this.isRow)) continue;
      const value = breadth - this.insetsAcross(child);
      if (child.box.isMeasured) {
        // For a box that is measured, the breadth is only a minimum, so the box has to be prepared
        // again to take it up.
        this.setMinimum(child, value);
        child.box.prepare();
      } else {
        resize(child.box, this.isRow, lengthOf(child.box, this.isRow), value);
      }
    }
  }

  private place(active: readonly LayoutNode[], offset: number): void {
    const { isRow } = this;
    for (const child of active) {
      const { box, padding } = child;
      // Paddings in "space" can be converted only now.
      offset += this.conv(startOf(padding, isRow), isRow);
      const across = this.placeAcross(child);
      box.setPosition(isRow ? offset : across, isRow ? across : offset);
      offset += this.conv(endOf(padding, isRow), isRow) + lengthOf(box, isRow);
      box.redraw();
    }
  }

  private placeAcross({ align, box, padding }: LayoutNode): number {
    const axis = !this.isRow;
    const margin = this.owner.margin.source;
    return placeOf(
      axis ? align.horizontal : align.vertical,
      lengthOf(this, axis),
      startOf(margin, axis) + startOf(padding.source, axis),
      endOf(margin, axis) + endOf(padding.source, axis),
      lengthOf(box, axis),
    );
  }

  /** Gives a child its length, and the configured or available breadth. */
  private offer(child: LayoutNode, length: number): void {
    const axis = !this.isRow;
    const breadth = isStretched(child, axis)
      ? this.availableBreadth(child)
      : this.conv(pixelOf(child.size, axis), axis);
    resize(child.box, this.isRow, length, breadth);
    child.box.prepare();
  }

  private availableBreadth(child: LayoutNode): number {
    return this.roomFor(child, !this.isRow) - this.insetsAcross(child);
  }

  private insetsAcross(child: LayoutNode): number {
    const axis = !this.isRow;
    const margin = this.owner.margin.source;
    const padding = child.padding.source;
    return startOf(margin, axis) + endOf(margin, axis) + startOf(padding, axis) + endOf(padding, axis);
  }

  private isFlexible(child: LayoutNode): boolean {
    return (
      isStretched(child, this.isRow) ||
      child.box.type === 's' ||
      pixelOf(child.size, this.isRow).spaceDependent
    );
  }

  private setMinimum(child: LayoutNode, min: number): void {
    const pixel = pixelOf(child.size, !this.isRow);
    // Only the first value is saved. One run can set the minimum to 0, then to 1 and then to the
    // common breadth, and the saved one must stay the configured one.
    if (!this.minima.has(pixel)) this.minima.set(pixel, [pixel.min, pixel.minMeasure]);
    pixel.min = min;
    pixel.minMeasure = '';
  }

  /** Restores the minimum sizes. Otherwise a child could never become smaller than its siblings once were. */
  private restoreMinima(): void {
    for (const [pixel, [min, unit]] of this.minima) {
      pixel.min = min;
      pixel.minMeasure = unit;
    }
    this.minima.clear();
  }
}
