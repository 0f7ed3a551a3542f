import solver from 'pokersolver';
import { RANKS, type Card } from './cards';

/** What a player's cards make. */
export interface Made {
  /** Of two hands the one with the higher score wins; equal scores split. */
  score: number;
  /** Such as "pair of kings". */
  name: string;
  /** The cards that count, the most important first. */
  cards: Card[];
}

const ONE = 'two three four five six seven eight nine ten jack queen king ace'.split(' ');
const many = (rank: number): string => `${ONE[rank]}${ONE[rank] === 'six' ? 'es' : 's'}`;

/** The ranks are those of the cards that count, from 0 for a two to 12 for an ace. */
const NAMES: Record<string, (ranks: number[]) => string> = {
  'High Card': ([high]) => `${ONE[high!]} high`,
  Pair: ([high]) => `pair of ${many(high!)}`,
  'Two Pair': ([high, , low]) => `two pairs, ${many(high!)} and ${many(low!)}`,
  'Three of a Kind': ([high]) => `three ${many(high!)}`,
  Straight: ([high]) => `straight to the ${ONE[high!]}`,
  Flush: ([high]) => `flush, ${ONE[high!]} high`,
  'Full House': ([high, , , low]) => `full house, ${many(high!)} over ${many(low!)}`,
  'Four of a Kind': ([high]) => `four ${many(high!)}`,
  'Straight Flush': ([high]) => (high === 12 ? 'royal flush' : `straight flush to the ${ONE[high!]}`),
};

/** The best hand of up to five cards among those given. */
export function makeHand(cards: readonly Card[]): Made {
  const solved = solver.Hand.solve(cards.map(card => card[0]!.toUpperCase() + card[1]));
  const best = solved.cards.slice(0, 5);
  let score = solved.rank;
  for (let at = 0; at < 5; at++) score = score * 14 + (best[at]?.rank ?? 0);
  const ranks = best.map(card => card.rank - 1);
  return {
    score,
    name: NAMES[solved.name]!(ranks),
    cards: best.map(card => (card.value === '1' ? 'a' : card.value.toLowerCase()) + card.suit),
  };
}

/** From 0 for a two to 12 for an ace. */
export const rankOf = (card: Card): number => RANKS.indexOf(card[0]!);
