/*
 * Formats log lines for the phone container, keeps recent ones in memory and passes them to the
 * log targets under one group. `info` and `error` go through `write`, which stores and forwards
 * the finished line before they print it. The store is static, so all callers share it.
 */
import { withoutOtp } from '../addresses/withoutOtp';
import { logTargets } from '../log/logTargets';

const LIMIT = 5000;

/** Log of the phone container. It has its own group beside the client's log. */
export class ContainerConsole {
  static readonly GROUP = 'container';
  private static readonly _logStorage: string[] = [];

  static info(text: string, sender?: unknown): void {
    console.log(this.write('INFO', text, sender));
  }

  static error(text: string, sender?: unknown): void {
    console.error(this.write('ERROR', text, sender));
  }

  /** Logs errors of the log files themselves, so it writes only to the console and to memory. */
  static errorInMemory(text: string, sender?: unknown): void {
    const line = this.format('ERROR', text, sender);
    this.keep(line);
    console.error(line);
  }

  /**
   * Returns the live store rather than a copy, so a caller also sees lines that are added later.
   */
  static getLogs(): readonly string[] {
    return this._logStorage;
  }

  static putLog(line: string): void {
    this.keep(line);
    for (const target of logTargets()) target.putLog(line, this.GROUP);
  }

  /**
   * Nested objects go two spaces deeper: { a: 1, b: { c: 2 } } gives the lines `a: 1`, `b:` and an
   * indented `c: 2`. The object must have no cycles.
   */
  static prettyParsObject(object: object | null | undefined, indent = ''): string {
    const line = ([key, value]: [string, unknown]) =>
      value && typeof value === 'object'
        ? `${indent}${key}:\n${this.prettyParsObject(value, `${indent}  `)}`
        : `${indent}${key}: ${String(value)}\n`;
    return Object.entries(object ?? {})
      .map(line)
      .join('');
  }

  static convertTarget(sender: unknown): string {
    if (typeof sender === 'string') return sender;
    if (typeof sender === 'function') return sender.name;
    return sender && typeof sender === 'object' ? sender.constructor.name : 'UNDEF';
  }

  static getTimeStamp(): string {
    const now = new Date();
    // The sign is turned because JavaScript counts the minutes behind UTC: an offset of -180 is
    // shown as GMT 3.
    return `${now.toLocaleString('ru')}.${now.getMilliseconds()} [GMT ${-now.getTimezoneOffset() / 60}]`;
  }

  private static write(level: string, text: string, sender: unknown): string {
    const line = this.format(level, text, sender);
    this.putLog(line);
    return line;
  }

  private static format(level: string, text: string, sender: unknown): string {
    return `[Container3D.${level}] ${this.getTimeStamp()} [${this.convertTarget(sender)}] ${withoutOtp(text)}`;
  }

  private static keep(line: string): void {
    // The check comes before the push, so the store levels off at 5001 lines and then loses its
    // oldest line for each new one.
    if (this._logStorage.length > LIMIT) this._logStorage.shift();
    this._logStorage.push(line);
  }
}
