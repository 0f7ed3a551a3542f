import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

const TEXTS = [
  'id',
  'group',
  'protocol',
  'localProtocol',
  'indispensableWhenEmpty',
  'permission',
  'data',
  'dataKey',
  'simpleData',
  'dependentData',
  'dependentDataKey',
  'saveWay',
] as const;

const FLAGS = [
  'abstract',
  'dropEverySession',
  'ignoreActivity',
  'ignoreVisible',
  'filtersWhenInvisible',
  'showIfEmptyData',
] as const;

/** Filter in the configuration. If it has children, its value decides which of them are visible. */
export type FilterNode = Readonly<
  Record<(typeof TEXTS)[number], string> & Record<(typeof FLAGS)[number], boolean>
> & {
  readonly children: readonly FilterNode[];
};

export const readTree = (parent: INode | null): FilterNode[] =>
  XPath.getChildren(parent).map(
    node =>
      Object.fromEntries([
        ...TEXTS.map(name => [name, XPath.string(node, `@${name}`)]),
        ...FLAGS.map(name => [name, XPath.string(node, `@${name}`) === 'true']),
        ['children', readTree(node)],
      ]) as FilterNode,
  );

/** Returns the groups of all switchers above a node's children. */
export const extendGroup = (coreGroup: string, { group }: FilterNode): string =>
  [coreGroup, group].filter(Boolean).join(',');
