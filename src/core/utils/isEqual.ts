import { Interfaces } from '../events/Interfaces';

/**
 * Equality by value, one level deep: nested records must be the same instances. With `deep`, values of different
 * kinds (5 and "5") differ.
 */
export function isEqual(a: any, b: any, deep = false): boolean {
  if (typeof a === typeof b && isPrimitive(a)) return a === b;
  if (!deep && looselyEqual(a, b)) return true;
  if (!a || !b) return looselyEqual(a, b);
  // Without members, values of different kinds could not be told apart below.
  if (isPrimitive(a) || isPrimitive(b) || Array.isArray(a) !== Array.isArray(b)) return false;
  if (Array.isArray(a)) return a.length === b.length && a.every((item, index) => isEqual(item, b[index]));
  if (Interfaces.check(a, 'IList')) {
    if (!Interfaces.check(b, 'IList') || a.length !== b.length) return false;
    for (let i = 0; i < a.length; i++) {
      if (!isEqual(a.getItemAt(i), b.getItemAt(i))) return false;
    }
    return true;
  }
  if (a instanceof Date || b instanceof Date) {
    return a instanceof Date && b instanceof Date && a.getTime() === b.getTime();
  }
  const sameMember = (key: string) => looselyEqual(a[key], b[key]);
  return Object.keys(a).every(sameMember) && Object.keys(b).every(sameMember);
}

function isPrimitive(value: unknown): boolean {
  return typeof value === 'number' || typeof value === 'string' || typeof value === 'boolean';
}

/** The language's own loose comparison, except that records equal themselves only. */
function looselyEqual(a: unknown, b: unknown): boolean {
  if (isRecord(a) || isRecord(b)) return a === b;
  // oxlint-disable-next-line eqeqeq
  return a == b;
}

function isRecord(value: unknown): boolean {
  return (
    (typeof value === 'object' && value !== null && !Array.isArray(value)) || typeof value === 'function'
  );
}
