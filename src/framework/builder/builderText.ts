import { StringUtils } from '../../core/utils/StringUtils';

/** Returns the text of an object or a value for the log and for error messages. */
export function builderText(value: unknown): string {
  if (typeof value !== 'object' || value === null) return String(value);
  const text = typeof value.toString === 'function' ? String(value) : '';
  return text && text !== '[object Object]' ? text : StringUtils.extractClassName(value) || 'Object';
}

/** Creates the error that ends a build. It names the part of the builder that failed. */
export function builderError(handler: string, reason: string, cause?: unknown): Error {
  return new Error(`[Builder][${handler}] ${reason}`, { cause });
}
