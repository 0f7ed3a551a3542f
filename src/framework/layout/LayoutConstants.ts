/*
 * Maps the type keys of boxes and containers to their classes and keeps cleared objects for reuse.
 * The `create` methods take from the pools and build a new object only when none is free; the
 * `destruct` methods clear an object before storing it. The pools are held at module level, so all
 * layouts share them. An object must not be used by its old owner after it was returned, because
 * the next `create` call may hand it out.
 */
import { AutoSizeBox } from './boxes/AutoSizeBox';
import type { BaseBox } from './boxes/BaseBox';
import type { BaseContainer } from './containers/BaseContainer';
import { CollectionHorizontalContainer } from './containers/CollectionHorizontalContainer';
import { CollectionVerticalContainer } from './containers/CollectionVerticalContainer';
import { ContainerSizeBox } from './boxes/ContainerSizeBox';
import { GridContainer } from './containers/GridContainer';
import { HorizontalContainer } from './containers/HorizontalContainer';
import type { LayoutNode } from './LayoutNode';
import type { BoxKey, ContainerKey } from './layoutTypes';
import { MasonContainer } from './containers/MasonContainer';
import { ObjectBox } from './boxes/ObjectBox';
import { ScalableBox } from './boxes/ScalableBox';
import { SimpleBox } from './boxes/SimpleBox';
import { SimpleContainer } from './containers/SimpleContainer';
import { TableLayoutBox } from './boxes/TableLayoutBox';
import { VerticalContainer } from './containers/VerticalContainer';

const BOXES: Record<BoxKey, new () => BaseBox> = {
  simple: SimpleBox,
  cs: ContainerSizeBox,
  o: ObjectBox,
  as: AutoSizeBox,
  s: ScalableBox,
  tl: TableLayoutBox,
};

const CONTAINERS: Record<ContainerKey, new () => BaseContainer> = {
  simple: SimpleContainer,
  h: HorizontalContainer,
  v: VerticalContainer,
  grid: GridContainer,
  mason: MasonContainer,
  hc: CollectionHorizontalContainer,
  vc: CollectionVerticalContainer,
};

interface Pooled {
  readonly type: string;
  clear(): void;
}

/** Creates objects by key and reuses returned ones. Unknown keys give the simple type. */
class Pool<T extends Pooled> {
  private readonly free = new Map<string, T[]>();

  constructor(private readonly classes: Readonly<Record<string, new () => T>>) {}

  take(key: string): T {
    // Checks own properties, so that a key such as "constructor" falls back to the simple type and
    // doesn't find an inherited member.
    const type = Object.hasOwn(this.classes, key) ? key : 'simple';
    return this.free.get(type)?.pop() ?? new this.classes[type]!();
  }

  give(object: T): void {
    object.clear();
    // Files the object by its own `type`, which has to equal its key in the class table. With
    // another value, `take` would not find it again or would give it out for the wrong key.
    const free = this.free.get(object.type);
    if (free) free.push(object);
    else this.free.set(object.type, [object]);
  }
}

const boxes = new Pool(BOXES);
const containers = new Pool(CONTAINERS);
const nodes: LayoutNode[] = [];

/**
 * Pools of the layout engine. They save time because a layout is rebuilt whenever its component changes its
 * style.
 */
export class LayoutConstants {
  /** Set by `LayoutNode`, because it imports this file. */
  static nodeClass: new () => LayoutNode;

  static createLayoutNode(): LayoutNode {
    return nodes.pop() ?? new LayoutConstants.nodeClass();
  }

  static destructLayoutNode(node: LayoutNode): void {
    // Also returns the node's children, box and container, so callers destroy only the top node.
    node.clear();
    nodes.push(node);
  }

  static createLayoutBox(key: string): BaseBox {
    return boxes.take(key);
  }

  static destructLayoutBox(box: BaseBox): void {
    boxes.give(box);
  }

  static createLayoutContainer(key: string): BaseContainer {
    return containers.take(key);
  }

  static destructLayoutContainer(container: BaseContainer): void {
    containers.give(container);
  }
}
