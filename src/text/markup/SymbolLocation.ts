import type { Texture } from 'pixi.js';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { TextSymbol } from './TextSymbol';

/**
 * Measurements of a symbol. Render strategies and special-symbol processors create a new one each time and
 * set what they know. The line sets its position.
 */
export class SymbolLocation {
  /** Left edge, from the start of the line. */
  x = 0;
  /** Offset from the normal position on the line. */
  y = 0;
  width = 0;
  height = 0;
  /** Distance to the start of the next symbol. */
  xAdvance = 0;
  xOffset = 0;
  yOffset = 0;
  /** Returns the additional offset after a certain grapheme. */
  kerningData: { get(grapheme: string): number | undefined } | undefined = undefined;
  /** Font of the symbol, and the width that it takes in this font. Used to position the next symbol. */
  font = '';
  fontAdvance = 0;
  fontBaseLine = 0;
  fontLineHeight = 0;
  /** Distance from the top of the drawn symbol to the point on the base line. */
  realBaseline = 0;
  subscriptOffset = 0;
  superscriptOffset = 0;
  /** True for symbols that are centred on the text of their line, such as icons and cards. */
  yJustify = false;
  symbolTexture: Texture | undefined = undefined;
  /**
   * True if the symbol has another colour than when it was measured. If its texture contains the colour, it
   * must be created again.
   */
  recolored = false;
  /** Skin of a symbol that a component draws. `renderer` is the component's class. */
  skin: string | undefined = undefined;
  renderer: (new () => object) | undefined = undefined;
  /** Set while the symbol can't be measured yet. Its "valid" event updates the layout. */
  validCaller: IEventCaller | undefined = undefined;

  constructor(public symbol: TextSymbol) {}
}
