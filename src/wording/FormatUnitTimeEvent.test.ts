/*
 * Checks event times against a fixed clock, with date patterns supplied by the test in place of
 * the real settings. Most cases give the distance from that clock in milliseconds and sit on
 * either side of a limit where the wording changes. The 24-hour conversion is also tested
 * directly, without a clock.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { TimeMeasures } from '../format/time/TimeMeasures';
import { FormatUnitTimeEvent } from './FormatUnitTimeEvent';
import { format, openTexts } from './testTexts';

const { MINUTE, HOUR, DAY } = TimeMeasures;
/**
 * Noon on 25 November in local time, as months count from 0. Five hours later is still today,
 * while twelve hours later is already midnight of the next day.
 */
const NOW = new Date(2024, 10, 25, 12).getTime();
const PATTERNS: Readonly<Record<string, string>> = {
  eventStart: 'MMM D hh:mm tt',
  eventStartsToday: 'hh:mm tt',
  eventDate: 'MMM D HH:mm',
  eventDateFull: 'MMM D YYYY',
};

vi.spyOn(QVLog, 'info').mockImplementation(() => {});

beforeAll(() => {
  vi.spyOn(AppSettings, 'string').mockImplementation((path: string) => PATTERNS[path] ?? '');
  openTexts();
});
beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
});
afterEach(() => {
  vi.useRealTimers();
});

// The date rows straddle the end of the year: 36 days ahead is 31 December, without a year, but 40
// days ahead is past both New Year and the 30-day limit, so the year appears.
test.each([
  ['start', 30 * MINUTE, '30 minutes'],
  ['start', 5 * HOUR, '05:00 PM'],
  ['start', 12 * HOUR, 'Nov 26 12:00 AM'],
  ['start', -MINUTE, 'Nov 25 11:59 AM'],
  ['start', 5 * HOUR, '17:00', 'convertTime12to24'],
  ['date', 36 * DAY, 'on Dec 31 12:00'],
  ['date', 30 * DAY + 10 * DAY, 'on Jan 4 2025'],
  ['date', 36 * DAY, 'Dec 31 12:00', 'removePrefix'],
  ['timeLeft', 45 * MINUTE, '<b>45 minutes</b>'],
  ['timeLeft', 2 * HOUR, 'in 2 hours', 'showInPrefix'],
  ['timeLeft', 31 * DAY, ''],
  ['timeLeft', -MINUTE, ''],
  ['lateReg', 25 * HOUR, 'on Nov 26 13:00'],
  ['lateReg', 23 * HOUR, '23 hours'],
  ['someday', DAY, ''],
])('the %s of an event in %d ms is shown as %j', (type, distance, text, modifier?: string) => {
  expect(format('timeEvent', NOW + distance, type, 0, modifier)).toBe(text);
});

test('shows the date without the year for the next 30 days, even if the year changes', () => {
  // From 20 December, 9 January is 20 days away. It lies in the next year, so only the 30-day rule
  // keeps the year out.
  vi.setSystemTime(new Date(2024, 11, 20, 12));
  expect(format('timeEvent', new Date(2025, 0, 9, 12).getTime(), 'date')).toBe('on Jan 9 12:00');
});

test('uses the server time', () => {
  // Added to `performance.now()`, this offset gives one hour after NOW. The event is then 10
  // minutes away instead of 70, which would show a time and not a countdown.
  const offset = NOW + HOUR - performance.now();
  expect(format('timeEvent', NOW + HOUR + 10 * MINUTE, 'start', offset)).toBe('10 minutes');
});

test.each([
  ['Jan 20 04:18 PM', 'Jan 20 16:18'],
  ['Jan 20 12:05 AM', 'Jan 20 00:05'],
  ['Jan 20 12:05 PM', 'Jan 20 12:05'],
  ['04:18 AM', '04:18'],
  ['Jan 20', 'Jan 20'],
])('%s is %s in 24-hour format', (text, converted) => {
  expect(FormatUnitTimeEvent.convertTime12to24(text)).toBe(converted);
});
