/*
 * Turns laid out lines into sprites, components and line fragments. For each symbol, drawLine
 * configures one shared style helper, places the symbol, and then extends or closes the open
 * underline and strike-through. A run is drawn only once its last symbol is known, which is why
 * the previous symbol is kept. Subclasses supply the measures, finish each sprite and draw the
 * fragments.
 */
import type { Container, Texture } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import type { LineOfSymbols } from '../layout/LineOfSymbols';
import { isImageConfig } from '../markup/SpecialSymbolConfig';
import type { SymbolLocation } from '../markup/SymbolLocation';
import type { TextStyle } from '../markup/TextStyle';
import { TextStyleHelper } from '../markup/TextStyleHelper';
import type { TextSymbol } from '../markup/TextSymbol';
import type { ITextFieldRenderStrategy } from './ITextFieldRenderStrategy';
import { selectionTexture } from './selectionTexture';
import { SpritePainter, type PaintedSprite } from './SpritePainter';

/** Symbols in a row with the same underline or strike-through. The first symbol sets its style. */
export interface LineRun {
  /**
   * The run copies its colour, alpha and size, because the style helper is configured anew for the
   * next symbol.
   */
  readonly first: SymbolLocation;
  readonly color: number;
  readonly alpha: number;
  /**
   * Only strike-throughs compare the size. An underline continues through a change of size.
   */
  readonly size: number;
}

/** Component that shows a special symbol. */
type SkinRenderer = Container & {
  /**
   * If set, the component gets the location of its symbol as data.
   */
  readonly IDataElement?: boolean;
  data?: unknown;
  setSize(width: number, height: number): void;
};

/**
 * Symbols lower than the base line height divided by this, such as dots and dashes, don't lower a
 * strike-through.
 */
const LOW_SYMBOL = 2.5;

/**
 * Base of the strategies that draw every symbol as a sprite. It goes through the lines and adds underlines
 * and strike-throughs.
 */
export abstract class SpriteRenderStrategy implements ITextFieldRenderStrategy {
  /** Distance from the base line to the underline. */
  static readonly UNDERLINE_VERTICAL_INDENT = 2;

  /**
   * A line at y 100 with its base line at 20 has its underline at 122.
   */
  static getUnderlineY(line: LineOfSymbols): number {
    return line.y + line.baseLine + SpriteRenderStrategy.UNDERLINE_VERTICAL_INDENT;
  }

  /** Returns half the height of the lowest symbol. The last symbol doesn't count. */
  static getLineStrikeY(line: LineOfSymbols, from: SymbolLocation, to: SymbolLocation): number {
    const { symbols } = line;
    let height = Infinity;
    // If the run has a single symbol, both ends are the same and the loop doesn't run at all.
    for (let i = symbols.indexOf(from); symbols[i] && symbols[i] !== to; i++) {
      const symbol = symbols[i]!;
      // With a font base line of 20, symbols lower than 8 are skipped.
      if (symbol.height >= symbol.fontBaseLine / LOW_SYMBOL) height = Math.min(height, symbol.height);
    }
    // No symbol counted, so the height of the font's base line stands in. For 20, the line is 10
    // above the base line.
    if (height === Infinity) height = from.fontBaseLine;
    // The offsets of the first symbol are enough, because a strike-through ends where they change.
    // The superscript offset is negative and moves the line up.
    return line.y + line.baseLine - height / 2 + from.subscriptOffset + from.superscriptOffset;
  }

  abstract getSymbolLocation(
    symbol: TextSymbol,
    previous?: SymbolLocation | undefined,
  ): SymbolLocation | undefined;
  abstract getBaseLine(style: TextStyle, realFontSize?: number): number;
  abstract getLineHeight(style: TextStyle, realFontSize?: number): number;
  /** Completes the sprite of a symbol. */
  protected abstract drawSymbol(
    sprite: PaintedSprite,
    location: SymbolLocation,
    style: TextStyleHelper,
  ): void;
  /** Draws an underline or a strike-through from the first symbol of the run to the last. */
  protected abstract drawLineFragment(
    painter: SpritePainter,
    run: LineRun,
    last: SymbolLocation,
    x: number,
    y: number,
  ): void;

  getSelectionTexture(): Texture {
    return selectionTexture();
  }

  drawSymbols(lines: readonly LineOfSymbols[], container: Container | null | undefined): void {
    if (!container) return;
    const style = TextStyleHelper.getFromPool();
    // The painter counts the sprites used in this drawing, so the lines must share it, and end()
    // may only run after the last one.
    const painter = new SpritePainter(container);
    for (const line of lines) this.drawLine(painter, line, style);
    painter.end();
    TextStyleHelper.returnToPool(style);
  }

