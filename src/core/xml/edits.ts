import { QVLog } from '../log/QVLog';
import { ObjectUtils } from '../utils/ObjectUtils';
import { toJson } from '../utils/toJson';
import { asNode, asNodes, childList, childLists, INodeKeys, type INode, type NodeEntry } from './INode';
import { orderedChildren } from './nodeOrder';
import { Screening } from './Screening';

/**
 * Functions that edit node trees. A parent that keeps the document order may have a copy of each child. So
 * each function takes the tree that contains the node, and makes the same change in the copy there.
 */
type Tree = INode | null | undefined;

/** Returns the node in the tree that has this node as a child. */
export function findParentNode(tree: INode, node: INode): INode | null {
  for (const [, list] of childLists(tree)) {
    if (list.includes(node)) return tree;
    for (const entry of list) {
      const parent = typeof entry === 'object' ? findParentNode(entry, node) : null;
      if (parent) return parent;
    }
  }
  return null;
}

/** Returns the copy of the node in the ordered list of its parent. */
export function getSyncChild(tree: Tree, node: INode): INode | null {
  if (!tree) return null;
  if (tree === node) {
    QVLog.error(`Error: parentNode and childNode are the same, ${toJson(node)}`, 'XPath');
    return null;
  }
  const parent = findParentNode(tree, node);
  // Use the same matching as for reading, so that similar siblings keep their positions.
  return (parent?.$$ && orderedChildren(parent).find(child => child.entry === node)?.copy) || null;
}

function edit(node: INode, tree: Tree, change: (node: INode) => void): void {
  const copy = getSyncChild(tree, node);
  change(node);
  if (copy && copy !== node) change(copy);
}

export function setAttribute(node: INode, value: unknown, name: string, tree?: Tree): void {
  if (name.startsWith('@')) throw new Error('attr name with @ included');
  edit(node, tree, target => ((target.$ ??= {})[name] = String(value)));
}

export function removeAttribute(node: INode, name: string, tree?: Tree): void {
  try {
    edit(node, tree, target => delete target.$?.[name]);
  } catch (error) {
    QVLog.warn(`Warning! removeAttribute error: ${String(error)}`, 'XPath');
  }
}

export function deleteAllAttributes(node: INode, tree?: Tree): void {
  edit(node, tree, target => delete target.$);
}

export function deleteAllChildren(node: INode, tree?: Tree): void {
  edit(node, tree, target => {
    for (const key of Object.keys(target)) if (key === '$$' || !INodeKeys.includes(key)) delete target[key];
  });
}

/** Changes only the node's own name. Its parent still lists it under the old name. */
export function renameNode(node: INode, name: string, tree?: Tree): void {
  if (!node['#name'] || node['#name'] === name) return;
  edit(node, tree, target => (target['#name'] = name));
}

/** Stores the text escaped. Use it only for nodes that are read: writing the XML escapes the text again. */
export function setValue(node: INode | null | undefined, text: string, tree?: Tree): void {
  if (node) edit(node, tree, target => (target._ = Screening.encodeXMLSymbols(text)));
}

export function appendChild(
  target: INode | null | undefined,
  nodes: readonly (INode | null | undefined)[] | null | undefined,
  childName?: string,
  tree?: Tree,
): void {
  if (!target || !nodes?.length) return;
  const copy = getSyncChild(tree, target);
  const added: INode[] = [];
  for (const node of nodes) {
    if (!node) QVLog.warn(`Warning! null or undefined node: ${toJson(target)}`, 'XPath');
    else if (node === target)
      QVLog.warn(`Warning! Cannot insert node into itself: ${toJson(target)}`, 'XPath');
    else added.push(namedByAppending.has(node) && childName ? renamed(node, childName) : node);
  }
  // A node and its copy may share their lists, so copy the lists before one of them grows.
  if (copy && copy !== target) {
    for (const [name, list] of childLists(copy)) copy[name] = [...list];
    if (copy.$$) copy.$$ = [...copy.$$];
    append(
      copy,
      added.map(node => ObjectUtils.deepCloneObject(node)),
      childName,
    );
  }
  append(target, added, childName);
}

/** Records without a name of their own. They got one from the list that they were appended to. */
const namedByAppending = new WeakSet<INode>();

function append(target: INode, nodes: INode[], childName = ''): void {
  target.$$ ??= [...childLists(target)].flatMap(([name, list]) => asNodes((target[name] = list), name));
  for (const node of nodes) {
    if (node['#name'] === undefined) namedByAppending.add(node);
    const name = node['#name'] ?? childName;
    const list = childList(target, name) ?? [];
    list.push(node);
    target[name] = list;
    target.$$.push(asNode(node, name));
  }
}

/** A record has only one name, so a second name needs a copy. */
const renamed = (node: INode, name: string): INode =>
  node['#name'] === name ? node : { ...node, '#name': name };

/** Removes children by name, or only those with the given attribute value. "@name" removes that attribute. */
export function deleteNode(
  node: INode | null | undefined,
  childName: string,
  attribute?: string | null,
  value?: unknown,
  tree?: Tree,
): void {
  if (!node || !childName) return;
  if (childName.startsWith('@')) {
    removeAttribute(node, childName.slice(1), tree);
    return;
  }
  if (!childList(node, childName)) return;
  const all = !attribute || value === undefined || value === null;
  const stays = (entry: NodeEntry) => !all && (typeof entry !== 'object' || entry.$?.[attribute] !== value);
  edit(node, tree, target => {
    const list = childList(target, childName);
    if (!list) return;
    keep(list, stays);
    if (list.length) target[childName] = list;
    else delete target[childName];
    if (!target.$$) return;
    keep(target.$$, copy => copy['#name'] !== childName || stays(copy));
    if (!target.$$.length) delete target.$$;
  });
}

function keep<T>(list: T[], stays: (entry: T) => boolean): void {
  for (let i = list.length - 1; i >= 0; i--) if (!stays(list[i]!)) list.splice(i, 1);
}
