import { Sprite, type Container, type Texture } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { ArrayUnique } from '../../core/utils/ArrayUnique';
import type { ImageStyles } from '../markup/SpecialSymbolConfig';
import { SymbolLocation } from '../markup/SymbolLocation';
import { copyTextStyle } from '../markup/TextStyle';
import { TextStyleHelper } from '../markup/TextStyleHelper';
import { TextSymbol } from '../markup/TextSymbol';
import { devicePixelRatio } from './devicePixelRatio';

/** Height at which an icon is centred, as a part of the text's base line. */
const JUSTIFY_SHARE = 0.8;
const AMOUNT_END = /[\d\p{Sc}]$/u;

const rightOf = (location: SymbolLocation | undefined): number =>
  location ? location.x + location.width : 0;

/** Line of a text. It positions its symbols, and can break, shorten and select itself. */
export class LineOfSymbols {
  /** Codes of characters after which a line can break. */
  static readonly CHAR_SPACE = 32;
  static readonly CHAR_SLASH = 47;
  /** Space before the dots of a shortened line. */
  static readonly DOTS_INDENT = 2;
  private static readonly _pool = new Set<LineOfSymbols>();

  readonly symbols = new ArrayUnique<SymbolLocation>();
  x = 0;
  y = 0;
  /** 0 means no limit. */
  maxLineWidth = 0;
  letterSpacing = 0;
  lineSpacing = 0;
  endsWithNewLine = false;

  private _lineHeight = 0;
  private _overallWidth = 0;
  private _overallHeight = 0;
  private _baseLine = 0;
  /** Base line after it was moved down for icons that are taller than the text. */
  private _baseLineJustified = 0;
  /** True if the line has text that icons can be centred on. */
  private _hasJustifyReference = false;
  private _lastWordWrapDelimiterIndex = -1;

  private _selectionTexture: Texture | undefined;
  private _selection: Sprite | undefined;
  private _selectionStart = -1;
  private _selectionEnd = -1;
  private _selectionContainer: Container | undefined;

  static getItemFromPool(): LineOfSymbols {
    for (const line of this._pool) {
      this._pool.delete(line);
      return line;
    }
    return new LineOfSymbols();
  }

  static returnItemToPool(line: LineOfSymbols | null | undefined): void {
    if (!line) return;
    line.clear();
    this._pool.add(line);
  }

  get lineHeight(): number {
    return this._lineHeight;
  }

  get overallWidth(): number {
    return this._overallWidth;
  }

  get overallHeight(): number {
    return this._overallHeight;
  }

  get baseLine(): number {
    return Math.max(this._baseLine, this._baseLineJustified);
  }

  /** True if the symbols need more space than the line has. Spaces at the end don't count. */
  get isOverflowed(): boolean {
    return (
      this.maxLineWidth > 0 &&
      this._overallWidth > this.maxLineWidth &&
      this._overallWidth - this.widthSpacesAtEndOfLine() > this.maxLineWidth
    );
  }

  /** Adds a symbol and sets its position. */
  addSymbol(location: SymbolLocation, previous?: SymbolLocation | undefined): void {
    const count = this.symbols.length;
    this.symbols.push(location);
    if (this.symbols.length === count) return;

    const { symbol } = location;
    let x = 0;
    if ((symbol.specialSymbolConfig?.styles as ImageStyles | undefined)?.align === 'right') {
      x = this.maxLineWidth - location.width;
    } else if (previous) {
      x = previous.x - previous.xOffset + previous.xAdvance + this.letterSpacing;
      if (location.kerningData) x += location.kerningData.get(previous.symbol.grapheme) ?? 0;
    }
    x += location.xOffset;
    location.x = devicePixelRatio() < 2 ? Math.round(x) : Math.round(x * 2) / 2;
    this._overallWidth = location.x + location.width;

    location.y = location.yOffset + location.superscriptOffset + location.subscriptOffset;
    if (location.yJustify) this.addJustified(location);
    else this.addReference(location);
    this.setLineHeightFromSymbol(location);

    // Keep two amounts such as stakes on one line if possible. If the slash doesn't fit, it moves to the next
    // line with its word. Otherwise the line would end in dots and hide digits.
    const breaksAtSlash =
      symbol.charCode === LineOfSymbols.CHAR_SLASH &&
      (this._lastWordWrapDelimiterIndex < 0 ||
        (!this.isOverflowed && !AMOUNT_END.test(previous?.symbol.grapheme ?? '')));
    if (breaksAtSlash || symbol.charCode === LineOfSymbols.CHAR_SPACE)
      this._lastWordWrapDelimiterIndex = count;
  }

