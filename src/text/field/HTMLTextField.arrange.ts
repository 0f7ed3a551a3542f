/*
 * Breaks parsed symbols into lines, shrinks or cuts them to the field's limits, and moves the
 * lines to their alignment. The steps share their state through the field, above all
 * `_filledLines`, whose lines come from a pool and go back to it when they are dropped. The layout
 * runs again in full for each smaller font size, and once more if the alternative text takes over.
 * The order within a layout matters: the box is fitted to what remains after cutting, and
 * alignment needs the final box.
 */
import { QVLog } from '../../core/log/QVLog';
import { devicePixelRatio } from '../layout/devicePixelRatio';
import { LineOfSymbols } from '../layout/LineOfSymbols';
import { isImageConfig } from '../markup/SpecialSymbolConfig';
import type { SymbolLocation } from '../markup/SymbolLocation';
import { copyTextStyle } from '../markup/TextStyle';
import { TextSymbol } from '../markup/TextSymbol';
import type { HTMLTextField } from './HTMLTextField';
import { arrangeLinks } from './HTMLTextField.links';
import { LINE_X_OFFSETS, LINE_Y_OFFSETS, TEXT_FIELD_MAX_HEIGHT, TEXT_FIELD_MAX_WIDTH } from './limits';

/** Maximum number of lines that one symbol can be moved to. */
const MAX_WRAPS = 10;
/**
 * First pass at which shrinking stops although the width still changes. Passes 1 to 10 set the
 * modifiers -1 to -10. If pass 11 is the first to find an unchanged width, one more step follows.
 */
const LAST_SHRINK = 11;

interface Limits {
  readonly width: number;
  readonly height: number;
  readonly minWidth: number;
  readonly minHeight: number;
}

const leftOfLines = (): number => LINE_X_OFFSETS * devicePixelRatio();

/** Lays out the text. Uses a smaller font if the field has `autoScale` and the text doesn't fit. */
export function arrangeText(field: HTMLTextField): void {
  // Clears what the previous layout left behind. Without this, a text that was once shrunk would
  // keep its small font even after it became shorter.
  field._mainTextReplacedByAlternativeText = false;
  field._textStyle.sizeModifierAutoScale = 0;
  field._useAutoScaleLimitReached = false;
  arrangeChars(field, field._parsedText);
  if (field.autoScale && field._maxWidth) shrinkToFit(field);
}

/** Reduces the font size step by step until the text fits or can't get smaller. */
function shrinkToFit(field: HTMLTextField): void {
  // NaN equals no number, so the first pass can't count as unchanged.
  let lastWidth = NaN;
  let wasEqual = false;
  for (let passes = 1; field._textWidth > field._maxWidth; passes++) {
    const isEqual = field._textWidth === lastWidth;
    // Sizes are rounded, so a single step may change nothing. Two such steps in a row mean that the text
    // can't get smaller.
    if (isEqual ? wasEqual : passes >= LAST_SHRINK) {
      QVLog.warn(`autoScale limit reached iters:${passes} ${field._label}`, field);
      field._useAutoScaleLimitReached = true;
      arrangeChars(field, field._parsedText);
      return;
    }
    wasEqual = isEqual;
    lastWidth = field._textWidth;
    field._textStyle.sizeModifierAutoScale = -passes;
    arrangeChars(field, field._parsedText);
  }
}

/** Puts the symbols into lines, cuts the text if it doesn't fit, and positions the lines in the box. */
function arrangeChars(field: HTMLTextField, symbols: readonly TextSymbol[]): void {
  const lines = field._filledLines;
  for (const symbol of symbols) field.modifySpecialSymbol(symbol);
  // Lines go back to the pool before the array is emptied, because afterwards nothing here refers
  // to them. The array itself is kept and refilled.
  for (const line of lines) LineOfSymbols.returnItemToPool(line);
  lines.length = 0;
  field._isTextCutOff = false;
  const replaced = field._mainTextReplacedByAlternativeText;
  field._links = replaced ? field._alternativeTextLinks : field._mainTextLinks;

  const limits = limitsOf(field);
  fillLines(field, symbols, limits.width);
  const last = lines.at(-1)!;
  // Measured before cutting, so that `shrinkToFit` compares the full width of the text with the
  // maximum.
  field._textWidth = widthOf(lines);
  field._textHeight = last.y + last.lineHeight;

  const mustBeCut = lines.some(line => line.isOverflowed || line.y + line.lineHeight > limits.height);
  if (mustBeCut && !replaced && field.shouldCutOff && field._useAlternativeTextForCutOff) {
    // Set before the nested call, so the alternative text can't be replaced again and is cut if it
    // doesn't fit either. The nested call does all remaining steps, hence the return.
    field._mainTextReplacedByAlternativeText = true;
    arrangeChars(field, field._parsedAlternativeTextForCutOff);
    return;
  }
  if (mustBeCut || field._maxChars > 0) doCutOff(field, limits.height);
  if (field._isAutoSize) fitBox(field, limits);
  doHorizontalAlignment(field);
  doVerticalAlignment(field);
  if (field._links.length) arrangeLinks(field);
  field.refreshClickable();
}

