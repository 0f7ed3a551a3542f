import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

export type NodeObject = Record<string, unknown>;

/** Converts elements into lists and objects. */
export class NodeUtils {
  /**
   * Returns an item for each child element: its attributes, or its text if it has no attributes. With
   * `includeSource`, each item has its element as `_source`. A given collection is refilled with a single change.
   */
  static nodeToCollection(
    node: INode | null | undefined,
    includeSource = false,
    target: ArrayCollection | null = null,
  ): ArrayCollection | null {
    if (!node) return null;
    const items = XPath.getChildren(node).map(child => {
      const item: NodeObject = XPath.getAttributes(child);
      if (includeSource) item['_source'] = child;
      return Object.keys(item).length ? item : XPath.string(child) || item;
    });
    return fill(items, target);
  }

  /** Returns an item for each element, created by `nodeToObject`. */
  static listToCollection(
    list: readonly INode[] | null | undefined,
    target: ArrayCollection | null = null,
  ): ArrayCollection | null {
    return list
      ? fill(
          list.map(node => NodeUtils.nodeToObject(node)),
          target,
        )
      : null;
  }

  /** Returns the attributes and the children by name. A repeated name has a list. */
  static nodeToObject(node: INode | null | undefined, exclude: readonly string[] = []): NodeObject {
    const result: NodeObject = XPath.getAttributes(node, exclude);
    for (const child of XPath.getChildren(node)) {
      const name = XPath.nodeName(child);
      const value = NodeUtils.nodeToObject(child, exclude);
      const known = Object.hasOwn(result, name) && result[name];
      if (!known) result[name] = value;
      else if (Array.isArray(known)) known.push(value);
      else result[name] = [known, value];
    }
    return result;
  }

  /**
   * Returns the text of each element, followed by its existing attributes. The separator is in front of each
   * attribute.
   */
  static listAttributesToArray(
    list: readonly INode[],
    attributes: readonly string[],
    separator: string,
  ): string[] {
    return list.map(node => {
      const present = attributes.filter(name => XPath.exists(node, `@${name}`));
      return [XPath.string(node), ...present.map(name => XPath.string(node, `@${name}`))].join(separator);
    });
  }

  static listToArray(list: readonly INode[]): Record<string, string>[] {
    return list.map(node => XPath.getAttributes(node));
  }
}

function fill(items: unknown[], target: ArrayCollection | null): ArrayCollection {
  if (!target) return new ArrayCollection(items);
  target.lock();
  target.removeAll();
  for (const item of items) target.addItem(item);
  target.unlock();
  return target;
}
