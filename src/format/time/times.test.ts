/*
 * Checks the texts that FormatService returns for dates, durations, periods and remaining times,
 * with tables of inputs and expected texts. The session is opened once, while the clock and the
 * time zone are set back after each test. Settings and cached patterns are not reset between the
 * tests.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { FormatService } from '../FormatService';
import { openSession } from '../testSession';
import { TimeMeasures } from './TimeMeasures';

const { SECOND, MINUTE, HOUR, DAY, WEEK, YEAR } = TimeMeasures;

/** Formats with normal spaces, so that the expected texts are readable. */
const format = (id: string, ...params: unknown[]) =>
  FormatService.format(id, ...params).replaceAll('\u00a0', ' ');

const ZONE = process.env['TZ'];

beforeAll(() => {
  vi.spyOn(QVLog, 'info').mockImplementation(() => {});
  openSession();
});

// Now is fixed at 1 May 2024, 12:00 UTC. The current time, the remaining time and the choice to
// show a year depend on it.
beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2024, 4, 1, 12) });
});

afterEach(() => {
  vi.useRealTimers();
  // Assigning undefined would store the text "undefined" in process.env, so an unset zone has to
  // be deleted.
  if (ZONE === undefined) delete process.env['TZ'];
  else process.env['TZ'] = ZONE;
});

// In "H:^mm", 40 seconds are more than half a minute, so 59 becomes 60 and wraps to 00, while the
// hour stays 10. "yyyyy" is read as "yyyy" and "y", which gives 2021 and 1.
test.each([
  ['yy y MMM uMMMM ldddd', '2021-03-04T00:30:00', '21 1 Mar MARCH thursday'],
  ['hh t tt', '2021-03-04T00:30:00', '12 A AM'],
  ['h:mm t', '2021-03-04T12:00:00', '12:00 P'],
  ['H:^mm', '2021-03-04T10:59:40', '10:00'],
  ['>ss', '2021-03-04T10:00:05', '06'],
  ['^h ^H', '2021-03-04T12:40:00', '1 13'],
  ['f fff', '2021-03-04T10:00:05.007', '7 007'],
  ['%%%M < u . yyyyy', '2021-03-04T10:00:05', '%M < u . 20211'],
  ['-3:30zzz zz', '2021-03-04T10:00:05', '-03:30 -03'],
  ['+5zz', '2021-03-04T10:00:05', '05'],
  ['+0530H:mm', '2021-03-04T10:00:05', '15:30'],
])('the date pattern utc%s of %s', (pattern, time, text) => {
  expect(format('date', `utc${pattern}`, Date.parse(`${time}Z`))).toBe(text);
});

test('a date uses the UTC offset of its own day, not of today', () => {
  process.env['TZ'] = 'Europe/Berlin';
  // The fixed today has summer time, at +2 hours. Berlin is at +1 in January, so 23:30 UTC becomes
  // 0:30; today's offset would give 1:30.
  expect(format('date', 'D H:mm zzz', Date.UTC(2024, 0, 31, 23, 30))).toBe('1 0:30 01:00');
  expect(format('date', 'D H:mm zzz', Date.UTC(2024, 6, 31, 23, 30))).toBe('1 1:30 02:00');
});

test('named patterns come from the settings, first for the locale', () => {
  // The fallback is not cached, so the setting made below still takes effect.
  expect(format('DF', 'eventDate')).toBe('MMM DD YYYY HH:mm');
  AppSettings.setRecord('eventDate', 'utcH');
  expect(format('date', '#eventDate', 3 * HOUR)).toBe('3');
  AppSettings.setRecord('timeShort', 'utcH');
  // Must be set before timeShort is first read, because a found pattern is cached for the locale.
  AppSettings.setRecord('timeShort_en', 'utcHH:mm');
  expect([format('DF', 'timeShort'), format('currentTime', 0)]).toEqual(['utcHH:mm', '12:00']);
  expect([format('date', 'x'), format('date', '#', 0)]).toEqual(['', '#']);
});

test('formats dates in the style of the locale', () => {
  process.env['TZ'] = 'UTC';
  const near = Date.UTC(2024, 6, 9, 14, 5);
  expect(format('date', 'MMM DD YYYY', near, 'true')).toBe('Jul 9');
  expect(format('date', 'MMM DD HH:mm', near, 'true')).toBe('Jul 9 02:05 PM');
  expect(format('date', 'MMM D HH:mm', near, 'true')).toBe('Jul 9 02:05 PM');
  // The pattern chooses the fields and whether the time comes first; the locale decides the order
  // of month and day.
  expect(format('date', 'HH:mm DD.MM', near, 'true')).toBe('02:05 PM, 07/9');
  expect(format('date', 'DD MMM YYYY', Date.UTC(2022, 6, 9), 'true')).toBe('Jul 9, 2022');
});

