import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

/**
 * Parsers are tables: a record is a list of fields, and each field has a function that reads it. If this function
 * returns `undefined`, the record doesn't get the field. All other values are set, even `null` and NaN.
 *
 *     const parseTicket = record({
 *       ...labels('to'),                                // always, "" when absent, safe for label templates
 *       ...numbers('cost'),                             // always, NaN when absent
 *       count: number('@count', 0),                     // always, 0 when absent
 *       ...optional.texts('tournament'),                // only when the attribute exists
 *       time: optional.child('Time', parseTime),        // only when the child exists
 *       prizes: children('Prizes/Prize', parsePrize),   // a list, empty when there are none
 *     });
 *
 * A path may end with "!##" or "!#$", as in `XPath.string`. Use `label` for all names and texts that players or
 * operators choose, so that they can't act as templates.
 */
export type Source = INode | null | undefined;
export type Reading<T> = (node: Source) => T;
export type Fields = Record<string, Reading<unknown>>;

type OptionalKeys<F extends Fields> = {
  [K in keyof F]: undefined extends ReturnType<F[K]> ? K : never;
}[keyof F];

/** The type of the record for a table of fields. */
export type RecordOf<F extends Fields> = {
  -readonly [K in Exclude<keyof F, OptionalKeys<F>>]: ReturnType<F[K]>;
} & {
  -readonly [K in OptionalKeys<F>]?: Exclude<ReturnType<F[K]>, undefined>;
} extends infer R
  ? { [K in keyof R]: R[K] }
  : never;

/** The type of the record that a parser returns. */
export type Parsed<P extends Reading<unknown>> = NonNullable<ReturnType<P>>;

type SameNamed<N extends string, T> = { [K in N]: Reading<T> };

/** Returns a parser that creates a record for each node. A missing node gives a record of defaults. */
export function record<F extends Fields>(fields: F): Reading<RecordOf<F>> {
  const entries = Object.entries(fields);
  return node => {
    const result: Record<string, unknown> = {};
    for (const [name, read] of entries) {
      const value = read(node);
      if (value !== undefined) result[name] = value;
    }
    return result as RecordOf<F>;
  };
}

/** Returns the same parser, but with `null` for a missing node. */
export function orNull<T>(parse: Reading<T>): Reading<T | null> {
  return node => (node ? parse(node) : null);
}

/**
 * Reads with `XPath`, but only if the first step of the path exists. Most fields are missing, and a whole table must
 * be parsed between two frames.
 */
function at<T>(path: string, absent: T, read: (node: INode) => T): Reading<T> {
  const [, mark, name] = /^(@?)([^@/!*]+)/.exec(path) ?? [];
  if (name === undefined) return node => read(node!);
  return node => {
    // Let XPath report an undefined node as an error.
    if (node === undefined) return read(node!);
    const names = mark ? node?.$ : node;
    return names && Object.hasOwn(names, name) ? read(node!) : absent;
  };
}

export const text = <D = string>(path: string, byDefault: D | string = ''): Reading<NoInfer<D> | string> =>
  at(path, byDefault, node => XPath.string(node, path, byDefault));

/** Reads a text that can be shown in any label without acting as a template. */
export const label = (path: string): Reading<string> => text(`${path}!##`);

export const number = <D = number>(path: string, byDefault: D | number = NaN): Reading<NoInfer<D> | number> =>
  at(path, byDefault, node => XPath.number(node, path, byDefault));

export const boolean = <D = boolean>(
  path: string,
  byDefault: D | boolean = false,
): Reading<NoInfer<D> | boolean> => at(path, byDefault, node => XPath.boolean(node, path, byDefault));

export const exists = (path: string): Reading<boolean> => at(path, false, node => XPath.exists(node, path));

/** Reads the name of the element itself. */
export const nodeName: Reading<string> = node => XPath.nodeName(node);

/** Parses the first child. The parser gets `null` if there is none. */
export const child = <T>(path: string, parse: Reading<T>): Reading<T> => {
  const find = at<INode | null>(path, null, node => XPath.node(node, path));
  return node => parse(find(node));
};

const NOTHING: readonly INode[] = [];

