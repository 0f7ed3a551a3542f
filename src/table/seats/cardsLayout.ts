// Layouts of a seat's card rows for each game.
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { PokerCardStack } from '../pieces/PokerCardStack';

/**
 * Applies the attributes of a node to a row. An attribute with the suffix only applies to certain games and
 * has priority.
 */
export function layOutRow(row: PokerCardStack, node: INode, suffix: string): void {
  const read = (name: string) => XPath.string(node, `@${name}${suffix}`) || XPath.string(node, `@${name}`);
  row.paddingRight = Number(read('padding'));
  row.paddingRightBack = Number(read('backPadding') || row.paddingRight);
  row.paddingTop = Number(read('paddingTop'));
  row.paddingTopBack = Number(read('backPaddingTop') || row.paddingTop);
  row.cardSize = read('size');
  row.align = read('align') || row.align;
  row.updateStyles();
}
