import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

export type NodeObject = Record<string, unknown>;

/** Turns elements into lists and objects, for parsers and for whoever reads configuration. */
export class NodeUtils {
  /**
   * One item for each child element: its attributes, or its text when it has nothing else. With `includeSource` the
   * items hold their element as `_source`. A given collection is refilled with a single change.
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

  /** One item for each element of the list, as `nodeToObject` makes it. */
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

  /** The attributes and the children by name; a name that occurs again holds a list. */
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

  /** The text of each element, followed by those of the attributes that it has, each after the separator. */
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
