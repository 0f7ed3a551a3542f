// Types and functions that both searches for combinations share.

export const Combination = {
  HIGHCARD: 'HIGHCARD',
  PAIR: 'PAIR',
  TWOPAIR: 'TWO_PAIRS',
  TRIPS: 'TRIPS',
  STRAIGHT: 'STRAIGHT',
  FLUSH: 'FLUSH',
  FULLHOUSE: 'FULL_HOUSE',
  QUADS: 'QUADS',
  STRAIGHT_FLUSH: 'STRAIGHT_FLUSH',
  ROYALFLUSH: 'ROYAL_FLUSH',
} as const;

export type Combination = (typeof Combination)[keyof typeof Combination];

/** The combinations of each kind. Each combination lists the positions of its cards. */
export type Combinations = Partial<Record<Combination, number[][]>>;

export const SUITS = ['h', 'd', 'c', 's'];
export const ACE = 14;

export interface RankedCard {
  readonly position: number;
  /** From 2 to 14. */
  readonly value: number;
  readonly suit: string;
}

export function getCardData(name: string, position: number): RankedCard {
  const [rank = '', suit = ''] = name.toLowerCase();
  return { position, value: '23456789tjqka'.indexOf(rank) + 2, suit };
}

/** Returns all subsets with this size, in the order of the items. */
export function subsets<T>(items: readonly T[], size: number): T[][] {
  if (size <= 0 || size > items.length) return [];
  if (size === 1) return items.map(item => [item]);
  return items.flatMap((item, at) => subsets(items.slice(at + 1), size - 1).map(rest => [item, ...rest]));
}