  setLineHeightFromSymbol(location: SymbolLocation): void {
    const bottom = location.y + location.subscriptOffset;
    this._lineHeight = Math.max(this._lineHeight, bottom + location.fontLineHeight);
    this._overallHeight = Math.max(this._overallHeight, bottom + location.height);
  }

  /**
   * Moves everything after the last space or slash to the new line. If there is only one word, moves its last
   * symbol.
   */
  doWordWrap(newLine: LineOfSymbols): void {
    const { symbols } = this;
    if (symbols.length > 1) {
      const delimiter = this._lastWordWrapDelimiterIndex;
      const start = delimiter < 0 ? symbols.length - 1 : delimiter + 1;
      for (let i = start; i < symbols.length; i++) {
        newLine.addSymbol(symbols[i]!, i > start ? symbols[i - 1] : undefined);
      }
      symbols.length = start;
    }
    this._lastWordWrapDelimiterIndex = -1;
    this.recalculateLineSizeParameters();
    // Spaces at the end of a wrapped line don't affect its alignment.
    this._overallWidth = Math.min(this._overallWidth, this.textWidth);
  }

  /** Limits the line to the remaining height. */
  doVerticalSimpleCutOff(height: number): void {
    if (height > 0 && this.symbols.length) this._overallHeight = height;
    else this.clear();
  }

  /** Removes the symbols that start beyond the edge. */
  doHorizontalSimpleCutOff(): void {
    if (!this.isOverflowed) return;
    const { symbols, maxLineWidth } = this;
    while (symbols.length && symbols.at(-1)!.x > maxLineWidth) symbols.pop();
    if (symbols.length) this._overallWidth = maxLineWidth;
    else this.clear();
  }

  /** Ends the line with dots and keeps as much text as possible. `dot` is a measured dot. */
  doHorizontalDotCutOff(dot: SymbolLocation): void {
    const { symbols, maxLineWidth } = this;
    const roomForTwo = LineOfSymbols.DOTS_INDENT + 2 * dot.xAdvance;
    const roomForThree = roomForTwo + dot.xAdvance;
    let dots = 3;
    let length = symbols.length;
    if (maxLineWidth - rightOf(symbols.at(-1)) <= roomForThree) {
      do length--;
      while (length >= 0 && maxLineWidth - symbols[length]!.x < roomForTwo);
      if (length < 0) dots = 1;
      else if (maxLineWidth - symbols[length]!.x < roomForThree) dots = 2;
      while (length > 0 && symbols[length - 1]!.symbol.charCode === LineOfSymbols.CHAR_SPACE) length--;
      symbols.length = Math.max(0, length);
    }

    const before = (symbols.at(-1) ?? dot).symbol;
    const style = TextStyleHelper.getFromPool();
    style.configure(before);
    const { color } = style;
    TextStyleHelper.returnToPool(style);
    // Only the symbol's own alpha: the alpha of the field's style already applies to the whole field.
    const alpha = before.customStyle?.alpha;
    for (let i = 0; i < dots; i++) {
      const { grapheme, defaultStyle, customStyle } = dot.symbol;
      const symbol = new TextSymbol(grapheme, defaultStyle, { ...copyTextStyle(customStyle), color, alpha });
      const location = Object.assign(new SymbolLocation(symbol), dot, { symbol, recolored: true });
      location.width = Math.max(dot.width, dot.xAdvance);
      this.addSymbol(location, symbols.at(-1));
    }
    this.recalculateLineSizeParameters();
  }

  recalculateLineSizeParameters(): void {
    const last = this.symbols.at(-1);
    if (!last) {
      this.clear();
      return;
    }
    const width = last.x + last.width;
    const onlySpacesOverflow =
      width > this.maxLineWidth && width - this.widthSpacesAtEndOfLine() < this.maxLineWidth;
    this._overallWidth = onlySpacesOverflow ? this.maxLineWidth : width;
    this._overallHeight = 0;
    for (const { y, height } of this.symbols) this._overallHeight = Math.max(this._overallHeight, y + height);
  }

