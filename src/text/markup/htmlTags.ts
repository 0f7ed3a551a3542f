/*
 * Defines what each supported tag does to the parser's state. For an opening tag the parser saves
 * the listed style properties, then calls open and write; for a closing tag it restores them, then
 * calls close and write. The handlers keep no data of their own: they share the current style, the
 * plain text and the open link through the state, and the field's settings through its parameters.
 * A property that a handler changes must be listed in saves or be undone in close, or it also
 * affects the text after the tag.
 */
import { QVLog } from '../../core/log/QVLog';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { FormatIdType } from '../../display/style/FormatIdType';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import type { HTMLParseState } from './HTMLParseState';
import { HTMLParseStatus } from './HTMLParseStatus';
import { Link } from './Link';
import type { ImageStyles } from './SpecialSymbolConfig';
import type { TextStyle } from './TextStyle';

/** Effect of a tag on the text after it. */
export interface HtmlTag {
  /** Style properties that are restored when the tag closes. */
  readonly saves?: readonly (keyof TextStyle)[];
  /** Applies the opening tag. A returned status is an error and stops the parser. */
  open?(state: HTMLParseState, tag: string): HTMLParseStatus | void;
  /**
   * Runs after the saved properties are restored, so changes made here last beyond the tag.
   */
  close?(state: HTMLParseState): void;
  /** Adds characters after `open` or `close`. */
  write?(state: HTMLParseState, opening: boolean): void;
}

const INDENT = 4;
/** Maximum indent. Lists that are nested deeper use it, too. */
const MAX_INDENT = 8 * INDENT;
const BULLET = '\u2022';
const NO_NUMBER = -1;

/**
 * The properties that both a span and a link format can change. A property added to either must be
 * added here, too.
 */
const FONT: readonly (keyof TextStyle)[] = [
  'size',
  'color',
  'bold',
  'italic',
  'underline',
  'resizeConfig',
  'fontName',
];

/** Returns the value of an attribute. Undefined if the tag doesn't have it or the value has no quotes. */
const attributeReader = (name: string, blank = ' ') => {
  // The blank in front keeps the name from matching the end of a longer one. The closing quote
  // must be followed by a space or the end of the tag.
  const pattern = new RegExp(`${blank}${name}=['"]([^'"]*)['"][ >]`);
  return (tag: string) => pattern.exec(tag)?.[1];
};

const imageAttributeReader = (name: string) => {
  // More tolerant than the reader above: it accepts any case, spaces around the equals sign, and
  // the other kind of quote within the value. Only one of the two groups is set.
  const pattern = new RegExp(`\\b${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)')`, 'i');
  return (tag: string) => {
    const match = pattern.exec(tag);
    return match ? (match[1] ?? match[2]) : undefined;
  };
};

const fontSize = attributeReader('size');
const fontColor = attributeReader('color');
const spanClass = attributeReader('class', '\\s');
const linkHref = attributeReader('href');
const linkTarget = attributeReader('target');
const excludeProcessors = attributeReader('excludeProcessors');
const imageSource = imageAttributeReader('src');
const imageAlign = imageAttributeReader('align');
const imageWidth = imageAttributeReader('width');
const imageHeight = imageAttributeReader('height');

function flag(name: 'bold' | 'italic' | 'underline' | 'strike' | 'subscript' | 'superscript'): HtmlTag {
  // Restoring the earlier value, instead of setting false, keeps text bold after an inner b tag
  // closes within an outer one.
  return {
    saves: [name],
    open({ style }) {
      style[name] = true;
    },
  };
}

function resize(amount: number): HtmlTag {
  return {
    // Relative changes add up when nested: two big tags give +8, and each closing tag takes back
    // its own 4.
    open: state => state.increase('sizeModifier', amount),
    close: state => state.increase('sizeModifier', -amount),
  };
}

function list(firstMark: number): HtmlTag {
  // Saving the mark lets an outer list go on counting after an inner one: if its next number was
  // 3, it is 3 again.
  return {
    saves: ['nextListItemMark'],
    open(state) {
      state.style.nextListItemMark = firstMark;
      state.increase('listItemIndent', INDENT);
      // Compares for equality to warn only when the limit is passed. From an indent of 0, that is
      // the ninth level, with 36.
      if (state.style.listItemIndent === MAX_INDENT + INDENT)
        QVLog.warn('Lists are nested too deeply', 'HTMLParser');
    },
    close: state => state.increase('listItemIndent', -INDENT),
  };
}

const heading: HtmlTag = {
  write(state, opening) {
    if (opening && !state.isLineBlank()) state.write('\n');
  },
};

const font: HtmlTag = {
  saves: ['size', 'sizeModifier', 'color'],
  open(state, tag) {
    const size = fontSize(tag);
    const number = parseFloat(size ?? '');
    if (!Number.isNaN(number)) {
      // A sign makes the size relative: "+4" adds 4 to the modifier, while "20" sets the size
      // itself. A missing size gave NaN above, so it can't be undefined here.
      if (/^[+-]/.test(size!)) state.increase('sizeModifier', number);
      else state.style.size = number;
    }
    const color = fontColor(tag);
    if (color !== undefined) {
      const value = ObjectUtils.color(color);
      if (!Number.isNaN(value)) state.style.color = value;
    }
  },
};

