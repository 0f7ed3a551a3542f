// Names and sizes of the rows in open-face games. A row is identified by its index in these lists.

export const HANDS_NAMES: readonly string[] = ['FRONT', 'MIDDLE', 'BACK'];
export const ROW_SIZES: readonly number[] = [3, 5, 5];
/** The three rows of a hand. */
export const ROWS = [0, 1, 2] as const;
/** The row of the cards that are dealt, but not placed yet. */
export const BOARD = 3;
export const DISCARD = 4;

export const FULL_HAND = 13;
export const THREE_CARDS = 3;
export const FIVE_CARDS = 5;

export const isFantasyDeal = (cards: number): boolean => cards > FIVE_CARDS;

export const isJoker = (card: string): boolean => /^joker/i.test(card);

/** Returns the label template for the point value of a tournament level. */
export const pointScoreText = (pointScore: number | undefined, playMode: string): string =>
  pointScore
    ? `{locale|STR_TABLE_INFO_TOURNAMENT_LIMITS_CHANGE_CHINESE|{currency|${pointScore}|${playMode}}}`
    : '';