/**
 * A fixed box is its own limit and has no minimum. An auto-sized field uses its maximum, where 0
 * means none and selects the general limit. With a maximum width of 100 and a line offset of 2,
 * lines may be 96 wide. Minimums are capped, so they can't exceed the maximums.
 */
function limitsOf(field: HTMLTextField): Limits {
  const { _hitArea: box, _minWidth, _maxWidth, _minHeight, _maxHeight } = field;
  if (!field._isAutoSize) return { width: box.width, height: box.height, minWidth: 0, minHeight: 0 };
  const width = _maxWidth ? Math.max(1, _maxWidth - 2 * leftOfLines()) : TEXT_FIELD_MAX_WIDTH;
  const height = _maxHeight || TEXT_FIELD_MAX_HEIGHT;
  return {
    width,
    height,
    minWidth: Math.min(_minWidth, width),
    minHeight: Math.min(_minHeight, height),
  };
}

/**
 * The line being filled isn't in `_filledLines` yet; `addNewLine` puts it there when the next one
 * starts. That is why `lines.at(-1)` means the line before the current one in this function.
 */
function fillLines(field: HTMLTextField, symbols: readonly TextSymbol[], width: number): void {
  const lines = field._filledLines;
  const { wordWrap } = field._textStyle;
  let line = addNewLine(field, width);
  /**
   * True if the current line is empty and the line before it was wrapped. The symbols there are wider than a
   * line, so they stayed.
   */
  const isSpare = () => !line.symbols.length && lines.at(-1)?.endsWithNewLine === false;
  for (let i = 0; i < symbols.length; i++) {
    const symbol = symbols[i]!;
    if (symbol.isNewLine) {
      // Wrapping has already opened an empty line. The line break takes over that line instead of
      // adding another, which would show as a blank line.
      if (isSpare()) {
        lines.at(-1)!.endsWithNewLine = true;
        continue;
      }
      line.endsWithNewLine = true;
      line = addNewLine(field, width, line, symbol);
      continue;
    }
    let previous = line.symbols.at(-1);
    // A picture has its own line.
    if (previous && (isPicture(symbol) || isPicture(previous.symbol))) {
      line = addNewLine(field, width, line, symbol);
      previous = undefined;
    }
    const location = field.getSymbolLocation(symbol, previous);
    if (!location) {
      QVLog.warn(`Trouble with symbol №${i}: ${symbol.grapheme}`, field);
      continue;
    }
    line.addSymbol(location, previous);
    if (!wordWrap) continue;
    // The symbol is added first and the overflow is resolved afterwards. The next line can
    // overflow as well, so this repeats, at most 10 times per symbol.
    for (let wraps = 0; line.isOverflowed; wraps++) {
      if (wraps === MAX_WRAPS) {
        QVLog.error(`Something wrong with ${field.name}, label:${field._label}`, field);
        break;
      }
      const next = addNewLine(field, width, line, symbol);
      line.doWordWrap(next);
      line = next;
    }
  }

  if (isSpare()) {
    LineOfSymbols.returnItemToPool(line);
    return;
  }
  if (!line.lineHeight && symbols.length) setHeightOfSpace(field, line, symbols.at(-1));
  // Pushed even if it is empty, so a text without symbols still has one line. The later steps read
  // the first and last line without a check and depend on this.
  lines.push(line);
}

const isPicture = (symbol: TextSymbol): boolean => isImageConfig(symbol.specialSymbolConfig);

/** Finishes the current line and returns a new one below it. */
function addNewLine(
  field: HTMLTextField,
  width: number,
  current?: LineOfSymbols,
  symbol?: TextSymbol,
): LineOfSymbols {
  const { lineSpacing = 0, letterSpacing = 0 } = field._textStyle;
  const line = LineOfSymbols.getItemFromPool();
  if (field._renderStrategy) line.setSelectionTexture(field._renderStrategy.getSelectionTexture());
  line.maxLineWidth = width;
  line.lineSpacing = lineSpacing;
  line.letterSpacing = letterSpacing;
  line.x = leftOfLines();
  line.y = LINE_Y_OFFSETS;
  if (current) {
    // An empty line needs its height before the next position is computed, or the next line would
    // move up into its place. With y = 2, a height of 20 and a spacing of 4, the next line starts
    // at 26.
    if (!current.lineHeight) setHeightOfSpace(field, current, symbol);
    line.y = current.y + current.lineHeight + lineSpacing;
    field._filledLines.push(current);
  }
  return line;
}

/** Gives an empty line the height of a space in the style of the symbol. */
function setHeightOfSpace(field: HTMLTextField, line: LineOfSymbols, symbol: TextSymbol | undefined): void {
  const space = new TextSymbol(' ', field._textStyle, copyTextStyle(symbol?.customStyle));
  const location = field.getSymbolLocation(space);
  if (location) line.setLineHeightFromSymbol(location);
}

