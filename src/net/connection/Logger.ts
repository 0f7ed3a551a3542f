import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';

export const LogCategories = {
  QV: 'common',
  NETWORK: 'network',
} as const;

/** The number of ended log groups that are kept for support. */
const ENDED_GROUPS = 10;
/** In the order in which they ended. */
const ended = new Set<string>();

/** Writes to one group of the application's log. */
export class Logger {
  private readonly _category: string;

  /** Leaves out the part after "|", because network ids have the id of the web session there. */
  constructor(category: string) {
    this._category = category.split('|', 1)[0]!;
    ended.delete(this._category);
  }

  getCategory(): string {
    return this._category;
  }

  debug(message: unknown, sender?: unknown): void {
    QVLog.debug(message, sender, this._category);
  }

  info(message: unknown, sender?: unknown): void {
    QVLog.info(message, sender, this._category);
  }

  warn(message: unknown, sender?: unknown): void {
    QVLog.warn(message, sender, this._category);
  }

  error(message: unknown, sender?: unknown): void {
    QVLog.error(message, sender, this._category);
  }

  fatal(message: unknown, sender?: unknown): void {
    QVLog.fatal(message, sender, this._category);
  }

  destructor(): void {
    ended.delete(this._category);
    ended.add(this._category);
    const [first] = ended;
    if (ended.size <= ENDED_GROUPS) return;
    ended.delete(first!);
    QVLog.clearLog(first!);
  }
}

Interfaces.mark(Logger, 'IDestructor');
