import { describe, expect, it, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { GraphemeSplitterSmart } from './GraphemeSplitterSmart';
import type { HtmlParserParameters } from './HtmlParserParameters';
import type { Link } from './Link';
import type { SpecialSymbolProcessor } from './SpecialSymbolProcessor';
import type { TextSymbol } from './TextSymbol';

vi.mock('../../display/style/QVStyleSheet', () => ({ QVStyleSheet: { getFormat: () => undefined } }));

const warn = vi.spyOn(QVLog, 'warn').mockImplementation(() => {});

/**
 * The processor id gets the ending "Skin" to keep it apart from the symbol id: exclusion and
 * warnings use the first, the new symbol uses the second. By default no replacement text is given,
 * so a match becomes one special symbol.
 */
const processor = (
  symbolId: string,
  checkers: RegExp[],
  tryChangeText: SpecialSymbolProcessor['tryChangeText'] = () => null,
): SpecialSymbolProcessor => ({
  processorId: symbolId + 'Skin',
  symbolId,
  checkers,
  tryChangeText,
  getSymbolLocation: () => null,
});

function split(label: unknown, processors: SpecialSymbolProcessor[] = [], parameters?: HtmlParserParameters) {
  const symbols: TextSymbol[] = [];
  // A map keeps the order of insertion, so the order of the array decides which processor searches
  // first.
  const map = new Map(processors.map(item => [item.symbolId, item]));
  GraphemeSplitterSmart.splitSmart(label, symbols, {}, map, parameters);
  return symbols;
}
/**
 * A new object for each call, because parsing fills its lists and counts its links.
 */
const markup = (): HtmlParserParameters => ({
  format: 'chat.text',
  linksDestination: [] as Link[],
  textWithoutFormatting: [],
});
const graphemes = (symbols: TextSymbol[]) => symbols.map(symbol => symbol.grapheme);

const card = processor('card', [/\[[2-9TJQKA][shdc]\]/]);
const smile = processor('smile', [/:\)/, /\(:/]);

describe('splitting', () => {
  it('creates one symbol for every grapheme', () => {
    const flag = '\u{1f1ea}\u{1f1f8}';
    const symbols = split(`a\r\n${flag}e\u0301\n`);
    expect(graphemes(symbols)).toEqual(['a', '\r\n', flag, 'e\u0301', '\n']);
    // A grapheme of several code units has no single code, so it gets -1.
    expect(symbols.map(symbol => symbol.charCode)).toEqual([97, -1, -1, -1, 10]);
    expect(symbols.map(symbol => symbol.isNewLine)).toEqual([false, true, false, false, true]);
    expect(graphemes(split(12.5))).toEqual(['1', '2', '.', '5']);
    expect(split('')).toEqual([]);
  });

  // Segmentation would join these characters to a neighbouring ">", "<", "&" or ";" and hide the
  // tag or entity. In markup such graphemes are split again at these signs.
  it.each([
    ['<b>\u0301a</b>b', ['\u0301', 'a', 'b']],
    ['<b>\u{1f3fd}</b>b', ['\u{1f3fd}', 'b']],
    ['<i><b>a\u0600</b></i>b', ['a', '\u0600', 'b']],
    ['\u0600&lt;\u200d', ['\u0600', '<', '\u200d']],
  ])('combining marks do not break the markup of %j', (label, shown) => {
    expect(graphemes(split(label, [], markup()))).toEqual(shown);
  });

  it('clears the destination first', () => {
    const symbols = split('<b>old</b>', [], markup());
    // Kept before the second call, which empties the list and releases its symbols.
    const [old] = symbols;
    GraphemeSplitterSmart.splitSmart('new', symbols, {});
    expect(graphemes(symbols).join('')).toBe('new');
    expect(old!.customStyle).toBeUndefined();
  });
});

describe('special symbols', () => {
  it.each([
    ['plain', undefined],
    ['markup', markup()],
  ])('replaces its match in %s text', (_, parameters) => {
    const symbols = split('a[Ah]b:)', [card, smile], parameters);
    expect(graphemes(symbols)).toEqual(['a', 'card|[Ah]', 'b', 'smile|:)']);
    expect(symbols[1]).toMatchObject({
      charCode: -1,
      specialSymbolConfig: { processorId: 'card', originalText: '[Ah]' },
    });
  });

  it('is found by the first processor and its first pattern', () => {
    // The pattern for ":)" runs first and takes positions 1 and 2. They are then blanked in the
    // search text, so "(:" finds nothing.
    expect(graphemes(split('(:)', [smile]))).toEqual(['(', 'smile|:)']);
    const greedy = processor('greedy', [/\(:\)/]);
    expect(graphemes(split('(:)', [greedy, smile]))).toEqual(['greedy|(:)']);
  });

  it('is not searched in a text that forbids it', () => {
    const label = (tag: string) => split(`${tag}:)</text>[Ah]`, [card, smile], markup());
    expect(graphemes(label('<text>'))).toEqual([':', ')', 'card|[Ah]']);
    expect(graphemes(label('<text excludeProcessors="x|smileSkin">'))).toEqual([':', ')', 'card|[Ah]']);
    expect(graphemes(label('<text excludeProcessors="x">'))).toEqual(['smile|:)', 'card|[Ah]']);
    // Only the ":" is inside the tag, but one forbidden symbol is enough to reject the whole
    // match.
    expect(graphemes(split('<text excludeProcessors="smileSkin">:</text>)', [smile], markup()))).toEqual([
      ':',
      ')',
    ]);
  });

  it('can be replaced by a text in the style before it, which is not searched again', () => {
    const seen: unknown[] = [];
    const mail = processor('mail', [/m&m/], (text, previous, format) => {
      seen.push(text, previous?.grapheme, format);
      return '<a href="x">:)</a>';
    });
    const parameters = markup();
    // The first match takes its style from the bold "a". The second takes it from the ")" just
    // inserted, so it is bold too. The inserted ":)" is blanked in the search text, so only the
    // one at the end becomes a smile.
    const symbols = split('<b>am&amp;m</b>m&amp;m<a href="y">z</a>:)', [mail, smile], parameters);
    expect(graphemes(symbols)).toEqual(['a', ':', ')', ':', ')', 'z', 'smile|:)']);
    expect(symbols[1]!.customStyle).toEqual({ bold: true, underline: true, linkIndex: 1 });
    expect(symbols[0]!.customStyle).toEqual({ bold: true });
    expect(seen).toEqual(['m&m', 'a', 'chat.text', 'm&m', ')', 'chat.text']);
    // Links in replacements continue the count, so that every link has its own index.
    expect(symbols[3]!.customStyle!.linkIndex).toBe(2);
    // The link "y" was parsed with the label and has index 0. The two replacements add 1 and 2.
    expect(parameters.linksDestination).toHaveLength(3);
  });

  it('ignores patterns that match fewer than two characters', () => {
    warn.mockClear();
    // The first pattern matches nothing at position 0. The search must still move on by one, or it
    // would not end.
    expect(graphemes(split('ab', [processor('bad', [/x*/, /a/])]))).toEqual(['a', 'b']);
    expect(warn).toHaveBeenCalledWith('Bad result, badSkin regex is not correct', GraphemeSplitterSmart);
  });
});
