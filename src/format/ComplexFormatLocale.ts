import { Lang } from './locale/Lang';
import { CoreFormatIds } from './CoreFormatIds';
import { FormatService } from './FormatService';

const NBSP = '\u00a0';

const MONTHS = ['JAN', 'FEB', 'MAR', 'APR', 'MAY', 'JUN', 'JUL', 'AUG', 'SEP', 'OCT', 'NOV', 'DEC'];
// The locale tables spell July like this.
const FULL_MONTHS =
  'JANUARY FEBRUARY MARCH APRIL MAY JUNE JULE AUGUST SEPTEMBER OCTOBER NOVEMBER DECEMBER'.split(' ');
const DAYS = 'SUNDAY MONDAY TUESDAY WEDNESDAY THURSDAY FRIDAY SATURDAY'.split(' ');

/** Letter of a time unit in duration patterns. */
export type TimeLetter = 's' | 'm' | 'h' | 'd' | 'w' | 'M' | 'y' | 'c';

/** Locale keys of unit names that depend on a count. */
const _translateMap: Readonly<Record<TimeLetter, string>> = {
  s: 'STR_SECONDS',
  m: 'STR_MINUTES',
  h: 'STR_HOURS',
  d: 'STR_DAYS',
  w: 'STR_WEEKS',
  M: 'STR_MONTHS',
  y: 'STR_YEARS',
  c: 'STR_CENTURIES',
};

const LONG_SUFFIXED: readonly string[] = ['s', 'm', 'h'];

type TimeNames = Partial<Record<TimeLetter, string>>;

/** Names of months, days and time units in the current locale. */
export class ComplexFormatLocale {
  static shortMonthNames: readonly string[] = [];
  static fullMonthNames: readonly string[] = [];
  static fullDayNames: readonly string[] = [];
  static readonly shortDayNames: readonly string[] = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];
  static readonly shortDayPartNames: readonly string[] = ['A', 'P'];
  static readonly fullDayPartNames: readonly string[] = ['AM', 'PM'];
  static readonly dateSeparator = '/';
  static readonly timeSeparator = ':';
  static readonly decimalSeparator = '.';
  static readonly thousandsSeparator = ',';
  static shortTimeNames: TimeNames = {};
  static longTimeNames: TimeNames = {};
  static timeArticles = { IN: '', FOR: '', IN_LESS_THAN_MINUTE: '', FOR_LESS_THAN_MINUTE: '' };

  /** Reads the names. Call this when the locale tables are loaded and after every change of the locale. */
  static construct(): void {
    const names = (prefix: string, keys: readonly string[]) => keys.map(key => Lang.lang(prefix + key));
    const units = (suffixOf: (letter: string) => string): TimeNames =>
      Object.fromEntries(
        Object.entries(_translateMap).map(([letter, key]) => [letter, Lang.lang(key + suffixOf(letter))]),
      );
    const article = (key: string) => {
      const text = Lang.lang(key);
      return text && text + NBSP;
    };
    ComplexFormatLocale.shortMonthNames = names('STR_USER_DATA_REGISTRATION_MONTH_', MONTHS);
    ComplexFormatLocale.fullMonthNames = names('STR_', FULL_MONTHS);
    ComplexFormatLocale.fullDayNames = names('STR_', DAYS);
    ComplexFormatLocale.shortTimeNames = units(() => '_SHORT');
    ComplexFormatLocale.longTimeNames = units(letter => (LONG_SUFFIXED.includes(letter) ? '_LONG' : ''));
    ComplexFormatLocale.timeArticles = {
      IN: article('STR_IN'),
      FOR: article('STR_FOR'),
      IN_LESS_THAN_MINUTE: Lang.lang('STR_IN_LESS_THAN_MINUTE'),
      FOR_LESS_THAN_MINUTE: Lang.lang('STR_FOR_LESS_THAN_MINUTE'),
    };
  }

  /** Returns the name of a unit in the plural form for a count. */
  static getTimeName(letter: string, count: number | string): string {
    if (!Object.hasOwn(_translateMap, letter)) return '';
    const key = FormatService.format(CoreFormatIds.NUM_STRING, _translateMap[letter as TimeLetter], count);
    return FormatService.format(CoreFormatIds.LOCALE, key);
  }
}
