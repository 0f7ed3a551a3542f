import type { ViewParams } from './SwitchRequest';

const SECRETS = /sessionId|password|otp|token|code/i;

/**
 * Formats parameters for the log, on a new line. Leaves out secrets, and shows objects of classes only
 * by name.
 */
export function describeParams(params: ViewParams | string | null | undefined): string {
  if (!params) return '';
  return `\n${JSON.stringify(params, (key, value: unknown) => {
    if (SECRETS.test(key)) return undefined;
    const live = value instanceof Object && !Array.isArray(value) && value.constructor !== Object;
    return live ? String(value) : value;
  })}`;
}
