/*
 * Holds a width and a height as style lengths, tells whether the chosen ones depend on percent or
 * scale, and converts both into one kept record.
 */
import { Pixel, type PixelConverter } from './Pixel';
import { Size } from './Size';

export class PixelSize {
  /** All parts are unset. Shared, so never change it. */
  static readonly ZERO = new PixelSize();

  readonly width: Pixel;
  readonly height: Pixel;
  /** Converted numbers. Each conversion overwrites them. */
  readonly source = new Size();

  constructor(width?: string, height?: string) {
    this.width = new Pixel(width);
    this.height = new Pixel(height);
  }

  /**
   * Returns `source` itself, so a second conversion also changes the numbers that an earlier
   * caller still holds.
   */
  convert(converter: PixelConverter, owner?: unknown): Size {
    this.source.width = this.width.convert(converter, owner);
    this.source.height = this.height.convert(converter, owner);
    return this.source;
  }

  clear(): void {
    this.width.clear();
    this.height.clear();
  }

  percentDependent(horizontal: boolean, vertical: boolean): boolean {
    return (horizontal && this.width.percentDependent) || (vertical && this.height.percentDependent);
  }

  /**
   * With the width "1sp" and the height "2%", (true, false) gives true and (false, true) gives
   * false.
   */
  scaleDependent(horizontal: boolean, vertical: boolean): boolean {
    return (horizontal && this.width.scaleDependent) || (vertical && this.height.scaleDependent);
  }

  toString(): string {
    return `${this.width.toString()} x ${this.height.toString()}`;
  }
}
