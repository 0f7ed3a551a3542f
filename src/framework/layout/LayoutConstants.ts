import { AutoSizeBox } from './AutoSizeBox';
import type { BaseBox } from './BaseBox';
import type { BaseContainer } from './BaseContainer';
import { CollectionHorizontalContainer } from './CollectionHorizontalContainer';
import { CollectionVerticalContainer } from './CollectionVerticalContainer';
import { ContainerSizeBox } from './ContainerSizeBox';
import { GridContainer } from './GridContainer';
import { HorizontalContainer } from './HorizontalContainer';
import type { LayoutNode } from './LayoutNode';
import type { BoxKey, ContainerKey } from './layoutTypes';
import { MasonContainer } from './MasonContainer';
import { ObjectBox } from './ObjectBox';
import { ScalableBox } from './ScalableBox';
import { SimpleBox } from './SimpleBox';
import { SimpleContainer } from './SimpleContainer';
import { TableLayoutBox } from './TableLayoutBox';
import { VerticalContainer } from './VerticalContainer';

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

/** Makes objects by key, the simple one for unknown keys, and keeps those that are given back. */
class Pool<T extends Pooled> {
  private readonly free = new Map<string, T[]>();

  constructor(private readonly classes: Readonly<Record<string, new () => T>>) {}

  take(key: string): T {
    const type = Object.hasOwn(this.classes, key) ? key : 'simple';
    return this.free.get(type)?.pop() ?? new this.classes[type]!();
  }

  give(object: T): void {
    object.clear();
    const free = this.free.get(object.type);
    if (free) free.push(object);
    else this.free.set(object.type, [object]);
  }
}

const boxes = new Pool(BOXES);
const containers = new Pool(CONTAINERS);
const nodes: LayoutNode[] = [];

/** The pools of the layout engine: layouts are rebuilt whenever a component changes its style. */
export class LayoutConstants {
  /** Set by `LayoutNode`, which needs the pools itself. */
  static nodeClass: new () => LayoutNode;

  static createLayoutNode(): LayoutNode {
    return nodes.pop() ?? new LayoutConstants.nodeClass();
  }

  static destructLayoutNode(node: LayoutNode): void {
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