  private drawLine(painter: SpritePainter, line: LineOfSymbols, style: TextStyleHelper): void {
    // These functions are called without their class, so they must not use "this".
    const { getUnderlineY, getLineStrikeY } = SpriteRenderStrategy;
    const drawUnderline = (run: LineRun, last: SymbolLocation) =>
      this.drawLineFragment(painter, run, last, line.x, getUnderlineY(line));
    const drawStrike = (run: LineRun, last: SymbolLocation) =>
      this.drawLineFragment(painter, run, last, line.x, getLineStrikeY(line, run.first, last));

    let underline: LineRun | undefined;
    let strike: LineRun | undefined;
    let previous: SymbolLocation | undefined;
    for (const symbol of line.symbols) {
      // Everything below reads this style, so it must be configured before the symbol is placed or
      // compared.
      style.configure(symbol.symbol);
      this.placeSymbol(painter, line, symbol, style);

      // Subscript symbols and images interrupt an underline, but superscript symbols don't.
      const underlined =
        style.underline && !symbol.subscriptOffset && !isImageConfig(symbol.symbol.specialSymbolConfig);
      if (underline && !(underlined && hasLook(underline, symbol, style))) {
        // An open run implies an earlier symbol in this line, so previous is set.
        drawUnderline(underline, previous!);
        underline = undefined;
      }
      // Keeps a run that is still open and starts one only if there is none, perhaps because it
      // was just closed.
      if (underlined) underline ??= startRun(symbol, style);

      const struck = style.strike;
      // A strike-through depends on the height of its symbols, so unlike an underline it also ends
      // when the size or the offset changes.
      if (strike && !(struck && hasLook(strike, symbol, style) && isLevel(strike, symbol, style))) {
        drawStrike(strike, previous!);
        strike = undefined;
      }
      if (struck) strike ??= startRun(symbol, style);
      previous = symbol;
    }
    // Runs that reach the end of the line are closed here, so none continues into the next line.
    if (underline) drawUnderline(underline, previous!);
    if (strike) drawStrike(strike, previous!);
  }

  /** Draws a symbol on the base line of its line. */
  private placeSymbol(
    painter: SpritePainter,
    line: LineOfSymbols,
    location: SymbolLocation,
    style: TextStyleHelper,
  ): void {
    const { symbol, symbolTexture, skin, renderer, width, height } = location;
    const x = line.x + location.x;
    const y = Math.round(line.y + line.baseLine + location.y);
    // A skin takes precedence over a texture. Its component is created anew for each drawing, and
    // drawSymbol is not called for it.
    if (skin && renderer) {
      const component = new renderer() as SkinRenderer;
      // The data comes before the size, so the component can already use it in setSize.
      if (component.IDataElement) component.data = location;
      component.setSize(width, height);
      component.pivot.y = height;
      component.x = x;
      component.y = y;
      painter.add(component);
    } else if (symbolTexture) {
      // An image stands on the base line with its whole height, while a glyph may reach below it.
      const ascent = isImageConfig(symbol.specialSymbolConfig) ? height : location.realBaseline;
      const sprite = painter.sprite(symbolTexture, x, y - ascent);
      // A symbol 30 wide with a texture 60 wide gets a horizontal scale of 0.5. Equal sizes leave
      // the sprite unaltered.
      if (width !== symbolTexture.width || height !== symbolTexture.height) {
        sprite.alter().scale.set(width / symbolTexture.width, height / symbolTexture.height);
      }
      const alpha = symbol.customStyle?.alpha;
      // An alpha of 0 is applied too. Only a missing one keeps the default of the sprite.
      if (alpha !== undefined) sprite.alter().alpha = alpha;
      this.drawSymbol(sprite, location, style);
    }
  }
}

Interfaces.mark(SpriteRenderStrategy, 'ITextFieldRenderStrategy');

/**
 * This and the two functions below are constants defined after the class, which works because they
 * are first used when a line is drawn.
 */
const startRun = (first: SymbolLocation, style: TextStyleHelper): LineRun => ({
  first,
  color: style.color,
  alpha: first.symbol.customStyle?.alpha ?? 1,
  size: style.realSize,
});

/**
 * A missing alpha counts as 1, just as in startRun, so an explicit 1 doesn't split a line.
 */
const hasLook = (run: LineRun, symbol: SymbolLocation, style: TextStyleHelper): boolean =>
  run.color === style.color && run.alpha === (symbol.symbol.customStyle?.alpha ?? 1);

const isLevel = ({ first, size }: LineRun, symbol: SymbolLocation, style: TextStyleHelper): boolean =>
  first.subscriptOffset === symbol.subscriptOffset &&
  first.superscriptOffset === symbol.superscriptOffset &&
  size === style.realSize;
