/**
 * True if an object has a class with this name, or a class derived from it. Names are needed because this
 * folder must not import the controls.
 */
export function isInstance<T>(object: unknown, className: string): object is T {
  let type: unknown = (object as object | null | undefined)?.constructor;
  while (typeof type === 'function') {
    if (type.name === className) return true;
    type = Object.getPrototypeOf(type);
  }
  return false;
}
