/** An upright rectangle. The rotation is only carried along: the geometry here ignores it. */
export class Rectangle {
  constructor(
    public x = 0,
    public y = 0,
    public width = 0,
    public height = 0,
    public rotation = 0,
  ) {}

  /** The same record, with 0 in place of what is missing or not a number. */
  static normalize<T extends Partial<Record<'x' | 'y' | 'width' | 'height' | 'rotation', number>>>(
    value: T | null | undefined,
  ) {
    if (!value) return undefined;
    value.x ||= 0;
    value.y ||= 0;
    value.width ||= 0;
    value.height ||= 0;
    value.rotation ||= 0;
    return value as T & Record<'x' | 'y' | 'width' | 'height' | 'rotation', number>;
  }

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

  /** Whether the point lies inside; the right and the bottom edge are outside. */
  contains(x: number, y: number): boolean {
    if (this.width <= 0 || this.height <= 0) return false;
    return x >= this.left && x < this.right && y >= this.top && y < this.bottom;
  }

  clone(): Rectangle {
    return new Rectangle(this.x, this.y, this.width, this.height);
  }

  /** Grows to the bounding box of both. */
  merge(source: Pick<Rectangle, 'left' | 'top' | 'right' | 'bottom'> | null | undefined): void {
    if (!source) return;
    const left = Math.min(this.left, source.left);
    const top = Math.min(this.top, source.top);
    const right = Math.max(this.right, source.right);
    const bottom = Math.max(this.bottom, source.bottom);
    this.x = left;
    this.y = top;
    this.width = right - left;
    this.height = bottom - top;
  }
}
