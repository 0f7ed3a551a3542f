/*
 * Checks the parser by way of the splitter, without processors: which text a label shows, which
 * style each symbol has, which links are collected and where an error stops the run. The helper
 * `parse` gives each call its own lists and returns them with the parameters, because the parser
 * writes results back into those. Styles come from a small table that replaces the style sheet.
 * Further tests use links directly, and the last ones limit the time for very long labels.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { GraphemeSplitterSmart } from './GraphemeSplitterSmart';
import { HTMLParser } from './HTMLParser';
import type { HtmlParserParameters } from './HtmlParserParameters';
import { Link } from './Link';
import type { TextStyle } from './TextStyle';
import type { TextSymbol } from './TextSymbol';

/**
 * Keys are the ids that the parser and links ask for. A span uses its class name, and a link joins
 * its core format, "a" and its mouse state, as in "chat_a_hover".
 */
const formats: Record<string, TextStyle> = {
  title_big: { size: 31, color: 0xffcc00, bold: true },
  chat_a_hover: { color: 0xff0000, underline: false },
  faint_a_link: { alpha: 0.5 },
};

// The mock is moved above the imports, but `formats` is read only when a style is requested, and
// by then it has its value.
vi.mock('../../display/style/QVStyleSheet', () => ({
  QVStyleSheet: { getFormat: (_kind: number, _theme: string, id: string) => formats[id] },
}));

/**
 * The default style of all symbols. Custom styles hold only what tags changed, so size 20 does not
 * appear in the expected objects.
 */
const base: TextStyle = { size: 20 };
const warn = vi.spyOn(QVLog, 'warn').mockImplementation(() => {});

function parse(label: string, parameters: Partial<HtmlParserParameters> = {}) {
  const symbols: TextSymbol[] = [];
  const links: Link[] = [];
  // The caller's values come last and override the defaults.
  const all = { textWithoutFormatting: [], linksDestination: links, ...parameters };
  GraphemeSplitterSmart.splitSmart(label, symbols, base, undefined, all);
  const text = symbols.map(symbol => symbol.grapheme).join('');
  /** Returns the custom style of the first symbol with this grapheme. */
  const styleOf = (grapheme: string) => symbols.find(symbol => symbol.grapheme === grapheme)?.customStyle;
  return { symbols, links, text, styleOf, parameters: all };
}

// The spy collects calls across tests. Clearing it makes `mock.calls[0]` the first warning of the
// current test.
beforeEach(() => warn.mockClear());

