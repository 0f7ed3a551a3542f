import { Slot } from '../../core/Slot';
import { AppInfo } from '../../core/environment/AppInfo';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

export type LocaleTable = Readonly<Record<string, string>>;

/** Suffixes of a locale key that change its text. */
const MOBILE = '_MOBILE';
const COLON = '_COLON';
const LOWERCASE = '_LOWERCASE';
const UPPERCASE = '_UPPERCASE';
const FIRSTCAPITAL = '_FIRSTCAPITAL';
const TITLECASE = '_TITLECASE';
const BREAKSPACES = '_BREAKSPACES';
const INDENT = '_INDENT';
const SLASH = '_SLASH_';

const ANY_MODIFIER = /_(?:COLON|LOWERCASE|UPPERCASE|FIRSTCAPITAL|TITLECASE|BREAKSPACES|INDENT|SLASH_)/;

/** Replaces "%" in parameters, so that a parameter is never read as the next placeholder. */
const PERCENT = '\u0000';

/** Locale tables, and the texts of locale keys. */
export class Lang {
  static readonly MOBILE = MOBILE;
  static readonly COLON = COLON;
  static readonly LOWERCASE = LOWERCASE;
  static readonly UPPERCASE = UPPERCASE;
  static readonly FIRSTCAPITAL = FIRSTCAPITAL;
  static readonly TITLECASE = TITLECASE;
  static readonly BREAKSPACES = BREAKSPACES;
  static readonly INDENT = INDENT;
  static readonly SLASH = SLASH;

  /** Returns the table for an id such as "locale_en", if it is loaded. */
  static readonly tables = new Slot<(id: string) => LocaleTable | null | undefined>('locale tables');

  static readonly defaultLocale = 'en';

  private static _store = new Map<string, LocaleTable>();
  private static _locale = Lang.defaultLocale;

  /** Loads the tables of the listed locales. An item may redirect to the table of another locale. */
  static init(
    items: readonly INode[],
    type = '',
    specialLocales?: Readonly<Record<string, LocaleTable>>,
  ): void {
    Lang._store = new Map();
    for (const item of items) {
      const id = XPath.string(item, '@id');
      const table = Lang.tables.value(`locale_${XPath.string(item, '@redirect') || id}${type}`);
      if (!table) continue;
      Lang._store.set(
        id,
        specialLocales ? { ...table, ...specialLocales['all'], ...specialLocales[id] } : table,
      );
    }
  }

  static get locale(): string {
    return Lang._locale;
  }

  static set locale(value: string) {
    const id = value.toLowerCase();
    Lang._locale = Lang._store.has(id) ? id : Lang.defaultLocale;
  }

  static exist(key: string): boolean {
    return find(key) !== undefined;
  }

  /** Returns the text of a key, with modifiers applied and placeholders filled. Empty if there is no text. */
  static lang(
    key: string | null | undefined,
    parameters?: readonly unknown[] | null,
    ascending = false,
    ignoreNotExist = false,
  ): string {
    if (key == null) return '';
    const modified = ANY_MODIFIER.test(key);
    let main = key;
    let second: string | undefined;
    if (modified) {
      [main, second] = key.replace(COLON, '').replace(INDENT, '').split(SLASH) as [string, string?];
      for (const modifier of [BREAKSPACES, LOWERCASE, UPPERCASE, FIRSTCAPITAL, TITLECASE]) {
        main = main.replace(modifier, '');
      }
    }
    let text = findForDevice(main);
    if (text === undefined) {
      if (!ignoreNotExist) console.log(`No locale found for ${main}`);
      return '';
    }
    if (modified) text = modify(text, key, second);
    return parameters ? Lang.format(text, parameters, ascending) : text;
  }

  /**
   * Fills placeholders: "%s", "%d" and "%c%d" in order or, with `ascending`, the first "%1", "%2" and so on
   * by number.
   */
  static format(text: string, parameters: readonly unknown[], ascending = false): string {
    parameters.forEach((parameter, index) => {
      const placeholder = ascending ? `%${index + 1}` : /%s|%d|%c%d/i;
      text = text.replace(placeholder, () => String(parameter).replaceAll('%', PERCENT));
    });
    return text.replaceAll(PERCENT, '%');
  }

  /** Returns the text of a plain key from the current locale, otherwise from the default one. */
  static find(key: string): string | undefined {
    for (const locale of [Lang._locale, Lang.defaultLocale]) {
      const table = Lang._store.get(locale);
      if (table && Object.hasOwn(table, key)) return table[key];
    }
    return undefined;
  }
}

const find = (key: string): string | undefined => Lang.find(key);

/**
 * Phones prefer the "_MOBILE" variant of a key. If a key names the variant and it is missing, uses the plain
 * key.
 */
function findForDevice(key: string): string | undefined {
  const isVariant = key.includes(MOBILE);
  const text = (AppInfo.mobile && !isVariant && find(key + MOBILE)) || find(key);
  return text === undefined && isVariant ? find(key.replace(MOBILE, '')) : text;
}

function modify(text: string, key: string, second: string | undefined): string {
  if (second !== undefined) text += `/${find(second) ?? ''}`;
  if (key.includes(COLON)) text += ':';
  if (key.includes(INDENT)) text = ` ${text}`;
  if (key.includes(LOWERCASE)) text = text.toLowerCase();
  if (key.includes(UPPERCASE)) text = text.toUpperCase();
  if (key.includes(FIRSTCAPITAL)) text = StringUtils.upperFirst(text);
  if (key.includes(TITLECASE)) text = text.split(/\s+/).map(StringUtils.upperFirst).join(' ');
  if (key.includes(BREAKSPACES)) text = text.replace(/\s+/g, '\n');
  return text;
}
