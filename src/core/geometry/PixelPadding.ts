/*
 * Holds the style lengths of four sides and a gap, and turns them into plain numbers with a
 * converter that the caller supplies. The results go into one `Padding` that belongs to the
 * instance. Separate queries tell for each axis whether a length depends on percentages or on
 * scalable pixels.
 */
import { Padding } from './Padding';
import { Pixel, type PixelConverter } from './Pixel';

export class PixelPadding {
  /** All parts are unset. Shared, so never change it. */
  static readonly ZERO = new PixelPadding();

  readonly top: Pixel;
  readonly left: Pixel;
  readonly right: Pixel;
  readonly bottom: Pixel;
  readonly gap: Pixel;
  /** Converted numbers. Each conversion overwrites them. */
  readonly source = new Padding();

  /**
   * A missing or empty text leaves its length at 0 without a unit.
   */
  constructor(top?: string, left?: string, right?: string, bottom?: string, gap?: string) {
    this.top = new Pixel(top);
    this.left = new Pixel(left);
    this.right = new Pixel(right);
    this.bottom = new Pixel(bottom);
    this.gap = new Pixel(gap);
  }

  /**
   * Returns the same object each time, so a caller that keeps the result must clone it. The
   * converter gets `owner` as "this".
   */
  convert(converter: PixelConverter, owner?: unknown): Padding {
    this.source.top = this.top.convert(converter, owner);
    this.source.left = this.left.convert(converter, owner);
    this.source.right = this.right.convert(converter, owner);
    this.source.bottom = this.bottom.convert(converter, owner);
    this.source.gap = this.gap.convert(converter, owner);
    return this.source;
  }

  /**
   * Leaves `source` as it is, so the old numbers stay there until the next conversion.
   */
  clear(): void {
    for (const pixel of [this.top, this.left, this.right, this.bottom, this.gap]) pixel.clear();
  }

  /** The gap counts for both axes. */
  percentDependent(horizontal: boolean, vertical: boolean): boolean {
    return this.depends('percentDependent', horizontal, vertical);
  }

  scaleDependent(horizontal: boolean, vertical: boolean): boolean {
    return this.depends('scaleDependent', horizontal, vertical);
  }

  private depends(
    on: 'percentDependent' | 'scaleDependent',
    horizontal: boolean,
    vertical: boolean,
  ): boolean {
    // Tested before the axes, so a dependent gap gives true even if both flags are false.
    if (this.gap[on]) return true;
    return (
      (horizontal && (this.left[on] || this.right[on])) || (vertical && (this.top[on] || this.bottom[on]))
    );
  }
}
