/*
 * Lets an element such as a text decide the size of its layout node. Configuring switches the
 * first target to auto size and listens for its resize event. Each drawing hands the target its
 * limits, lets it redraw if it can, and stores the resulting size; later changes arrive through
 * the listener.
 */
import { Interfaces, type IEventCaller } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import type { Pixel } from '../../../core/geometry/Pixel';
import { BaseBox } from './BaseBox';
import type { LayoutNode } from '../LayoutNode';
import type { AutoSized, LayoutTarget } from '../layoutTypes';

type Target = LayoutTarget & AutoSized & IEventCaller;

/** Box with the size of the first target, which measures itself within the limits of the node and the box. */
export class AutoSizeBox extends BaseBox {
  readonly type = 'as';

  private target: Target | undefined;
  private targetWasAutoSize = false;

  override get isMeasured(): boolean {
    return true;
  }

  override get isAutoSize(): boolean {
    return true;
  }

  /**
   * Ignores the value, but has to exist: with a getter alone, an assignment would throw in strict
   * mode.
   */
  override set isAutoSize(_value: boolean) {}

  override clear(): void {
    const { target } = this;
    if (target) {
      // The listener goes first, so that restoring the old setting cannot call back into a box
      // that is being cleared.
      target.removeEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
      this.target = undefined;
      target.isAutoSize = this.targetWasAutoSize;
    }
    super.clear();
  }

  override isTargetSizeIgnored(target: LayoutTarget): boolean {
    return target === this.target;
  }

  protected override configure(node: LayoutNode): void {
    if (!node.parent) throw new Error('AutoSizeBox cannot be the root!');
    const target = node.targets[0];
    if (!target) return;
    if (!Interfaces.check(target, 'IAutoSize')) {
      throw new Error('AutoSizeBox needs a target that is an IAutoSize!');
    }
    this.target = target as Target;
    // Must be read before the next line overwrites it, because clear() restores it.
    this.targetWasAutoSize = target.isAutoSize;
    target.isAutoSize = true;
    this.target.addEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
  }

  protected override drawBoxSize(): void {
    const { target } = this;
    if (!target) {
      this.storeSize(0, 0);
      return;
    }
    // Detached while the limits change, otherwise the target's own resize events would re-enter
    // the layout halfway through.
    target.removeEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
    const { size, align } = this.owner;
    // Only a set width or a stretched node passes its size on. Otherwise 0 stands for no given
    // width.
    const width = size.width.value > 0 || align.horizontal === 'h' ? this.width : 0;
    const height = size.height.value > 0 || align.vertical === 'v' ? this.height : 0;
    target.minWidth = this.minWidth || this.limit(size.width, 'min', true, width);
    target.maxWidth = this.maxWidth || this.limit(size.width, 'max', true, width);
    target.minHeight = this.minHeight || this.limit(size.height, 'min', false, height);
    target.maxHeight = this.maxHeight || this.limit(size.height, 'max', false, height);
    if (Interfaces.check(target, 'IQVRender')) target.redraw();
    target.addEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
    this.storeSize(target.width, target.height);
  }

  /** Returns the node's own limit. If the node has none on this axis, returns the size from the container. */
  private limit(size: Pixel, part: 'min' | 'max', horizontal: boolean, given: number): number {
    // With a width of 200 and no limits, both minimum and maximum become 200, so a longer text
    // wraps.
    if (size.min <= 0 && size.max <= 0) return Math.max(given, 0);
    return this.owner.parent!.container!.convertPixelValue(size[part], size[`${part}Measure`], horizontal);
  }

  private eventListenerResize(): void {
    this.follow(this.target);
  }
}
