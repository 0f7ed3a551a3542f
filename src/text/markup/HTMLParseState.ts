import type { HtmlParserParameters } from './HtmlParserParameters';
import type { Link } from './Link';
import { copyTextStyle, type TextStyle } from './TextStyle';
import { TextSymbol } from './TextSymbol';

/** One parse under way: what the tags read and change. */
export class HTMLParseState {
  /** The open link. */
  link: Link | undefined = undefined;
  /** Values of style properties that open tags changed, innermost last. */
  private readonly _saved: unknown[] = [];

  constructor(
    readonly symbols: TextSymbol[],
    readonly defaultStyle: TextStyle,
    /** The formatting in force; each symbol gets a copy. */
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

  /** Adds a number to a property that may not be set yet. */
  increase(key: 'sizeModifier' | 'listItemIndent', amount: number): void {
    this.style[key] = (this.style[key] || 0) + amount;
  }

  emit(grapheme: string, plain = grapheme): TextSymbol {
    const symbol = new TextSymbol(grapheme, this.defaultStyle, copyTextStyle(this.style));
    this.symbols.push(symbol);
    this.plainText.push(plain);
    return symbol;
  }

  /** Emits characters that a tag adds; in the plain text each of them is a line break. */
  write(characters: string): void {
    for (const character of characters) this.emit(character, '\n');
  }

  /** Whether nothing but spaces stands on the current line. */
  isLineBlank(): boolean {
    const text = this.plainText;
    for (let i = text.length - 1; i >= 0; i--) {
      if (text[i] === '\n') return true;
      if (text[i] !== ' ') return false;
    }
    return true;
  }
}
