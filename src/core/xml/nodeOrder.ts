import { QVLog } from '../log/QVLog';
import { isEqual } from '../utils/isEqual';
import { toJson } from '../utils/toJson';
import { asNode, childList, childLists, type INode, type NodeEntry } from './INode';

export interface OrderedChild {
  name: string;
  entry: NodeEntry;
  /** The child's copy in the ordered list of its parent. */
  copy?: INode | undefined;
}

/**
 * Returns the children of a parsed node in order, or null if the ordered list holds copies instead of the
 * children.
 */
function childrenInPlace(node: INode, copies: readonly INode[]): OrderedChild[] | null {
  const counts = new Map<string, number>();
  const children: OrderedChild[] = [];
  for (const copy of copies) {
    const name = copy['#name']!;
    const count = counts.get(name) ?? 0;
    if (childList(node, name)?.[count] !== copy) return null;
    counts.set(name, count + 1);
    children.push({ name, entry: copy, copy });
  }
  for (const [name, list] of childLists(node)) if (counts.get(name) !== list.length) return null;
  return children;
}

/**
 * Returns the children in document order. Children that the ordered list doesn't have are grouped by name.
 */
export function orderedChildren(node: INode): OrderedChild[] {
  const inPlace = node.$$?.length ? childrenInPlace(node, node.$$) : null;
  if (inPlace) return inPlace;

  const children: OrderedChild[] = [];
  for (const [name, list] of childLists(node)) for (const entry of list) children.push({ name, entry });
  const copies = node.$$;
  if (!copies?.length) return children;

  const taken: boolean[] = [];
  /** First position to search for each name. All copies before it are taken or have other names. */
  const starts: Record<string, number> = Object.create(null);
  const places = new Map<OrderedChild, number>();
  let last = -1;
  for (const child of children) {
    let start = starts[child.name] ?? 0;
    while (start < copies.length && (taken[start] || copies[start]!['#name'] !== child.name)) start++;
    starts[child.name] = start;
    let place = findSyncElement(child.entry, copies, taken, child.name, start);
    if (place >= 0 && taken[place]) {
      QVLog.warn(`An XML node is out of order: ${toJson(child.entry)}`, 'XPath');
      place = -1;
    }
    if (place >= 0) {
      taken[place] = true;
      child.copy = copies[place];
      last = Math.max(last, place);
    }
    // A child without a match comes after all children that have been placed so far.
    places.set(child, place >= 0 ? place : last + 0.5);
  }
  children.sort((a, b) => places.get(a)! - places.get(b)!);
  // The search is slow, and configurations are read often. So store the children themselves as the ordered
  // list.
  if (children.every(({ name, entry }) => typeof entry === 'object' && (entry['#name'] ?? name) === name)) {
    node.$$ = children.map(({ name, entry }) => asNode(entry, name));
  }
  return children;
}

/** Returns the position of the copy that matches a child best, or -1. */
export function findSyncElement(
  child: NodeEntry,
  copies: readonly INode[] | undefined,
  taken: readonly boolean[],
  childName?: string,
  start = 0,
): number {
  if (!copies?.length) return -1;
  if (copies.length === 1) return 0;
  if (typeof child !== 'object') {
    const sameText = (copy: INode, index: number) => !taken[index] && (copy._ ?? '') === child;
    for (let index = start; index < copies.length; index++) {
      if (copies[index]!['#name'] === childName && sameText(copies[index]!, index)) return index;
    }
    return copies.findIndex(sameText);
  }

  const name = child['#name'] ?? childName;
  const keys = Object.keys(child).filter(key => key !== '$INode');
  let best = -1;
  let bestScore = 0;
  for (let index = name === childName ? start : 0; index < copies.length; index++) {
    const copy = copies[index]!;
    if (taken[index] || (name && copy['#name'] !== name)) continue;
    let score = name ? 1 : 0;
    for (const key of keys) if (isEqual(child[key], copy[key])) score++;
    if (score <= bestScore) continue;
    best = index;
    bestScore = score;
    if (score > keys.length) break;
  }
  if (best < 0)
    QVLog.warn(`Attention! There are no children with same properties node: ${name ?? ''}`, 'XPath');
  return best;
}
