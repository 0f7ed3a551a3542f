import { normalizer } from './normalizer';

/** Distances from the four sides, and the gap between neighbours. */
export class Padding {
  /** All values are 0. Shared, so never change it. */
  static readonly ZERO = new Padding();

  constructor(
    public top = 0,
    public left = 0,
    public right = 0,
    public bottom = 0,
    public gap = 0,
  ) {}

  static readonly normalize = normalizer('top', 'left', 'right', 'bottom', 'gap');

  clone(): Padding {
    return new Padding(this.top, this.left, this.right, this.bottom, this.gap);
  }
}
