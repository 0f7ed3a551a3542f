/*
 * Gives a node the size that its container works out for the children. configure() decides for
 * each axis whether the content sets the length, and rejects children whose length would depend on
 * one that is still being calculated. Measuring then stores the container's result, and the
 * inherited redraw() passes it on as the rectangle.
 */
import { isStretched, pixelOf } from '../axes';
import { BaseBox } from './BaseBox';
import type { LayoutNode } from '../LayoutNode';
import type { RedrawPolicy } from '../layoutTypes';

/** Box with the size of the content, on each axis where the node sets no size. */
export class ContainerSizeBox extends BaseBox {
  readonly type = 'cs';

  override get isMeasured(): boolean {
    return true;
  }

  override get redrawPolicy(): RedrawPolicy {
    // Measuring leaves the container with its final width and height but with unplaced children.
    // setBounds() then sees no resize, and this value makes it arrange them anyway.
    return 'alwaysChildren';
  }

  protected override configure(node: LayoutNode): void {
    const type = node.container?.type;
    if (!type) throw new Error('ContainerSizeBox needs a container with children!');
    if (type === 'grid' || type === 'simple' || type === 'mason') {
      this.horizontal = this.vertical = true;
      return;
    }
    if (type !== 'h' && type !== 'v')
      throw new Error(`ContainerSizeBox does not support the container <${type}>!`);
    this.horizontal = isOpen(node, true);
    this.vertical = isOpen(node, false);
    // A row with a positive minimum width is exempt, because its flexible children can share that
    // minimum.
    if (this.horizontal && !(type === 'h' && node.size.width.min > 0)) {
      if (node.align.horizontal !== 'maxWidth' && hasFlexible(node, true)) {
        throw new Error('ContainerSizeBox cannot stretch horizontally without a minimum width!');
      }
    }
    if (this.vertical && !(type === 'v' && node.size.height.min > 0)) {
      if (node.align.vertical !== 'maxHeight' && hasFlexible(node, false)) {
        throw new Error('ContainerSizeBox cannot stretch vertically without a minimum height!');
      }
    }
  }

  protected override drawBoxSize(): void {
    this.measureContainer(this.width, this.height);
  }
}

const isOpen = (node: LayoutNode, horizontal: boolean) =>
  pixelOf(node.size, horizontal).value === 0 && !isStretched(node, horizontal);

const hasFlexible = (node: LayoutNode, horizontal: boolean) =>
  node.children.some(
    child => isStretched(child, horizontal) || pixelOf(child.size, horizontal).spaceDependent,
  );
