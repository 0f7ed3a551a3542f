import { Content } from '../../framework/components/Content';

/** Layouts give it its size, and leave it where the player has scrolled to. */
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
