const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const WEEK = 7 * DAY;
const YEAR = 365.25 * DAY;
const MONTH = YEAR / 12;
const CENTURY = 100 * YEAR;

/** Lengths of time units, in milliseconds. */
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
  /** All units, largest first. */
  DIVIDERS: [CENTURY, YEAR, MONTH, WEEK, DAY, HOUR, MINUTE, SECOND, 1] as readonly number[],
} as const;

/**
 * Returns the server's time in milliseconds. The offset is the difference to the page's monotonic clock.
 * Without it, returns the local time.
 */
export const serverNow = (runtimeOffset: number): number =>
  runtimeOffset > 0 ? performance.now() + runtimeOffset : Date.now();
