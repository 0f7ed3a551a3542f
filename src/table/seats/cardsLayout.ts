// How the rows of a poker seat are set up for a game.
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { PokerCardStack } from '../pieces/PokerCardStack';

/** Each attribute may stand with the suffix, for these games only, and without. */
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