/** Parses all children that match the path, in document order. */
export const children = <T>(path: string, parse: Reading<T>): Reading<T[]> => {
  const find = at(path, NOTHING, node => XPath.list(node, path) as INode[]);
  return node => {
    const result: T[] = [];
    for (const entry of find(node)) result.push(parse(entry));
    return result;
  };
};

/** Splits a text. An empty text gives one empty part. */
export const split =
  (path: string, separator: string): Reading<string[]> =>
  node =>
    XPath.string(node!, path).split(separator);

function sameNamed<N extends string, T>(
  names: readonly N[],
  read: (path: string) => Reading<T>,
): SameNamed<N, T> {
  return Object.fromEntries(names.map(name => [name, read(`@${name}`)])) as SameNamed<N, T>;
}

// Fields with the same names as their attributes.
export const texts = <N extends string>(...names: N[]): SameNamed<N, string> =>
  sameNamed(names, path => text(path));
export const labels = <N extends string>(...names: N[]): SameNamed<N, string> => sameNamed(names, label);
export const numbers = <N extends string>(...names: N[]): SameNamed<N, number> =>
  sameNamed(names, path => number(path));
/** Numbers with the default 0. */
export const zeros = <N extends string>(...names: N[]): SameNamed<N, number> =>
  sameNamed(names, path => number(path, 0));
export const booleans = <N extends string>(...names: N[]): SameNamed<N, boolean> =>
  sameNamed(names, path => boolean(path));

const optionalText = (path: string): Reading<string | undefined> =>
  at(path, undefined, node => XPath.string(node, path, null) ?? undefined);

const optionalNumber = (path: string): Reading<number | undefined> =>
  at(path, undefined, node => XPath.number(node, path, null) ?? undefined);

const optionalLabel = (path: string) => optionalText(`${path}!##`);

/** With the default `null`, an existing text that is neither "true" nor "false" gives `null`. */
const optionalBoolean = <D = boolean>(
  path: string,
  byDefault: D | boolean = false,
): Reading<NoInfer<D> | boolean | undefined> =>
  at<D | boolean | undefined>(path, undefined, node =>
    XPath.exists(node, path) ? XPath.boolean(node, path, byDefault) : undefined,
  );

/** Fields that a record only has if their attribute or child exists. */
export const optional = {
  text: optionalText,
  label: optionalLabel,
  number: optionalNumber,
  boolean: optionalBoolean,

  texts: <N extends string>(...names: N[]): SameNamed<N, string | undefined> =>
    sameNamed(names, optionalText),
  labels: <N extends string>(...names: N[]): SameNamed<N, string | undefined> =>
    sameNamed(names, optionalLabel),
  numbers: <N extends string>(...names: N[]): SameNamed<N, number | undefined> =>
    sameNamed(names, optionalNumber),
  booleans: <N extends string>(...names: N[]): SameNamed<N, boolean | undefined> =>
    sameNamed(names, path => optionalBoolean(path)),

  child: <T>(path: string, parse: Reading<T>): Reading<T | undefined> =>
    at<T | undefined>(path, undefined, node => {
      const found = XPath.node(node, path);
      return found ? parse(found) : undefined;
    }),

  /** Reads the list if it has at least one entry. */
  children: <T>(path: string, parse: Reading<T>): Reading<T[] | undefined> => {
    const read = children(path, parse);
    return node => {
      const list = read(node);
      return list.length ? list : undefined;
    };
  },

  /** Reads a record with only this list, if it has at least one entry. */
  listRecord: <N extends string, T>(
    name: N,
    path: string,
    parse: Reading<T>,
  ): Reading<{ [K in N]: T[] } | undefined> => {
    const read = children(path, parse);
    return node => {
      const list = read(node);
      return list.length ? ({ [name]: list } as { [K in N]: T[] }) : undefined;
    };
  },

  /** Splits the text if it exists. */
  split: (path: string, separator: string): Reading<string[] | undefined> => {
    const read = optionalText(path);
    return node => read(node)?.split(separator);
  },
};

/** Reads the number if it is neither 0 nor NaN. */
export const nonZero = (path: string): Reading<number | undefined> =>
  at(path, undefined, node => XPath.number(node, path) || undefined);

/** Reads the value if it is true. */
export const whenTrue = (path: string): Reading<true | undefined> =>
  at(path, undefined, node => XPath.boolean(node, path) || undefined);
