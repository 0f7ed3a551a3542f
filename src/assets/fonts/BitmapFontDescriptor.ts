import { BitmapChar } from './BitmapChar';

/** Glyphs of a font in one style and size, from a font sheet or scaled from another size. */
export class BitmapFontDescriptor {
  /** Glyphs by the decimal code of the character, or by the id of an emoticon. */
  readonly chars = new Map<string, BitmapChar>();
  /** Distance from the top of the line to the base line. */
  base = 0;
  lineHeight = 0;
  /** Glyph that is shown instead of a missing one. */
  placeholderSymbolID = '';

  /** @param original the descriptor with the glyphs to scale */
  constructor(
    readonly original?: BitmapFontDescriptor,
    readonly scale = 1,
  ) {
    if (!original) return;
    this.base = Math.round(original.base * scale);
    this.lineHeight = Math.round(original.lineHeight * scale);
    this.placeholderSymbolID = original.placeholderSymbolID;
  }

  get isScaledFromAnother(): boolean {
    return !!this.original;
  }

  addChar(charID: string, bitmapChar: BitmapChar): void {
    this.chars.set(charID, bitmapChar);
  }

  /** Returns a glyph. Scales it when it is first needed. */
  getChar(charID: string): BitmapChar | undefined {
    const known = this.chars.get(charID);
    const source = known ? undefined : this.original?.chars.get(charID);
    if (!source) return known;
    const { scale } = this;
    const scaled = new BitmapChar(
      source.texture,
      source.xOffset * scale,
      source.yOffset * scale,
      source.xAdvance * scale,
      source.width * scale,
      source.height * scale,
    );
    this.addChar(charID, scaled);
    return scaled;
  }
}
