import { UrlUtils } from '../../core/addresses/UrlUtils';
import { StringUtils } from '../../core/utils/StringUtils';
import { Screening } from '../../core/xml/Screening';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { FormatModifierHtmlCut } from './FormatModifierHtmlCut';
import { HTMLParser } from './HTMLParser';

const URL_REG = /^https?:\/\/(?:www\.)?[-\w@:%.+~#=]{1,256}\.[a-zA-Z0-9()]{1,6}\b[-\w()@:%+.~#?&/=]*$/;
const MAIL_REG = /[a-z0-9._-]@[a-z0-9._-]+\.[a-z0-9_-]/i;

const ATTRIBUTE = /(\s+)(\w+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s>"'][^\s>]*))/g;
const TAG_WITH_ATTRIBUTES = new RegExp(`<(\\w+)((?:${ATTRIBUTE.source})+)\\s*>`, 'g');
const LIST_TAGS = /(<\/?(?:li|ol|ul)(?:\s[^>]*)?>)/i;

/** Steps of `validate`, as bits. */
const CHECK = { LIST_TAGS: 2, ATTRIBUTES: 4, ORDERED_LISTS: 8, EMPTY_TAGS: 16, ALL: 0xfffff };

const textOf = (value: unknown): string => (value === undefined || value === null ? '' : String(value));
const withoutBlanks = (value: unknown): string => textOf(value).replace(/\s+/g, '');

/** Returns the name of a list tag, such as "li" or "/li". Undefined for other pieces. */
const listTagOf = (piece: string): string | undefined =>
  LIST_TAGS.test(piece) ? /^<(\/?\w+)/.exec(piece)![1]!.toLowerCase() : undefined;

/** Adds markup to texts, cleans markup from the server, and checks addresses. */
export class FormatModuleHtml {
  readonly ids = ['format', 'html', 'textOnly', 'color', 'bold', 'size', 'validateMail', 'validateUrl'];

  format(id: string, ...params: unknown[]): unknown {
    const [first, second, third] = params;
    switch (id) {
      case 'validateMail':
        return this.validateMail(first, second, third);
      case 'validateUrl':
        return this.validateUrl(first, second, third);
      case 'format':
        return this.applyQvFormat(first, second, third);
      case 'size':
        return this.size(first, second);
      case 'color':
        return this.color(first, second);
      case 'bold':
        return this.bold(first, second);
      case 'html':
        return this.html(first, ...params.slice(1));
      case 'textOnly':
        if (!params.length) throw new Error('textOnly needs a text');
        return this.textOnly(params.at(-1));
      default:
        return '';
    }
  }

  /**
   * Applies a format of the style sheet to the text. If the surrounding field has a format, a single word
   * means another format of the same style. "+word" means the field's format name with this word added.
   */
  applyQvFormat(value: unknown, localFormat?: unknown, globalFormat?: unknown): unknown {
    const text = typeof value === 'number' ? String(value) : value;
    if (!text || !localFormat) return text;
    let format = String(localFormat);
    if (globalFormat && !format.includes('.')) {
      const outer = String(globalFormat);
      format = format.startsWith('+')
        ? outer + StringUtils.upperFirst(format.slice(1))
        : `${outer.split('.')[0]}.${format}`;
    }
    return QVStyleSheet.formatTextByFormat(String(text), format);
  }

  size(text: unknown, size: unknown): string {
    return `<font size='${textOf(size)}'>${textOf(text)}</font>`;
  }

  color(text: unknown, color: unknown): unknown {
    return color || color === 0 ? `<font color='${String(color)}'>${textOf(text)}</font>` : text;
  }

  bold(text: unknown, flag: unknown): unknown {
    return flag === true || flag === 'true' ? `<b>${textOf(text)}</b>` : text;
  }

  /** Prepares markup from the server for the parser. Its links become "event:" links. */
  html(value: unknown, ...modifiers: unknown[]): string {
    if (!value) return '';
    let text = this.validate(Screening.decodeXMLSymbols(String(value)));
    if (modifiers.includes(FormatModifierHtmlCut.COLOR)) {
      text = text.replace(/color='[^']*'/gi, '').replace(/color="[^"]*"/gi, '');
    }
    if (modifiers.includes(FormatModifierHtmlCut.BREAKS)) text = text.replace(/<br\/>/gi, ' ');
    text = text
      .replace(/^[^]*-->/, closed => closed.replace(/<!--[^]*?-->/g, ''))
      .replace(/ +/g, ' ')
      .replace(
        /(href=")(?:event:)*([^"]*)/gi,
        (_, start: string, url: string) => start + url.replace(/[<>]/g, ''),
      )
      .replace(/<a\s+href="([^"]*")/gi, '<a href="event:$1');
    if (modifiers.includes(FormatModifierHtmlCut.IMAGES)) {
      text = text.replace(/<a(?:\s[^>]*)?>\s*<img.*?<\s*\/\s*a\s*>/gi, '').replace(/<img.*?\/>/gi, '');
    }
    if (modifiers.includes(FormatModifierHtmlCut.IGNORE_IMAGE_SIZE)) {
      text = text.replace(/<img.*?>/gi, tag => tag.replace(/ (?:width|height)=(?:"[^"]*"|'[^']*')/gi, ''));
    }
    return text;
  }

  /** Returns the text without markup, prepared so that a template shows it literally. */
  textOnly(value: unknown): string {
    const names = HTMLParser.getValidTagNames().join('|');
    const tags = new RegExp(`<(?:${names})(?:\\s[^>]+)?/?>|</(?:${names})>`, 'gi');
    let text = textOf(value).replace(/<br\/>/gi, '\n');
    // Removing a tag may create a new one, so repeat until nothing changes.
    for (let before; before !== text;) {
      before = text;
      text = text.replace(tags, '');
    }
    return Screening.convertRawString(text, true);
  }

  validate(text: string, actions = CHECK.ALL): string {
    if (actions & CHECK.ATTRIBUTES) text = this.checkTagAttr(text);
    if (actions & CHECK.EMPTY_TAGS) text = this.closeEmptyTags(text);
    if (actions & CHECK.LIST_TAGS) text = this.closeListTags(text);
    if (actions & CHECK.ORDERED_LISTS) text = this.addOrderedList(text);
    return text;
  }

  /** Puts all attribute values in double quotes. */
  checkTagAttr(text: string): string {
    return text.replace(TAG_WITH_ATTRIBUTES, (_, name: string, attributes: string) => {
      const quoted = attributes.replace(
        ATTRIBUTE,
        (_match, blank: string, key: string, double?: string, single?: string, bare?: string) =>
          `${blank}${key}="${double ?? single ?? bare}"`,
      );
      return `<${name}${quoted}>`;
    });
  }

  closeEmptyTags(text: string): string {
    return text.replace(/<((?:img|br)[^>]*?)\/?>/gi, '<$1/>');
  }

  /** Closes open list items when the next item starts or their list ends. */
  closeListTags(text: string): string {
    /** For each open list, and for the text outside: true if it has an open item. */
    const open = [false];
    let result = '';
    for (const piece of text.split(LIST_TAGS)) {
      const tag = listTagOf(piece);
      const last = open.length - 1;
      if (open[last] && (tag === 'li' || tag === '/ol' || tag === '/ul')) result += '</li>';
      if (tag === 'li') open[last] = true;
      else if (tag === '/li') open[last] = false;
      else if (tag === 'ol' || tag === 'ul') open.push(false);
      else if (tag && last) open.pop();
      else if (tag) open[0] = false;
      result += piece;
    }
    return open.at(-1) ? `${result}</li>` : result;
  }

  /** Replaces the items of ordered lists with numbered lines. */
  addOrderedList(text: string): string {
    /** Number of items in each open list. Undefined for lists that are not changed. */
    const counts: (number | undefined)[] = [];
    let result = '';
    for (const piece of text.split(LIST_TAGS)) {
      const tag = listTagOf(piece);
      const count = counts.at(-1);
      if (tag === 'ol' && piece.length === '<ol>'.length) {
        if (!/<br\/?>$/.test(result)) result += '<br/>';
        counts.push(0);
      } else if (tag === 'ol' || tag === 'ul') {
        counts.push(undefined);
      } else if (tag === '/ol' || tag === '/ul') {
        counts.pop();
      } else if (tag && count !== undefined) {
        if (tag === 'li') {
          counts[counts.length - 1] = count + 1;
          result += `<textformat tabstops="[14,36]"><tab/>${count + 1}.<tab/>`;
        } else if (!/<\/ol>\s*$/.test(result)) {
          result += '<br/>';
        }
        continue;
      }
      result += piece;
    }
    return result;
  }

  validateUrl(value: unknown, exclude?: unknown, include?: unknown): boolean {
    return this.validateRegExp(URL_REG, UrlUtils.cleanupUrl(withoutBlanks(value)), exclude, include);
  }

  validateMail(value: unknown, exclude?: unknown, include?: unknown): boolean {
    return this.validateRegExp(MAIL_REG, withoutBlanks(value), exclude, include);
  }

  validateRegExp(pattern: RegExp, value: string, exclude?: unknown, include?: unknown): boolean {
    if (include && value === include) return true;
    if (exclude && value === exclude) return false;
    return pattern.test(value);
  }
}
