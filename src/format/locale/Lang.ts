import { Slot } from '../../core/Slot';
import { AppInfo } from '../../core/environment/AppInfo';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

export type LocaleTable = Readonly<Record<string, string>>;

/** Suffixes of a locale key that change the text found. */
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

/** Stands for "%" in inserted parameters, so that a parameter never takes the place of the next one. */
const PERCENT = '\u0000';

/** The locale tables and the texts that locale keys stand for. */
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

  /** Gives the table of an id such as "locale_en", if it is loaded. */
  static readonly tables = new Slot<(id: string) => LocaleTable | null | undefined>('locale tables');

  static readonly defaultLocale = 'en';

  private static _store = new Map<string, LocaleTable>();
  private static _locale = Lang.defaultLocale;

  /** Takes the tables of the listed locales; an item may redirect to the table of another locale. */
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

  /** The text of a key with its modifiers applied and its placeholders filled; empty when there is none. */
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

  /** Fills "%s", "%d" and "%c%d" in order or, ascending, "%1", "%2" … by number (the first of each). */
  static format(text: string, parameters: readonly unknown[], ascending = false): string {
    parameters.forEach((parameter, index) => {
      const placeholder = ascending ? `%${index + 1}` : /%s|%d|%c%d/i;
      text = text.replace(placeholder, () => String(parameter).replaceAll('%', PERCENT));
    });
    return text.replaceAll(PERCENT, '%');
  }

  /** Reads a plain key: from the current locale, else from the default one. */
  static find(key: string): string | undefined {
    for (const locale of [Lang._locale, Lang.defaultLocale]) {
      const table = Lang._store.get(locale);
      if (table && Object.hasOwn(table, key)) return table[key];
    }
    return undefined;
  }
}

const find = (key: string): string | undefined => Lang.find(key);

/** Phones prefer the "_MOBILE" variant of a key; a key that names the variant falls back to the plain one. */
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
