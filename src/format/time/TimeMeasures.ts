const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const WEEK = 7 * DAY;
const YEAR = 365.25 * DAY;
const MONTH = YEAR / 12;
const CENTURY = 100 * YEAR;

/** The lengths of the units of time in milliseconds. */
export const TimeMeasures = {
  MILLISECONDS: 1,
  SECOND,
  MINUTE,
  HOUR,
  DAY,
  WEEK,
  MONTH,
  YEAR,
  CENTURY,
  /** The largest first. */
  DIVIDERS: [CENTURY, YEAR, MONTH, WEEK, DAY, HOUR, MINUTE, SECOND, 1] as readonly number[],
} as const;

/** The time of a server whose clock runs the offset ahead of the monotonic one; without an offset the local time. */
export const serverNow = (runtimeOffset: number): number =>
  runtimeOffset > 0 ? performance.now() + runtimeOffset : Date.now();
