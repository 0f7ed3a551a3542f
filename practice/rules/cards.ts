import type { Random } from '../Random';

/** A rank and a suit: "ah" is the ace of hearts, "tc" the ten of clubs. */
export type Card = string;

/** The back of a card, which other players see. */
export const BACK: Card = 'xx';

export const RANKS = '23456789tjqka';

const RANK_BY_CODE = Array.from({ length: 128 }, (_, code) => RANKS.indexOf(String.fromCharCode(code)));

/** Returns 0 for a two, up to 12 for an ace. */
export const rankOf = (card: Card): number => RANK_BY_CODE[card.charCodeAt(0)]!;

/** Returns all cards from this rank up to the aces. */
export const deckFrom = (lowest: string): Card[] =>
  [...RANKS].slice(RANKS.indexOf(lowest)).flatMap(rank => [...'cdhs'].map(suit => rank + suit));

export const FULL_DECK: readonly Card[] = deckFrom('2');

export const shuffledDeck = (random: Random, deck = FULL_DECK): Card[] => random.shuffled(deck);

function places(size: number, count: number): number[][] {
  if (count === 0) return [[]];
  return size < count
    ? []
    : [...places(size - 1, count), ...places(size - 1, count - 1).map(rest => [...rest, size - 1])];
}

const knownPlaces: number[][][] = [];

/** Returns every way to pick this many cards. If there are fewer cards, it picks them all. */
export function pickings(cards: readonly Card[], count: number): Card[][] {
  const ways = (knownPlaces[cards.length * 8 + count] ??= places(
    cards.length,
    Math.min(count, cards.length),
  ));
  return ways.map(way => way.map(at => cards[at]!));
}
