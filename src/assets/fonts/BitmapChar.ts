import type { Texture } from 'pixi.js';

/** Glyph of a bitmap font. */
export class BitmapChar {
  private kernings: Map<number, number> | undefined = undefined;

  /**
   * @param xOffset from the cursor to the picture
   * @param yOffset from the top of the line to the picture
   * @param xAdvance distance that the cursor moves
   */
  constructor(
    readonly texture: Texture,
    readonly xOffset: number,
    readonly yOffset: number,
    readonly xAdvance: number,
    readonly width: number,
    readonly height: number,
  ) {}

  /** @param amount extra space between the glyph `charID` and this one */
  addKerning(charID: number, amount: number): void {
    (this.kernings ??= new Map()).set(charID, amount);
  }

  getKerningData(): ReadonlyMap<number, number> | undefined {
    return this.kernings;
  }
}
