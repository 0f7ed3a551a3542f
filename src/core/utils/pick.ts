/** Returns a record with only the named fields of another. */
export const pick = <T extends object, K extends keyof T>(source: T, ...names: K[]): Pick<T, K> =>
  Object.fromEntries(names.filter(name => name in source).map(name => [name, source[name]])) as Pick<T, K>;
