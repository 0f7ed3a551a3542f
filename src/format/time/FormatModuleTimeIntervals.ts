import { ComplexFormatLocale } from '../ComplexFormatLocale';
import { CoreFormatIds } from '../CoreFormatIds';
import type { FormatModule } from '../Formatter';
import { FormatService } from '../FormatService';
import { toNumber, toText } from '../templateValue';
import { serverNow, TimeMeasures } from './TimeMeasures';

const { CENTURY, YEAR, MONTH, WEEK, DAY, HOUR, MINUTE } = TimeMeasures;

export const FormatModifierTimeDiv = {
  SIMPLIFY: 'simplify',
  /** Accepted, but has no effect. */
  HIDE_MINUTES: 'hideMinutes',
  SHOW_SECONDS: 'showSeconds',
  /** Rounds to the nearest whole minute. */
  ROUND_MINUTES: 'roundMinutes',
  ALL_SHORT: 'allShort',
  ALL_LONG: 'allLong',
  WITHOUT_SPACES: 'withoutSpaces',
  /** Adds "in" before a future time, and "for" before a past one. */
  USE_PREFIX: 'usePrefix',
  /** Rounds up to the next whole minute. */
  CEIL_MINUTES: 'ceilMinutes',
  HIDE_ALL_ZERO_UNITS: 'hideAllZeroUnits',
  /** Keeps the sign of the remaining time. The simple form then shows a past time as zero. */
  ZERO_WHEN_AFTER: 'zeroWhenAfter',
} as const;
const Modifier = FormatModifierTimeDiv;

type Modifiers = ReadonlySet<unknown>;

/** Meaning of the flags that old templates give by position. */
const POSITIONAL = [
  Modifier.SIMPLIFY,
  Modifier.HIDE_MINUTES,
  Modifier.SHOW_SECONDS,
  Modifier.ROUND_MINUTES,
  Modifier.ALL_SHORT,
  Modifier.WITHOUT_SPACES,
];

const NBSP = '\u00a0';
const DEFAULT_UNITS = 'C %c Y %y M %M W %w D %d H %h m %m S %s';
const DEFAULT_WIDTH = 5;
/** Largest unit of each slot in a units pattern. */
const SLOTS = [CENTURY, YEAR, MONTH, WEEK, DAY, HOUR, MINUTE];

/** Formats periods of time as short texts. */
export class FormatModuleTimeIntervals implements FormatModule {
  readonly ids = [
    CoreFormatIds.TIME_UPDATE,
    CoreFormatIds.TIME_DIV,
    CoreFormatIds.TIME_LEFT,
    CoreFormatIds.TIME_LEFT_UNITS,
    CoreFormatIds.TIME_INTERVAL,
    CoreFormatIds.TIME_INTERVAL_UNITS,
  ];

  format(id: string, ...params: unknown[]): unknown {
    const [first, second, ...rest] = params;
    switch (id) {
      case CoreFormatIds.TIME_UPDATE:
        return toNumber(second) < serverNow(toNumber(rest[0])) ? rest[1] : first;
      case CoreFormatIds.TIME_DIV:
        return convertTime(timeTo(first, second), new Set(rest));
      case CoreFormatIds.TIME_LEFT: {
        const modifiers = readModifiers(rest);
        const span = timeTo(first, second);
        return convertTime(modifiers.has(Modifier.ZERO_WHEN_AFTER) ? span : Math.abs(span), modifiers);
      }
      case CoreFormatIds.TIME_INTERVAL:
        return convertTime(toNumber(first) - toNumber(second ?? 0), readModifiers(rest));
      case CoreFormatIds.TIME_LEFT_UNITS:
        return convertTimeUnits(Math.max(timeTo(first, second) || 0, 0), params);
      case CoreFormatIds.TIME_INTERVAL_UNITS:
        return convertTimeUnits(toNumber(first) - toNumber(second ?? 0), params);
    }
    return '';
  }
}

const timeTo = (stopTime: unknown, runtimeOffset: unknown): number =>
  toNumber(stopTime) - serverNow(toNumber(runtimeOffset));

function readModifiers(modifiers: readonly unknown[]): Modifiers {
  const [first] = modifiers;
  if (typeof first !== 'boolean' && first !== 'true' && first !== 'false') return new Set(modifiers);
  return new Set(POSITIONAL.filter((_, index) => toText(modifiers[index]) === 'true'));
}

const convertTime = (span: number, modifiers: Modifiers): string =>
  modifiers.has(Modifier.SIMPLIFY) ? convertTimeSimple(span, modifiers) : convertTimeFull(span, modifiers);

