import { GameTypes } from '../../net/vocabulary/tables/GameTypes';

export const ZERO_VALUE = '0';
export const BACK_VALUE = 'xx';

/** The values of the cards on a mini table. */
export interface CardRow {
  readonly size: number;
  /** Sets a card. Ignores an index beyond the row. */
  swap(index: number, value: string): void;
  /** Moves face-down cards to the end. */
  sort(): void;
}

type RowType = readonly [games: RegExp, cards: number, gap: string];

const OTHER_GAMES: RowType = [/./, 4, 'omahaGap'];
const ROW_TYPES: readonly RowType[] = [
  [/^BOARD$/, 5, 'holdemGap'],
  [new RegExp(`^(${GameTypes.CHINESE_GAMES.join('|')})$`), 0, 'holdemGap'],
  [/^(MASTOURA|DRAW5CARD|POKER32CARD)$/, 5, 'gap5card'],
  [/^BADUGI$/, 4, 'gap4card'],
  [/^(TEXAS_HOLDEM|TEXAS_6PLUS|REVERSE_HOLDEM)$/, 2, 'holdemGap'],
  [/^(POKER3X4|TEEN_PATTI|SEKA21)$/, 3, 'holdemGap'],
  [/OMAHA5CARD/, 5, 'omaha5Gap'],
  [/OMAHA6CARD/, 6, 'omaha6Gap'],
  [/OMAHA7CARD/, 7, 'omaha7Gap'],
];

/** Returns the number of cards in a game's row, and the style key of the gap between them. */
export function rowType(gameType: string, burnCards: boolean): { cards: number; gap: string } {
  const [, cards, gap] = ROW_TYPES.find(([games]) => games.test(gameType)) ?? OTHER_GAMES;
  return { cards: cards + Number(burnCards), gap };
}
