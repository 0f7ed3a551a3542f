import {
  Combination as C,
  getCardData,
  subsets,
  SUITS,
  type Combinations,
  type RankedCard,
} from './combinations';
import { combinationsWithJokers } from './jokerCombinations';
import { isJoker } from './rows';

/** By the remainder that `rankPokerHand` calculates. */
const RANKS = [
  C.QUADS,
  C.STRAIGHT_FLUSH,
  C.STRAIGHT,
  C.FLUSH,
  C.HIGHCARD,
  C.PAIR,
  C.TWOPAIR,
  C.ROYALFLUSH,
  C.TRIPS,
  C.FULLHOUSE,
];
const OF_FIVE: readonly C[] = [C.STRAIGHT, C.FLUSH, C.FULLHOUSE, C.STRAIGHT_FLUSH, C.ROYALFLUSH];
/** Sets of card values, with one bit for each value. */
const [WHEEL, BROADWAY] = [16444, 31744];
/** Four equal cards contain four different trips. This is the order in which they are offered. */
const TRIPS_OF_FOUR = [0, 2, 1, 3];

/** By the number of cards. */
const fiveCardCombinations: number[][][] = [];

/** Finds all poker combinations in the cards of a fantasy hand. */
export class CombinationChecker {
  static readonly COMBINATION_HIGHCARD = C.HIGHCARD;
  static readonly COMBINATION_PAIR = C.PAIR;
  static readonly COMBINATION_TWOPAIR = C.TWOPAIR;
  static readonly COMBINATION_TRIPS = C.TRIPS;
  static readonly COMBINATION_STRAIGHT = C.STRAIGHT;
  static readonly COMBINATION_FLUSH = C.FLUSH;
  static readonly COMBINATION_FULLHOUSE = C.FULLHOUSE;
  static readonly COMBINATION_QUADS = C.QUADS;
  static readonly COMBINATION_STRAIGHT_FLUSH = C.STRAIGHT_FLUSH;
  static readonly COMBINATION_ROYALFLUSH = C.ROYALFLUSH;

  static checkCombinations(names: readonly string[]): Combinations {
    const cards = names.map(getCardData);
    const jokers = [...names.keys()].filter(position => isJoker(names[position]!));
    if (!jokers.length) return plainCombinations(cards);

    const regular = cards.filter(({ position, suit }) => !jokers.includes(position) && SUITS.includes(suit));
    const result: Combinations = {};
    const seen = new Set<string>();
    const add = (kind: C, positions: number[]) => {
      const key = `${kind}|${positions.toSorted((a, b) => a - b)}`;
      if (!seen.has(key)) (result[kind] ??= []).push(positions);
      seen.add(key);
    };
    for (const [kind, positions] of combinationsWithJokers(regular, jokers)) add(kind, positions);
    const plain = plainCombinations(regular);
    for (const kind of RANKS) for (const positions of plain[kind] ?? []) add(kind, positions);
    return result;
  }

  /**
   * Returns the combination of five cards. A value that occurs k times adds 2^k − 1, so each combination has its own
   * sum.
   */
  static rankPokerHand(cards: readonly Omit<RankedCard, 'position'>[]): C {
    let [once, twice, thrice, sum, suited] = [0, 0, 0, 0, true];
    for (const { value, suit } of cards) {
      const bit = 1 << value;
      sum += thrice & bit ? 8 : twice & bit ? 4 : once & bit ? 2 : 1;
      thrice |= twice & bit;
      twice |= once & bit;
      once |= bit;
      suited &&= suit === cards[0]!.suit;
    }
    let rank = (sum % 15) - (once / (once & -once) === 31 || once === WHEEL ? 3 : 1);
    if (suited) rank += once === BROADWAY ? 5 : -1;
    return RANKS[rank]!;
  }
}

function plainCombinations(given: readonly RankedCard[]): Combinations {
  const cards = given.toSorted((a, b) => b.value - a.value);
  const result: Combinations = {};
  const add = (kind: C, found: readonly (readonly RankedCard[])[]) => {
    for (const each of found) (result[kind] ??= []).push(each.map(({ position }) => position));
  };

  const paired = [...new Set(cards.map(({ value }) => value))]
    .map(value => cards.filter(card => card.value === value))
    .filter(same => same.length > 1);
  for (const same of paired) {
    const trips = subsets(same, 3);
    add(C.PAIR, subsets(same, 2));
    add(C.TRIPS, same.length === 4 ? TRIPS_OF_FOUR.map(at => trips[at]!) : trips);
    add(C.QUADS, subsets(same, 4));
  }
  add(
    C.TWOPAIR,
    subsets(paired, 2).map(two => two.flatMap(same => same.slice(0, 2))),
  );

  const houses: RankedCard[][] = [];
  for (const places of (fiveCardCombinations[cards.length] ??= subsets([...cards.keys()], 5))) {
    const five = places.map(at => cards[at]!);
    const kind = CombinationChecker.rankPokerHand(five);
    if (kind === C.FULLHOUSE) houses.push(five);
    else if (OF_FIVE.includes(kind)) add(kind, [five]);
  }
  add(
    C.FULLHOUSE,
    houses.toSorted((a, b) => houseWorth(b) - houseWorth(a)),
  );
  return result;
}

/** The middle one of five sorted cards always belongs to the three of a kind. */
function houseWorth(five: readonly RankedCard[]): number {
  const three = five[2]!.value;
  return three * 16 + five.find(({ value }) => value !== three)!.value;
}
