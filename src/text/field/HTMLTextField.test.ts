// @vitest-environment happy-dom
import { Container } from 'pixi.js';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import type { NativePointerEvent } from '../../display/objects/MouseSupport';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { useTestStage } from '../../framework/components/testStage';
import { LinkState } from '../markup/LinkState';
import type { SpecialSymbolProcessor } from '../markup/SpecialSymbolProcessor';
import { HTMLTextField } from './HTMLTextField';
import { TestStrategy } from './testFields';

let stage: ReturnType<typeof useTestStage>;
let strategy: TestStrategy;

beforeEach(() => {
  stage = useTestStage();
  strategy = new TestStrategy();
  // A field looks up its strategy in this shared map when it is constructed, so the entries must
  // be replaced before a test creates one.
  for (const id of ['mixed', 'bitmap']) HTMLTextField.RENDER_STRATEGIES.set(id, strategy);
});

/**
 * The settings go through the setters while the field has no parent, so they draw nothing yet.
 * Without a width, the box keeps its initial size of 1 by 1. The last call draws only if a change
 * is still pending, as it is for a field that sizes itself.
 */
function put(settings: Partial<HTMLTextField>, width = 0, height = 0): HTMLTextField {
  const field = Object.assign(new HTMLTextField(), settings);
  stage.addChild(field);
  if (width) field.setSize(width, height);
  field.forceRedraw(true);
  return field;
}

