import type { SpecialSymbolConfig } from './SpecialSymbolConfig';
import type { TextStyle } from './TextStyle';

/** The graphemes that end a line. */
export const NEW_LINE_SYMBOLS: readonly string[] = ['\n', '\r', '\r\n'];

const NO_STYLE: TextStyle = Object.freeze({});

/** One drawn grapheme of a text, or a whole special symbol such as a card or a smile. */
export class TextSymbol {
  /** The UTF-16 code of a grapheme of one unit, else -1. */
  charCode: number;
  isNewLine: boolean;
  specialSymbolConfig: SpecialSymbolConfig | undefined = undefined;

  /**
   * @param defaultStyle the style of the field, shared by all its symbols
   * @param customStyle the formatting of this one symbol, its own; absent in plain texts
   */
  constructor(
    public grapheme: string,
    public defaultStyle: TextStyle,
    public customStyle?: TextStyle | undefined,
  ) {
    this.charCode = grapheme.length === 1 ? grapheme.charCodeAt(0) : -1;
    this.isNewLine = NEW_LINE_SYMBOLS.includes(grapheme);
  }

  /** Lets go of both styles. */
  release(): void {
    this.defaultStyle = NO_STYLE;
    this.customStyle = undefined;
  }
}
