import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { parseFilters } from '../filters/filterStyles';
import { FormatIdType } from './FormatIdType';
import { parseFormat, type TextFormat } from './textFormat';
import { Themes } from './Themes';

const DEFAULT_FIELD = 'text';

/** Shared styles by theme. The names of the child elements are the ids. */
type Dictionaries = Map<string, INode>;

/**
 * Text formats of the themes. Formats can use shared text, colour and filter styles. If a theme lacks a
 * format, the one of the common theme is used.
 */
export class QVStyleSheet {
  static readonly _styleSheets = new Map<string, QVStyleSheet>();
  private static _textStyles: Dictionaries = new Map();
  private static _colorStyles: Dictionaries = new Map();
  private static _filterStyles: Dictionaries = new Map();

  private readonly _textFormats = new Map<string, TextFormat>();
  private readonly _hasStyle = new Set<string>();

  /** Sets the shared styles. Must be called before the first style sheet is created. */
  static initializeStyles(root: INode): void {
    QVStyleSheet._textStyles = dictionaries(root, 'textStyle');
    QVStyleSheet._colorStyles = dictionaries(root, 'colorStyle');
    QVStyleSheet._filterStyles = dictionaries(root, 'filtersStyle');
  }

  /** Creates the style sheet of a theme from its "formats" element. */
  static initialize(theme: string, formats: INode | null | undefined): void {
    if (!formats) return;
    const sheet = new QVStyleSheet();
    QVStyleSheet._styleSheets.set(theme, sheet);
    for (const style of XPath.list(formats, 'style')) {
      const id = XPath.string(style, '@id');
      sheet._hasStyle.add(id);
      for (const format of XPath.list(style, 'format')) sheet.register(theme, id, format);
    }
  }

  /** Returns a format. Never change it, because it is shared. */
  static getFormat(kind: FormatIdType, theme: string, first: string, second = ''): TextFormat | undefined {
    const id =
      kind === FormatIdType.BY_CLASS
        ? `.${first}`
        : kind === FormatIdType.BY_STYLE
          ? QVStyleSheet.idByStyle(first, second)
          : QVStyleSheet.idByFormat(first);
    return find(theme, sheet => sheet.getFormat(id));
  }

  static hasFormat(theme: string, style: string, field: string): boolean {
    return find(theme, sheet => sheet.hasFormat(QVStyleSheet.idByStyle(style, field))) ?? false;
  }

  static hasStyle(theme: string, style: string): boolean {
    return find(theme, sheet => sheet.hasStyle(style)) ?? false;
  }

  /** Returns the colour text, and the alpha value if there is one. */
  static getColorStyle(theme: string, id: string): { color: string; alpha?: number } | undefined {
    const entry = entryOf(QVStyleSheet._colorStyles, theme, id);
    if (!entry) return undefined;
    const color = XPath.string(entry, '@color');
    return XPath.exists(entry, '@alpha') ? { color, alpha: XPath.number(entry, '@alpha') } : { color };
  }

  /** Adds a format at run time. If the theme has no style sheet, adds it to the common one. */
  static register(theme: string, style: string, format: INode): void {
    const { _styleSheets: sheets } = QVStyleSheet;
    let sheet = sheets.get(theme) ?? sheets.get(Themes.COMMON);
    if (!sheet) sheets.set(Themes.COMMON, (sheet = new QVStyleSheet()));
    sheet.register(theme, style, format);
  }

  static styleClassIdByStyle(style: string, field: string): string {
    return `${style}_${field}`;
  }

  /** Returns the style class of a format name, such as "title.big". "title" means "title.text". */
  static styleClassByFormat(format: string): string {
    const point = format.indexOf('.');
    return point < 0
      ? QVStyleSheet.styleClassIdByStyle(format, DEFAULT_FIELD)
      : QVStyleSheet.styleClassIdByStyle(format.slice(0, point), format.slice(point + 1));
  }

  static idByStyle(style: string, field: string): string {
    return `.${QVStyleSheet.styleClassIdByStyle(style, field)}`;
  }

  static idByFormat(format: string): string {
    return `.${QVStyleSheet.styleClassByFormat(format)}`;
  }

  static formatTextByFormat(text: string, format: string): string {
    return `<span class='${QVStyleSheet.styleClassByFormat(format)}'>${text}</span>`;
  }

  /**
   * Returns the fields that a format gets from shared styles. The text style has priority over the colour
   * style.
   */
  static getLinkedProps(format: INode, theme: string): TextFormat | undefined {
    const [textStyle, colorStyle, filtersStyle] = ['@textStyle', '@colorStyle', '@filtersStyle'].map(path =>
      XPath.string(format, path),
    ) as [string, string, string];
    if (!textStyle && !colorStyle && !filtersStyle) return undefined;
    const linked: TextFormat = {};

    const color = entryOf(QVStyleSheet._colorStyles, theme, colorStyle);
    for (const field of ['alpha', 'color'] as const) {
      if (XPath.string(color, `@${field}`)) linked[field] = XPath.number(color, `@${field}`);
    }
    const text = entryOf(QVStyleSheet._textStyles, theme, textStyle);
    if (text) Object.assign(linked, parseFormat(text, false));
    if (filtersStyle) {
      const filters = entryOf(QVStyleSheet._filterStyles, theme, filtersStyle);
      linked.filtersConfig = parseFilters(XPath.list(filters, 'filter'));
    }
    return linked;
  }

  static readonly parseFormat = parseFormat;

  hasFormat(id: string): boolean {
    return this._textFormats.has(id);
  }

  getFormat(id: string): TextFormat | undefined {
    return this._textFormats.get(id);
  }

  hasStyle(style: string): boolean {
    return this._hasStyle.has(style);
  }

  register(theme: string, style: string, format: INode): void {
    this._hasStyle.add(style);
    const id = QVStyleSheet.idByStyle(style, XPath.string(format, '@id'));
    this._textFormats.set(id, parseFormat(format, true, QVStyleSheet.getLinkedProps(format, theme)));
  }
}

/** Returns the first result from the style sheet of the theme or the common one. */
function find<T>(theme: string, ask: (sheet: QVStyleSheet) => T): T | undefined {
  for (const name of [theme, Themes.COMMON]) {
    const sheet = QVStyleSheet._styleSheets.get(name);
    const answer = sheet && ask(sheet);
    if (answer) return answer;
  }
  return undefined;
}

/** If there are two elements for a theme, the entries of the later one have priority. */
function dictionaries(root: INode, kind: string): Dictionaries {
  const result: Dictionaries = new Map([[Themes.COMMON, {}]]);
  for (const element of XPath.list(root, kind)) {
    const theme = XPath.string(element, '@theme') || Themes.COMMON;
    result.set(theme, { ...result.get(theme), ...element });
  }
  return result;
}

function entryOf(styles: Dictionaries, theme: string, id: string): INode | null {
  if (!id) return null;
  return XPath.node(styles.get(theme) ?? null, id) ?? XPath.node(styles.get(Themes.COMMON) ?? null, id);
}
