import type { Texture } from 'pixi.js';

/** One glyph of a bitmap font. */
export class BitmapChar {
  private kernings: Map<number, number> | undefined = undefined;

  /**
   * @param xOffset from the pen to the picture
   * @param yOffset from the top of the line to the picture
   * @param xAdvance how far the pen moves
   */
  constructor(
    readonly texture: Texture,
    readonly xOffset: number,
    readonly yOffset: number,
    readonly xAdvance: number,
    readonly width: number,
    readonly height: number,
  ) {}

  /** @param amount added between the glyph `charID` and this one */
  addKerning(charID: number, amount: number): void {
    (this.kernings ??= new Map()).set(charID, amount);
  }

  getKerningData(): ReadonlyMap<number, number> | undefined {
    return this.kernings;
  }
}
