import type { Texture } from 'pixi.js';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { TextSymbol } from './TextSymbol';

/**
 * A measured symbol. Render strategies and special-symbol processors make one for every measurement and fill what
 * they know; the line that holds it gives it its place.
 */
export class SymbolLocation {
  /** The left edge, from the start of the line. */
  x = 0;
  /** The shift from the symbol's regular place on the line. */
  y = 0;
  width = 0;
  height = 0;
  /** From this symbol's origin to the next one's. */
  xAdvance = 0;
  xOffset = 0;
  yOffset = 0;
  /** Gives the extra shift after a previous grapheme. */
  kerningData: { get(grapheme: string): number | undefined } | undefined = undefined;
  /** The font that the symbol was drawn in, and how far that goes on after it: for the place of the next symbol. */
  font = '';
  fontAdvance = 0;
  fontBaseLine = 0;
  fontLineHeight = 0;
  /** From the top of the drawn symbol to the point that stands on the base line. */
  realBaseline = 0;
  subscriptOffset = 0;
  superscriptOffset = 0;
  /** Centred against the text of its line: icons and cards. */
  yJustify = false;
  symbolTexture: Texture | undefined = undefined;
  /** A copy in another colour than it was measured in: a texture that holds the colour must be made anew. */
  recolored = false;
  /** A symbol drawn by a component (`renderer`) that shows this skin. */
  skin: string | undefined = undefined;
  renderer: (new () => object) | undefined = undefined;
  /** Set while the symbol can't be measured yet: its "valid" lays the text out again. */
  validCaller: IEventCaller | undefined = undefined;

  constructor(public symbol: TextSymbol) {}
}
