/**
 * A node of an XML tree: configuration files ship in this form, and server messages are parsed into it. Beside the
 * keys below there is one key per child element name, with the list of these children.
 */
export interface INode {
  '#name'?: string;
  /** The attributes; in a typed node an already parsed record. */
  $?: Record<string, unknown>;
  /** The element's own text, absent when blank. */
  _?: string;
  /**
   * The children, or copies of them, in document order. Only their order counts, the content is read from the named
   * lists.
   */
  $$?: INode[];
  $INode?: boolean;
  $typed?: boolean;
  [child: string]: unknown;
}

/** What a child list holds: a child without attributes and children may stand as its text alone. */
export type NodeEntry = INode | string;

export const INodeKeys: readonly string[] = ['_', '$', '$$', '$INode', '#name', '$typed'];

declare module '../events/Interfaces' {
  interface Markers {
    $INode: INode;
  }
}

/** The child lists of a node, in the order in which the names first appeared. */
export function* childLists(node: INode): Generator<[name: string, list: NodeEntry[]]> {
  for (const name of Object.keys(node)) {
    if (INodeKeys.includes(name)) continue;
    const list = childList(node, name);
    if (list) yield [name, list];
  }
}

/** The node's own list of children of that name. A single entry may stand without a list around it. */
export function childList(node: INode, name: string): NodeEntry[] | undefined {
  const value = Object.hasOwn(node, name) ? node[name] : undefined;
  if (Array.isArray(value)) return value;
  return value === undefined || value === null ? undefined : [value as NodeEntry];
}

/** The text of a list entry. */
export function entryText(entry: unknown): string {
  const value = typeof entry === 'object' && entry !== null ? (entry as INode)._ : entry;
  return value === undefined || value === null ? '' : String(value);
}

/** Whether the entry is a text alone, in either form. */
export const isBare = (entry: NodeEntry): boolean =>
  typeof entry !== 'object' || (!entry.$ && childLists(entry).next().done === true);

/** The entry as a node that knows its name; a bare text gets a node of its own. */
export function asNode(entry: NodeEntry, name: string | undefined): INode {
  if (typeof entry !== 'object') return { $INode: true, _: String(entry), '#name': name! };
  entry.$INode = true;
  if (name) entry['#name'] = name;
  return entry;
}

/** The list itself, its bare texts replaced by nodes. */
export function asNodes(list: NodeEntry[], name: string | undefined): INode[] {
  for (let i = 0; i < list.length; i++) list[i] = asNode(list[i]!, name);
  return list as INode[];
}
