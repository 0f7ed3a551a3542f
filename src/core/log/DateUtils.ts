const two = (value: number) => String(value).padStart(2, '0');

/** The date and time stamps of the log. */
export class DateUtils {
  static readonly MILLIS_IN_DAY = 24 * 60 * 60 * 1000;

  /** The local time of day: 09:05:03.007. */
  static getTimeStamp(): string {
    const now = new Date();
    return `${clock(now)}.${String(now.getMilliseconds()).padStart(3, '0')}`;
  }

  /** The local date and time with its offset to Greenwich: 05.01.2024, 09:05:03.7 [GMT 3]. */
  static getDateTimeStamp(now = new Date()): string {
    const date = `${two(now.getDate())}.${two(now.getMonth() + 1)}.${String(now.getFullYear()).padStart(4, '0')}`;
    // The subtraction keeps Greenwich from reading "-0".
    const offset = 0 - now.getTimezoneOffset() / 60;
    return `${date}, ${clock(now)}.${now.getMilliseconds()} [GMT ${offset}]`;
  }
}

function clock(date: Date): string {
  return `${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;
}
