/** Makes the operation that puts 0 into a record in place of what is missing or not a number. */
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
