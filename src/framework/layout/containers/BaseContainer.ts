import { Interfaces } from '../../../core/events/Interfaces';
import type { Padding } from '../../../core/geometry/Padding';
import type { Pixel } from '../../../core/geometry/Pixel';
import type { PixelPadding } from '../../../core/geometry/PixelPadding';
import { Resolution } from '../../../display/stage/Resolution';
import { isEqualised, lengthOf, pixelOf, roundLength } from '../axes';
import type { BaseBox } from '../boxes/BaseBox';
import type { LayoutNode } from '../LayoutNode';
import type { ContainerKey } from '../layoutTypes';

const ROUNDINGS: Readonly<Record<string, (value: number) => number>> = {
  c: Math.ceil,
  f: Math.floor,
  n: value => value,
};

/**
 * Arranges the children of a node inside the node's rectangle, and converts their lengths. If the node takes
 * the size of its content, `width` and `height` become that size.
 */
export abstract class BaseContainer {
  abstract readonly type: ContainerKey;

  // NaN until the first rectangle arrives. Only containers change these values.
  width = NaN;
  height = NaN;
  x = NaN;
  y = NaN;

  private node: LayoutNode | undefined;
  private dirty = false;
  private scaleDependent = false;
  private scale = NaN;
  private percentWidth = NaN;
  private percentHeight = NaN;
  /** One hundredth of the free space in the current row or column. */
  protected space = 0;

  get owner(): LayoutNode {
    return this.node!;
  }

  set owner(node: LayoutNode) {
    this.node = node;
    this.scaleDependent =
      node.margin.scaleDependent(true, true) ||
      node.children.some(
        ({ padding, size }) => padding.scaleDependent(true, true) || size.scaleDependent(true, true),
      );
    this.configure(node);
  }

  /** Checks the node and reads the container's settings. */
  protected configure(_node: LayoutNode): void {}

  /**
   * Sizes the children and calculates the size of the content on measured axes. With `isPlacing`, also places
   * the children. With a target, only that child needs an update, unless other children depend on it.
   */
  protected abstract arrange(isPlacing: boolean, target?: BaseBox): void;

  clear(): void {
    this.width = this.height = this.x = this.y = NaN;
    this.scale = this.percentWidth = this.percentHeight = NaN;
    this.space = 0;
    this.scaleDependent = this.dirty = false;
    this.node = undefined;
  }

  /** Treats the next rectangle as new, even if it is the same. */
  invalidate(): void {
    this.dirty = true;
  }

  /** Sets the rectangle of the node. Arranges the children if that can change anything. */
  setBounds(x: number, y: number, width: number, height: number): void {
    this.x = x;
    this.y = y;
    const { children, relative, box } = this.owner;
    for (let i = children.length - 1; i >= 0; i--) {
      if (relative) children[i]!.box.setRelative(0, 0);
      else children[i]!.box.setRelative(x, y);
    }
    const isResized = width !== this.width || height !== this.height;
    const isScaled = this.readScale() && this.scaleDependent;
    if (isResized || isScaled || this.dirty || box.redrawPolicy === 'alwaysChildren') {
      this.dirty = false;
      this.takeSize(width, height);
      this.redraw();
      return;
    }
    for (let i = children.length - 1; i >= 0; i--) {
      const child = children[i]!;
      if (child.box.redrawPolicy === 'alwaysInParent') this.redraw(true, true, child.box);
      else if (child.isActive) child.box.redraw();
    }
  }

  /** Calculates the size of the content within a given size. The next rectangle places the children. */
  measure(width: number, height: number): void {
    this.readScale();
    this.takeSize(width, height);
    this.arrange(false);
  }

  /** Arranges the children within the current rectangle. */
  redraw(horizontal = true, vertical = true, target?: BaseBox): void {
    if (!horizontal && !vertical) return;
    if (!this.isSized) return;
    this.arrange(true, target);
  }

