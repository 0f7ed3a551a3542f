import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

/**
 * Parsers are written as tables: a record is a list of fields, and a field says how it is read. A field whose reading
 * gives `undefined` is left out of the record; every other value, `null` and NaN too, is set.
 *
 *     const parseTicket = record({
 *       ...labels('to'),                                // always, "" when absent, safe for label templates
 *       ...numbers('cost'),                             // always, NaN when absent
 *       count: number('@count', 0),                     // always, 0 when absent
 *       ...optional.texts('tournament'),                // only when the attribute is there
 *       time: optional.child('Time', parseTime),        // only when the child is there
 *       prizes: children('Prizes/Prize', parsePrize),   // a list, empty when there are none
 *     });
 *
 * A path may end in "!##" or "!#$" as `XPath.string` takes it. Read every name or text that players or operators chose
 * with `label`, so that it can't act as a template.
 */
export type Source = INode | null | undefined;
export type Reading<T> = (node: Source) => T;
export type Fields = Record<string, Reading<unknown>>;

type OptionalKeys<F extends Fields> = {
  [K in keyof F]: undefined extends ReturnType<F[K]> ? K : never;
}[keyof F];

/** The record that a table of fields gives. */
export type RecordOf<F extends Fields> = {
  -readonly [K in Exclude<keyof F, OptionalKeys<F>>]: ReturnType<F[K]>;
} & {
  -readonly [K in OptionalKeys<F>]?: Exclude<ReturnType<F[K]>, undefined>;
} extends infer R
  ? { [K in keyof R]: R[K] }
  : never;

/** The record that a parser gives, for naming its type. */
export type Parsed<P extends Reading<unknown>> = NonNullable<ReturnType<P>>;

type SameNamed<N extends string, T> = { [K in N]: Reading<T> };

/** A parser that gives a new record for every node, one of defaults for an absent one. */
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

/** The same parser, but `null` for an absent node. */
export function orNull<T>(parse: Reading<T>): Reading<T | null> {
  return node => (node ? parse(node) : null);
}

/**
 * Reads by `XPath`, unless the path's first step already leads nowhere: most fields of most records are absent, and a
 * whole table has to be read between two frames.
 */
function at<T>(path: string, absent: T, read: (node: INode) => T): Reading<T> {
  const [, mark, name] = /^(@?)([^@/!*]+)/.exec(path) ?? [];
  if (name === undefined) return node => read(node!);
  return node => {
    // An undefined node is an error that XPath reports.
    if (node === undefined) return read(node!);
    const names = mark ? node?.$ : node;
    return names && Object.hasOwn(names, name) ? read(node!) : absent;
  };
}

export const text = <D = string>(path: string, byDefault: D | string = ''): Reading<NoInfer<D> | string> =>
  at(path, byDefault, node => XPath.string(node, path, byDefault));

/** A text that stands for itself wherever it is shown. */
export const label = (path: string): Reading<string> => text(`${path}!##`);

export const number = <D = number>(path: string, byDefault: D | number = NaN): Reading<NoInfer<D> | number> =>
  at(path, byDefault, node => XPath.number(node, path, byDefault));

export const boolean = <D = boolean>(
  path: string,
  byDefault: D | boolean = false,
): Reading<NoInfer<D> | boolean> => at(path, byDefault, node => XPath.boolean(node, path, byDefault));

export const exists = (path: string): Reading<boolean> => at(path, false, node => XPath.exists(node, path));

/** The name of the element itself. */
export const nodeName: Reading<string> = node => XPath.nodeName(node);

/** The record of the first child; the parser gets `null` when there is none. */
export const child = <T>(path: string, parse: Reading<T>): Reading<T> => {
  const find = at<INode | null>(path, null, node => XPath.node(node, path));
  return node => parse(find(node));
};

const NOTHING: readonly INode[] = [];

/** One entry for each child that the path finds, in document order. */
export const children = <T>(path: string, parse: Reading<T>): Reading<T[]> => {
  const find = at(path, NOTHING, node => XPath.list(node, path) as INode[]);
  return node => {
    const result: T[] = [];
    for (const entry of find(node)) result.push(parse(entry));
    return result;
  };
};

/** The pieces of a text; an empty text has one empty piece. */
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

// Fields that are named like their attributes.
export const texts = <N extends string>(...names: N[]): SameNamed<N, string> =>
  sameNamed(names, path => text(path));
export const labels = <N extends string>(...names: N[]): SameNamed<N, string> => sameNamed(names, label);
export const numbers = <N extends string>(...names: N[]): SameNamed<N, number> =>
  sameNamed(names, path => number(path));
/** Numbers that are 0 when absent. */
export const zeros = <N extends string>(...names: N[]): SameNamed<N, number> =>
  sameNamed(names, path => number(path, 0));
export const booleans = <N extends string>(...names: N[]): SameNamed<N, boolean> =>
  sameNamed(names, path => boolean(path));

const optionalText = (path: string): Reading<string | undefined> =>
  at(path, undefined, node => XPath.string(node, path, null) ?? undefined);

const optionalNumber = (path: string): Reading<number | undefined> =>
  at(path, undefined, node => XPath.number(node, path, null) ?? undefined);

const optionalLabel = (path: string) => optionalText(`${path}!##`);

/** With a default of `null`, a present text that is neither "true" nor "false" gives `null`. */
const optionalBoolean = <D = boolean>(
  path: string,
  byDefault: D | boolean = false,
): Reading<NoInfer<D> | boolean | undefined> =>
  at<D | boolean | undefined>(path, undefined, node =>
    XPath.exists(node, path) ? XPath.boolean(node, path, byDefault) : undefined,
  );

/** Fields that a record has only when their attribute or child is there. */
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

  /** The list, when it has at least one entry. */
  children: <T>(path: string, parse: Reading<T>): Reading<T[] | undefined> => {
    const read = children(path, parse);
    return node => {
      const list = read(node);
      return list.length ? list : undefined;
    };
  },

  /** A record that holds just that list, when it has at least one entry. */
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

  /** The pieces of a text that is there. */
  split: (path: string, separator: string): Reading<string[] | undefined> => {
    const read = optionalText(path);
    return node => read(node)?.split(separator);
  },
};

/** Only when the number is neither 0 nor NaN. */
export const nonZero = (path: string): Reading<number | undefined> =>
  at(path, undefined, node => XPath.number(node, path) || undefined);

/** Only when it is true. */
export const whenTrue = (path: string): Reading<true | undefined> =>
  at(path, undefined, node => XPath.boolean(node, path) || undefined);
