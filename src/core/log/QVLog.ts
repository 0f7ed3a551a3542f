/*
 * Formats messages with level, time and sender, and hands each finished line to `putLog`. There it
 * goes to the console if a stream is given, then into the store of its group, and then to the log
 * targets. Store and limit belong to the module, so all callers share them.
 */
import { cutClassName, StringUtils } from '../utils/StringUtils';
import { DateUtils } from './DateUtils';
import { logTargets } from './logTargets';

type ConsoleStream = (line: string) => void;

/**
 * Looks up `console.log` at each call, so a console method that is replaced later takes effect.
 */
const output: ConsoleStream = line => console.log(line);
const errors: ConsoleStream = line => console.error(line);

const MAX_SENDER_LENGTH = 100;

/**
 * Has no prototype, so a group named "constructor" starts empty instead of finding an inherited
 * member.
 */
let store: Record<string, string[]> = Object.create(null);
let storeLimit = 5000;

/**
 * Log of the application. Writes lines to the console, keeps them by group and passes them to the log
 * targets.
 */
export class QVLog {
  static debug(message: unknown, sender?: unknown, group?: string): void {
    QVLog.putLog(QVLog.getLogMessage('DEBUG', message, sender), group, output);
  }

  static info(message: unknown, sender?: unknown, group?: string): void {
    QVLog.putLog(QVLog.getLogMessage('INFO', message, sender), group, output);
  }

  static warn(message: unknown, sender?: unknown, group?: string): void {
    QVLog.putLog(QVLog.getLogMessage('WARN', message, sender), group, output);
  }

  static error(message: unknown, sender?: unknown, group?: string): void {
    QVLog.putLog(QVLog.getLogMessage('ERROR', message, sender), group, errors);
  }

  static fatal(message: unknown, sender?: unknown, group?: string): void {
    QVLog.putLog(QVLog.getLogMessage('FATAL', message, sender), group, errors);
  }

  static getLogMessage(tag: string, message: unknown, sender?: unknown): string {
    // Use `join`: a text built with "+" keeps all its parts in memory, which takes three times the space.
    return [`[${tag}]`, DateUtils.getDateTimeStamp(), QVLog.convertTarget(sender), String(message)].join(' ');
  }

  /**
   * Without a stream, the line is stored and forwarded but not written to the console.
   */
  static putLog(line: string, group = 'com', stream?: ConsoleStream): void {
    stream?.(line);
    const lines = (store[group] ??= []);
    // Checked before the new line is added, so a group holds up to one line more than the limit.
    // At most one line is dropped per call, so a lower limit doesn't shorten a group that is
    // already longer.
    if (lines.length > storeLimit) lines.shift();
    lines.push(line);
    for (const target of logTargets()) {
      try {
        target.putLog(line, group);
      } catch {
        // An error in a log target must not reach the code that logs.
      }
    }
  }

  static convertTarget(sender: unknown): string {
    // A name that already starts with a bracket is kept, so "socket" and "[socket]" give the same
    // result.
    if (typeof sender === 'string' && sender) return sender.startsWith('[') ? sender : `[${sender}]`;
    if (typeof sender === 'function') return `[${cutClassName(sender.name)}]`;
    if (typeof sender !== 'object' || sender === null) return '[UNDEF]';
    const text = textOf(sender);
    // The default text "[object Object]" names no class, and a long text would flood the line. In
    // both cases the class name is used.
    const usable = text && !text.startsWith('[object ') && text.length <= MAX_SENDER_LENGTH;
    return usable ? text : `[${StringUtils.extractClassName(sender)}]`;
  }

  static setStoreLimit(limit: number): void {
    storeLimit = limit;
  }

  static getLog(group: string): string {
    return store[group]?.join('\n') ?? '';
  }

  static getLogs(): Readonly<Record<string, readonly string[]>> {
    // Returns the store itself and not a copy, so lines logged later appear in it until
    // `clearLogs` is called.
    return store;
  }

  static clearLog(group: string): void {
    delete store[group];
  }

  static clearLogs(): void {
    // Starts a new store. A result of `getLogs` from before keeps its old lines.
    store = Object.create(null);
  }
}

function textOf(sender: object): string {
  try {
    // Runs the sender's own `toString`, which may throw. Logging must still go on, so
    // `convertTarget` then uses the class name.
    return String(sender);
  } catch {
    return '';
  }
}
