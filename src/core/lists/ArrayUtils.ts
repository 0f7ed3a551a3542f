import { ObjectUtils } from '../utils/ObjectUtils';

export type Comparison<T = any> = (a: T, b: T) => number;

type ItemType = (text: string) => unknown;

/** Value of an item's field, prepared for sorting according to the flags of the field. */
type Key = string | number | null;

/** Sorts plain lists by named fields. Converts texts with delimiters into nested lists and back. */
export class ArrayUtils {
  /** Delimiters of nested lists, outermost first. */
  static readonly ARRAY_DELIMITERS: readonly string[] = [';', ',', '|', ':'];

  static readonly CASEINSENSITIVE = 1;
  static readonly DESCENDING = 2;
  static readonly RETURNINDEXEDARRAY = 8;
  static readonly NUMERIC = 16;

  /**
   * Sorts a list by fields, each with its flags. Names may be dotted paths. Equal items keep their order.
   * Sorts in place. If the first field has the flag `RETURNINDEXEDARRAY`, returns a sorted copy instead.
   */
  static sortArrayOn<T>(
    list: T[],
    fieldNames: string | readonly string[],
    flags: number | readonly number[] = [],
  ): T[] | undefined {
    const names = [fieldNames].flat();
    const options = optionsOf(names, [flags].flat());
    // Read the values once for each item, not for each comparison.
    const keyed = list.map(item => ({ item, keys: names.map((name, i) => keyOf(item, name, options[i]!)) }));
    keyed.sort((a, b) =>
      firstDifference(names.length, i => compareKeys(a.keys[i]!, b.keys[i]!, options[i]!)),
    );
    const copy = (options[0]! & ArrayUtils.RETURNINDEXEDARRAY) !== 0;
    const target = copy ? Array.from<T>({ length: list.length }) : list;
    for (let i = 0; i < keyed.length; i++) target[i] = keyed[i]!.item;
    return copy ? target : undefined;
  }

  /** Returns the comparison that `sortArrayOn` uses. `count` limits it to the first fields. */
  static fieldComparison(
    names: readonly string[],
    flags: readonly number[],
  ): (a: unknown, b: unknown, count?: number) => number {
    const options = optionsOf(names, flags);
    return (a, b, count = names.length) =>
      firstDifference(count, i => {
        const [name, flag] = [names[i]!, options[i]!];
        return compareKeys(keyOf(a, name, flag), keyOf(b, name, flag), flag);
      });
  }

  /** Splits a text at the delimiters with these indexes. Each delimiter gives one nested level. */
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

  /**
   * Joins nested lists with the given delimiters, or with as many of the last `ARRAY_DELIMITERS` as given.
   */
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

/** Reads a field of an item. The path may have dots for nested fields. */
export function readField(item: unknown, path: string): unknown {
  if (!path.includes('.')) return (item as Record<string, unknown> | null | undefined)?.[path];
  let value = item;
  for (const name of path.split('.')) value = (value as Record<string, unknown> | null | undefined)?.[name];
  return value;
}

/** Returns the flags, or zeros if their number differs from the number of fields. */
function optionsOf(names: readonly string[], flags: readonly number[]): readonly number[] {
  return flags.length === names.length ? flags : names.map(() => 0);
}

function keyOf(item: unknown, name: string, flags: number): Key {
  const value = readField(item, name);
  if (flags & ArrayUtils.NUMERIC) return value == null ? NaN : Number(value);
  if (value == null) return null;
  return flags & ArrayUtils.CASEINSENSITIVE ? String(value).toLowerCase() : String(value);
}

/** Returns the first comparison result that is not zero. */
function firstDifference(count: number, compare: (field: number) => number): number {
  for (let field = 0; field < count; field++) {
    const result = compare(field);
    if (result) return result;
  }
  return 0;
}

function compareKeys(a: Key, b: Key, flags: number): number {
  const result = ascending(a, b);
  return flags & ArrayUtils.DESCENDING ? -result : result;
}

/** Compares texts by character codes. Missing values and values that are not numbers come last. */
function ascending(a: Key, b: Key): number {
  if (typeof a === 'number' && typeof b === 'number') return ObjectUtils.numericCompare(a, b);
  if (a === null || b === null) return Number(a === null) - Number(b === null);
  return Number(a > b) - Number(a < b);
}
