import { BaseBox } from './BaseBox';
import type { RedrawPolicy } from '../layoutTypes';

const limited = (length: number, min: number, max: number) => {
  const lowered = max && max < length ? max : length;
  return min && min > lowered ? min : lowered;
};

/** Box with the size from its parent or, in auto-size mode, with the size of the node's content. */
export class SimpleBox extends BaseBox {
  readonly type = 'simple';

  override get isMeasured(): boolean {
    return this.horizontal;
  }

  override get isAutoSize(): boolean {
    return this.horizontal;
  }

  override set isAutoSize(value: boolean) {
    if (value === this.horizontal) return;
    this.horizontal = this.vertical = value;
    this.owner.container?.invalidate();
  }

  override get redrawPolicy(): RedrawPolicy {
    return this.horizontal ? 'alwaysChildren' : 'resized';
  }

  protected override drawBoxSize(): void {
    if (this.horizontal) this.measureContainer(this.limitedWidth, this.limitedHeight);
  }

  /** The limits apply to the size that the content is offered, not to the size that it takes. */
  protected override drawContainer(): void {
    if (this.horizontal) this.passBounds(this.limitedWidth, this.limitedHeight);
    else super.drawContainer();
  }

  private get limitedWidth(): number {
    return limited(this.width, this.minWidth, this.maxWidth);
  }

  private get limitedHeight(): number {
    return limited(this.height, this.minHeight, this.maxHeight);
  }
}