  protected get isSized(): boolean {
    return !Number.isNaN(this.width) && !Number.isNaN(this.height);
  }

  convertPixelValue(value: number, unit: string, horizontal: boolean, rounding = 'r'): number {
    const length = unit ? this.convertUnit(value, unit, horizontal) : value;
    return (ROUNDINGS[rounding] ?? roundLength)(length);
  }

  /** Converts a style length and applies its limits. If they conflict, the upper limit applies. */
  conv(pixel: Pixel, horizontal: boolean): number {
    let length = pixel.value === 0 ? 0 : this.convertPixelValue(pixel.value, pixel.valueMeasure, horizontal);
    if (pixel.min !== 0) {
      length = Math.max(length, this.convertPixelValue(pixel.min, pixel.minMeasure, horizontal));
    }
    if (pixel.max !== 0) {
      length = Math.min(length, this.convertPixelValue(pixel.max, pixel.maxMeasure, horizontal));
    }
    return length;
  }

  /**
   * Returns the length for a stretched child. If the layout takes its size from this child, returns only the
   * minimum. With a fixed size, the child would not report a new text.
   */
  protected roomFor(child: LayoutNode, horizontal: boolean): number {
    const { box } = this.owner;
    if (child.box.type !== 'as' || box.type !== 'simple' || !box.isAutoSize)
      return lengthOf(this, horizontal);
    return horizontal ? box.minWidth : box.minHeight;
  }

  /**
   * Returns the size of the content. If the node shares a common size with its siblings, returns at least
   * that size.
   */
  protected extentOf(content: number, horizontal: boolean): number {
    const { owner } = this;
    return isEqualised(owner, horizontal)
      ? Math.max(content, this.conv(pixelOf(owner.size, horizontal), horizontal))
      : content;
  }

  /** Converts paddings or margins and stores the results in them. */
  protected convSides(sides: PixelPadding): Padding {
    const { source } = sides;
    source.top = this.conv(sides.top, false);
    source.left = this.conv(sides.left, true);
    source.right = this.conv(sides.right, true);
    source.bottom = this.conv(sides.bottom, false);
    return source;
  }

  private convertUnit(value: number, unit: string, horizontal: boolean): number {
    switch (unit) {
      case '%':
        return value * (horizontal ? this.percentWidth : this.percentHeight);
      case '%w':
        return value * this.percentWidth;
      case '%h':
        return value * this.percentHeight;
      case 'space':
        return value * this.space;
      case 'sp':
        return value * this.scale;
      case 'hl':
        return value * Resolution.hairline;
    }
    if (!unit.startsWith('#')) return value;
    return this.owner.root!.getSpecialValue(unit, (value, unit) =>
      this.convertPixelValue(value, unit, horizontal, 'n'),
    );
  }

  /** Reads the scale. Returns true if it has changed. */
  private readScale(): boolean {
    const context = this.owner.root!.context;
    const scale = Interfaces.check(context, 'IScaleDependent')
      ? context.getScale()
      : Resolution.constrainScale;
    if (scale === this.scale) return false;
    this.scale = scale;
    return true;
  }

  private takeSize(width: number, height: number): void {
    this.width = width;
    this.height = height;
    this.percentWidth = this.percentBase(true, width) / 100;
    this.percentHeight = this.percentBase(false, height) / 100;
    this.space = 0;
  }

  /**
   * Returns the length that percentages refer to. If the content decides the size, that is the parent's
   * length.
   */
  private percentBase(horizontal: boolean, own: number): number {
    const { box, size, parent, root } = this.owner;
    if (horizontal ? !box.horizontal : !box.vertical) return own;
    const { value, min } = pixelOf(size, horizontal);
    if (value !== 0 || (box.type === 'cs' && min <= 0)) return own;
    const outer = parent?.box ?? root!;
    return (horizontal ? outer.width : outer.height) || 0;
  }
}
