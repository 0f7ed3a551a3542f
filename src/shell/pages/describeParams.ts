import type { ViewParams } from './SwitchRequest';

const SECRETS = /sessionId|password|otp|token|code/i;

/** Parameters for the log, on a line of their own: no secrets, and of live objects only their names. */
export function describeParams(params: ViewParams | string | null | undefined): string {
  if (!params) return '';
  return `\n${JSON.stringify(params, (key, value: unknown) => {
    if (SECRETS.test(key)) return undefined;
    const live = value instanceof Object && !Array.isArray(value) && value.constructor !== Object;
    return live ? String(value) : value;
  })}`;
}
