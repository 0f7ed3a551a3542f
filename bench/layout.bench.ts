/*
 * Lays out the same screen with TreeLayout and with yoga-layout and compares the times. Both trees
 * are built from one Item tree, parents before children, so an index means the same node in both
 * lists of targets. The setup compares all targets first and throws if they differ, so the times
 * belong to equal results. The second row compares TreeLayout with itself: one changed leaf
 * against the whole tree.
 */
import Yoga, { Align, Edge, FlexDirection, type Node } from 'yoga-layout';
import { XPath } from '../src/core/xml/XPath';
import type { BenchRow } from './measure';

const ROWS = 27;
/**
 * Gives each of the 27 stretched rows 52 units, which are 48 for the content and a padding of 2
 * above and below.
 */
const HEIGHT = ROWS * 52;
/**
 * The ids count from 0 in the order of ourTree: screen 0, first row 1, picture 2, first cell 3,
 * its upper item 4, its lower row 5, and then the item of 20 by 20, which is 6.
 */
const LEAF = '6';

interface Item {
  /** A row or column of items. Without it, the item has no children. */
  readonly type?: 'h' | 'v';
  readonly items?: readonly Item[];
  /** 0 means that the item is stretched. */
  readonly width: number;
  readonly height: number;
  /** Free space around the item. */
  readonly padding?: number;
}

const cell: Item = {
  type: 'v',
  width: 0,
  height: 0,
  padding: 4,
  items: [
    { width: 0, height: 24 },
    {
      type: 'h',
      width: 0,
      height: 0,
      items: [
        { width: 20, height: 20 },
        { width: 0, height: 16, padding: 2 },
      ],
    },
  ],
};

/** A screen like the lobby. Each row has a picture, three cells, an amount and a button. */
const screen: Item = {
  type: 'v',
  width: 0,
  height: 0,
  items: Array.from({ length: ROWS }, () => ({
    type: 'h',
    width: 0,
    height: 0,
    padding: 2,
    items: [{ width: 40, height: 40 }, cell, cell, cell, { width: 60, height: 20 }, { width: 48, height: 0 }],
  })),
};

interface Target {
  x: number;
  y: number;
  width: number;
  height: number;
}

const newTarget = (): Target => ({ x: 0, y: 0, width: 0, height: 0 });

/**
 * Adds its own target before those of the children, so the id is also the index in the list. With
 * 19 nodes in each of the 27 rows and the screen itself, this makes 514 nodes.
 */
function ourTree({ type, items, width, height, padding }: Item, targets: Target[]): string {
  const target = targets.push(newTarget()) - 1;
  const children = items?.map(item => ourTree(item, targets)).join('') ?? '';
  // A size of 0 becomes an alignment: a cell of 0 by 0 gets "hv", and the button of 48 by 0 gets
  // "v".
  const align = (width ? '' : 'h') + (height ? '' : 'v');
  return (
    `<node id="${target}" target="${target}" align="${align}" width="${width}" height="${height}" ` +
    `padding="${padding ?? 0}" type="${type ?? ''}">${children}</node>`
  );
}

interface Theirs {
  readonly node: Node;
  readonly target: Target;
  readonly children: readonly Theirs[];
}

function theirTree(item: Item, targets: Target[], isInRow = false): Theirs {
  const node = Yoga.Node.create();
  const target = newTarget();
  targets.push(target);
  node.setFlexDirection(item.type === 'h' ? FlexDirection.Row : FlexDirection.Column);
  node.setAlignItems(Align.Center);
  node.setMargin(Edge.All, item.padding ?? 0);
  // The length lies along the direction of the parent and the breadth across it. The button of 48
  // by 0 in a row has the length 48 and the breadth 0, so its width is fixed and its height is
  // stretched.
  const [length, breadth] = isInRow ? [item.width, item.height] : [item.height, item.width];
  if (length) {
    if (isInRow) node.setWidth(length);
    else node.setHeight(length);
  } else {
    // With a basis of 0, stretched neighbours share the free space equally, whatever their content
    // needs.
    node.setFlexGrow(1);
    node.setFlexBasis(0);
  }
  if (!breadth) node.setAlignSelf(Align.Stretch);
  else if (isInRow) node.setHeight(breadth);
  else node.setWidth(breadth);
  const children = (item.items ?? []).map(child => theirTree(child, targets, item.type === 'h'));
  children.forEach((child, index) => node.insertChild(child.node, index));
  return { node, target, children };
}

/** Copies the result to the targets, as a view would have to do. */
function apply({ node, target, children }: Theirs, x: number, y: number): void {
  // Yoga gives positions relative to the parent, so the position of the parent is added on the way
  // down.
  target.x = x + node.getComputedLeft();
  target.y = y + node.getComputedTop();
  target.width = node.getComputedWidth();
  target.height = node.getComputedHeight();
  for (const child of children) apply(child, target.x, target.y);
}

export async function setup(): Promise<readonly BenchRow[]> {
  // The renderer needs this when it loads.
  Object.defineProperty(globalThis, 'navigator', { value: { userAgent: '' }, configurable: true });
  // A static import would load the module before the line above runs.
  const { TreeLayout } = await import('../src/framework/layout/TreeLayout');

  const ourTargets: Target[] = [];
  const layout = new TreeLayout(
    XPath.XMLStringToJSON(`<layout>${ourTree(screen, ourTargets)}</layout>`),
    ourTargets,
  );
  const theirTargets: Target[] = [];
  const theirs = theirTree(screen, theirTargets);
  const calculate = (width: number) => {
    theirs.node.calculateLayout(width, HEIGHT);
    apply(theirs, 0, 0);
  };

  layout.setSize(720, HEIGHT);
  calculate(720);
  ourTargets.forEach((target, index) => {
    const other = theirTargets[index]!;
    const isSame = (['x', 'y', 'width', 'height'] as const).every(
      key => Math.abs(target[key] - other[key]) <= 2,
    );
    if (!isSame) throw new Error(`${index}: ${JSON.stringify(target)}, ${JSON.stringify(other)}`);
  });

  // Each call changes the size, so that there is something to lay out: the widths alternate
  // between 1280 and 720, and the leaf between 70 and 50.
  let [ourWidth, theirWidth, leafWidth] = [720, 720, 50];
  const leaf = layout.getLayoutNode(LEAF)!;
  return [
    {
      name: `laying out ${ourTargets.length} nodes, against yoga-layout`,
      ours: () => layout.setSize((ourWidth = 2000 - ourWidth), HEIGHT),
      theirs: () => calculate((theirWidth = 2000 - theirWidth)),
      limit: 3,
    },
    {
      name: 'laying out only the branch of a changed node, against the whole tree',
      ours: () => {
        leaf.size.width.value = leafWidth = 120 - leafWidth;
        leaf.redrawInParent();
      },
      theirs: () => layout.redraw(true),
      limit: 0.15,
    },
  ];
}
