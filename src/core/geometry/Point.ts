/*
 * Mutable pair of numbers, both 0 by default, whose `clone` gives an independent copy when the
 * original will be written again.
 */
import { normalizer } from './normalizer';

export class Point {
  /** Shared, so never change it. */
  static readonly ZERO = new Point();

  constructor(
    public x = 0,
    public y = 0,
  ) {}

  static readonly normalize = normalizer('x', 'y');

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
