/**
 * Keeps items in a tree with one node per path segment, so that a lookup walks only the changed
 * path and the branch below it. A map beside the tree records each item's node and order number,
 * and a set holds the waiting items. Adding and moving read the item's current `paths`, while
 * removal relies on the recorded node.
 */
interface PathNode<T> {
  readonly parent: PathNode<T> | undefined;
  readonly segment: string;
  readonly items: Set<T>;
  readonly children: Map<string, PathNode<T>>;
}

const newNode = <T>(parent: PathNode<T> | undefined, segment: string): PathNode<T> => ({
  parent,
  segment,
  items: new Set(),
  children: new Map(),
});

export interface Watched {
  readonly paths: readonly string[];
}

/**
 * Finds the watchers at, above and below a changed path without checking all others. Returns them in order of
 * registration.
 */
export class WatcherIndex<T extends Watched> {
  private readonly _top = newNode<T>(undefined, '');
  /**
   * The node is stored because `paths` may already give the new path when `move` runs.
   */
  private readonly _places = new Map<T, { readonly order: number; node: PathNode<T> }>();
  private readonly _waiting = new Set<T>();
  private _counter = 0;

  has(item: T): boolean {
    return this._places.has(item);
  }

  add(item: T): void {
    this._places.set(item, { order: this._counter++, node: this.put(item) });
  }

  remove(item: T): void {
    const place = this._places.get(item);
    if (!place) return;
    this.take(item, place.node);
    this._places.delete(item);
    this._waiting.delete(item);
  }

  /** Call this when the path of the item has changed. The item keeps its position in the order. */
  move(item: T): void {
    const place = this._places.get(item);
    if (!place) return;
    this.take(item, place.node);
    place.node = this.put(item);
  }

  /** Marks an item as waiting. Every change finds the waiting items, whatever its path is. */
  wait(item: T, waiting: boolean): void {
    if (!waiting) this._waiting.delete(item);
    else if (this.has(item)) this._waiting.add(item);
  }

  find(path: string, found: T[]): void {
    let node: PathNode<T> | undefined = this._top;
    for (const segment of path.split('.')) {
      node = node.children.get(segment);
      if (!node) break;
      for (const item of node.items) found.push(item);
    }
    // For "a.b", the loop has found the items at "a" and "a.b", and this adds those at "a.b.c" and
    // deeper. After a break there is no node, so nothing lies below.
    if (node) for (const child of node.children.values()) collect(child, found);
    for (const item of this._waiting) if (!found.includes(item)) found.push(item);
    if (found.length > 1) {
      // Sorts the whole array, so anything the caller left in `found` must be registered here,
      // too.
      found.sort((a, b) => this._places.get(a)!.order - this._places.get(b)!.order);
    }
  }

  private put(item: T): PathNode<T> {
    let node = this._top;
    for (const segment of item.paths) {
      let child = node.children.get(segment);
      if (!child) node.children.set(segment, (child = newNode(node, segment)));
      node = child;
    }
    node.items.add(item);
    return node;
  }

  private take(item: T, from: PathNode<T>): void {
    from.items.delete(item);
    let node = from;
    // Prunes empty branches upwards, and stops at the top node, which has no parent.
    while (node.parent && !node.items.size && !node.children.size) {
      node.parent.children.delete(node.segment);
      node = node.parent;
    }
  }
}

function collect<T>(node: PathNode<T>, found: T[]): void {
  for (const item of node.items) found.push(item);
  for (const child of node.children.values()) collect(child, found);
}
