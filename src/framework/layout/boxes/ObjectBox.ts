/*
 * Takes its size from a target instead of giving it one. The target's RESIZE event leads to
 * follow(), which stores the new size and asks the node for a relayout, while measuring reads the
 * same size directly.
 */
import { Interfaces, type IEventCaller } from '../../../core/events/Interfaces';
import { SimpleCall } from '../../../core/events/SimpleCall';
import { BaseBox } from './BaseBox';
import type { LayoutNode } from '../LayoutNode';
import type { LayoutTarget } from '../layoutTypes';

/** Box with the size of the first target. */
export class ObjectBox extends BaseBox {
  readonly type = 'o';

  private object: LayoutTarget | undefined;

  /**
   * A size offered by the container is dropped, because the target decides.
   */
  override setSize(): void {}

  override clear(): void {
    // This needs the object, so it must come before the field is emptied.
    listened(this.object)?.removeEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
    this.object = undefined;
    super.clear();
  }

  override isTargetSizeIgnored(target: LayoutTarget): boolean {
    return target === this.object;
  }

  protected override configure(node: LayoutNode): void {
    if (node.align.horizontal === 'h' || node.align.vertical === 'v') {
      throw new Error('ObjectBox cannot stretch!');
    }
    this.object = node.targets[0];
    listened(this.object)?.addEvent(SimpleCall.RESIZE, this.eventListenerResize, this);
  }

  protected override drawBoxSize(): void {
    // Without a target the box is 0 by 0.
    this.storeSize(this.object?.width ?? 0, this.object?.height ?? 0);
  }

  private eventListenerResize(): void {
    this.follow(this.object);
  }
}

const listened = (object: LayoutTarget | undefined): IEventCaller | null =>
  Interfaces.cast(object, 'IEventCaller');
