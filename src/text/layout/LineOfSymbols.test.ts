/*
 * Checks where a line puts its symbols and how it breaks, shortens and marks them, using letters
 * of fixed size so that the expected numbers can be worked out by hand. Helpers build lines
 * through `addSymbol` and pass the previous symbol along, because a position is derived from it.
 * The tests share one pixel ratio through a mocked stage, so it is reset before each test.
 */
import type { Container, Texture } from 'pixi.js';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { SymbolLocation } from '../markup/SymbolLocation';
import { TextSymbol } from '../markup/TextSymbol';
import type { TextStyle } from '../markup/TextStyle';
import { LineOfSymbols } from './LineOfSymbols';

/**
 * `vi.mock` calls run before the imports, so the object that a factory uses must be hoisted too.
 */
const stage = vi.hoisted(() => ({ devicePixelRatio: 1 }));
vi.mock('../../display/stage/Resolution', () => ({ Resolution: { stage, constrainScale: 1 } }));
vi.mock('../../core/environment/AppInfo', () => ({ AppInfo: { mobile: true } }));
vi.mock('pixi.js', () => ({
  Sprite: class {
    x = 0;
    y = 0;
    width = 0;
    height = 0;
    visible = true;
    parent: unknown = null;
    removeFromParent() {
      this.parent = null;
    }
  },
}));

/** Creates a letter with width 10, base line 16 and line height 20. */
function letter(grapheme: string, values: Partial<SymbolLocation> = {}, customStyle?: TextStyle) {
  const location = new SymbolLocation(new TextSymbol(grapheme, { size: 16, color: 1 }, customStyle));
  const base = { width: 10, height: 12, xAdvance: 10, fontBaseLine: 16, fontLineHeight: 20 };
  return Object.assign(location, base, values);
}
const icon = (height: number) =>
  letter('card|Ah', { width: 30, height, yJustify: true, fontBaseLine: height, fontLineHeight: height });

/** Lays out the text as a field does: words that don't fit go to the next line. */
function wrap(text: string, maxLineWidth: number): LineOfSymbols[] {
  const lines = [new LineOfSymbols()];
  lines[0]!.maxLineWidth = maxLineWidth;
  for (const grapheme of text) {
    const line = lines.at(-1)!;
    line.addSymbol(letter(grapheme), line.symbols.at(-1));
    if (line.isOverflowed) {
      const next = new LineOfSymbols();
      next.maxLineWidth = maxLineWidth;
      line.doWordWrap(next);
      // A line with one symbol moves nothing when it overflows, so the new line can be empty. In
      // 'ab' at width 5, 'a' stays, and 'b' moves once it is added.
      if (next.symbols.length) lines.push(next);
    }
  }
  return lines;
}
const lineOf = (text: string, maxLineWidth = 0, values: Partial<SymbolLocation> = {}) => {
  const line = new LineOfSymbols();
  line.maxLineWidth = maxLineWidth;
  for (const grapheme of text) line.addSymbol(letter(grapheme, values), line.symbols.at(-1));
  return line;
};
const dot = () => letter('.', { width: 4, xAdvance: 4 });

beforeEach(() => {
  stage.devicePixelRatio = 1;
});

describe('placing', () => {
  it.each([
    [1, [0, 12, 25]],
    [2, [0, 12, 24.5]],
  ])('rounds to device pixels at ratio %d', (ratio, places) => {
    // The sum for c is 12 + 12.1 + 1 - 0.5 = 24.6. It becomes 25 at ratio 1, and 24.5 at ratio 2,
    // where half pixels are kept.
    stage.devicePixelRatio = ratio;
    const line = new LineOfSymbols();
    line.letterSpacing = 1;
    const kerningData = new Map([['b', -0.5]]);
    const a = letter('a', { xAdvance: 11 });
    const b = letter('b', { xAdvance: 12.1 });
    const c = letter('c', { xOffset: 0, kerningData });
    line.addSymbol(a);
    line.addSymbol(b, a);
    line.addSymbol(c, b);
    expect(line.symbols.map(symbol => symbol.x)).toEqual(places);
    expect(line.overallWidth).toBe(places[2]! + 10);
  });

  it('puts a right-aligned picture at the edge', () => {
    const line = lineOf('ab', 100);
    const picture = letter('image', { width: 30 });
    picture.symbol.specialSymbolConfig = { processorId: 'image', styles: { src: 'x', align: 'right' } };
    line.addSymbol(picture, line.symbols.at(-1));
    expect(picture.x).toBe(70);
  });

  // Icons are centred at 0.8 of the base line of 16. Taller ones move the base line down.
  it.each([
    [10, 0, 16],
    [32, 10, 25.2],
  ])('centres an icon with height %i before and after the text', (height, y, baseLine) => {
    const after = lineOf('a');
    after.addSymbol(icon(height), after.symbols[0]);
    const before = new LineOfSymbols();
    before.addSymbol(icon(height));
    expect(before.baseLine).toBe(height);
    before.addSymbol(letter('a'), before.symbols[0]);
    // For height 32, the excess over 0.8 * 16 = 12.8 is 19.2. Half of it, rounded, gives y = 10,
    // and the remaining 9.2 moves the base line to 25.2. Both orders agree, because the first
    // letter centres the icons that came before it.
    for (const line of [after, before]) {
      expect(line.symbols.find(symbol => symbol.yJustify)!.y).toBe(y);
      expect(line.baseLine).toBeCloseTo(baseLine);
      expect(line.lineHeight).toBe(Math.max(20, y + height));
    }
  });

  it('keeps the base line below the tallest of several icons and larger text', () => {
    const line = lineOf('a');
    line.addSymbol(icon(32), line.symbols.at(-1));
    line.addSymbol(icon(20), line.symbols.at(-1));
    // The second icon needs a shift of just 3.2, so the 9.2 of the taller one stays.
    expect(line.baseLine).toBeCloseTo(25.2);
    line.addSymbol(letter('B', { fontBaseLine: 40 }), line.symbols.at(-1));
    expect(line.baseLine).toBe(40);
  });
});

