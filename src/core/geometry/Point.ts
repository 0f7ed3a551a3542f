export class Point {
  /** (0, 0), shared by all readers: never change it. */
  static readonly ZERO = new Point();

  constructor(
    public x = 0,
    public y = 0,
  ) {}

  /** The same record, with 0 in place of what is missing or not a number. */
  static normalize<T extends { x?: number; y?: number }>(value: T | null | undefined) {
    if (!value) return undefined;
    value.x ||= 0;
    value.y ||= 0;
    return value as T & { x: number; y: number };
  }

  setTo(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  clone(): Point {
    return new Point(this.x, this.y);
  }

  toString(): string {
    return `[- Point (${this.x},${this.y}) -]`;
  }
}
