import type { Row } from '../contracts/listMarkers';

/** Ignores inherited keys. */
export const hasField = (row: Row | null, key: string): boolean => row !== null && Object.hasOwn(row, key);

/** Returns an empty string if the field is missing or has no value. */
export const fieldText = (row: Row | null, key: string): string =>
  hasField(row, key) ? String(row![key] ?? '') : '';

/** Returns the parameters of a field's template. The row has them as a list, or as text separated by "|". */
export function fieldParams(row: Row, field: string): readonly unknown[] | null {
  const params = row[`${field}Params`];
  if (params == null) return null;
  return Array.isArray(params) ? params : String(params).split('|');
}
