// Sorts a hand by rank or by suit. Jokers are always first.
const RANKS = 'akqjt98765432';
const SUITS = 'shdc';

interface Valued {
  readonly value: string;
}

const rankOf = ({ value }: Valued) => (value.length === 2 ? RANKS.indexOf(value[0]!) : -1);
const suitOf = (card: Valued) => (rankOf(card) < 0 ? -1 : SUITS.indexOf(card.value[1]!));

/**
 * Returns the sorted cards. By suit, the longest suit is first. If two have the same length, the one with
 * higher cards is first.
 */
export function sortCards<Card extends Valued>(cards: readonly Card[], bySuit: boolean): Card[] {
  const byRank = cards.toSorted((a, b) => rankOf(a) - rankOf(b) || suitOf(a) - suitOf(b));
  if (!bySuit) return byRank;
  const ofSuit = (suit: number) => byRank.filter(card => suitOf(card) === suit);
  const firstDifference = (a: Card[], b: Card[]) =>
    a.map((card, at) => rankOf(card) - rankOf(b[at]!)).find(Boolean);
  const groups = [0, 1, 2, 3]
    .map(ofSuit)
    .toSorted((a, b) => b.length - a.length || (firstDifference(a, b) ?? 0));
  return [...ofSuit(-1), ...groups.flat()];
}
