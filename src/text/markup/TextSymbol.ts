import type { SpecialSymbolConfig } from './SpecialSymbolConfig';
import type { TextStyle } from './TextStyle';

/** Graphemes that end a line. */
export const NEW_LINE_SYMBOLS: readonly string[] = ['\n', '\r', '\r\n'];

const NO_STYLE: TextStyle = Object.freeze({});

/** Grapheme of a text, or a special symbol such as a card or an emoticon. */
export class TextSymbol {
  /** UTF-16 code of a grapheme with one code unit, otherwise -1. */
  charCode: number;
  isNewLine: boolean;
  specialSymbolConfig: SpecialSymbolConfig | undefined = undefined;

  /**
   * @param defaultStyle the style of the field, shared by all its symbols
   * @param customStyle the formatting of only this symbol, missing in plain texts
   */
  constructor(
    public grapheme: string,
    public defaultStyle: TextStyle,
    public customStyle?: TextStyle | undefined,
  ) {
    this.charCode = grapheme.length === 1 ? grapheme.charCodeAt(0) : -1;
    this.isNewLine = NEW_LINE_SYMBOLS.includes(grapheme);
  }

  /** Removes both styles. */
  release(): void {
    this.defaultStyle = NO_STYLE;
    this.customStyle = undefined;
  }
}
