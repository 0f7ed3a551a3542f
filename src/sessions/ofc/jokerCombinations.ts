// Combinations with jokers, which replace missing cards.
import { ACE, Combination, subsets, SUITS, type RankedCard } from './combinations';

type Found = readonly [Combination, number[]];

/**
 * From the ace down to 2, so that higher ranks are offered first within a kind.
 */
const VALUES = Array.from({ length: 13 }, (_, below) => ACE - below);
const WHEEL = 5;

/** Returns the combinations in the order in which they are offered. The same cards may occur more than once. */
export function* combinationsWithJokers(
  regular: readonly RankedCard[],
  jokers: readonly number[],
): Generator<Found> {
  const positions = (cards: readonly RankedCard[]) => cards.map(({ position }) => position);
  const ofValue = (value: number) => positions(regular.filter(card => card.value === value));
  const ofSuit = (suit: string) => regular.filter(card => card.suit === suit);

  // Yields only if the jokers can fill the gap exactly. A negative gap means too many cards: four
  // kings are no TRIPS here, because 3 - 4 is -1.
  function* filled(kind: Combination, cards: readonly number[], missing: number): Generator<Found> {
    if (missing >= 0 && missing <= jokers.length) yield [kind, [...cards, ...jokers.slice(0, missing)]];
  }

  // A value without regular cards also counts if there are enough jokers: with two jokers, each
  // such value yields the same pair of jokers.
  function* ofAKind(kind: Combination, count: number): Generator<Found> {
    for (const cards of VALUES.map(ofValue)) yield* filled(kind, cards, count - cards.length);
  }

  function* straights(kind: Combination, source: readonly RankedCard[]): Generator<Found> {
    // A joker is never the ace of the lowest straight.
    const lowest = source.some(({ value }) => value === ACE) ? WHEEL : WHEEL + 1;
    for (let high = ACE; high >= lowest; high--) {
      // For a high card of 5 this gives 5, 4, 3, 2 and the ace, which stands in for 1.
      const wanted = [0, 1, 2, 3, 4].map(below => (high - below === 1 ? ACE : high - below));
      const cards = positions(wanted.flatMap(value => source.find(card => card.value === value) ?? []));
      // The same cards follow again as a straight flush.
      if (high === ACE && kind === Combination.STRAIGHT_FLUSH)
        yield* filled(Combination.ROYALFLUSH, cards, 5 - cards.length);
      yield* filled(kind, cards, 5 - cards.length);
    }
  }

  // Three kings for a pair give three choices. A single king gives one short choice, which
  // `filled` completes with a joker.
  const choices = (value: number, count: number) => {
    const cards = ofValue(value);
    return cards.length >= count ? subsets(cards, count) : [cards];
  };

  for (const suit of SUITS) yield* straights(Combination.STRAIGHT_FLUSH, ofSuit(suit));
  yield* ofAKind(Combination.QUADS, 4);
  for (const three of VALUES) {
    for (const two of VALUES.filter(value => value !== three)) {
      const pairs = choices(two, 2);
      for (const cards of choices(three, 3).flatMap(trips => pairs.map(pair => [...trips, ...pair])))
        yield* filled(Combination.FULLHOUSE, cards, 5 - cards.length);
    }
  }
  for (const suit of SUITS) {
    // Leaves room for all jokers: with two jokers and six hearts, the three highest hearts are
    // used. With only two hearts, three cards are missing and nothing is yielded.
    const highest = ofSuit(suit).toSorted((a, b) => b.value - a.value);
    const cards = positions(highest.slice(0, Math.max(0, 5 - jokers.length)));
    yield* filled(Combination.FLUSH, cards, 5 - cards.length);
  }
  yield* straights(Combination.STRAIGHT, regular);
  yield* ofAKind(Combination.TRIPS, 3);
  for (const pairs of subsets(VALUES.map(ofValue), 2)) {
    const missing = pairs.reduce((sum, cards) => sum + Math.max(0, 2 - cards.length), 0);
    yield* filled(Combination.TWOPAIR, pairs.flat(), missing);
  }
  yield* ofAKind(Combination.PAIR, 2);
}
