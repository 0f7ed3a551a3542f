const two = (value: number) => String(value).padStart(2, '0');

/** Date and time stamps for the log. */
export class DateUtils {
  static readonly MILLIS_IN_DAY = 24 * 60 * 60 * 1000;

  /** Returns the local time: 09:05:03.007. */
  static getTimeStamp(): string {
    const now = new Date();
    return `${clock(now)}.${String(now.getMilliseconds()).padStart(3, '0')}`;
  }

  /** Returns the local date and time with the offset to Greenwich: 05.01.2024, 09:05:03.7 [GMT 3]. */
  static getDateTimeStamp(now = new Date()): string {
    const date = `${two(now.getDate())}.${two(now.getMonth() + 1)}.${String(now.getFullYear()).padStart(4, '0')}`;
    // Subtract from 0, because a minus sign would give "-0" for Greenwich.
    const offset = 0 - now.getTimezoneOffset() / 60;
    return `${date}, ${clock(now)}.${now.getMilliseconds()} [GMT ${offset}]`;
  }
}

function clock(date: Date): string {
  return `${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;
}
