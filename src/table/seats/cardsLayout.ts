// How the rows of a poker seat are set up for a game.
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { PokerCardStack } from '../pieces/PokerCardStack';

/** How many cards the player may change, in the games where cards are changed. */
export const COUNT_DISCARD_CARD: Readonly<Record<string, number>> = {
  MASTOURA: 3,
  BADUGI: 4,
  POKER32CARD: 4,
  DRAW5CARD: 5,
};

/** The games whose rows have measures of their own, by the suffix of these. */
const SUFFIXES = {
  3: ['SEKA21', 'TEEN_PATTI', 'POKER3X4'],
  4: ['OMAHA', 'OMAHA_HIGH_LOW', 'POKER32CARD', 'BADUGI'],
  5: ['OMAHA5CARD', 'OMAHA5CARD_HIGH_LOW', 'AMERICANA', 'TURKISH', 'DRAW5CARD'],
  6: ['OMAHA6CARD', 'OMAHA6CARD_HIGH_LOW'],
  7: ['OMAHA7CARD', 'OMAHA7CARD_HIGH_LOW', 'STUD7CARD', 'STUD7CARD_HIGH_LOW', 'RAZZ'],
};

export const suffixOf = (gameType = ''): string =>
  Object.entries(SUFFIXES).find(([, games]) => games.includes(gameType))?.[0] ?? '';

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
