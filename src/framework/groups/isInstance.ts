/** Whether an object is of the class of that name or of one derived from it; the controls stand on a higher floor. */
export function isInstance<T>(object: unknown, className: string): object is T {
  let type: unknown = (object as object | null | undefined)?.constructor;
  while (typeof type === 'function') {
    if (type.name === className) return true;
    type = Object.getPrototypeOf(type);
  }
  return false;
}
