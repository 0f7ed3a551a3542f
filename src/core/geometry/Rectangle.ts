import { normalizer } from './normalizer';

/** Upright rectangle. It only stores the rotation: no method here uses it. */
export class Rectangle {
  constructor(
    public x = 0,
    public y = 0,
    public width = 0,
    public height = 0,
    public rotation = 0,
  ) {}

  static readonly normalize = normalizer('x', 'y', 'width', 'height', 'rotation');

  get top(): number {
    return this.y;
  }

  get bottom(): number {
    return this.y + this.height;
  }

  get left(): number {
    return this.x;
  }

  get right(): number {
    return this.x + this.width;
  }

  setTo(x: number, y: number, width: number, height: number, rotation = 0): void {
    this.x = x;
    this.y = y;
    this.width = width;
    this.height = height;
    this.rotation = rotation;
  }

  /** True if the point is inside. The right and bottom edges are outside. */
  contains(x: number, y: number): boolean {
    if (this.width <= 0 || this.height <= 0) return false;
    return x >= this.left && x < this.right && y >= this.top && y < this.bottom;
  }

  clone(): Rectangle {
    return new Rectangle(this.x, this.y, this.width, this.height);
  }

  /** Extends this rectangle to the bounding box of both. */
  merge(source: Pick<Rectangle, 'left' | 'top' | 'right' | 'bottom'> | null | undefined): void {
    if (!source) return;
    const { left, top, right, bottom } = source;
    if (left < this.x) {
      this.width += this.x - left;
      this.x = left;
    }
    if (top < this.y) {
      this.height += this.y - top;
      this.y = top;
    }
    // Change a size only if it grows. Otherwise fractions would change in their last digit.
    if (right > this.right) this.width = right - this.x;
    if (bottom > this.bottom) this.height = bottom - this.y;
  }
}
