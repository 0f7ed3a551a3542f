import type { Row } from '../contracts/listMarkers';

/** Only a row's own keys count. */
export const hasField = (row: Row | null, key: string): boolean => row !== null && Object.hasOwn(row, key);

/** Empty for a field that is missing or has no value. */
export const fieldText = (row: Row | null, key: string): string =>
  hasField(row, key) ? String(row![key] ?? '') : '';

/** The parameters of a field's template: a list, or texts joined by "|". */
export function fieldParams(row: Row, field: string): readonly unknown[] | null {
  const params = row[`${field}Params`];
  if (params == null) return null;
  return Array.isArray(params) ? params : String(params).split('|');
}
