// Selects the seat arrangement of a table and the conditional nodes of its layout.
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';

const LAST_RESORT = 'TEXAS_HOLDEM';

/** Returns the node of a game, and the possible prefixes of its rectangles. The best one comes first. */
export function findGame(arrangements: INode, layoutType: string): { node: INode; names: string[] } {
  const names = [layoutType, ...(layoutType.includes('OMAHA') ? ['OMAHA'] : []), LAST_RESORT];
  while (names.length > 1 && !XPath.node(arrangements, names[0]!)) names.shift();
  const node = XPath.node(arrangements, names[0]!) ?? {};
  return { node, names: names.with(0, XPath.string(node, '@layoutBase', names[0]!)) };
}

export interface TableFacts {
  readonly tournament: boolean;
  readonly bbjAndStraddle: boolean;
  readonly isMe: boolean;
}

/** If a node has several of these conditions, only the last one in this order counts. */
const FACTS = ['tournament', 'bbjAndStraddle', 'isMe'] as const;

export function meetsConditions(data: INode, facts: TableFacts, scale: number): boolean {
  const asked = FACTS.findLast(name => XPath.exists(data, `@${name}`));
  if (asked && (XPath.string(data, `@${asked}`) === 'true') !== facts[asked]) return false;
  const [min, max] = [XPath.number(data, '@minScale', 0), XPath.number(data, '@maxScale', 0)];
  return (!min && !max) || (scale >= min && (scale < max || max < min));
}
