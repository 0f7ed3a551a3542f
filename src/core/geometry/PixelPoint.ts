/*
 * Holds a pair of style lengths, one per axis, and converts them with a function from the caller
 * into one kept record, so numbers needed after the next conversion must be copied.
 */
import { Pixel, type PixelConverter } from './Pixel';
import { Point } from './Point';

export class PixelPoint {
  /** All parts are unset. Shared, so never change it. */
  static readonly ZERO = new PixelPoint();

  readonly x: Pixel;
  readonly y: Pixel;
  /** Converted numbers. Each conversion overwrites them. */
  readonly source = new Point();

  constructor(x?: string, y?: string) {
    this.x = new Pixel(x);
    this.y = new Pixel(y);
  }

  convert(converter: PixelConverter, owner?: unknown): Point {
    this.source.x = this.x.convert(converter, owner);
    this.source.y = this.y.convert(converter, owner);
    return this.source;
  }

  clear(): void {
    this.x.clear();
    this.y.clear();
  }

  /**
   * An axis counts only if its flag is true, so two false flags give false whatever the lengths
   * are.
   */
  percentDependent(horizontal: boolean, vertical: boolean): boolean {
    return (horizontal && this.x.percentDependent) || (vertical && this.y.percentDependent);
  }

  scaleDependent(horizontal: boolean, vertical: boolean): boolean {
    return (horizontal && this.x.scaleDependent) || (vertical && this.y.scaleDependent);
  }
}
