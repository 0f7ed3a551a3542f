import { Lang } from './locale/Lang';
import { CoreFormatIds } from './CoreFormatIds';
import type { FormatModule } from './Formatter';
import { toText } from './templateValue';

/** Locales whose plural forms depend on the last digits of the number. */
export const PLURALS_BY_DIGITS = ['uk', 'ru'];

/** Returns texts of the locale tables, with plural forms. */
export class FormatModuleLang implements FormatModule {
  readonly ids = [
    CoreFormatIds.SELECTED_LOCALE,
    CoreFormatIds.LOCALE,
    CoreFormatIds.LOCALE_ASC,
    CoreFormatIds.NUM_STRING,
  ];

  format(id: string, key?: unknown, ...params: unknown[]): string {
    switch (id) {
      case CoreFormatIds.SELECTED_LOCALE:
        return Lang.locale;
      case CoreFormatIds.LOCALE:
      case CoreFormatIds.LOCALE_ASC:
        return Lang.lang(key == null ? null : toText(key), params, id === CoreFormatIds.LOCALE_ASC);
      case CoreFormatIds.NUM_STRING:
        return pluralKey(toText(key), toText(params[0]));
    }
    return '';
  }
}

/** Returns the locale key of the plural form for a number. */
function pluralKey(key: string, number: string): string {
  const endings = [number];
  if (PLURALS_BY_DIGITS.includes(Lang.locale)) {
    if (number.length > 1) endings.push(number.slice(-2));
    if (number) endings.push(number.slice(-1));
  }
  for (const ending of endings) {
    const candidate = `${key}_${ending}`;
    if (Lang.lang(candidate, null, false, true)) return candidate;
  }
  return key;
}
