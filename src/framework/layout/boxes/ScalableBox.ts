/*
 * Fits a fixed ratio of width to height into the offered space. configure() checks that the node
 * has a parent and a usable base size. drawBoxSize() lowers the offer to the node's upper limits
 * and scales the base size by the smaller of two factors.
 */
import type { Pixel } from '../../../core/geometry/Pixel';
import { BaseBox } from './BaseBox';
import type { LayoutNode } from '../LayoutNode';

/** Largest box with the node's aspect ratio that fits into the given size. */
export class ScalableBox extends BaseBox {
  readonly type = 's';

  protected override configure({ parent, size, align }: LayoutNode): void {
    if (!parent) throw new Error('ScalableBox cannot be the root!');
    const { width, height } = size;
    const isPlain = !width.valueMeasure && !height.valueMeasure && width.value > 0 && height.value > 0;
    if (!isPlain && !width.valueMeasure.startsWith('#')) {
      throw new Error('ScalableBox needs a width and a height in pixels!');
    }
    if (align.vertical === 'v' || align.horizontal === 'h') {
      throw new Error('ScalableBox cannot stretch: align it with t, l, r, b or c only!');
    }
  }

  protected override drawBoxSize(): void {
    const { width, height } = this.owner.size;
    const availableWidth = this.lowered(this.width, width, true);
    const availableHeight = this.lowered(this.height, height, false);
    const baseWidth = this.convert(width.value, width.valueMeasure, true);
    const baseHeight = this.convert(height.value, height.valueMeasure, false);
    const scaleX = availableWidth / baseWidth;
    const scaleY = availableHeight / baseHeight;
    // The smaller factor keeps both sides within the space. A base of 100 by 50 in a space of 300
    // by 100 gives the factors 3 and 2, so the box becomes 200 by 100.
    if (scaleX < scaleY) this.storeSize(availableWidth, scaleX * baseHeight);
    else this.storeSize(scaleY * baseWidth, availableHeight);
  }

  private lowered(available: number, { max, maxMeasure }: Pixel, horizontal: boolean): number {
    return max > 0 ? Math.min(available, this.convert(max, maxMeasure, horizontal)) : available;
  }

  private convert(value: number, unit: string, horizontal: boolean): number {
    // Percentages refer to the parent's container, which is why configure() has to reject a root
    // node.
    return this.owner.parent!.container!.convertPixelValue(value, unit, horizontal);
  }
}