  /**
   * Returns the width of the spaces at the end. This is not the sum of their widths, because positions are
   * rounded.
   */
  widthSpacesAtEndOfLine(): number {
    return rightOf(this.symbols.at(-1)) - this.textWidth;
  }

  /** Width without the spaces at the end. */
  private get textWidth(): number {
    return rightOf(this.symbols.findLast(({ symbol }) => symbol.charCode !== LineOfSymbols.CHAR_SPACE));
  }

  /** Sets the texture of the selection mark. An existing mark stays as it is. */
  setSelectionTexture(texture: Texture | undefined): void {
    if (texture) this._selectionTexture = texture;
    else QVLog.error(`Problem with selection ${this.toText()}`, this);
  }

  /** Marks the symbols from `start` up to, but not including, `end`. With -1, removes the mark. */
  setSelection(start: number, end: number, container: Container): void {
    this._selectionStart = start;
    this._selectionEnd = end;
    this._selectionContainer = container;
    this.updateSelection();
  }

  updateSelection(): void {
    const start = this._selectionStart;
    const end = this._selectionEnd;
    if (start < 0 || end < 0 || !this._selectionContainer) {
      this._selection?.removeFromParent();
      return;
    }
    // Create the mark only when it is needed, because text is rarely selected.
    if (!this._selection && this._selectionTexture) this._selection = new Sprite(this._selectionTexture);
    const mark = this._selection;
    if (!mark) return;

    const { symbols } = this;
    const last = symbols.at(-1);
    const right = last ? last.x + Math.max(last.width, last.xAdvance) : 0;
    const left = symbols[start]?.x ?? right;
    mark.x = this.x + left;
    mark.y = this.y;
    mark.width = !last || start === end ? 1 : (symbols[end]?.x ?? right) - left;
    mark.height = this._lineHeight;
    mark.visible = true;
    this._selectionContainer.addChild(mark);
  }

  /** Clears the line. Keeps its selection mark for the next text. */
  clear(): void {
    this.symbols.length = 0;
    this.x = 0;
    this.y = 0;
    this.maxLineWidth = 0;
    this.letterSpacing = 0;
    this.lineSpacing = 0;
    this.endsWithNewLine = false;
    this._lineHeight = 0;
    this._overallWidth = 0;
    this._overallHeight = 0;
    this._baseLine = 0;
    this._baseLineJustified = 0;
    this._hasJustifyReference = false;
    this._lastWordWrapDelimiterIndex = -1;
    if (this._selection) {
      this._selection.visible = false;
      this._selection.removeFromParent();
    }
    this._selectionStart = -1;
    this._selectionEnd = -1;
    this._selectionContainer = undefined;
  }

  toText(): string {
    return this.symbols.map(location => location.symbol.grapheme).join('');
  }

  toString(): string {
    return '[- LineOfSymbols -]';
  }

  private addJustified(location: SymbolLocation): void {
    if (this._hasJustifyReference) {
      const shift = this.justify(location);
      if (shift > 0) this._baseLineJustified = Math.max(this._baseLineJustified, this._baseLine + shift);
    } else {
      this._baseLineJustified = Math.max(this._baseLineJustified, location.fontBaseLine);
    }
  }

  private addReference(location: SymbolLocation): void {
    this._baseLine = Math.max(this._baseLine, location.fontBaseLine);
    if (this._hasJustifyReference) return;
    this._hasJustifyReference = true;
    if (!this._baseLineJustified) return;

    let shift = 0;
    for (const symbol of this.symbols) if (symbol.yJustify) shift = Math.max(shift, this.justify(symbol));
    this._baseLineJustified = shift && this._baseLine + shift;
    if (!shift) return;
    this._lineHeight = 0;
    this._overallHeight = 0;
    for (const symbol of this.symbols) this.setLineHeightFromSymbol(symbol);
  }

  /** Centres an icon on the text. Returns how far the base line must move down. */
  private justify(location: SymbolLocation): number {
    const reference = this._baseLine * JUSTIFY_SHARE;
    const excess = location.fontBaseLine - reference;
    if (excess < 0) return 0;
    location.y = Math.round(excess / 2 + location.superscriptOffset + location.subscriptOffset);
    return excess - location.y;
  }
}
