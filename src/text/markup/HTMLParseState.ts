import type { HtmlParserParameters } from './HtmlParserParameters';
import type { Link } from './Link';
import { copyTextStyle, type TextStyle } from './TextStyle';
import { TextSymbol } from './TextSymbol';

/** State of one parsing run. Tags read and change it. */
export class HTMLParseState {
  /** The open link. */
  link: Link | undefined = undefined;
  /** Old values of style properties that open tags have changed, innermost last. */
  private readonly _saved: unknown[] = [];

  constructor(
    readonly symbols: TextSymbol[],
    readonly defaultStyle: TextStyle,
    /** Current formatting. Each symbol gets a copy. */
    readonly style: TextStyle,
    readonly parameters: HtmlParserParameters,
  ) {}

  get plainText(): string[] {
    return this.parameters.textWithoutFormatting;
  }

  save(keys: readonly (keyof TextStyle)[]): void {
    for (const key of keys) this._saved.push(this.style[key]);
  }

  restore(keys: readonly (keyof TextStyle)[]): void {
    for (let i = keys.length - 1; i >= 0; i--) {
      (this.style as Record<string, unknown>)[keys[i]!] = this._saved.pop();
    }
  }

  /** Adds a number to a property that may be undefined. */
  increase(key: 'sizeModifier' | 'listItemIndent', amount: number): void {
    this.style[key] = (this.style[key] || 0) + amount;
  }

  emit(grapheme: string, plain = grapheme): TextSymbol {
    const symbol = new TextSymbol(grapheme, this.defaultStyle, copyTextStyle(this.style));
    this.symbols.push(symbol);
    this.plainText.push(plain);
    return symbol;
  }

  /** Adds characters for a tag. In the plain text, each of them is a line break. */
  write(characters: string): void {
    for (const character of characters) this.emit(character, '\n');
  }

  /** True if the current line is empty or has only spaces. */
  isLineBlank(): boolean {
    const text = this.plainText;
    for (let i = text.length - 1; i >= 0; i--) {
      if (text[i] === '\n') return true;
      if (text[i] !== ' ') return false;
    }
    return true;
  }
}
