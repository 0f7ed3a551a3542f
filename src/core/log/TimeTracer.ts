interface Trace {
  readonly start: number;
  lastCut: number;
  readonly cuts: string[];
}

const traces = new Map<string, Trace>();

/** Measures named periods of time, with cuts in between, for summaries in the log. */
export class TimeTracer {
  static start(id: string): void {
    const now = Date.now();
    traces.set(id, { start: now, lastCut: now, cuts: [] });
  }

  /** Returns the milliseconds since the last cut, or -1 if the trace isn't started. */
  static cut(id: string, message: string): number {
    const trace = traces.get(id);
    if (!trace) return -1;
    const now = Date.now();
    const time = now - trace.lastCut;
    trace.cuts.push(`${message} - ${time}`);
    trace.lastCut = now;
    return time;
  }

  /**
   * Ends a trace and returns its summary. With `short`, returns only the milliseconds so far and keeps the
   * trace running.
   */
  static stop(id: string, short = false): string {
    const trace = traces.get(id);
    if (!trace) return '0';
    const time = Date.now() - trace.start;
    if (short) return String(time);
    traces.delete(id);
    const total = `Total time [${id}] - ${time}`;
    return trace.cuts.length ? `${total} :\n    ${trace.cuts.join('\n    ')}` : total;
  }

  static has(id: string): boolean {
    return !!traces.get(id)?.cuts.length;
  }
}
