import { StringUtils } from '../../core/utils/StringUtils';

/** How an object or a value reads in the trace and in error texts. */
export function builderText(value: unknown): string {
  if (typeof value !== 'object' || value === null) return String(value);
  const text = typeof value.toString === 'function' ? String(value) : '';
  return text && text !== '[object Object]' ? text : StringUtils.extractClassName(value) || 'Object';
}

/** The error that ends a build, naming the part of the builder that failed. */
export function builderError(handler: string, reason: string, cause?: unknown): Error {
  return new Error(`[Builder][${handler}] ${reason}`, { cause });
}
