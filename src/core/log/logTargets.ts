/** Receiver of every line of the log. */
export interface LogTarget {
  putLog(line: string, group: string): void;
}

declare global {
  /** One list for the whole page, so that scripts that start before the application can add their targets. */
  var logTargets: LogTarget[] | undefined;
}

export function logTargets(): LogTarget[] {
  return (globalThis.logTargets ??= []);
}
