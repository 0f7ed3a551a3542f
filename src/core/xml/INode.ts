/**
 * Node of an XML tree. Configuration files have this form, and server messages are parsed into it. In
 * addition to the keys below, there is one key for each child element name, with the list of these children.
 */
export interface INode {
  '#name'?: string;
  /** The attributes. In a typed node, an already parsed record. */
  $?: Record<string, unknown>;
  /** The element's own text. Missing if blank. */
  _?: string;
  /**
   * The children, or copies of them, in document order. Use only their order: the content comes from the
   * named lists.
   */
  $$?: INode[];
  $INode?: boolean;
  $typed?: boolean;
  [child: string]: unknown;
}

/** Entry of a child list. A child without attributes and children may be only its text. */
export type NodeEntry = INode | string;

export const INodeKeys: readonly string[] = ['_', '$', '$$', '$INode', '#name', '$typed'];

declare module '../events/Interfaces' {
  interface Markers {
    $INode: INode;
  }
}

/** Returns the child lists of a node, in the order in which their names first appear. */
export function* childLists(node: INode): Generator<[name: string, list: NodeEntry[]]> {
  for (const name of Object.keys(node)) {
    if (INodeKeys.includes(name)) continue;
    const list = childList(node, name);
    if (list) yield [name, list];
  }
}

/** Returns the list of children with that name. A single child may be stored without a list. */
export function childList(node: INode, name: string): NodeEntry[] | undefined {
  const value = Object.hasOwn(node, name) ? node[name] : undefined;
  if (Array.isArray(value)) return value;
  return value === undefined || value === null ? undefined : [value as NodeEntry];
}

export function entryText(entry: unknown): string {
  const value = typeof entry === 'object' && entry !== null ? (entry as INode)._ : entry;
  return value === undefined || value === null ? '' : String(value);
}

/** True if the entry has only a text, in either form. */
export const isBare = (entry: NodeEntry): boolean =>
  typeof entry !== 'object' || (!entry.$ && childLists(entry).next().done === true);

/** Returns the entry as a node that knows its name. A plain text gets a new node. */
export function asNode(entry: NodeEntry, name: string | undefined): INode {
  if (typeof entry !== 'object') return { $INode: true, _: String(entry), '#name': name! };
  entry.$INode = true;
  if (name) entry['#name'] = name;
  return entry;
}

/** Replaces the plain texts of a list with nodes, and returns the same list. */
export function asNodes(list: NodeEntry[], name: string | undefined): INode[] {
  for (let i = 0; i < list.length; i++) list[i] = asNode(list[i]!, name);
  return list as INode[];
}
