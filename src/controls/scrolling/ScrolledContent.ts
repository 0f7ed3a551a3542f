import { Content } from '../../framework/components/Content';

/** Content that keeps its scroll position when layouts set its size. */
export class ScrolledContent extends Content {
  override get y(): number {
    return super.y;
  }

  override set y(value: number) {
    super.setPosition(this.x, value);
  }

  override setPosition(x: number): void {
    super.setPosition(x, this.y);
  }
}