const span: HtmlTag = {
  saves: FONT,
  open({ style, parameters }, tag) {
    const className = spanClass(tag);
    if (!className) return;
    if (!parameters.theme) return HTMLParseStatus.ERROR_NULL_PARAMETERS;
    const format: TextStyle | null | undefined = QVStyleSheet.getFormat(
      FormatIdType.BY_CLASS,
      parameters.theme,
      className,
    );
    if (!format) {
      console.warn(`No text format for the class '${className}'`);
      return;
    }
    if (typeof format.size === 'number') style.size = format.size;
    if (typeof format.color === 'number') style.color = format.color;
    // Unlike a link's format, a class also resets what it doesn't set: the flags become false, and
    // without a font name the field's font applies. Only size and colour are kept.
    style.resizeConfig = format.resizeConfig;
    style.fontName = format.fontName;
    style.bold = !!format.bold;
    style.italic = !!format.italic;
    style.underline = !!format.underline;
  },
};

const link: HtmlTag = {
  saves: [...FONT, 'alpha'],
  open(state, tag) {
    const { style, parameters } = state;
    // Both checks come before any change, so a refused link takes no index and no pooled object.
    if (state.link) return HTMLParseStatus.ERROR_UNEXPECTED_NESTED_TAG;
    if (!parameters.linksDestination) return HTMLParseStatus.ERROR_NULL_PARAMETERS;
    const index = parameters.numParsedLinks ?? 0;
    parameters.numParsedLinks = index + 1;
    style.linkIndex = index;

    const item = Link.getItemFromPool();
    // A pooled link keeps its old format and theme, so set both before applyTextStyle, which
    // builds the class name from them: "main.title" gives "main_a_link".
    item.coreFormat = (parameters.format ?? '').split('.')[0]!;
    item.coreTheme = parameters.theme;
    item.applyTextStyle(style);
    // The index of the next symbol. After 5 symbols, a link of 3 symbols covers 5 to 7. A link
    // without text ends one before its start.
    item.firstCharIndex = state.plainText.length;
    item.url = linkHref(tag) ?? '';
    item.target = linkTarget(tag) ?? '';
    parameters.linksDestination.push(item);
    state.link = item;
  },
  close(state) {
    state.style.linkIndex = -1;
    if (state.link) state.link.lastCharIndex = state.plainText.length - 1;
    state.link = undefined;
  },
};

const image: HtmlTag = {
  open(state, tag) {
    const src = imageSource(tag);
    if (!src) return HTMLParseStatus.ERROR_NULL_PARAMETERS;
    const styles: ImageStyles = { src };
    const align = imageAlign(tag);
    const width = imageWidth(tag);
    const height = imageHeight(tag);
    if (align !== undefined) styles.align = align;
    // Text that is no number, such as "50%", becomes 0 and so selects the picture's own size.
    if (width !== undefined) styles.width = Number(width) || 0;
    if (height !== undefined) styles.height = Number(height) || 0;
    state.emit('image', '\n').specialSymbolConfig = { processorId: 'image', styles };
  },
};

const listItem: HtmlTag = {
  write(state, opening) {
    if (!opening) return;
    const { style } = state;
    // Empty text has no last symbol, so an item at the very start also gets a line break.
    if (state.plainText.at(-1) !== '\n') state.write('\n');
    // The lower bound is needed because repeat throws on a negative count.
    state.write(' '.repeat(Math.min(Math.max(0, style.listItemIndent ?? 0), MAX_INDENT)));
    const number = style.nextListItemMark ?? NO_NUMBER;
    if (number === NO_NUMBER) {
      state.write(BULLET);
    } else {
      state.emit(String(number), '\n');
      state.write('.');
      // The tag doesn't save the mark, so the new number outlives this item and reaches the next
      // one.
      style.nextListItemMark = number + 1;
    }
    state.write(' ');
  },
};

const paragraph: HtmlTag = {
  write(state, opening) {
    if (!opening) return;
    heading.write!(state, opening);
    state.write(' '.repeat(INDENT));
  },
};

const text: HtmlTag = {
  saves: ['specialSymbolsForbiddenProcessors'],
  open({ style }, tag) {
    // Without the attribute, or with an empty one, all processors ignore the text.
    style.specialSymbolsForbiddenProcessors = excludeProcessors(tag) || 'all';
  },
};

/** All supported tags by name. Other text in angle brackets is shown unchanged. */
export const HTML_TAGS: ReadonlyMap<string, HtmlTag> = new Map<string, HtmlTag>([
  ['b', flag('bold')],
  ['i', flag('italic')],
  ['u', flag('underline')],
  ['font', font],
  ['span', span],
  ['a', link],
  ['img', image],
  ['ul', list(NO_NUMBER)],
  ['ol', list(1)],
  ['li', listItem],
  ['big', resize(4)],
  ['small', resize(-2)],
  ['s', flag('strike')],
  ['strike', flag('strike')],
  ['sub', flag('subscript')],
  ['sup', flag('superscript')],
  ['p', paragraph],
  ['h1', heading],
  ['h2', heading],
  ['h3', heading],
  ['h4', heading],
  ['h5', heading],
  ['h6', heading],
  ['div', {}],
  ['text', text],
  ['tab', { write: state => state.write(' '.repeat(INDENT)) }],
  ['textformat', {}],
  ['unknown', {}],
]);
