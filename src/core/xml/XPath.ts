import { QVLog } from '../log/QVLog';
import { ObjectUtils } from '../utils/ObjectUtils';
import * as edits from './edits';
import { asNode, asNodes, childList, entryText, INodeKeys, type INode, type NodeEntry } from './INode';
import { orderedChildren } from './nodeOrder';
import { parseXML } from './parseXML';
import { readText } from './readText';
import { writeXML } from './writeXML';

/**
 * Result of a path: texts for attributes, nodes for elements. Null if an element doesn't have the attribute
 * or child.
 */
export type Found<P extends string> = P extends `${string}@${string}`
  ? string | null
  : P extends `${string}*/${string}`
    ? INode | null
    : INode;

/** Tree to read from, or null if it is missing. */
type Source = INode | null | undefined;

interface Path {
  /** The complete path, starting with "/". */
  text: string;
  steps: string[];
  attribute?: string;
  /** The part after the first "*", which is read for each child. */
  rest?: string;
  attributes: number;
}

const steps = (text: string) => text.split('/').filter(Boolean);
const paths = new Map<string, Path>();

function readPath(path: string): Path {
  let result = paths.get(path);
  if (result) return result;
  const text = path && !/^[/@]/.test(path) ? `/${path}` : path;
  const star = text.indexOf('*');
  const [elements = '', attribute, ...more] = text.split('@');
  if (star >= 0) {
    result = { text, steps: steps(text.slice(0, star)), rest: text.slice(star + 1), attributes: 0 };
  } else if (attribute === undefined) {
    result = { text, steps: steps(elements), attributes: 0 };
  } else {
    result = { text, steps: steps(elements), attribute, attributes: 1 + more.length };
  }
  // Limit the cache: most paths are constants, but some contain names.
  if (paths.size > 5000) paths.clear();
  paths.set(path, result);
  return result;
}

function attributeOf(entry: NodeEntry, name: string): unknown {
  const values = typeof entry === 'object' ? entry.$ : undefined;
  const known = values && ((entry as INode).$typed || Object.hasOwn(values, name));
  return known ? (values[name] ?? null) : null;
}

/** Returns the elements that the steps lead to. For a single step, this is the node's own list. */
function select(node: INode, names: readonly string[]): NodeEntry[] {
  if (names.length === 1) return childList(node, names[0]!) ?? [];
  let reached: NodeEntry[] = [node];
  for (const name of names) {
    reached = reached.flatMap(entry => (typeof entry === 'object' && childList(entry, name)) || []);
  }
  return reached;
}

/**
 * Reads node trees by paths: element names joined by "/", "@" before an attribute, "*" for children with any
 * name.
 */
export class XPath {
  static readonly setAttribute = edits.setAttribute;
  static readonly removeAttribute = edits.removeAttribute;
  static readonly deleteAllAttributes = edits.deleteAllAttributes;
  static readonly appendChild = edits.appendChild;
  static readonly deleteNode = edits.deleteNode;
  static readonly deleteAllChildren = edits.deleteAllChildren;
  static readonly renameNode = edits.renameNode;
  static readonly setValue = edits.setValue;
  static readonly getSyncChild = edits.getSyncChild;
  static readonly findParentNode = edits.findParentNode;

  /** Parses a text. Logs malformed texts and returns null for them. */
  static XMLStringToJSON(text: string, keepOrder = false, trimText = false): INode | null {
    try {
      return parseXML(text, keepOrder, trimText);
    } catch (error) {
      QVLog.error(`Invalid XML: ${(error as Error).message}, xml:${text}`, XPath);
      return null;
    }
  }

  static firstChildNode(node: Source): INode | null {
    return XPath.getChildren(node)[0] ?? null;
  }

  static getChildren(node: Source): INode[] {
    return node ? XPath.getList(node, '*') : [];
  }

  static nodeName(node: Source): string {
    return node?.['#name'] ?? '';
  }

  static readonly getValue = entryText;

  static getAttributes(node: Source, exclude: readonly string[] = []): Record<string, string> {
    const attributes = Object.entries(node?.$ ?? {}).filter(([name]) => !exclude.includes(name));
    return Object.fromEntries(attributes) as Record<string, string>;
  }

  static packSimple(name: string, text: string): INode {
    return asNode(text, name);
  }

  /** Returns a node with an already parsed record. */
  static packData(name: string, record: object): INode {
    return { '#name': name, $INode: true, $typed: true, $: record as Record<string, unknown> };
  }