// 3,725,000 ms are 1 h 2 min 5 s. Without an hour item, the hour stays in the minutes, hence
// 62:05.
test.each([
  ['mm:ss', 3_725_000, '62:05'],
  ['H:mm:ss', 3_725_000, '1:02:05'],
  ['@s', 3_725_000, '3725'],
  ['^@s %s', 29_500, '30 seconds'],
  ['>@m %m', 125_000, '3 minutes'],
  ['@m %m s %s', -61_000, '1 minute 1 second'],
  ['@M %M', YEAR, '12 months'],
  ['mm', 'x', '00'],
])('the duration %s of %s', (pattern, value, text) => {
  expect(format('time', pattern, value)).toBe(text);
});

// The full form compares with ">", so exactly one hour is still 60 minutes; the simple form uses
// ">=" and shows 1 hour. With ceilMinutes, -20,000 becomes -60,000, which is still in the range
// shown in seconds.
test.each([
  [2 * YEAR + 3 * TimeMeasures.MONTH + DAY, [], '2 years 3 months'],
  [HOUR, [], '60 minutes'],
  [HOUR + MINUTE, [], '1 hour 1 minute'],
  [DAY + HOUR - 1, [], '1 day'],
  [90 * SECOND, [], '1 minute'],
  [90 * SECOND, ['showSeconds'], '1 minute 30 seconds'],
  [90 * SECOND, ['roundMinutes', 'showSeconds'], '2 minutes'],
  [2 * HOUR + MINUTE, ['usePrefix', 'allShort'], 'in 2 h 1 min'],
  [-2 * HOUR - MINUTE, ['usePrefix', 'allLong'], 'for 2 hours 1 minute'],
  [30 * SECOND, ['usePrefix'], 'in less than a minute'],
  [0, [], 'for less than a minute'],
  [HOUR, ['simplify'], '1 hour'],
  [HOUR + MINUTE, ['simplify', 'withoutSpaces', 'allShort'], '1h 1min'],
  [90 * SECOND, ['simplify'], '2 minutes'],
  [29_500, ['simplify'], '30 seconds'],
  [20_000, ['simplify', 'ceilMinutes'], '1 minute'],
  [-20_000, ['simplify', 'ceilMinutes'], '60 seconds'],
  // Rounded up before the split, so there is no "1 hour 60 minutes".
  [2 * HOUR - 30 * SECOND, ['simplify', 'ceilMinutes'], '2 hours'],
  [HOUR + MINUTE + 1, ['simplify', 'ceilMinutes'], '1 hour 2 minutes'],
  [90 * SECOND, ['simplify', 'ceilMinutes', 'showSeconds'], '1 minute 30 seconds'],
  [DAY, ['simplify', 'hideAllZeroUnits'], '1 day'],
  [0, ['simplify', 'hideAllZeroUnits'], '0 seconds'],
  [5_400_000, ['true', 'false', 'true'], '1 hour 30 minutes'],
  [-HOUR, ['simplify', 'zeroWhenAfter'], '0 seconds'],
  [NaN, [], ''],
])('a period of %s ms with %j is "%s"', (span, modifiers, text) => {
  expect(format('timeInterval', span, 0, ...modifiers)).toBe(text);
});

test('formats the remaining time', () => {
  const at = (span: number) => Date.now() + span;
  expect(format('timeLeft', at(-30 * SECOND))).toBe('in less than a minute');
  expect(format('timeLeft', at(-30 * SECOND), 0, 'zeroWhenAfter')).toBe('for less than a minute');
  // For timeDiv, "true" is an unknown modifier, so the full form cuts 1.5 minutes to 1. For
  // timeLeft it is the positional flag for simplify, which rounds to 2.
  expect(format('timeDiv', at(90 * SECOND), '', 'true')).toBe('1 minute');
  expect(format('timeLeft', at(90 * SECOND), '', 'true')).toBe('2 minutes');
  const changes = [-1, 0].map(span => format('timeUpdate', 'running', at(span), 0, 'over'));
  expect(changes).toEqual(['over', 'running']);
  // The server's clock is ahead of the monotonic clock.
  expect(format('timeLeft', 10_000 + performance.now() + HOUR * 2, 10_000)).toBe('2 hours');
});

// A width of 3 includes the separator. Hours are slot 5, so the pattern is cut from position 15
// for 2 * 3 - 1 = 5 characters: "HH:mm".
test.each([
  [DAY + 2 * HOUR + 3 * MINUTE, [2], '1 d 2 h'],
  [DAY + 2 * HOUR + 3 * MINUTE, [], '1 d 2 h 3 min 0 s'],
  [WEEK + DAY, [2], '1 wk 1 d'],
  [2 * HOUR + 5 * MINUTE, [2, 'C  Y  M  W  D  HH:mm:SS', 3], '02:05'],
  [5 * MINUTE + 7 * SECOND, [2, 'C  Y  M  W  D  HH:mm:SS', 3], '05:07'],
  [7 * SECOND, [2, 'C  Y  M  W  D  HH:mm:SS', 3], '7 s'],
  [-HOUR, [2], '3600 s'],
])('%s ms in units %j', (span, params, text) => {
  expect(format('timeIntervalUnits', span, 0, ...params)).toBe(text);
});

// timeLeftUnits raises a negative rest to 0, whereas timeIntervalUnits shows -1 hour as 3600 s.
test('a past time has no units', () => {
  expect(format('timeLeftUnits', Date.now() - HOUR, 0, 2)).toBe('0 s');
});
