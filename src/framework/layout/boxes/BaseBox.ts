import { Interfaces } from '../../../core/events/Interfaces';
import type { Pixel } from '../../../core/geometry/Pixel';
import { roundLength } from '../axes';
import type { LayoutNode } from '../LayoutNode';
import type { BoxKey, LayoutTarget, RedrawPolicy } from '../layoutTypes';

/**
 * Rectangle of a layout node. It decides where the size comes from, and passes the rectangle to the node's
 * targets and container.
 * Numbers are NaN until they are set, so that the first value always counts as a change.
 */
export abstract class BaseBox {
  abstract readonly type: BoxKey;

  // Only boxes change these values.
  width = NaN;
  height = NaN;
  x = NaN;
  y = NaN;
  /** Origin of the coordinates that the box uses. */
  relativeX = NaN;
  relativeY = NaN;
  rotation = 0;
  /** True if the width or the height comes from the content. */
  horizontal = false;
  vertical = false;
  /** Limits for an auto-size box. 0 means no limit. Applied the next time the box is measured. */
  minWidth = 0;
  maxWidth = 0;
  minHeight = 0;
  maxHeight = 0;

  protected dirty = false;
  protected ignoresX = false;
  protected ignoresY = false;
  protected ignoresWidth = false;
  protected ignoresHeight = false;
  private node: LayoutNode | undefined;

  static convPivot(pivot: Pixel | undefined, size: number): number {
    if (!pivot) return 0;
    return pivot.valueMeasure === '%' ? roundLength((size / 100) * pivot.value) : pivot.value;
  }

  get owner(): LayoutNode {
    return this.node!;
  }

  set owner(node: LayoutNode) {
    this.node = node;
    const { ignore } = node;
    this.ignoresX = ignore.includes('x');
    this.ignoresY = ignore.includes('y');
    this.ignoresWidth = ignore.includes('width');
    this.ignoresHeight = ignore.includes('height');
    this.configure(node);
  }

  /** Checks the node and reads its settings for the box. */
  protected configure(_node: LayoutNode): void {}

  /** True if the size comes from the content, not from the container. */
  get isMeasured(): boolean {
    return false;
  }

  /** True if the size follows the content within the limits. Most box types can't change this. */
  get isAutoSize(): boolean {
    return false;
  }

  set isAutoSize(_value: boolean) {}

  get redrawPolicy(): RedrawPolicy {
    return 'resized';
  }

  clear(): void {
    this.width = this.height = this.x = this.y = this.relativeX = this.relativeY = NaN;
    this.rotation = this.minWidth = this.maxWidth = this.minHeight = this.maxHeight = 0;
    this.horizontal = this.vertical = this.dirty = false;
    this.ignoresX = this.ignoresY = this.ignoresWidth = this.ignoresHeight = false;
    this.node = undefined;
  }

  setSize(width: number, height: number): void {
    this.storeSize(width, height);
  }

  setPosition(x: number, y: number): void {
    if (x === this.x && y === this.y) return;
    this.x = x;
    this.y = y;
    this.dirty = true;
  }

  setRelative(x: number, y: number): void {
    if (x === this.relativeX && y === this.relativeY) return;
    this.relativeX = x;
    this.relativeY = y;
    this.dirty = true;
  }

  setRotation(degrees: number): void {
    if (degrees === this.rotation) return;
    this.rotation = degrees;
    this.dirty = true;
  }

  invalidate(): void {
    this.dirty = true;
  }

  /** Measures the box. Called after the container has offered a size, and before the size is read. */
  prepare(): void {
    this.drawBoxSize();
  }

  redraw(): void {
    if (this.dirty) {
      this.dirty = false;
      this.drawTargetsSize();
    }
    this.drawContainer();
  }

  /** True for a target that gives the box its size, because the box must not resize it. */
  isTargetSizeIgnored(_target: LayoutTarget): boolean {
    return false;
  }

  isTargetPositionIgnored(_target: LayoutTarget): boolean {
    return false;
  }

  protected drawBoxSize(): void {}

  protected storeSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    this.width = width;
    this.height = height;
    this.dirty = true;
  }

  /** Takes the new size of a target that the box listens to, and updates the ancestors. */
  protected follow(target: LayoutTarget | undefined): void {
    // The event was already on its way when the box returned to the pool.
    if (!target) return;
    const { width, height } = this;
    this.storeSize(target.width, target.height);
    this.owner.relayout(width !== this.width, height !== this.height);
  }

  /** Takes the size of the node's content. */
  protected measureContainer(width: number, height: number): void {
    const { container } = this.owner;
    if (!container) return;
    container.measure(this.ignoresWidth ? 0 : width, this.ignoresHeight ? 0 : height);
    this.storeSize(container.width, container.height);
  }

  protected drawTargetsSize(): void {
    const { targets, pivot } = this.owner;
    if (!targets.length) return;
    const width = roundLength(this.width);
    const height = roundLength(this.height);
    const pivotX = BaseBox.convPivot(pivot?.x, width);
    const pivotY = BaseBox.convPivot(pivot?.y, height);
    const x = roundLength(pivotX + this.relativeX + this.x);
    const y = roundLength(pivotY + this.relativeY + this.y);
    for (let i = targets.length - 1; i >= 0; i--) {
      const target = targets[i]!;
      if (!this.isTargetSizeIgnored(target)) this.drawTargetSize(target, width, height);
      if (!this.isTargetPositionIgnored(target)) this.drawTargetPosition(target, x, y, pivotX, pivotY);
    }
  }

  protected drawTargetSize(target: LayoutTarget, width: number, height: number): void {
    if (!this.owner.ignore && Interfaces.check(target, 'IFastResize')) {
      target.setSize(width, height);
      return;
    }
    if (!this.ignoresWidth) target.width = width;
    if (!this.ignoresHeight) target.height = height;
  }

  protected drawTargetPosition(
    target: LayoutTarget,
    x: number,
    y: number,
    pivotX: number,
    pivotY: number,
  ): void {
    if (this.owner.pivot) target.pivot = { x: pivotX, y: pivotY };
    if (!this.owner.ignore && Interfaces.check(target, 'IFastPosition')) {
      target.setPosition(x, y);
      return;
    }
    if (!this.ignoresX) target.x = x;
    if (!this.ignoresY) target.y = y;
  }

  protected drawContainer(): void {
    this.passBounds(this.width, this.height);
  }

  protected passBounds(width: number, height: number): void {
    this.owner.container?.setBounds(
      this.ignoresX ? 0 : this.x + this.relativeX,
      this.ignoresY ? 0 : this.y + this.relativeY,
      this.ignoresWidth ? 0 : width,
      this.ignoresHeight ? 0 : height,
    );
  }
}