describe('wrapping', () => {
  it.each([
    ['ab cd', 45, ['ab ', 'cd']],
    ['ab/cd', 45, ['ab/', 'cd']],
    ['ab   cd', 45, ['ab   ', 'cd']],
    ['abcdef', 25, ['ab', 'cd', 'ef']],
    ['ab cd ef', 80, ['ab cd ef']],
    ['abcd/', 45, ['abcd/']],
    ['a bc/d', 45, ['a ', 'bc/d']],
    ['a b/cd', 45, ['a b/', 'cd']],
    ['a 1/$2', 45, ['a ', '1/$2']],
    ['a 12€/34€', 45, ['a ', '12€/', '34€']],
    ['ab', 5, ['a', 'b']],
    ['ab cd', 0, ['ab cd']],
  ])('breaks %j at width %i into %j', (text, width, result) => {
    // In 'a bc/d' the slash ends at 50 and doesn't fit, so the break stays at the space. A slash
    // after a digit or currency sign also leaves an earlier break in place, which keeps 1/$2
    // together. 12€/34€ still splits, because its slash is the first break on the new line.
    expect(wrap(text, width).map(line => line.toText())).toEqual(result);
  });

  it('a space never overflows the line, even if its position is rounded up', () => {
    const line = lineOf('ab', 20);
    // The space lands at 20.5 and is rounded to 21, so it ends at 31. Subtracting its width of 10
    // would leave 21, which is over the limit. Measuring from the end of b leaves 20.
    line.addSymbol(letter(' ', { kerningData: new Map([['b', 0.5]]) }), line.symbols.at(-1));
    expect([line.symbols.at(-1)!.x, line.isOverflowed]).toEqual([21, false]);
  });
});

describe('cutting', () => {
  // A dot is 4 wide, so two dots need 10 and three need 14.
  it.each([
    ['abc', 45, 'abc...'],
    ['abcdef', 45, 'abc...'],
    ['abcdef', 42, 'abc..'],
    ['ab cdef', 44, 'ab...'],
    ['abc', 9, '.'],
    ['abc', 0, '.'],
    ['', 50, '...'],
    ['', 14, '.'],
  ])('%j in width %i becomes %j', (text, width, result) => {
    const line = lineOf(text, width);
    // For 'abcdef' at 42, the dots replace the text from d at 30. That leaves 12, enough for two
    // dots but not for three. In 'ab cdef' the space before the dots is dropped as well.
    line.doHorizontalDotCutOff(dot());
    expect(line.toText()).toBe(result);
    // One dot stays even if it is wider than the line.
    expect(line.overallWidth).toBeLessThanOrEqual(Math.max(width, 4));
  });

  it('the dots have the colour of the text before them', () => {
    const line = new LineOfSymbols();
    line.maxLineWidth = 30;
    line.addSymbol(letter('a', {}, { color: 0xff0000, alpha: 0.5 }));
    line.doHorizontalDotCutOff(dot());
    expect(line.symbols[1]!.symbol.customStyle).toEqual({ color: 0xff0000, alpha: 0.5 });
    expect(line.symbols[1]!.symbol).not.toBe(line.symbols[2]!.symbol);

    // The alpha of the field's style already applies to the whole field, so the dots must not have it again.
    const faint = lineOf('a', 30);
    faint.symbols[0]!.symbol.defaultStyle.alpha = 0.5;
    faint.doHorizontalDotCutOff(dot());
    // `toEqual` ignores the undefined alpha that the cut writes here.
    expect(faint.symbols[1]!.symbol.customStyle).toEqual({ color: 1 });
  });

  it('clips without dots', () => {
    const line = lineOf('abcde', 25);
    line.doHorizontalSimpleCutOff();
    // c starts at 20, inside the edge, so it stays although it ends at 30. The width is capped at
    // 25.
    expect([line.toText(), line.overallWidth]).toEqual(['abc', 25]);
    line.doVerticalSimpleCutOff(7);
    expect(line.overallHeight).toBe(7);
    line.doVerticalSimpleCutOff(0);
    expect(line.toText()).toBe('');
  });
});

describe('selecting', () => {
  it('marks a range of symbols, and reuses the mark for the next text', () => {
    const marks: { x: number; width: number; height: number; visible: boolean }[] = [];
    const container = { addChild: (mark: (typeof marks)[0]) => marks.push(mark) } as unknown as Container;
    const line = lineOf('abc');
    line.x = 5;
    line.setSelectionTexture({} as Texture);
    line.setSelection(1, 3, container);
    // The mark starts at 5 + 10 for b. Index 3 is past the last symbol, so the right edge of c is
    // used: 30 - 10 = 20.
    expect(marks).toMatchObject([{ x: 15, width: 20, height: 20 }]);
    line.setSelection(3, 3, container);
    expect(marks[1]).toBe(marks[0]);
    expect(marks[0]).toMatchObject({ x: 35, width: 1 });

    LineOfSymbols.returnItemToPool(line);
    expect(marks[0]!.visible).toBe(false);
    expect(LineOfSymbols.getItemFromPool()).toBe(line);
    line.setSelection(0, 0, container);
    // The mark outlives the pool, so no texture has to be set again. Without symbols it is 1 wide
    // at the line's start.
    expect(marks[2]).toBe(marks[0]);
    expect(marks[0]).toMatchObject({ x: 0, width: 1 });
  });
});
