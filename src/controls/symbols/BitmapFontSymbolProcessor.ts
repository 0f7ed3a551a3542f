/*
 * Turns codes in a text into glyphs of a bitmap font. `setConfig` fills a map from codes to glyph
 * bindings, and `measure` later looks up a code there and copies the metrics of its glyph into the
 * symbol's location. So the configuration has to come before the first layout; until then no code
 * has a binding, and each lookup ends with a warning.
 */
import { BitmapFonts } from '../../assets/fonts/BitmapFonts';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import type { SpecialSymbolConfig } from '../../text/markup/SpecialSymbolConfig';
import type { SymbolLocation } from '../../text/markup/SymbolLocation';
import { TextStyleHelper } from '../../text/markup/TextStyleHelper';
import { kerningOf } from '../../text/render/BitmapRenderStrategy';
import { CodeProcessor } from './CodeProcessor';

interface Binding {
  /** The code in the text. */
  readonly _appearance: string;
  /** The id of the glyph. */
  readonly _id: string;
  readonly _colorize?: boolean;
}

/** Content of the resource "emoticon_bindings". */
export interface EmoticonBindings {
  readonly bindings?: { readonly emoticon?: readonly Binding[] };
}

/** Shows codes as glyphs of the emoticon font. Removes codes that have no glyph. */
export abstract class BitmapFontSymbolProcessor extends CodeProcessor {
  private readonly _bindings = new Map<string, Binding>();

  setConfig(config: EmoticonBindings | undefined): void {
    const bindings = config?.bindings?.emoticon;
    if (!bindings) return QVLog.error('invalid config', this);
    for (const binding of bindings) {
      // `search` ignores the `lastIndex` of a global expression, so the shared patterns give the
      // same answer for every binding. `test` would continue from its last match.
      if (this.checkers.some(checker => binding._appearance.search(checker) >= 0)) {
        this._bindings.set(binding._appearance, binding);
      }
    }
    QVLog.info(`${this.constructor.name} configured with ${this.checkers.length} checkers`, this);
  }

  protected override measure(
    location: SymbolLocation,
    code: string,
    config: SpecialSymbolConfig,
  ): SymbolLocation {
    const { symbol } = location;
    // A code in parentheses is looked up in lower case, so its key in the configuration must be in
    // lower case, too. Card codes keep their case: "Ah" is looked up as "Ah".
    const binding = this._bindings.get(code.startsWith('(') ? code.toLowerCase() : code);
    if (!binding) {
      QVLog.warn(`Error with special symbol ${symbol.grapheme}`, this);
      return location;
    }
    if (!binding._colorize && symbol.customStyle) {
      // Don't change the original style, because the letters around the symbol use it, too.
      const { color: _color, ...uncoloured } = symbol.customStyle;
      symbol.customStyle = uncoloured;
    }
    config.symbolID = binding._id;
    // Must be created after the custom style has been replaced, so that it is built from the style
    // without colour.
    const style = new TextStyleHelper(symbol);
    const glyph = BitmapFonts.getChar(symbol, style);
    const base = BitmapFonts.getBaseLine('', symbol, style);
    // The advance gets extra room: 4 at a device pixel ratio of 2. With a baseline of 27, a
    // subscript is shifted by 10 and a superscript by -10.
    return Object.assign(location, {
      width: glyph.width,
      height: glyph.height,
      realBaseline: base,
      fontBaseLine: base,
      fontLineHeight: BitmapFonts.getLineHeight('', symbol, style),
      xAdvance: glyph.xAdvance + 2 * Resolution.stage.devicePixelRatio,
      xOffset: glyph.xOffset,
      yOffset: glyph.yOffset - 2,
      kerningData: kerningOf(glyph),
      symbolTexture: glyph.texture,
      subscriptOffset: style.subscript ? Math.round(base / 2.7) : 0,
      superscriptOffset: style.superscript ? -Math.round(base / 2.7) : 0,
    });
  }
}
