import { QVLog } from '../../core/log/QVLog';
import { HTMLParseState } from './HTMLParseState';
import { HTMLParseStatus, parseStatusMessage } from './HTMLParseStatus';
import { HTML_TAGS } from './htmlTags';
import type { HtmlParserParameters } from './HtmlParserParameters';
import type { TextStyle } from './TextStyle';
import { NEW_LINE_SYMBOLS, type TextSymbol } from './TextSymbol';

const ENTITIES: Readonly<Record<string, string>> = {
  lt: '<',
  gt: '>',
  amp: '&',
  quot: '"',
  apos: "'",
  '#x2f': '/',
  '#x60': '`',
  '#x3d': '=',
};
/** Without the "&". */
const LONGEST_ENTITY = 16;
const SHORT_TAG = 64;
const LONGEST_TAG_START = 16;
const LAST_CODE_POINT = 0x10ffff;

/** Tags that are closed by the tag around them. */
const CLOSED_BY_OTHERS = new Set(['p', 'textformat', 'img']);

function decodeEntity(name: string): string | undefined {
  const code = /^#(\d+)$/.exec(name);
  if (!code) return Object.hasOwn(ENTITIES, name) ? ENTITIES[name] : undefined;
  const point = Number(code[1]);
  return point > 0 && point <= LAST_CODE_POINT ? String.fromCodePoint(point) : undefined;
}

/**
 * True if a "<" far before the next ">" starts no known tag. Checks only the start, because there may be
 * thousands of them.
 */
function isStray(graphemes: readonly string[], start: number, end: number): boolean {
  if (end - start < SHORT_TAG) return false;
  const name = /^<\/?(\w+)\/? /.exec(graphemes.slice(start, start + LONGEST_TAG_START).join(''))?.[1];
  return !HTML_TAGS.has(name ?? '');
}

/** Parses the markup of labels: a small, fixed set of HTML tags. All other text is shown unchanged. */
export class HTMLParser {
  static readonly NEW_LINE_SYMBOLS = NEW_LINE_SYMBOLS;

  /** Removes comments and converts line-break tags to line breaks. */
  static prepareText(text: string): string {
    return (
      text
        // Search only up to the last "-->". Otherwise every unclosed comment would search the rest of the
        // text.
        .replace(/^[^]*-->/, closed => closed.replace(/<!--[^]*?-->/g, ''))
        .replaceAll('<!>', '')
        .replace(/<br ?\/?>/gi, '\n')
        .replace(/\u0095/g, '\u2022')
    );
  }

  static getValidTagNames(): string[] {
    return [...HTML_TAGS.keys()];
  }

  /**
   * Adds the symbols of a prepared label to the destination, and its links and plain text to the lists in
   * `parameters`.
   * Stops at the first error. Returns true if the whole label was parsed.
   */
  static parse(
    graphemes: readonly string[],
    destination: TextSymbol[] | null | undefined,
    defaultStyle: TextStyle | null | undefined,
    parameters: HtmlParserParameters,
  ): boolean {
    if (!graphemes.length) return true;
    if (!destination || !defaultStyle) {
      this.logError(HTMLParseStatus.ERROR_NULL_PARAMETERS, graphemes, 0);
      return false;
    }
    const state = new HTMLParseState(destination, defaultStyle, parameters.customStyle ?? {}, parameters);
    const openTags: string[] = [];
    let end = -1;
    const lastTagEnd = graphemes.lastIndexOf('>');

    for (let i = 0; i < graphemes.length; i++) {
      const grapheme = graphemes[i]!;
      if (grapheme === '<' && i < lastTagEnd && i < graphemes.length - 2) {
        if (end < i) end = graphemes.indexOf('>', i);
        const status = isStray(graphemes, i, end)
          ? HTMLParseStatus.ERROR_UNKNOWN_TAG_NAME
          : this.processTag(graphemes.slice(i, end + 1).join(''), openTags, state);
        if (status === HTMLParseStatus.PARSING_OK) {
          i = end;
          continue;
        }
        if (status !== HTMLParseStatus.ERROR_UNKNOWN_TAG_NAME) {
          this.logError(status, graphemes, i);
          return false;
        }
      } else if (grapheme === '&') {
        const ahead = graphemes.slice(i + 1, i + 1 + LONGEST_ENTITY);
        const length = ahead.indexOf(';');
        const character =
          length < 0 ? undefined : decodeEntity(ahead.slice(0, length).join('').toLowerCase());
        if (character !== undefined) {
          state.emit(character);
          i += length + 1;
          continue;
        }
      }
      state.emit(grapheme);
    }
    return true;
  }

  static toString(): string {
    return 'HTMLParser';
  }

  /** Applies one tag. The text includes "<" and ">". */
  private static processTag(tag: string, openTags: string[], state: HTMLParseState): HTMLParseStatus {
    const space = tag.indexOf(' ');
    const closing = tag[1] === '/';
    let name = tag.slice(closing ? 2 : 1, space > 0 ? space : -1);
    const empty = name.endsWith('/');
    if (empty) name = name.slice(0, -1);

    if (closing && !empty) {
      for (;;) {
        const open = openTags.pop();
        if (open === undefined) return HTMLParseStatus.ERROR_CLOSING_TAG_WITHOUT_OPENING_ONE;
        if (open === name) break;
        if (!CLOSED_BY_OTHERS.has(open)) return HTMLParseStatus.ERROR_OPENING_AND_CLOSING_TAG_MISMATCH;
      }
    }
    const parser = HTML_TAGS.get(name);
    if (!parser) return HTMLParseStatus.ERROR_UNKNOWN_TAG_NAME;

    const opening = !closing && !empty;
    if (opening) {
      openTags.push(name);
      if (parser.saves) state.save(parser.saves);
      const status = parser.open?.(state, tag);
      if (status) return status;
    } else if (!empty) {
      // A tag without content has changed no style, so there is nothing to restore.
      if (parser.saves) state.restore(parser.saves);
      parser.close?.(state);
    }
    parser.write?.(state, opening);
    return HTMLParseStatus.PARSING_OK;
  }

  private static logError(status: HTMLParseStatus, graphemes: readonly string[], index: number): void {
    QVLog.warn(
      `HTML parser error: ${parseStatusMessage(status)}; text to parse: '${graphemes.join(',')}'; current char index: ${index}`,
      this,
    );
  }
}
