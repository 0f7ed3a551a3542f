import { FormatIds } from '../net/vocabulary/keys/FormatIds';
import { CoreFormatIds } from '../format/CoreFormatIds';
import type { FormatUnit } from '../format/Formatter';
import { FormatModifierTimeDiv } from '../format/time/FormatModuleTimeIntervals';
import { FormatService } from '../format/FormatService';
import { toNumber, toText } from '../format/templateValue';
import { serverNow, TimeMeasures } from '../format/time/TimeMeasures';
import { locale, timeLeft } from './texts';

export const FormatTypeTimeEvent = {
  /** Start of an event: a countdown within an hour, the time if it is today, and otherwise the date. */
  START: 'start',
  /** The date. It includes the year only if the event is far away. */
  DATE: 'date',
  /** A countdown if the event is within 30 days. Otherwise empty. */
  TIME_LEFT: 'timeLeft',
  /** End of late registration: the date if it is more than a day away, and otherwise a countdown. */
  LATE_REG: 'lateReg',
} as const;
const Type = FormatTypeTimeEvent;

export const FormatModifierTimeEvent = {
  CONVERT_12_TO_24: 'convertTime12to24',
  /** Removes "at" before dates. */
  REMOVE_PREFIX: 'removePrefix',
  SHOW_IN_PREFIX: 'showInPrefix',
} as const;
const Modifier = FormatModifierTimeEvent;

const { HOUR, DAY } = TimeMeasures;
const SOON = 30 * DAY;

/** Formatter "timeEvent": shows the time of an event. The closer the event is, the more precise the text. */
export class FormatUnitTimeEvent implements FormatUnit {
  static readonly EVENT_FORMAT_START = '#eventStart';
  static readonly EVENT_FORMAT_STARTS_TODAY = '#eventStartsToday';
  static readonly EVENT_FORMAT_DATE = '#eventDate';
  static readonly EVENT_FORMAT_DATE_FULL = '#eventDateFull';
  static readonly LOCALE_AT = 'STR_AT';

  readonly id = FormatIds.TIME_EVENT;

  format(eventTime?: unknown, type?: unknown, runtimeOffset?: unknown, modifier?: unknown): string {
    const offset = Math.max(toNumber(runtimeOffset) || 0, 0);
    const text = describe(toNumber(eventTime), type, offset, toText(modifier ?? ''));
    return toText(modifier).includes(Modifier.CONVERT_12_TO_24)
      ? FormatUnitTimeEvent.convertTime12to24(text)
      : text;
  }

  /** Converts "Jan 20 04:18 PM" into "Jan 20 16:18". */
  static convertTime12to24(text: string): string {
    const [pm, am] = [text.indexOf(' PM') > 0, text.indexOf(' AM') > 0];
    if (!pm && !am) return text;
    const words = text.replace(' PM', '').replace(' AM', '').split(' ');
    const index = words.findIndex(word => word.indexOf(':') > 0);
    if (index >= 0) {
      const [hours, minutes] = words[index]!.split(':') as [string, string];
      const hour = hours === '12' ? '00' : hours;
      words[index] = `${pm ? Number(hour) + 12 : hour}:${minutes}`;
    }
    return words.join(' ');
  }
}

function describe(time: number, type: unknown, offset: number, modifier: string): string {
  const now = serverNow(offset);
  const left = time - now;
  const date = (pattern: string): string => FormatService.format(CoreFormatIds.DATE, pattern, time);
  const at = (pattern: string): string =>
    (modifier.includes(Modifier.REMOVE_PREFIX) ? '' : `${locale(FormatUnitTimeEvent.LOCALE_AT)} `) +
    date(pattern);
  switch (type) {
    case Type.START:
      if (left > 0 && left < HOUR) return timeLeft(time, offset);
      return date(
        left > 0 && left < restOfDay(now)
          ? FormatUnitTimeEvent.EVENT_FORMAT_STARTS_TODAY
          : FormatUnitTimeEvent.EVENT_FORMAT_START,
      );
    case Type.DATE: {
      const isNear = left < restOfYear(now) || left <= SOON;
      return at(isNear ? FormatUnitTimeEvent.EVENT_FORMAT_DATE : FormatUnitTimeEvent.EVENT_FORMAT_DATE_FULL);
    }
    case Type.TIME_LEFT: {
      if (!(left > 0 && left <= SOON)) return '';
      const text = timeLeft(time, offset, FormatModifierTimeDiv.HIDE_MINUTES, modifier);
      const prefix = modifier.includes(Modifier.SHOW_IN_PREFIX) ? `${locale('STR_IN')} ` : '';
      return prefix + (left < HOUR ? `<b>${text}</b>` : text);
    }
    case Type.LATE_REG:
      return left > DAY ? at(FormatUnitTimeEvent.EVENT_FORMAT_DATE) : timeLeft(time, offset);
  }
  return '';
}

function restOfDay(now: number): number {
  const midnight = new Date(now);
  midnight.setHours(24, 0, 0, 0);
  return midnight.getTime() - 1 - now;
}

const restOfYear = (now: number): number =>
  new Date(new Date(now).getFullYear() + 1, 0, 1).getTime() - 1 - now;
