/*
 * Sizes each child on its own and then aligns it inside the container. The first loop prepares the
 * children and collects the largest width and height. A container that follows its content takes
 * its own size from them, and the second loop aligns against that final size. With a target, a
 * container of given size updates only that child.
 */
import { isStretched, placeOf } from '../axes';
import type { BaseBox } from '../boxes/BaseBox';
import { BaseContainer } from './BaseContainer';
import type { LayoutNode } from '../LayoutNode';

/** Places the children on top of each other, each with its own alignment. */
export class SimpleContainer extends BaseContainer {
  readonly type = 'simple';

  protected override arrange(isPlacing: boolean, target?: BaseBox): void {
    const { children, margin, box } = this.owner;
    const isMeasured = box.type === 'cs' || box.isAutoSize;
    const { top, left, right, bottom } = this.convSides(margin);
    // A measured container ignores the target, because the new size of one child can change the
    // extent and with it the places of the siblings.
    const isMeant = (child: LayoutNode) => (isMeasured || !target || child.box === target) && child.isActive;

    let width = 0;
    let height = 0;
    for (const child of children) {
      if (!isMeant(child)) continue;
      const padding = this.convSides(child.padding);
      const paddingX = padding.left + padding.right;
      const paddingY = padding.top + padding.bottom;
      const availableWidth = this.roomFor(child, true) - left - right - paddingX;
      const availableHeight = this.roomFor(child, false) - top - bottom - paddingY;
      const isScaled = child.box.type === 's';
      child.box.setSize(
        isScaled || isStretched(child, true) ? availableWidth : this.conv(child.size.width, true),
        isScaled || isStretched(child, false) ? availableHeight : this.conv(child.size.height, false),
      );
      child.box.prepare();
      width = Math.max(width, child.box.width + paddingX);
      height = Math.max(height, child.box.height + paddingY);
    }
    if (isMeasured) {
      // A child 100 wide with a padding of 5 and a margin of 10 on each side asks for 100 + 10 +
      // 20 = 130.
      this.width = this.extentOf(width + left + right, true);
      this.height = this.extentOf(height + top + bottom, false);
    }
    if (!isPlacing) return;
    for (const child of children) {
      if (!isMeant(child)) continue;
      const { align, box, padding } = child;
      const { source } = padding;
      box.setPosition(
        placeOf(align.horizontal, this.width, left + source.left, right + source.right, box.width),
        placeOf(align.vertical, this.height, top + source.top, bottom + source.bottom, box.height),
      );
      box.redraw();
    }
  }
}