describe('arranging', () => {
  const plain = { useCutOff: false };
  const wrap = { wordWrap: true };
  test.each<[string, Partial<HTMLTextField>, number, number, string[], boolean]>([
    ['a\nb\n', {}, 100, 100, ['a', 'b', ''], false],
    ['ab cd', wrap, 45, 100, ['ab ', 'cd'], false],
    ['abcd', wrap, 25, 100, ['ab', 'cd'], false],
    ['ab', wrap, 5, 100, ['.', '.'], true],
    ['abcd/\nef', { ...wrap, ...plain }, 45, 100, ['abcd/', 'ef'], true],
    ['a\nb\nc', {}, 60, 20, ['a...'], true],
    ['a\nb\nc', plain, 60, 20, ['a', 'b'], true],
    ['abcdef', {}, 45, 20, ['abc...'], true],
    ['abcdef', plain, 45, 20, ['abcde'], true],
    ['abcd\nefgh\nijkl\nmnop', { maxChars: 5 }, 100, 100, ['abcd', 'e...'], true],
    ['abcd\nefgh\nijkl\nmnop', { ...plain, maxChars: 5 }, 100, 100, ['abcd', 'e'], true],
    ['abcd\nefgh', { maxChars: 4 }, 100, 100, ['abcd'], true],
    ['any', {}, 0, 0, ['.'], true],
  ])('%j with %j in %i by %i', (label, settings, width, height, lines, isCutOff) => {
    const field = put({ label, ...settings }, width, height);
    expect(strategy.drawn).toEqual(lines);
    expect(field.isCutOff()).toBe(isCutOff);
  });

  test('a shorter text replaces one that does not fit, and can be cut itself', () => {
    const field = put({ label: 'Registration', useAlternativeTextForCutOff: true }, 50, 20);
    field.alternativeTextForCutOff = 'Reg.';
    field.forceRedraw(true);
    // isCutOff() describes the text that is shown, so it is false once the replacement fits,
    // although the label didn't.
    expect([strategy.drawn, field.isCutOff()]).toEqual([['Reg.'], false]);
    field.alternativeTextForCutOff = 'Register';
    field.forceRedraw(true);
    expect([strategy.drawn, field.isCutOff()]).toEqual([['Regi..'], true]);
  });

  test('a text sets the size of its field within limits, and is aligned in it', () => {
    const field = put({ label: 'abc\nd', isAutoSize: true, hAlign: 'right', lineSpacing: 4 });
    // Two lines of 16 and a spacing of 4 make 36, so the second line starts at 20. Its single
    // symbol is aligned right at 30 - 10 = 20.
    expect([field.width, field.height, field.getLineX(1), field.getLineY(1)]).toEqual([30, 36, 20, 20]);
    Object.assign(field, { minWidth: 51, minHeight: 100, hAlign: 'center', vAlign: 'bottom' });
    // Reading textWidth first brings the layout up to date. getLineX() and getLineY() only read
    // the existing lines, so the next check depends on this one.
    expect([field.textWidth, field.width, field.height]).toEqual([30, 51, 100]);
    // Half of the spare width, (51 - 30) / 2 = 10.5, is rounded to 11. The bottom alignment gives
    // 100 - 36 = 64.
    expect([field.getLineX(0), field.getLineY(0)]).toEqual([11, 64]);
    // Limits are clamped to 0 and 9999, and a value that isn't a number becomes 0.
    Object.assign(field, { minWidth: -5, maxWidth: 12000, minHeight: 'x' });
    expect([field.minWidth, field.maxWidth, field.minHeight]).toEqual([0, 9999, 0]);
  });

  test('a clipped line does not change height and position of the others', () => {
    const settings = { label: 'a\nb\nc', ...plain };
    expect(put({ ...settings, isAutoSize: true, maxHeight: 32 }).height).toBe(32);
    // If the third line counted, the text would be 48 high and would start at 32 - 48 = -16.
    expect(put({ ...settings, vAlign: 'bottom' }, 50, 32).getLineY(0)).toBe(0);
  });

  test('a text shrinks until it fits, or is cut at the smallest size', () => {
    const warn = vi.spyOn(QVLog, 'warn').mockReturnValue();
    const fits = put({ label: 'abcdefgh', fontSize: 20, isAutoSize: true, autoScale: true, maxWidth: 90 });
    // Eight symbols of 11 take 88 of the 90 units. At 12 they would need 96.
    expect([fits.textWidth, strategy.drawn]).toEqual([8 * 11, ['abcdefgh']]);
    expect(warn).not.toHaveBeenCalled();
    // Once the smallest size is reached, shouldCutOff is true again despite autoScale, so the text
    // ends in dots instead of being clipped.
    const cut = put({ label: 'a'.repeat(30), isAutoSize: true, autoScale: true, maxWidth: 70 });
    expect(cut.isCutOff()).toBe(true);
    expect(strategy.drawn[0]).toMatch(/^a+\.\.+$/);
    expect(warn).toHaveBeenCalledOnce();
  });
});

test('a style changes everything except the settings of the field itself, and its alpha immediately', () => {
  const field = put({ label: 'a', fontSize: 20, alpha: 0.5 }, 50, 50);
  field.applyTextStyle({ align: 'center', size: 30, color: 1, bold: true });
  // This style names neither align nor bold, so both return to their defaults. The size stays 20
  // because the fontSize setter stored it in _externalStyle, which overrides every applied style.
  field.applyTextStyle({ size: 30, color: 1 });
  expect([field.align, field.fontSize, field.bold, field.fontColor]).toEqual(['left', 20, false, 1]);
  // Clears the flag that the earlier styles set, so that the check below shows the effect of alpha
  // alone.
  field.forceRedraw(true);
  field.applyTextStyle({ size: 30, color: 1, alpha: 0.5 });
  expect([field._requiresRedraw, field.localAlpha, field.alpha]).toEqual([false, 0.25, 0.5]);
});

test('a text that was resized while it was not on the stage gets a new layout', () => {
  const field = put({ label: 'abcdef' }, 100, 50);
  field.removeFromParent();
  // Without a parent, redrawContents() only leaves the flag set. The layout for the new width has
  // to wait until the field is back on the stage.
  field.setSize(45, 50);
  stage.addChild(field);
  field.forceRedraw(true);
  expect(strategy.drawn).toEqual(['abc...']);
});

