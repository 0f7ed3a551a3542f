/*
 * Translates between points, places in a laid-out text and character offsets, and marks ranges of
 * places. The functions that take lines walk them from the top and use placesOf() to step over
 * each one, so clicks, carets and selections count places in the same way. The two cursor
 * functions at the end work on parsed symbols and need no layout. No state is kept here, so a
 * result is valid only for the lines it was computed from.
 */
import type { Container } from 'pixi.js';
import { devicePixelRatio } from '../layout/devicePixelRatio';
import type { LineOfSymbols } from '../layout/LineOfSymbols';
import type { SymbolLocation } from '../markup/SymbolLocation';
import type { TextSymbol } from '../markup/TextSymbol';
import { LINE_X_OFFSETS } from './limits';

// Positions in a text count its symbols, and one more for each line break.

type Lines = readonly LineOfSymbols[];

const placesOf = ({ symbols, endsWithNewLine }: LineOfSymbols): number =>
  symbols.length + (endsWithNewLine ? 1 : 0);

const fullWidth = ({ width, xAdvance }: SymbolLocation): number => Math.max(width, xAdvance);

export function getClickedPlaceParams(lines: Lines, x: number, y: number) {
  if (!lines.length) return { index: -1, position: -1 };
  // A point above the text belongs to the first line, and one below it to the last.
  const found = lines.findIndex(line => line.y + line.lineHeight >= y);
  const row = found < 0 ? lines.length - 1 : found;
  let base = 0;
  for (let i = 0; i < row; i++) base += placesOf(lines[i]!);

  const { symbols, x: lineX } = lines[row]!;
  let nearest = { index: 0, position: 0 };
  let distance = Infinity;
  for (const [index, symbol] of symbols.entries()) {
    const left = lineX + symbol.x;
    // Skips symbols whose middle isn't right of x, so the caret goes behind them: with symbols 10
    // wide, x = 14 gives the place before the second.
    if (left + fullWidth(symbol) / 2 <= x || Math.abs(left - x) >= distance) continue;
    distance = Math.abs(left - x);
    nearest = { index, position: left };
  }
  const last = symbols.at(-1);
  if (last) {
    const right = lineX + last.x + fullWidth(last);
    if (Math.abs(right - x) < distance) nearest = { index: symbols.length, position: right - 2 };
  }
  return { index: base + nearest.index, position: nearest.position };
}

export function charPositionAtIndex(lines: Lines, index: number): { x: number; y: number } {
  if (!lines.length || index < 0) return { x: 0, y: 0 };
  let row = 0;
  let place = index;
  // The strict comparison keeps the place behind a line's last symbol on that line, even if the
  // line was wrapped there.
  while (row < lines.length - 1 && lines[row]!.symbols.length < place) place -= placesOf(lines[row++]!);
  const { symbols, x, y } = lines[row]!;
  const symbol = symbols[place];
  const last = symbols.at(-1);
  if (!last) return { x: LINE_X_OFFSETS * devicePixelRatio(), y: y - 1 };
  return { x: x + (symbol ? symbol.x : last.x + fullWidth(last)) - 1, y: y - 1 };
}

export function setSelection(lines: Lines, from: number, to: number, container: Container): void {
  const first = Math.min(from, to);
  const last = Math.max(from, to);
  let base = 0;
  for (const line of lines) {
    const { length } = line.symbols;
    let start = -1;
    // From 2 to 8 in "abcdef", a break and "gh", the first line gets 2 to 6 and the second, with
    // base 7, gets 0 to 1.
    if (first >= base && first < base + length) start = first - base;
    else if (first < base && last >= base) start = 0;
    let end = -1;
    if (last >= base && last < base + length) end = last - base;
    else if (last >= base + length) end = length;
    line.setSelection(start, end, container);
    base += placesOf(line);
  }
}

export function getCorrectCursorIndex(symbols: readonly TextSymbol[], characterIndex: number): number {
  let characters = 0;
  for (const [index, { grapheme }] of symbols.entries()) {
    // An offset inside a grapheme moves on to the next symbol.
    if (characterIndex <= characters) return index;
    characters += grapheme.length;
  }
  return symbols.length;
}

export function getNativeCursorIndex(symbols: readonly TextSymbol[], symbolIndex: number): number {
  let characters = 0;
  for (const { grapheme } of symbols.slice(0, symbolIndex)) characters += grapheme.length;
  return characters;
}
