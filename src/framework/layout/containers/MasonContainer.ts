/*
 * Stacks the active blocks from top to bottom within a common width that is centred in the
 * container. The loop sizes each block and moves y on. It positions blocks only if isPlacing is
 * true, but counts y in both cases, since a container of type 'cs' takes its height from it.
 */
import { Pixel } from '../../../core/geometry/Pixel';
import { XPath } from '../../../core/xml/XPath';
import { activeOf, roundLength } from '../axes';
import { BaseContainer } from './BaseContainer';
import type { LayoutNode } from '../LayoutNode';

/** Places one or two blocks with the full width, or more blocks in pairs with half the width. */
export class MasonContainer extends BaseContainer {
  readonly type = 'mason';

  private hGap!: Pixel;
  private vGap!: Pixel;
  private blockMaxWidth!: Pixel;

  protected override configure({ data }: LayoutNode): void {
    this.hGap = new Pixel(XPath.string(data, '@hGap'));
    this.vGap = new Pixel(XPath.string(data, '@vGap'));
    this.blockMaxWidth = new Pixel(XPath.string(data, '@blockMaxWidth'));
  }

  protected override arrange(isPlacing: boolean): void {
    const { children, box, margin } = this.owner;
    const active = activeOf(children);
    const { top, left, right, bottom } = this.convSides(margin);
    const hGap = this.conv(this.hGap, true);
    const vGap = this.conv(this.vGap, false);
    const available = this.width - left - right;
    const blockWidth = Math.min(available, this.conv(this.blockMaxWidth, true) || available);
    const halfWidth = roundLength((blockWidth - hGap) / 2);
    // Centred in the whole width: 800 in 1000 starts at 100. With a gap of 20 the halves are 390
    // wide, and the right one starts at 510.
    const x = roundLength((this.width - blockWidth) / 2);
    // Leaves an even number of blocks for the pairs: 5 blocks give 1 full and 2 pairs, 6 give 2
    // full and 2 pairs. So each left block has a right one.
    const fullBlocks = active.length % 2 ? 1 : 2;

    let y = top;
    let leftHeight = 0;
    active.forEach(({ box, size }, index) => {
      const isFull = index < fullBlocks;
      const isRight = !isFull && (index - fullBlocks) % 2 === 1;
      box.setSize(isFull ? blockWidth : halfWidth, this.conv(size.height, false));
      if (box.type !== 'simple') box.prepare();
      if (isPlacing) {
        box.setPosition(isRight ? x + halfWidth + hGap : x, y);
        box.redraw();
      }
      if (isFull) y += box.height + vGap;
      else if (isRight) y += Math.max(leftHeight, box.height) + vGap;
      else leftHeight = box.height;
    });
    if (box.type === 'cs') this.height = this.extentOf(y + bottom - (active.length ? vGap : 0), false);
  }
}