test('line heights are in layout units for every render strategy', () => {
  Object.assign(stage, { devicePixelRatio: 2 });
  const field = put({ label: 'a' }, 50, 50);
  expect([field.getLineHeight(), field.getBaseLineHeight()]).toEqual([8, 6]);
  // Both ids lead to the same strategy object, so the only difference is that "mixed" values are
  // divided by the ratio: 16 / 2 = 8 and 12 / 2 = 6.
  field.renderStrategyId = 'bitmap';
  expect([field.getLineHeight(), field.getBaseLineHeight()]).toEqual([16, 12]);
});

test('a text is drawn again once when its glyphs were lost, even if it was not on the stage', () => {
  const field = put({ label: 'a' }, 50, 50);
  const heard = vi.fn();
  field.addEvent('change', heard);
  stage.callEvent(ResolutionCall.DPI_CHANGED);
  expect(heard).toHaveBeenCalledTimes(1);
  field.removeFromParent();
  stage.callEvent(ResolutionCall.DPI_CHANGED);
  expect(heard).toHaveBeenCalledTimes(1);
  // The first return finds a newer glyph generation and draws again, which raises the count to 2.
  // The second finds the generation unchanged, so the count stays.
  for (let i = 0; i < 2; i++) {
    stage.addChild(field);
    expect(heard).toHaveBeenCalledTimes(2);
    field.removeFromParent();
  }
  stage.addChild(field);
  // The destructor calls leaveStage(), so a later change of resolution must not reach the field.
  field.destructor();
  stage.callEvent(ResolutionCall.DPI_CHANGED);
  expect(heard).toHaveBeenCalledTimes(2);
});

describe('links', () => {
  // No button is given, which the link handler treats like any button other than 2, so a tap
  // follows the link.
  const event = (type: string, x: number, y: number) =>
    ({ type, getLocalPosition: () => ({ x, y }) }) as unknown as NativePointerEvent;

  test('are where their symbols are drawn', () => {
    const label = '<a href="x">ab cd</a><a href="y">e</a>f';
    const field = put({ label, wordWrap: true, hAlign: 'right' }, 55, 100);
    const hits = (x: number, y: number) => field._links.map(link => link.checkMouseHit({ x, y }));
    // "ab" ends at the right edge, and its space is outside. "cdef" starts 15 from the left.
    expect(hits(37, 8)).toEqual([true, false]);
    // "ab" starts at 55 - 20 = 35 and its area at 34. If the space counted for the alignment, the
    // line would start at 25 and this point would hit.
    expect(hits(27, 8)).toEqual([false, false]);
    expect(hits(20, 24)).toEqual([true, false]);
    expect(hits(40, 24)).toEqual([false, true]);
    expect(hits(50, 24)).toEqual([false, false]);
  });

  test('change the style of their own symbols, even after special symbols', () => {
    const cards: SpecialSymbolProcessor = {
      processorId: 'cards',
      symbolId: 'card',
      checkers: [/\[A.\]/],
      tryChangeText: () => null,
      getSymbolLocation: symbol => strategy.getSymbolLocation(symbol),
    };
    const field = new HTMLTextField();
    // Added before the label, so that the label is parsed with it at once and no later drawing
    // parses again and replaces the link used below.
    field.addSpecialSymbolProcessor(cards);
    Object.assign(field, { label: '[As][Ah] <a href="event:x">go</a> on' });
    stage.addChild(field);
    field.setSize(200, 50);
    const link = field._links[0]!;
    // Returning true marks the link as handled, so no address is opened.
    const followed = vi.spyOn(field, 'dispatchEventWithLinkUrl').mockReturnValue(true);
    const states: string[] = [];
    // Finds the symbol by the identity of its style object, which shows whose style was changed
    // and in which state the link was at that moment.
    vi.spyOn(link, 'applyTextStyle').mockImplementation(style => {
      const index = field._parsedText.findIndex(({ customStyle }) => customStyle === style);
      states.push(`${field._parsedText[index]!.grapheme} ${link.mouseState}`);
    });
    // Each card is one symbol, so "g" is the fourth and covers 30 to 40.
    field.linkMouseHandler(event('pointerdown', 35, 8));
    field.linkMouseHandler(event('pointertap', 35, 8));
    expect(states).toEqual(['g active', 'o active', 'g link', 'o link']);
    expect(link.mouseState).toBe(LinkState.LINK);
    expect(followed.mock.calls).toEqual([['x', '']]);
  });

  test('react to the pointer only on their lines', () => {
    const field = put({ label: '<a href="x">ab</a>', hAlign: 'center', clickable: false }, 100, 50);
    // A link alone makes the field interactive, but its listeners also need clickable.
    expect([field.eventMode, field.listenerCount('pointertap')]).toEqual(['static', 0]);
    field.clickable = true;
    expect(field.listenerCount('pointertap')).toBe(1);
    const hit = (x: number, y: number) => field.hitArea!.contains(x, y);
    // The centered line covers 40 to 60 and is 16 high. The other two points are inside the box
    // but outside the line.
    expect([hit(45, 8), hit(30, 8), hit(45, 20)]).toEqual([true, false, false]);
    // The label comes first: parsing it removes the link, so the change of clickable then finds
    // nothing left to react to.
    Object.assign(field, { label: 'ab', clickable: false });
    expect([hit(45, 8), field.eventMode]).toEqual([false, 'auto']);
  });
});

