import { QVLog } from '../../core/log/QVLog';

type Lock = 'Opening' | 'Closing' | 'Switching';

/** The reasons why the tables page can't switch tables now. */
export class PageLocks {
  private readonly _held = new Set<Lock>();

  constructor(private readonly _changed: () => void) {}

  get any(): boolean {
    return this._held.size > 0;
  }

  has(lock: Lock): boolean {
    return this._held.has(lock);
  }

  /** Locks the page until a table is open. */
  reset(): void {
    this._held.clear();
    this._held.add('Opening');
    this._changed();
  }

  set(lock: Lock, value: boolean, reason: string): void {
    if (value === this._held.has(lock)) return;
    if (value) this._held.add(lock);
    else this._held.delete(lock);
    QVLog.info(`[application][table] ${lock} state '${value}', ${reason}`, this);
    this._changed();
  }
}
