/** Receives every line of the log. */
export interface LogTarget {
  putLog(line: string, group: string): void;
}

declare global {
  /** One list for the whole page, so that scripts which start before the application can join it. */
  var logTargets: LogTarget[] | undefined;
}

export function logTargets(): LogTarget[] {
  return (globalThis.logTargets ??= []);
}
