import { SortField } from '../../core/lists/SortField';

/** Entries joined by "|"; an attribute with a single one arrives as the value that it reads as. */
export type Entries = string | number | boolean;

/** How a column sorts, one entry for each of its fields. */
export interface SortLists {
  readonly sortFields: Entries;
  readonly descending: Entries;
  readonly ascending: Entries;
  readonly comparator: Entries;
  readonly caseInsensitive: Entries;
}

/** One field of a column's sort. */
export interface SortKey {
  readonly name: string;
  readonly numeric: boolean;
  readonly caseInsensitive: boolean;
  /** Whether it descends after the first click, and after the second. */
  readonly descends: readonly [first: boolean, second: boolean];
  /** What the column's list "descending" says; the stored flag is told against it. */
  readonly declared: boolean;
}

const FIXED = /^always_(true|false)$/;

export const entriesOf = (list: Entries): string[] => (list === '' ? [] : String(list).split('|'));

/** A list that has not one entry for each field is replaced as a whole. */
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

/** Which of the columns, given by their data fields, a stored sorting names: "nick|true". */
export function readSorting(
  record: string,
  columns: readonly string[],
): { column: number; descendingMode: boolean } | undefined {
  const parts = record.split('|');
  // The data fields may be a list themselves.
  const whole = parts.length > 1 ? columns.indexOf(parts.slice(0, -1).join('|')) : -1;
  if (whole >= 0) return { column: whole, descendingMode: parts.at(-1) === 'true' };
  const column = columns.findIndex(fields => fields && parts.includes(fields));
  if (column < 0) return undefined;
  return { column, descendingMode: parts[parts.indexOf(columns[column]!) + 1] === 'true' };
}
