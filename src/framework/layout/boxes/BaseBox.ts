import { Interfaces } from '../../../core/events/Interfaces';
import type { Pixel } from '../../../core/geometry/Pixel';
import { roundLength } from '../axes';
import type { LayoutNode } from '../LayoutNode';
import type { BoxKey, LayoutTarget, RedrawPolicy } from '../layoutTypes';

/**
 * The rectangle of a layout node: says where the size comes from, writes the rectangle onto the node's targets and
 * hands it to the node's container. Numbers are NaN until they are set, so that the first value always counts as new.
 */
export abstract class BaseBox {
  abstract readonly type: BoxKey;

  // Written by the boxes only.
  width = NaN;
  height = NaN;
  x = NaN;
  y = NaN;
  /** The origin of the coordinate space that the box lives in. */
  relativeX = NaN;
  relativeY = NaN;
  rotation = 0;
  /** Whether the width (the height) is that of the content. */
  horizontal = false;
  vertical = false;
  /** What an auto-size box keeps to; 0 is no limit. Takes effect when the box is measured next. */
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

  /** Checks the node and reads what the box needs of it. */
  protected configure(_node: LayoutNode): void {}

  /** Whether containers take the size of the content instead of giving one. */
  get isMeasured(): boolean {
    return false;
  }

  /** Whether the size follows the content within the limits. Most boxes can't switch it. */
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

  /** Measures the box, after its container has offered it a size and before the size is read. */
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

  /** A target that the size is read from is never sized. */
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

  /** For boxes that listen to a target: its new size is theirs, and the ancestors follow. */
  protected follow(target: LayoutTarget | undefined): void {
    // An event that was on its way when the box was given back.
    if (!target) return;
    const { width, height } = this;
    this.storeSize(target.width, target.height);
    this.owner.relayout(width !== this.width, height !== this.height);
  }

  /** Takes the extent of the node's content as the size. */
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