function convertTimeFull(span: number, modifiers: Modifiers): string {
  const { IN_LESS_THAN_MINUTE, FOR_LESS_THAN_MINUTE } = ComplexFormatLocale.timeArticles;
  const write = (pattern: string) => prefixOf(span > 0, modifiers) + formatTime(span, pattern, modifiers);
  const rounded = modifiers.has(Modifier.ROUND_MINUTES);
  if (Number.isNaN(span)) return '';
  if (span > YEAR) return write('@Y %y M %M');
  if (span > MONTH) return write('@M %M D %d');
  if (span > DAY) return write('@D %d H %h');
  if (span > HOUR) return write('@H %h m %m');
  if (span > MINUTE) {
    if (rounded) return write('^@m %m');
    return write(modifiers.has(Modifier.SHOW_SECONDS) ? '@m %m s %s' : '@m %m');
  }
  if (span > 0) return IN_LESS_THAN_MINUTE;
  if (span > -MINUTE) return FOR_LESS_THAN_MINUTE;
  if (span > -HOUR) return write(rounded ? '^@m %m' : '@m %m');
  return write(span > -DAY ? '@H %h m %m' : '@D %d H %h');
}

function convertTimeSimple(span: number, modifiers: Modifiers): string {
  if (span < 0 && modifiers.has(Modifier.ZERO_WHEN_AFTER)) span = 0;
  const seconds = modifiers.has(Modifier.SHOW_SECONDS);
  if (modifiers.has(Modifier.CEIL_MINUTES)) span = ceilMinutes(span, seconds);
  const write = (pattern: string) => prefixOf(span >= 0, modifiers) + formatTime(span, pattern, modifiers);
  if (span >= DAY) return write('@D %d H %h');
  if (span >= HOUR) return write(modifiers.has(Modifier.WITHOUT_SPACES) ? '@H%h m%m' : '@H %h m %m');
  const minutes = seconds ? '@m %m s %s' : '^@m %m';
  if (span >= MINUTE) return write(minutes);
  if (span >= -MINUTE) return write('^@s %s');
  if (span >= -HOUR) return write(minutes);
  return write(span >= -DAY ? '@H %h m %m' : '@D %d H %h');
}

/**
 * Rounds up to whole minutes before the period is split into units, so that no unit shows 60. Periods shown
 * with minutes and seconds stay exact.
 */
function ceilMinutes(span: number, withSeconds: boolean): number {
  const length = Math.abs(span);
  if (!(length < DAY) || (withSeconds && length >= MINUTE && length < HOUR)) return span;
  return Math.sign(span) * Math.ceil(length / MINUTE) * MINUTE;
}

/**
 * Shows the requested number of units, starting with the largest one that the period has. The pattern has one
 * slot for each unit.
 */
function convertTimeUnits(span: number, params: readonly unknown[]): string {
  const [count, pattern, width] = params.slice(2);
  const modifiers = new Set(params).add(Modifier.ALL_SHORT);
  const slot = SLOTS.findIndex(measure => span >= measure);
  if (slot < 0) return formatTime(span, '@S %s', modifiers);
  const size = toNumber(width ?? 0) || DEFAULT_WIDTH;
  const length = (toNumber(count ?? 0) || TimeMeasures.DIVIDERS.length) * size - 1;
  const units = pattern ? toText(pattern) : DEFAULT_UNITS;
  return formatTime(span, units.slice(slot * size, slot * size + length), modifiers);
}

function prefixOf(toCome: boolean, modifiers: Modifiers): string {
  if (!modifiers.has(Modifier.USE_PREFIX)) return '';
  return ComplexFormatLocale.timeArticles[toCome ? 'IN' : 'FOR'];
}

function formatTime(span: number, pattern: string, modifiers: Modifiers): string {
  const write = (template: string): string => {
    const [short, long] = [modifiers.has(Modifier.ALL_SHORT), modifiers.has(Modifier.ALL_LONG)];
    return FormatService.format(CoreFormatIds.TIME, template, span, short, undefined, long);
  };
  const text = write(pattern);
  if (modifiers.has(Modifier.HIDE_ALL_ZERO_UNITS)) return hideZeroUnits(text);
  const words = pattern.split(' ');
  // If there are two units and the second is 0, show only the first.
  const isEven = words.length === 4 && text.includes(`${NBSP}0${NBSP}`);
  return isEven ? write(words.slice(0, 2).join(' ')) : text;
}

/** Removes the units with the number 0 and their names. If all are 0, keeps the last one. */
function hideZeroUnits(text: string): string {
  const words = text.split(NBSP);
  if (!words.includes('0')) return text;
  const kept: string[] = [];
  for (let i = 0; i < words.length; i++) {
    if (Number(words[i]) === 0) i++;
    else kept.push(words[i]!);
  }
  return (kept.length ? kept : words.slice(-2)).join(NBSP);
}
