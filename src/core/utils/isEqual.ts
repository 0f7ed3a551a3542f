import { Interfaces } from '../events/Interfaces';

/**
 * True if two values are equal, one level deep: nested records must be the same instances. With `deep`,
 * values of different types (5 and "5") are different.
 */
export function isEqual(a: any, b: any, deep = false): boolean {
  if (typeof a === typeof b && isPrimitive(a)) return a === b;
  if (!deep && looselyEqual(a, b)) return true;
  if (!a || !b) return looselyEqual(a, b);
  // The checks below compare members, so they can't distinguish values without members.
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

/** True if the values are loosely equal (`==`). A record equals only itself. */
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