/**
 * Counts the offset on both sides, the left one through `line.x`. This holds only before
 * horizontal alignment, which overwrites `x`.
 */
function widthOf(lines: readonly LineOfSymbols[]): number {
  let width = 0;
  for (const line of lines) width = Math.max(width, line.x + line.overallWidth + leftOfLines());
  return Math.ceil(width);
}

function doCutOff(field: HTMLTextField, height: number): void {
  const lines = field._filledLines;
  const dot = field.shouldCutOff ? field.getSymbolLocation(new TextSymbol('.', field._textStyle)) : undefined;
  const dropLast = () => {
    LineOfSymbols.returnItemToPool(lines.pop());
    field._isTextCutOff = true;
  };

  while (lines.length > 1 && lines.at(-1)!.y > height) dropLast();
  const last = lines.at(-1)!;
  if (last.y + last.overallHeight > height) {
    field._isTextCutOff = true;
    if (!dot) {
      last.doVerticalSimpleCutOff(height - last.y);
      // Remove an emptied line, because the height of the text is measured up to its last line.
      if (!last.symbols.length && lines.length > 1) dropLast();
    } else if (lines.length > 1) {
      dropLast();
      lines.at(-1)!.doHorizontalDotCutOff(dot);
    }
  }
  for (const line of lines) {
    if (!line.isOverflowed) continue;
    field._isTextCutOff = true;
    if (dot) line.doHorizontalDotCutOff(dot);
    else line.doHorizontalSimpleCutOff();
  }
  if (field._maxChars > 0) cutChars(field, dot, dropLast);
}

/** Removes the symbols beyond the field's `maxChars`. */
function cutChars(field: HTMLTextField, dot: SymbolLocation | undefined, dropLast: () => void): void {
  const lines = field._filledLines;
  let count = 0;
  // The search stops at the line that reaches the limit, so `count` then includes that line but
  // none after it. With a limit of 5 and lines of 3 and 4 symbols, `count` is 7 and the second
  // line keeps 4 - (7 - 5) = 2.
  const index = lines.findIndex(line => (count += line.symbols.length) >= field._maxChars);
  if (index < 0) return;
  while (lines.length > index + 1) dropLast();
  const line = lines[index]!;
  const length = line.symbols.length - (count - field._maxChars);
  // The limit falls exactly on the end of the line, so the line stays whole and gets no dots.
  if (length === line.symbols.length) return;
  field._isTextCutOff = true;
  if (dot) {
    // Narrows the line to the start of the first excess symbol plus room for three dots.
    line.maxLineWidth = line.symbols[length]!.x + LineOfSymbols.DOTS_INDENT + 3 * dot.xAdvance;
    line.doHorizontalDotCutOff(dot);
  } else {
    line.symbols.length = length;
    line.recalculateLineSizeParameters();
  }
}

/**
 * Raises the size to the minimum first and then caps it at the limit: a text 80 wide with a
 * minimum of 100 and a limit of 300 gives 100.
 */
function fitBox(field: HTMLTextField, limits: Limits): void {
  const last = field._filledLines.at(-1)!;
  const width = Math.min(Math.max(widthOf(field._filledLines), limits.minWidth), limits.width);
  const height = Math.min(Math.max(last.y + last.lineHeight, limits.minHeight), limits.height);
  field._hitArea.width = width;
  field._hitArea.height = height;
  field.renderSize(width, height);
}

const isScaled = ({ scale }: HTMLTextField): boolean => scale.x !== 1 || scale.y !== 1;

function doHorizontalAlignment(field: HTMLTextField): void {
  const align = field._hAlign || field._textStyle.align || 'left';
  // Lines already have their left position from `addNewLine`.
  if (align === 'left') return;
  const scaled = isScaled(field);
  for (const line of field._filledLines) {
    const room = field._hitArea.width - line.overallWidth;
    if (align !== 'center') line.x = room;
    else line.x = scaled ? room / 2 : Math.round(room / 2);
  }
}

/**
 * Moves all lines by the same amount, which keeps their spacing. With a box height of 100, a first
 * line at 2 and the text ending at 42, the room is 60: centring shifts by 30 - 2 = 28, bottom
 * alignment by 58. Text higher than the box gives negative room and moves up.
 */
function doVerticalAlignment(field: HTMLTextField): void {
  const { _filledLines: lines, _vAlign, _hitArea } = field;
  if (_vAlign !== 'center' && _vAlign !== 'bottom') return;
  const first = lines[0]!;
  const last = lines.at(-1)!;
  const room = _hitArea.height - (last.y + last.lineHeight - first.y);
  let shift = (_vAlign === 'center' ? room / 2 : room) - first.y;
  if (_vAlign === 'center' && !isScaled(field)) shift = Math.round(shift);
  for (const line of lines) line.y += shift;
}