describe('markup', () => {
  // Whatever is not recognised as a tag or entity stays visible, such as "<nothing/>", a "br" with
  // two blanks or a number outside the character range. Entities do not create tags here: the
  // escaped "b" is shown as text.
  it.each([
    ['a < b', 'a < b'],
    ['1 <2', '1 <2'],
    ['<3', '<3'],
    ['<script>x</', '<script>x</'],
    ['a<!-- x\n y -->b<!>c', 'abc'],
    ['a<BR />b<br>c<br  />d', 'a\nb\nc<br  />d'],
    ['&lt;b&gt;x', '<b>x'],
    ['&AMP;&#8226;&#128512;', '&\u2022\u{1f600}'],
    ['&#0;&#x26;& so;&#99999999;', '&#0;&#x26;& so;&#99999999;'],
    ['\u0095', '\u2022'],
    ['<ul><li>A</li><li>B</li></ul>', '\n    \u2022 A\n    \u2022 B'],
    ['<ol><li>A<ol><li>B</li></ol></li><li>C</li></ol>', '\n    1. A\n        1. B\n    2. C'],
    ['a<p>b</p><p>c', 'a\n    b\n    c'],
    ['<h1>a</h1>b<h2>c</h2>', 'ab\nc'],
    ['<tab/>a<tab>b</tab>c', '    a    b    c'],
    ['<b>a<nothing/>b</b>', 'a<nothing/>b'],
    ['', ''],
  ])('%j is shown as %j', (label, text) => {
    expect(parse(label).text).toBe(text);
    expect(warn).not.toHaveBeenCalled();
  });

  // The index is the position of the "<" at which parsing stops: in "<b>a</i>b" the wrong end tag
  // starts at 4. Symbols made before it are kept. Tag names are case-sensitive, so "<B>" is plain
  // text and its end tag has no partner.
  it.each([
    ['<B>a</B>b', '<B>a', 'closing tag without opening one', 4],
    ['<b>a</i>b', 'a', 'opening and closing tag mismatch', 4],
    ['<b>a<li>b</b>c', 'a\n\u2022 b', 'opening and closing tag mismatch', 9],
    ['a<img width="5"/>b', 'a', 'some parser parameters are null', 1],
    ['a<span class="x">b</span>', 'a', 'some parser parameters are null', 1],
    ['<a href="x">b<a href="y">c</a></a>', 'b', 'unexpected nested tag inside another tag', 13],
  ])('parsing %j stops at its error', (label, text, reason, index) => {
    expect(parse(label).text).toBe(text);
    const line = warn.mock.calls[0]![0];
    expect(line).toContain(`HTML parser error: ${reason}; text to parse: '`);
    expect(line).toContain(`current char index: ${index}`);
  });

  it('every symbol gets the current formatting', () => {
    // Each letter occurs once, because `styleOf` returns the first match. A size with a sign
    // changes `sizeModifier`, and one without a sign sets `size`.
    const { styleOf } = parse(
      `a<b>b<p>c</b><font size="+4" color="#ff0000">d<font size='30px' color="0x00ff00">e</font>f</font>` +
        `<big>g<small>h</small></big><font size=12>i</font><b><font color=''>j</font><u/>k</b>l`,
    );
    expect(styleOf('a')).toEqual({});
    expect(styleOf('b')).toEqual({ bold: true });
    expect(styleOf('c')).toEqual({ bold: true });
    expect(styleOf('d')).toEqual({ sizeModifier: 4, color: 0xff0000 });
    expect(styleOf('e')).toEqual({ size: 30, sizeModifier: 4, color: 0x00ff00 });
    expect(styleOf('f')).toEqual({ sizeModifier: 4, color: 0xff0000 });
    expect(styleOf('g')).toEqual({ sizeModifier: 4 });
    // Inside "big" the modifier is 4, and "small" takes 2 away.
    expect(styleOf('h')).toEqual({ sizeModifier: 2 });
    // Closing "big" subtracts its 4 again, which leaves 0 and not undefined. The size without
    // quotes has no effect.
    expect(styleOf('i')).toEqual({ sizeModifier: 0 });
    expect(styleOf('j')).toEqual({ sizeModifier: 0, bold: true, color: 0 });
    expect(styleOf('k')).toEqual({ sizeModifier: 0, bold: true });
    expect(styleOf('l')).toEqual({ sizeModifier: 0 });
  });

  it('span classes come from the style sheet', () => {
    const { styleOf } = parse(`<i><span class='title_big'>a</span>b</i>`, { theme: 'com' });
    // The class says nothing about italic or underline, so the span turns both off. Its end tag
    // brings back the italic of the outer tag.
    expect(styleOf('a')).toEqual({ ...formats.title_big, italic: false, underline: false });
    expect(styleOf('b')).toEqual({ italic: true });
  });

  it('a picture becomes one symbol', () => {
    const { symbols, parameters } = parse(`a<img SRC = 'x.png' align="right" width="10px" height="7">b`);
    expect(symbols.map(symbol => symbol.grapheme)).toEqual(['a', 'image', 'b']);
    expect(symbols[1]!.charCode).toBe(-1);
    // "10px" is not a plain number and gives width 0, while "7" is taken as it is.
    expect(symbols[1]!.specialSymbolConfig).toEqual({
      processorId: 'image',
      styles: { src: 'x.png', align: 'right', width: 0, height: 7 },
    });
    // The picture is a line break in the plain text, so this list stays as long as the list of
    // symbols.
    expect(parameters.textWithoutFormatting).toEqual(['a', '\n', 'b']);
  });
});

