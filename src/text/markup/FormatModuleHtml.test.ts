/*
 * Checks the formats that add markup, clean it or test addresses, each through the public `format`
 * method with an id and its parameters. Wrapper results are compared as strings. List markup goes
 * one step further: the cleaned result runs through the real splitter and parser, so that those
 * cases compare what a reader sees. The style sheet is replaced, and one module object serves all
 * tests.
 */
import { describe, expect, it, vi } from 'vitest';
import { Screening } from '../../core/xml/Screening';
import { FormatModuleHtml } from './FormatModuleHtml';
import { GraphemeSplitterSmart } from './GraphemeSplitterSmart';
import type { TextSymbol } from './TextSymbol';

vi.mock('../../display/style/QVStyleSheet', () => ({
  QVStyleSheet: {
    // Puts the format name into the result, so that a test sees which name was worked out: "+big"
    // inside "title.text" gives "[title.textBig]x".
    formatTextByFormat: (text: string, format: string) => `[${format}]${text}`,
    getFormat: () => undefined,
  },
}));

const module = new FormatModuleHtml();
const format = (id: string, ...params: unknown[]) => module.format(id, ...params);

/** Returns the text that a field shows for this markup. */
function shown(markup: string): string {
  // Passing `parameters` makes the splitter treat the text as markup. The parser needs both lists
  // to write to.
  const symbols: TextSymbol[] = [];
  const parameters = { textWithoutFormatting: [], linksDestination: [] };
  GraphemeSplitterSmart.splitSmart(markup, symbols, {}, undefined, parameters);
  return symbols.map(symbol => symbol.grapheme).join('');
}

describe('wrappers', () => {
  it.each([
    [['format', 5, 'chips'], '[chips]5'],
    [['format', 'x', '+big', 'title.text'], '[title.textBig]x'],
    [['format', 'x', 'big', 'title.text'], '[title.big]x'],
    [['format', 'x', 'big', 'title'], '[title.big]x'],
    [['format', 'x', 'a.b', 'title.text'], '[a.b]x'],
    [['format', 'x'], 'x'],
    [['size', 'x', -7], `<font size='-7'>x</font>`],
    [['color', 'x', '#ff0000'], `<font color='#ff0000'>x</font>`],
    [['color', 'x', ''], 'x'],
    [['bold', 'x', 'yes'], 'x'],
    [['bold', 'x', 'true'], '<b>x</b>'],
    [['other', 'x'], ''],
  ])('%j', ([id, ...params], result) => {
    expect(format(id as string, ...params)).toBe(result);
  });
});

describe('html', () => {
  // Entities are decoded before tags are repaired, so an escaped "b" tag becomes a real one. The
  // "event:" prefix is added only where href directly follows the tag name, which is why the row
  // with target first stays unchanged.
  it.each([
    ['<a href=x>y</a>', '<a href="event:x">y</a>'],
    ['<a href="event:event:x">y</a>', '<a href="event:x">y</a>'],
    ["<a  href='x' target=_top>y</a>", '<a href="event:x" target="_top">y</a>'],
    ['<a target="t" href="x">y</a>', '<a target="t" href="x">y</a>'],
    ['&lt;b&gt;a   b&lt;/b&gt;', '<b>a b</b>'],
    ['<BR>a<img src=x>', '<BR/>a<img src="x"/>'],
    [undefined, ''],
  ])('%j becomes %j', (text, result) => {
    expect(format('html', text)).toBe(result);
  });

  it('removes what its modifiers name', () => {
    const text = `<font color="red">a</font><br/><font color='red' size="5">b</font><a href="x"><img src="i" width="5"/>c</a ><img src="i" height="9" />d`;
    // The link goes together with its "c", because it starts with a picture. Cutting the colour
    // leaves two blanks before size, which the later joining of blanks reduces to one.
    expect(format('html', text, 'cutColor', 'cutBreaks', 'cutImages')).toBe(
      '<font >a</font> <font size="5">b</font>d',
    );
    expect(format('html', '<img src="i" width="5" height="9"/>', 'ignoreImageSize')).toBe('<img src="i"/>');
  });

  // Numbered items end with a line break and bulleted ones do not, hence "Btail" in the second
  // row. An inner numbered list counts from 1 again, and the outer one then goes on with 2.
  it.each([
    ['<ul><li>A<ul><li>B</li></ul></li></ul><br>tail', '\n    \u2022 A\n        \u2022 B\ntail'],
    ['<ul><li>A<li>B</ul>tail', '\n    \u2022 A\n    \u2022 Btail'],
    ['<ul><li>A<ul><li>B</ul><li>C</ul>tail', '\n    \u2022 A\n        \u2022 B\n    \u2022 Ctail'],
    ['word<ol><li>A<li>B</li></ol>tail', 'word\n    1.    A\n    2.    B\ntail'],
    ['<ol><li>A<ol><li>B</li></ol></li><li>C</li></ol>tail', '\n    1.    A\n    1.    B\n    2.    C\ntail'],
    ['<ol><li>A<ul><li>B</li></ul></li></ol>tail', '\n    1.    A\n        \u2022 B\ntail'],
  ])('shows the lists of %j completely', (markup, text) => {
    expect(shown(format('html', markup) as string)).toBe(text);
  });
});

describe('textOnly', () => {
  it('keeps the text and shows it literally', () => {
    Screening.init();
    const text = format('textOnly', '<b>a</b><br/><font color="red">b</font>{x|y} &lt;i&gt;') as string;
    expect(text).not.toMatch(/[{}|<>&]/);
    // Entities in the input are not decoded, so "&lt;i&gt;" comes back as it was.
    expect(Screening.convertToRawString(text)).toBe('a\nb{x|y} &lt;i&gt;');
    // The first pass removes the inner tags and leaves "<b>x</b>", the second leaves "x", and the
    // third changes nothing and ends the loop.
    expect(Screening.convertToRawString(format('textOnly', '<<b>b>x<</b>/b>') as string)).toBe('x');
  });
});

describe('addresses', () => {
  // After the address come the excluded and the included value. The included one is compared
  // first, so "none" passes without being an address. The scheme must be in lower case, and
  // "company" fails because the last part of the host may have six characters at most. The mail
  // pattern may match anywhere, so brackets around an address do no harm.
  it.each([
    ['validateUrl', ['https://www.example.com/a?b=c#d '], true],
    ['validateUrl', ['http://example.com//'], true],
    ['validateUrl', ['example.com'], false],
    ['validateUrl', ['http://example'], false],
    ['validateUrl', ['ftp://example.com'], false],
    ['validateUrl', ['Http://example.com'], false],
    ['validateUrl', ['http://Example.COM/A'], true],
    ['validateUrl', ['http://example.company'], false],
    ['validateUrl', ['javascript:alert(1)//http://example.com'], false],
    ['validateUrl', ['none', '', 'none'], true],
    ['validateUrl', ['http://example.com', 'http://example.com'], false],
    ['validateUrl', [undefined], false],
    ['validateMail', ['(a.b@example.com)'], true],
    ['validateMail', ['a@example'], false],
  ])('%s of %j is %s', (id, params, result) => {
    expect(format(id, ...params)).toBe(result);
  });
});
