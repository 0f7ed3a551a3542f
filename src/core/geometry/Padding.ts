/** Distances from the four sides, and the gap between neighbours. */
export class Padding {
  /** All 0, shared by all readers: never change it. */
  static readonly ZERO = new Padding();

  constructor(
    public top = 0,
    public left = 0,
    public right = 0,
    public bottom = 0,
    public gap = 0,
  ) {}

  /** The same record, with 0 in place of what is missing or not a number. */
  static normalize<T extends Partial<Record<'top' | 'left' | 'right' | 'bottom' | 'gap', number>>>(
    value: T | null | undefined,
  ) {
    if (!value) return undefined;
    value.top ||= 0;
    value.left ||= 0;
    value.right ||= 0;
    value.bottom ||= 0;
    value.gap ||= 0;
    return value as T & Record<'top' | 'left' | 'right' | 'bottom' | 'gap', number>;
  }

  clone(): Padding {
    return new Padding(this.top, this.left, this.right, this.bottom, this.gap);
  }
}
