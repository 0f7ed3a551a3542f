/*
 * Turns a point in time into text by replacing the items of a pattern, such as HH or MMM, with
 * parts of the date. The unit first resolves a named pattern, then either leaves the layout to the
 * locale or follows the pattern exactly. For the exact form, the time is moved by the zone's
 * offset once, and everything after that reads it with UTC getters. Local getters would apply the
 * machine's zone a second time.
 */
import { Lang } from '../locale/Lang';
import { AppInfo } from '../../core/environment/AppInfo';
import { ComplexFormatLocale as Names } from '../ComplexFormatLocale';
import { CoreFormatIds } from '../CoreFormatIds';
import type { FormatUnit } from '../Formatter';
import { FormatUnitDateFormat } from './FormatUnitDateFormat';
import { formatLocalizedDate } from './localizedDate';
import { toFlag, toNumber } from '../templateValue';
import { TimeMeasures } from './TimeMeasures';

/** Matches a rounding prefix, a letter for upper or lower case, and the item. */
const ENTRY =
  /([<>^])?([uUlLrR])?(%[^]|:|\/|y{1,4}|Y{1,4}|M{1,4}|d{1,4}|D{1,4}|hh?|HH?|mm?|ss?|SS?|f{1,4}|F{1,4}|tt?|TT?|z{1,3}|Z{1,3})/g;

/**
 * Hours and minutes may be joined or split by a colon: "utc-3:30" gives 3 and 30, "utc+0530" gives
 * 05 and 30. A plain "utc" means offset 0.
 */
const UTC = /^utc(?:([+-])(\d\d?))?(?::?(\d\d?))?/i;

/** "date": a point in time, formatted with a pattern. */
export class FormatUnitDate implements FormatUnit {
  readonly id = CoreFormatIds.DATE;

  format(pattern?: unknown, value?: unknown, localized?: unknown): string {
    const [time, template] = [toNumber(value), FormatUnitDateFormat.resolve(pattern)];
    // On iOS and Android the flag has no effect, and the pattern is followed exactly.
    return toFlag(localized) && !AppInfo.os(['ios', 'android'])
      ? formatLocalizedDate(time, template, Lang.locale)
      : formatDateMSDN(time, template);
  }
}

/** Formats a date in a time zone: the local one, or the one at the start of the pattern. */
export function formatDateMSDN(value: number | Date, pattern: string): string {
  const time = Number(value);
  if (Number.isNaN(new Date(time).getTime())) return '';
  const utc = UTC.exec(pattern);
  // getTimezoneOffset is positive west of Greenwich, so the sign is turned. It is asked for the
  // date itself, because daylight saving time can differ from today.
  let zone = -new Date(time).getTimezoneOffset();
  if (utc) {
    const [prefix, sign, hours = 0, minutes = 0] = utc;
    // The sign covers the minutes too: -3:30 becomes -210, not -150.
    zone = (Number(hours) * 60 + Number(minutes)) * (sign === '-' ? -1 : 1);
    pattern = pattern.slice(prefix.length);
  }
  const date = new Date(time + zone * TimeMeasures.MINUTE);
  return pattern.replace(ENTRY, (_, rounding: string, letterCase: string, item: string) =>
    writeItem(item, date, zone, rounding, letterCase),
  );
}

function writeItem(item: string, date: Date, zone: number, rounding: string, letterCase: string): string {
  const { length } = item;
  const fill = (value: number): string => String(value).padStart(length, '0');
  const name = (names: readonly string[], index: number): string => applyCase(names[index] ?? '', letterCase);
  /** Adds 1 if the rounding prefix and the passed part of the unit require it. Never changes larger units. */
  const round = (value: number, passed: number, unit: number): number =>
    value + Number(rounding === '>' || (rounding === '^' && passed / unit > 0.5));
  const time = date.getTime();
  // The second modulo keeps the result from going negative for times before 1970: -1 ms in a
  // second gives 999, not -1.
  const passedOf = (unit: number): number => ((time % unit) + unit) % unit;
  const hours = date.getUTCHours();
  switch (item[0]) {
    case '%':
      return item.slice(1);
    case ':':
      return Names.timeSeparator;
    case '/':
      return Names.dateSeparator;
    case 'y':
    case 'Y':
      return String(date.getUTCFullYear()).padStart(4, '0').slice(-length);
    case 'M':
      if (length < 3) return fill(date.getUTCMonth() + 1);
      return name(length === 3 ? Names.shortMonthNames : Names.fullMonthNames, date.getUTCMonth());
    case 'd':
    case 'D':
      if (length < 3) return fill(date.getUTCDate());
      return name(length === 3 ? Names.shortDayNames : Names.fullDayNames, date.getUTCDay());
    case 'h': {
      // Hours 0 and 12 both show as 12. At 12:40, "^" makes 13, which then wraps to 1.
      const hour = round(hours % 12 || 12, passedOf(TimeMeasures.HOUR), TimeMeasures.HOUR);
      return fill(hour > 12 ? 1 : hour);
    }
    case 'H':
      return fill(round(hours, passedOf(TimeMeasures.HOUR), TimeMeasures.HOUR) % 24);
    case 'm':
      return fill(round(date.getUTCMinutes(), passedOf(TimeMeasures.MINUTE), TimeMeasures.MINUTE) % 60);
    case 's':
    case 'S':
      return fill(round(date.getUTCSeconds(), passedOf(TimeMeasures.SECOND), TimeMeasures.SECOND) % 60);
    case 'f':
    case 'F':
      return fill(date.getUTCMilliseconds());
    case 't':
    case 'T':
      return name(length === 1 ? Names.shortDayPartNames : Names.fullDayPartNames, Number(hours >= 12));
  }
  // Only z and Z get here. The sign is split off first, so that -210 gives 3 and 30 rather than
  // two negative parts.
  const offset = Math.abs(zone);
  const [zoneHours, zoneMinutes] = [Math.trunc(offset / 60), offset % 60];
  const sign = zone < 0 ? '-' : '';
  if (length < 3) return sign + fill(zoneHours);
  const digits = [zoneHours, zoneMinutes].map(part => String(part).padStart(2, '0'));
  return sign + digits.join(Names.timeSeparator);
}

function applyCase(text: string, letterCase: string | undefined): string {
  if (letterCase === 'u' || letterCase === 'U') return text.toUpperCase();
  return letterCase === 'l' || letterCase === 'L' ? text.toLowerCase() : text;
}
