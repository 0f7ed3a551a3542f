import { SortField } from '../../core/lists/SortField';

/** Entries separated by "|". An attribute with a single entry may be parsed as a number or a boolean. */
export type Entries = string | number | boolean;

/** Sort settings of a column. Each list has one entry for each sort field. */
export interface SortLists {
  readonly sortFields: Entries;
  readonly descending: Entries;
  readonly ascending: Entries;
  readonly comparator: Entries;
  readonly caseInsensitive: Entries;
}

/** One sort field of a column. */
export interface SortKey {
  readonly name: string;
  readonly numeric: boolean;
  readonly caseInsensitive: boolean;
  /** True if the order is descending after the first and after the second click. */
  readonly descends: readonly [first: boolean, second: boolean];
  /** The entry in the list "descending". The stored flag is relative to it. */
  readonly declared: boolean;
}

const FIXED = /^always_(true|false)$/;

export const entriesOf = (list: Entries): string[] => (list === '' ? [] : String(list).split('|'));

/** A list whose length differs from `sortFields` is ignored. Its entries have their default values. */
export function sortKeys(lists: SortLists): SortKey[] {
  const names = entriesOf(lists.sortFields);
  const entry = (list: Entries, index: number, byDefault: string) =>
    entriesOf(list).length === names.length ? entriesOf(list)[index]! : byDefault;
  return names.map((name, i) => {
    const first = entry(lists.descending, i, 'true');
    const second = entry(lists.ascending, i, String(String(lists.descending).includes('false')));
    const [declared, reversed] = [first.includes('true'), second.includes('true')];
    let descends: SortKey['descends'] = [declared, reversed];
    if (FIXED.test(first)) descends = [declared, declared];
    else if (FIXED.test(second)) descends = [!reversed, !reversed];
    return {
      name,
      numeric: ['int', 'number'].includes(entry(lists.comparator, i, 'string')),
      caseInsensitive: entry(lists.caseInsensitive, i, 'true').includes('true'),
      descends,
      declared,
    };
  });
}

export const sortFieldsOf = (keys: readonly SortKey[], descendingMode: boolean): SortField[] =>
  keys.map(
    key => new SortField(key.name, key.caseInsensitive, key.descends[descendingMode ? 0 : 1], key.numeric),
  );

/** Finds the column and the direction of a stored sorting, such as "nick|true". */
export function readSorting(
  record: string,
  columns: readonly string[],
): { column: number; descendingMode: boolean } | undefined {
  const parts = record.split('|');
  // The data fields of a column may contain "|" themselves.
  const whole = parts.length > 1 ? columns.indexOf(parts.slice(0, -1).join('|')) : -1;
  if (whole >= 0) return { column: whole, descendingMode: parts.at(-1) === 'true' };
  const column = columns.findIndex(fields => fields && parts.includes(fields));
  if (column < 0) return undefined;
  return { column, descendingMode: parts[parts.indexOf(columns[column]!) + 1] === 'true' };
}