describe('links', () => {
  it('collects links, and underlines them if they have no format', () => {
    const { links, styleOf, parameters } = parse(
      `ab<a href="event:x" target='_self'>cd</a>e<a href="y">f</a><a>`,
      { format: 'chat.text', theme: 'nova' },
    );
    // Indexes count symbols and include the last one: "cd" covers 2 to 3. The final link has no
    // text, so its last index stays -1.
    expect(links.map(link => [link.url, link.target, link.firstCharIndex, link.lastCharIndex])).toEqual([
      ['event:x', '_self', 2, 3],
      ['y', '', 5, 5],
      ['', '', 6, -1],
    ]);
    expect(links[0]).toMatchObject({ coreFormat: 'chat', coreTheme: 'nova', mouseState: 'link' });
    expect(styleOf('c')).toEqual({ linkIndex: 0, underline: true });
    // After a link the index is -1 and not undefined, unlike for symbols before the first link.
    expect(styleOf('e')).toEqual({ linkIndex: -1 });
    expect(styleOf('f')).toEqual({ linkIndex: 1, underline: true });
    expect(parameters.numParsedLinks).toBe(3);

    const faint = parse('<a href="x">a</a>b', { format: 'faint' });
    expect([faint.styleOf('a')!.alpha, faint.styleOf('b')!.alpha]).toEqual([0.5, undefined]);

    // A link without an end tag ends with the text.
    expect(parse('<a href="z">a</a>').links).toHaveLength(1);
    expect(warn).not.toHaveBeenCalled();
  });

  it('has the format of its state', () => {
    const link = Link.getItemFromPool();
    link.coreFormat = 'chat';
    link.mouseState = 'hover';
    const style: TextStyle = { size: 12, underline: true };
    link.applyTextStyle(style);
    // The format replaces only the properties it has, so size 12 stays and its `underline: false`
    // wins over true.
    expect(style).toEqual({ size: 12, underline: false, color: 0xff0000 });
  });

  it('is hit inside its rectangles and on their edges', () => {
    const link = Link.getItemFromPool();
    link.addBoundingRectangle(10, 20, 30, 10);
    link.addBoundingRectangle(0, 30, 5, 10);
    // The first rectangle covers x 10 to 40 and y 20 to 30, the second x 0 to 5 and y 30 to 40.
    // The points with x 41 and x 6 lie just outside.
    const hits = [
      [10, 20],
      [40, 30],
      [41, 30],
      [5, 40],
      [6, 35],
    ].map(([x, y]) => link.checkMouseHit({ x: x!, y: y! }));
    expect(hits).toEqual([true, true, false, true, false]);
    // Returning a link clears its rectangles, and the next request gets the same object. Code must
    // therefore drop a link once it has returned it.
    Link.returnItemToPool(link);
    expect(link.checkMouseHit({ x: 10, y: 20 })).toBe(false);
    expect(Link.getItemFromPool()).toBe(link);
  });
});

// `textOnly` in `FormatModuleHtml` builds its pattern from this list, so a new tag is also removed
// there. The list has no "br", which that method handles itself.
it('lists its tags', () => {
  expect(HTMLParser.getValidTagNames().join()).toBe(
    'b,i,u,font,span,a,img,ul,ol,li,big,small,s,strike,sub,sup,p,h1,h2,h3,h4,h5,h6,div,text,tab,textformat,unknown',
  );
});

// The last column limits the symbols. 40,000 allows 40 for each of the 1000 items, so the indent
// must not grow with the full depth. The second label has 20,002 characters, so its final "<b>"
// must be read as a tag. In the third, all 20,001 characters may stay as text.
it.each([
  ['nested lists', '<ul>'.repeat(1000) + '<li>'.repeat(1000), 40_000],
  ['stray brackets', `${'<'.repeat(20_000)}b>`, 20_000],
  ['stray closing brackets', `${'</a/'.repeat(5000)}>`, 20_001],
])('parses thousands of %s quickly', (_name, label, most) => {
  const start = performance.now();
  expect(parse(label).symbols.length).toBeLessThanOrEqual(most);
  // The limit is in milliseconds. It is wide enough for a slow machine, but repeated scans of the
  // whole rest of a label could exceed it.
  expect(performance.now() - start).toBeLessThan(2000);
});
