/** Returns a function that replaces missing values and values that are not numbers with 0. */
export const normalizer =
  <K extends string>(...names: readonly K[]) =>
  <T extends Partial<Record<K, number>>>(
    value: T | null | undefined,
  ): (T & Record<K, number>) | undefined => {
    if (!value) return undefined;
    const record = value as T & Record<K, number>;
    for (const name of names) record[name] = (record[name] || 0) as (typeof record)[K];
    return record;
  };
