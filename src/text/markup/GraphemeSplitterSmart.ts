import { QVLog } from '../../core/log/QVLog';
import { Screening } from '../../core/xml/Screening';
import { HTMLParser } from './HTMLParser';
import type { HtmlParserParameters } from './HtmlParserParameters';
import type { SpecialSymbolProcessor } from './SpecialSymbolProcessor';
import { TextSymbol } from './TextSymbol';
import { copyTextStyle, type TextStyle } from './TextStyle';

const FORBID_ALL = 'all';
/** Characters at the start and end of tags and entities. */
const MARKUP_SIGN = /([<>&;])/;

/** Search pattern for each checker. It can start at a given position. */
const searchers = new WeakMap<RegExp, RegExp>();

function searcherOf(checker: RegExp): RegExp {
  let searcher = searchers.get(checker);
  if (!searcher) {
    searcher = new RegExp(checker.source, checker.flags.replace(/[gy]/g, '') + 'g');
    searchers.set(checker, searcher);
  }
  return searcher;
}

/** Splits a label into text symbols, and replaces certain groups of them with special symbols. */
export class GraphemeSplitterSmart {
  private static readonly _splitter = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

  /**
   * Fills the destination with the symbols of a label. With `parameters`, the label is markup. Otherwise it
   * is plain text.
   */
  static splitSmart(
    value: unknown,
    destination: TextSymbol[],
    textStyle: TextStyle,
    processors?: ReadonlyMap<string, SpecialSymbolProcessor> | undefined,
    parameters?: HtmlParserParameters | undefined,
  ): void {
    let text = String(value);
    if (parameters) text = HTMLParser.prepareText(text);
    const graphemes = this.split(text, !!parameters);

    while (destination.length) this.destroyTextSymbol(destination.pop()!);
    if (parameters) HTMLParser.parse(graphemes, destination, textStyle, parameters);
    else for (const grapheme of graphemes) destination.push(new TextSymbol(grapheme, textStyle));

    if (processors?.size && destination.length) {
      this.processSpecialSymbols(destination, textStyle, processors, parameters);
    }
  }

  static destroyTextSymbol(symbol: TextSymbol): void {
    symbol.release();
  }

  static toString(): string {
    return '[- GraphemeSplitterSmart -]';
  }

  private static split(text: string, isMarkup: boolean): string[] {
    // Without combining marks, every code unit is a grapheme, except "\r\n".
    if (!/[^\n -\u02ff]/.test(text)) return text.split('');
    const graphemes = Array.from(this._splitter.segment(text), part => part.segment);
    if (!isMarkup) return graphemes;
    // A name may start with a combining mark. Without this, the mark would join the ">" before it and break
    // the tag.
    return graphemes.flatMap(grapheme =>
      grapheme.length > 1 ? grapheme.split(MARKUP_SIGN).filter(Boolean) : grapheme,
    );
  }

  private static processSpecialSymbols(
    symbols: TextSymbol[],
    textStyle: TextStyle,
    processors: ReadonlyMap<string, SpecialSymbolProcessor>,
    parameters: HtmlParserParameters | undefined,
  ): void {
    // One character for each symbol, so that text positions are list positions.
    let checkText = '';
    for (const { grapheme, customStyle } of symbols) {
      const checked = grapheme.length === 1 && customStyle?.specialSymbolsForbiddenProcessors !== FORBID_ALL;
      checkText += checked ? grapheme : ' ';
    }

    for (const processor of processors.values()) {
      for (const checker of processor.checkers) {
        const searcher = searcherOf(checker);
        let from = 0;
        for (;;) {
          searcher.lastIndex = from;
          const match = searcher.exec(checkText);
          if (!match) break;
          const start = match.index;
          const end = start + match[0].length;
          from = Math.max(end, start + 1);
          if (end - start < 2) {
            QVLog.warn(`Bad result, ${processor.processorId} regex is not correct`, this);
            continue;
          }
          if (this.isForbidden(symbols, start, end, processor.processorId)) continue;

          const count = this.replaceMatch(symbols, start, end, match[0], textStyle, processor, parameters);
          checkText = checkText.slice(0, start) + ' '.repeat(count) + checkText.slice(end);
          from = start + count;
        }
      }
    }
  }

  private static isForbidden(
    symbols: TextSymbol[],
    start: number,
    end: number,
    processorId: string,
  ): boolean {
    for (let i = start; i < end; i++) {
      const forbidden = symbols[i]!.customStyle?.specialSymbolsForbiddenProcessors;
      if (forbidden?.split('|').includes(processorId)) return true;
    }
    return false;
  }

  /**
   * Replaces a match with the symbols of the replacement, or with one special symbol. Returns the number of
   * new symbols.
   */
  private static replaceMatch(
    symbols: TextSymbol[],
    start: number,
    end: number,
    match: string,
    textStyle: TextStyle,
    processor: SpecialSymbolProcessor,
    parameters: HtmlParserParameters | undefined,
  ): number {
    const text = parameters ? Screening.decodeXMLSymbols(match) : match;
    const previous = symbols[start - 1];
    const replacement = processor.tryChangeText(text, previous, parameters?.format);
    if (replacement) {
      const inserted: TextSymbol[] = [];
      if (parameters) {
        const style = previous ? previous.customStyle : parameters.customStyle;
        const inner = { ...parameters, customStyle: copyTextStyle(style) };
        this.splitSmart(replacement, inserted, textStyle, undefined, inner);
        parameters.numParsedLinks = inner.numParsedLinks;
      } else {
        this.splitSmart(replacement, inserted, textStyle);
      }
      for (const symbol of symbols.splice(start, end - start, ...inserted)) this.destroyTextSymbol(symbol);
      return inserted.length;
    }

    const special = symbols[start]!;
    special.grapheme = `${processor.symbolId}|${text}`;
    special.charCode = -1;
    special.specialSymbolConfig = { processorId: processor.symbolId, originalText: text };
    for (const symbol of symbols.splice(start + 1, end - start - 1)) this.destroyTextSymbol(symbol);
    return 1;
  }
}