  static getList<P extends string>(node: Source, path: P, name?: string): Found<P>[];
  static getList(node: Source, path: string, name?: string): (NodeEntry | null)[] {
    if (node === null) return [];
    // Undefined, for instance an index after the end of a list, is a mistake of the caller. Null is a missing
    // tree.
    if (typeof node !== 'object') {
      QVLog.error(`invalid json passed to XPath: ${String(node)}, path:${path}`, XPath);
      return [];
    }
    if (typeof path !== 'string') return [];
    const { text, steps, attribute, attributes, rest } = readPath(path);
    if (rest !== undefined) return XPath.ofChildren(select(node, steps), rest);
    if (attributes > 1) {
      QVLog.warn(`Creepy XML path: ${text}`, XPath);
      return [];
    }
    const list = select(node, steps);
    if (attribute !== undefined) return list.map(entry => attributeOf(entry, attribute) as string | null);

    return asNodes(list, steps.at(-1) ?? name);
  }

  static list<P extends string>(node: Source, path: P): Found<P>[] {
    return XPath.getList(node, path);
  }

  /**
   * Returns the first match, or null. An attribute is returned as a small node, so that callers can test if
   * it exists.
   */
  static node(node: Source, path: string): INode | null {
    const first: unknown = XPath.getList(node, path)[0];
    return typeof first === 'string'
      ? XPath.packSimple(steps(path).at(-1)!, first)
      : ((first ?? null) as INode | null);
  }

  static exists(node: Source, path: string): boolean {
    if (!node) return false;
    const list: unknown[] = XPath.getList(node, path);
    return list.length > 1 || (list.length === 1 && list[0] !== null);
  }

  /**
   * Returns a text that can be put into a label template. The path may end in "!" and a mask:
   * - "!##" for plain text on one line, such as a name,
   * - "!#" for plain text on several lines,
   * - "!#$" for HTML with literal template characters.
   * Without a mask, the template syntax stays active.
   */
  static string(node: Source, path?: string): string;
  static string<D>(node: Source, path: string, byDefault: D): string | D;
  static string(node: Source, path = '', byDefault: unknown = ''): unknown {
    const mark = path.indexOf('!');
    const first = XPath.first(node, mark < 0 ? path : path.slice(0, mark));
    if (first === null) return byDefault;
    return readText(entryText(first), mark < 0 ? '' : path.slice(mark + 1));
  }

  static number(node: Source, path: string): number;
  static number<D>(node: Source, path: string, byDefault: D): number | D;
  static number(node: Source, path: string, byDefault: unknown = NaN): unknown {
    const first = XPath.first(node, path);
    if (first === null) return byDefault;
    // "Infinity" and "1e999" are malformed, too.
    const value = Number(XPath.getValue(first));
    return Number.isFinite(value) ? value : NaN;
  }

  static color(node: Source, path: string): number;
  static color<D>(node: Source, path: string, byDefault: D): number | D;
  static color(node: Source, path: string, byDefault: unknown = NaN): unknown {
    const first = XPath.first(node, path);
    return first === null ? byDefault : ObjectUtils.color(XPath.getValue(first));
  }

  static boolean(node: Source, path: string): boolean;
  static boolean<D>(node: Source, path: string, byDefault: D): boolean | D;
  static boolean(node: Source, path: string, byDefault: unknown = false): unknown {
    const first = XPath.first(node, path);
    const text = first === null ? '' : XPath.getValue(first);
    return text === 'true' || (text === 'false' ? false : byDefault);
  }

  static nodeWithAttribute(node: Source, path: string, attribute: string, value: unknown): INode | null {
    return (
      (XPath.getList(node, path) as (INode | null)[]).find(entry => entry?.$?.[attribute] === value) ?? null
    );
  }

  /** Returns the children whose names start with the prefix, grouped by name. */
  static startedWithKey(node: Source, prefix: string): Record<string, INode[]> {
    const result: Record<string, INode[]> = {};
    if (!node?.$INode) return result;
    for (const name of Object.keys(node)) {
      if (name.startsWith(prefix) && !INodeKeys.includes(name)) result[name] = XPath.getList(node, name);
    }
    return result;
  }

  static toXMLString(node: INode): string {
    return writeXML(node, XPath.nodeName(node) || 'root');
  }

  /** Returns an independent copy, with the children grouped by name. */
  static clone(node: INode): INode | null {
    return XPath.XMLStringToJSON(XPath.toXMLString(node));
  }

  static toString(): string {
    return '[- XPath -]';
  }

  private static first(node: Source, path: string): unknown {
    const { steps, attribute, attributes } = readPath(path);
    // Shortcut, because most calls read an attribute of the node itself.
    if (attributes === 1 && !steps.length && typeof node === 'object' && node)
      return attributeOf(node, attribute!);
    return XPath.getList(node, path)[0] ?? null;
  }

  private static ofChildren(parents: NodeEntry[], rest: string): (NodeEntry | null)[] {
    const result: (NodeEntry | null)[] = [];
    for (const parent of parents) {
      if (typeof parent !== 'object') continue;
      for (const { name, entry } of orderedChildren(parent)) {
        if (typeof entry === 'object') result.push(...(XPath.getList(entry, rest, name) as NodeEntry[]));
        else result.push(steps(rest).length ? null : asNode(entry, name));
      }
    }
    return result;
  }
}