describe('caret and selection', () => {
  test('find positions in lines that ended or were wrapped', () => {
    const field = put({ label: 'ab\ncd ef', wordWrap: true }, 35, 100);
    // Positions: a0 b1 |2, c3 d4 space5, wrapped: e6 f7 |8.
    const place = (x: number, y: number) => field.getClickedPlaceParams(x, y).index;
    expect([place(-5, -5), place(14, 5), place(99, 5), place(2, 20), place(99, 99)]).toEqual([0, 1, 2, 3, 8]);
    // Place 6 is drawn behind the space of the wrapped line, at 30 - 1 = 29, and not before "e".
    // An index past the end gives the end of the text.
    expect([2, 3, 6, 7, 99].map(index => field.charPositionAtIndex(index))).toEqual([
      { x: 19, y: -1 },
      { x: -1, y: 15 },
      { x: 29, y: 15 },
      { x: 9, y: 31 },
      { x: 19, y: 31 },
    ]);
  });

  test('mark the same text in both directions, and are removed by the next drawing', () => {
    const field = put({ label: 'abcdef\ngh' }, 100, 100);
    // The first child is the content container, and the marks follow it.
    const marks = () =>
      field.children.slice(1).map(({ x, y, width }: Container) => [x, y, Math.round(width)]);
    field.setSelection(8, 2);
    expect(marks()).toEqual([
      [20, 0, 40],
      [0, 16, 10],
    ]);
    field.setSelection(3, 3);
    // An empty range still leaves a mark 1 wide, which serves as a caret, and the mark on the
    // second line is gone.
    expect(marks()).toEqual([[30, 0, 1]]);
    // Drawing removes every child except the content container, so a selection has to be set again
    // afterwards.
    field.forceRedraw();
    expect(marks()).toEqual([]);
  });

  test('count symbols and characters', () => {
    const field = put({ html: false, label: 'a\u{1f44d}b' });
    // The emoji is one symbol but two characters long, so "b" is symbol 2 and character 3. Indexes
    // past the end are limited to the length.
    expect([0, 1, 3, 4, 9].map(index => field.getCorrectCursorIndex(index))).toEqual([0, 1, 2, 3, 3]);
    expect([0, 1, 2, 9].map(index => field.getNativeCursorIndex(index))).toEqual([0, 1, 3, 4]);
  });
});
