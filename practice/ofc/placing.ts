// The strategy of house players in open-face. A layout has a row from 0 to 2 for each card, or -1 for a
// discard.
import type { Random } from '../Random';
import { type Card, FULL_DECK, pickings } from '../rules/cards';
import { fantasyCards, judge, ROW_SIZES, rowScore, royaltyOf } from './scoring';

type Rows = readonly (readonly Card[])[];

const DEAD = -7;
const FANTASY = 6;
/** The total number of random endings to try, and the number of ways to place each. */
const [FUTURES, WAYS] = [2400, 3];
/** The number of best rows to try for a fantasy hand. */
const SHORTLIST = 12;

function worth(rows: Rows): number {
  const scores = judge(rows, true);
  if (!scores) return DEAD;
  const bonus = fantasyCards(scores, 'CLASSIC', false) ? FANTASY : 0;
  return scores.reduce((sum, score, row) => sum + royaltyOf(row, score) + score / 2 ** 27, bonus);
}

function* ways(room: readonly number[], cards: number, discards: number): Generator<number[]> {
  if (cards === 0 && discards === 0) yield [];
  if (cards === 0) return;
  if (discards > 0) for (const rest of ways(room, cards - 1, discards - 1)) yield [-1, ...rest];
  for (const [row, free] of room.entries())
    if (free > 0)
      for (const rest of ways(room.with(row, free - 1), cards - 1, discards)) yield [row, ...rest];
}

const best = <T>(items: readonly T[], value: (item: T) => number, count = 1): T[] =>
  items
    .map(item => ({ item, value: value(item) }))
    .toSorted((a, b) => b.value - a.value)
    .slice(0, count)
    .map(({ item }) => item);

/** Tries every layout with the same random endings and returns the one with the best results. */
function placeStreet(rows: Rows, cards: readonly Card[], seen: readonly Card[], random: Random): number[] {
  const room = rows.map((row, at) => ROW_SIZES[at]! - row.length);
  const all = [...ways(room, cards.length, cards.length === 3 ? 1 : 0)];
  const missing = room.reduce((sum, free) => sum + free) - all[0]!.filter(row => row >= 0).length;
  const unseen = FULL_DECK.filter(card => !seen.includes(card));
  const futures = Array.from({ length: missing ? Math.min(60, Math.ceil(FUTURES / all.length)) : 1 }, () => {
    const coming = random.some(unseen, Math.min(unseen.length, missing * 1.5));
    return Array.from({ length: WAYS }, () => random.shuffled(coming));
  });
  const [chosen] = best(all, way => {
    const laid = rows.map((row, at) => [...row, ...cards.filter((_, index) => way[index] === at)]);
    const ending = (coming: readonly Card[]) => {
      let next = 0;
      return worth(
        laid.map((row, at) => [...row, ...coming.slice(next, (next += ROW_SIZES[at]! - row.length))]),
      );
    };
    return futures.reduce((sum, future) => sum + Math.max(...future.map(ending)), 0);
  });
  return chosen!;
}

function placeFantasy(cards: readonly Card[]): number[] {
  const strongest = (
    from: readonly Card[],
    size: number,
    behind: readonly Card[] | undefined,
    count: number,
  ) => {
    const limit = behind ? rowScore(behind, Infinity, true) : Infinity;
    return best(pickings(from, size), row => rowScore(row, limit, true), count);
  };
  const without = (...rows: Card[][]) => cards.filter(card => !rows.some(row => row.includes(card)));
  const hands = strongest(cards, 5, undefined, SHORTLIST).flatMap(back =>
    strongest(without(back), 5, back, SHORTLIST).map(middle => [
      ...strongest(without(back, middle), 3, middle, 1),
      middle,
      back,
    ]),
  );
  const [rows] = best(hands, worth);
  return cards.map(card => rows!.findIndex(row => row.includes(card)));
}

/**
 * Returns the layout for new cards. `seen` are all cards that the player has seen, including the new ones.
 */
export const place = (rows: Rows, cards: readonly Card[], seen: readonly Card[], random: Random): number[] =>
  cards.length > 5 ? placeFantasy(cards) : placeStreet(rows, cards, seen, random);
