import { ObjectUtils } from '../utils/ObjectUtils';

export type Comparison<T = any> = (a: T, b: T) => number;

type ItemType = (text: string) => unknown;

/** One item with the values that it is sorted by, read once. */
interface Keyed<T> {
  readonly item: T;
  readonly keys: readonly (string | number | null)[];
}

/** Sorts plain lists by named fields, and turns delimited texts into nested lists and back. */
export class ArrayUtils {
  /** Delimiters of nested lists, outermost first. */
  static readonly ARRAY_DELIMITERS: readonly string[] = [';', ',', '|', ':'];

  static readonly CASEINSENSITIVE = 1;
  static readonly DESCENDING = 2;
  static readonly RETURNINDEXEDARRAY = 8;
  static readonly NUMERIC = 16;

  /**
   * Sorts a list by fields, each with its flags; names may be dotted paths. Sorts in place, or answers a sorted copy
   * when the first field has the flag `RETURNINDEXEDARRAY`. Equal items keep their order.
   */
  static sortArrayOn<T>(
    list: T[],
    fieldNames: string | readonly string[],
    flags: number | readonly number[] = [],
  ): T[] | undefined {
    const names = [fieldNames].flat();
    const options = optionsOf(names, [flags].flat());
    const keyed = list.map(item => keyedItem(item, names, options));
    keyed.sort((a, b) => compareKeys(a.keys, b.keys, options, names.length));
    const copy = (options[0]! & ArrayUtils.RETURNINDEXEDARRAY) !== 0;
    const target = copy ? Array.from<T>({ length: list.length }) : list;
    for (let i = 0; i < keyed.length; i++) target[i] = keyed[i]!.item;
    return copy ? target : undefined;
  }

  /** The comparison by which `sortArrayOn` orders; `count` limits it to the first fields. */
  static fieldComparison(
    names: readonly string[],
    flags: readonly number[],
  ): (a: unknown, b: unknown, count?: number) => number {
    const options = optionsOf(names, flags);
    return (a, b, count = names.length) =>
      compareKeys(keyedItem(a, names, options).keys, keyedItem(b, names, options).keys, options, count);
  }

  /** Splits a text at the delimiters of these indexes, one nested level each. */
  static stringToArray(
    text: string | null | undefined,
    delimiterIndexes: number | readonly number[],
    itemType?: ItemType,
  ): any[] | undefined {
    if (text == null) return undefined;
    const [first, ...rest] = [delimiterIndexes].flat();
    return text.split(ArrayUtils.ARRAY_DELIMITERS[first!]!).map(part => {
      if (rest.length) return ArrayUtils.stringToArray(part, rest, itemType);
      if (part === 'true' || part === 'false') return part === 'true';
      return itemType ? itemType(part) : part;
    });
  }

  /** Joins nested lists, with the last so many delimiters or with the given ones. */
  static arrayToString(list: readonly unknown[], dimensions: number | readonly string[] = 1): string {
    const count = typeof dimensions === 'number' ? Math.min(Math.max(Math.floor(dimensions) || 1, 1), 4) : 0;
    const [delimiter, ...rest] =
      typeof dimensions === 'number' ? ArrayUtils.ARRAY_DELIMITERS.slice(-count) : dimensions;
    const texts = list.map(item =>
      Array.isArray(item) && rest.length ? ArrayUtils.arrayToString(item, rest) : item,
    );
    return texts.join(delimiter);
  }

  static arrayToNumberVector(list: readonly unknown[] | null | undefined): number[] | undefined {
    return list?.map(Number);
  }

  static arrayToIntVector(list: readonly unknown[] | null | undefined): number[] | undefined {
    return list?.filter(item => item !== '').map(item => Math.floor(Number(item)));
  }

  static arrayToStringVector(list: readonly unknown[] | null | undefined): string[] | undefined {
    return list?.map(String);
  }

  static compareNumbersAsc(a: unknown, b: unknown): number {
    return Number(a) - Number(b);
  }

  static compareNumbersDesc(a: unknown, b: unknown): number {
    return Number(b) - Number(a);
  }
}

/** Reads a field of an item, or a field of a field by a dotted path. */
export function readField(item: unknown, path: string): unknown {
  if (!path.includes('.')) return (item as Record<string, unknown> | null | undefined)?.[path];
  let value = item;
  for (const name of path.split('.')) value = (value as Record<string, unknown> | null | undefined)?.[name];
  return value;
}

/** Flags that don't match the fields in number count for nothing. */
function optionsOf(names: readonly string[], flags: readonly number[]): readonly number[] {
  return flags.length === names.length ? flags : names.map(() => 0);
}

function keyedItem<T>(item: T, names: readonly string[], options: readonly number[]): Keyed<T> {
  const keys = names.map((name, index) => {
    const value = readField(item, name);
    const flags = options[index]!;
    if (flags & ArrayUtils.NUMERIC) return value == null ? NaN : Number(value);
    if (value == null) return null;
    return flags & ArrayUtils.CASEINSENSITIVE ? String(value).toLowerCase() : String(value);
  });
  return { item, keys };
}

function compareKeys(
  a: Keyed<unknown>['keys'],
  b: Keyed<unknown>['keys'],
  options: readonly number[],
  count: number,
): number {
  for (let i = 0; i < count; i++) {
    const result = compareKey(a[i]!, b[i]!);
    if (result) return options[i]! & ArrayUtils.DESCENDING ? -result : result;
  }
  return 0;
}

/** Texts by their character codes, values that are missing or no number last. */
function compareKey(a: string | number | null, b: string | number | null): number {
  if (typeof a === 'number' && typeof b === 'number') return ObjectUtils.numericCompare(a, b);
  if (a === null || b === null) return Number(a === null) - Number(b === null);
  return Number(a > b) - Number(a < b);
}
