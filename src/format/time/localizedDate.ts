import { ComplexFormatLocale } from '../ComplexFormatLocale';
import { TimeMeasures } from './TimeMeasures';

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** Locales that platforms don't support well enough. They use the English format with our own month names. */
const GEORGIAN = ['ge', 'ka'];
const YEAR_SHOWN_FROM = 30 * TimeMeasures.DAY;

/** Cached, because creating a platform formatter is much slower than using it. */
const formatters = new Map<string, Intl.DateTimeFormat>();

/**
 * Formats a date in the style of the locale. The pattern says which fields are shown, and how long they are.
 */
export function formatLocalizedDate(value: number, pattern: string, locale: string): string {
  const date = new Date(Number.isNaN(value) ? 0 : value);
  const georgian = GEORGIAN.includes(locale);
  const write = (fields: Intl.DateTimeFormatOptions): string => {
    if (!Object.keys(fields).length) return '';
    const options = georgian ? { ...fields, hourCycle: 'h23' as const } : fields;
    const key = locale + JSON.stringify(options);
    let formatter = formatters.get(key);
    if (!formatter) {
      formatter = new Intl.DateTimeFormat(georgian ? 'en' : locale, options);
      formatters.set(key, formatter);
    }
    return formatter.format(date);
  };
  let dateText = write(dateFields(pattern, isYearShown(date)));
  if (georgian) {
    MONTHS.forEach((month, i) => {
      dateText = dateText.replace(month, () => ComplexFormatLocale.shortMonthNames[i] ?? month);
    });
  }
  const timeText = write(timeFields(pattern));
  if (!dateText || !timeText) return dateText || timeText;
  const lowered = pattern.toLowerCase();
  const timeFirst = lowered.indexOf('hh') < lowered.indexOf('dd');
  const cut = (text: string): string => text.replace(/[,|.:]+$/, '');
  return timeFirst ? `${cut(timeText)}, ${dateText}` : `${cut(dateText)} ${timeText}`;
}

function isYearShown(date: Date): boolean {
  const now = new Date();
  return (
    date.getFullYear() !== now.getFullYear() && Math.abs(date.getTime() - now.getTime()) >= YEAR_SHOWN_FROM
  );
}

/** Returns the first whole word of the pattern that matches the expression. */
const word = (pattern: string, expression: string): string =>
  new RegExp(`\\b(?:${expression})\\b`).exec(pattern)?.[0] ?? '';

function dateFields(pattern: string, yearShown: boolean): Intl.DateTimeFormatOptions {
  const fields: Intl.DateTimeFormatOptions = {};
  const weekday = word(pattern, 'd{3,4}|D{3,4}');
  const month = word(pattern, 'M{1,4}');
  if (word(pattern, 'dd?|DD?')) fields.day = 'numeric';
  if (weekday) fields.weekday = weekday.length === 3 ? 'short' : 'long';
  if (month) fields.month = month.length > 2 ? 'short' : month.length === 2 ? '2-digit' : 'numeric';
  if (yearShown) fields.year = word(pattern, 'yy|YY|yyyy|YYYY').length === 2 ? '2-digit' : 'numeric';
  return fields;
}

function timeFields(pattern: string): Intl.DateTimeFormatOptions {
  const fields: Intl.DateTimeFormatOptions = {};
  for (const [field, expression] of [
    ['hour', 'hh?|HH?'],
    ['minute', 'mm?'],
    ['second', 'ss?'],
  ] as const) {
    const found = word(pattern, expression);
    if (found) fields[field] = found.length === 1 ? 'numeric' : '2-digit';
  }
  return fields;
}
