import { PageStorage } from '../settings/PageStorage';

interface Trace {
  start: number;
  cut: number;
  messages?: string[];
}

const storage = new PageStorage();

/** Time traces that survive a page change: the container starts one, and the client adds its marks. */
export class CrossTimeTracer {
  static readonly PREFIX = 'ctt.';
  private static readonly _store = new Map<string, Trace>();

  static start(id: string): void {
    this._store.set(id, { start: Date.now(), cut: Date.now(), messages: [] });
    this.store(id);
  }

  /** Returns the milliseconds since the last mark, or -1 if there is no such trace. */
  static cut(id: string, message: string): number {
    const trace = this.restore(id);
    if (!trace) return -1;
    const passed = Date.now() - trace.cut;
    (trace.messages ??= []).push(`${message} - ${passed}`);
    trace.cut += passed;
    this.store(id);
    return passed;
  }

  /**
   * Ends the trace and returns its summary. With `short`, returns only the milliseconds so far and keeps the
   * trace running.
   */
  static stop(id: string, short = false): string {
    const trace = this.restore(id);
    if (!trace) return '0';
    const total = Date.now() - trace.start;
    if (short) return String(total);
    this._store.delete(id);
    this.store(id);
    const marks = (trace.messages ?? []).map(message => `\n    ${message}`).join('');
    return `Total time [${id}] - ${total}${marks && ` :${marks}`}`;
  }

  static restore(id: string): Trace | undefined {
    try {
      const stored = JSON.parse(storage.getItem(this.PREFIX + id) ?? 'null') as Trace | null;
      if (stored) this._store.set(id, stored);
    } catch {
      // Ignore a broken record: the start must not fail because of it.
    }
    return this._store.get(id);
  }

  static store(id: string): void {
    const trace = this._store.get(id);
    if (trace) storage.setItem(this.PREFIX + id, JSON.stringify(trace));
    else storage.removeItem(this.PREFIX + id);
  }
}
