// Scores of the three rows in an open-face hand, alone and against another hand.
import { type Card, rankOf, RANKS } from '../rules/cards';
import { HIGH } from '../rules/made';

export const ROW_NAMES = ['FRONT', 'MIDDLE', 'BACK'];
export const ROW_SIZES = [3, 5, 5];
export const JOKERS: readonly Card[] = ['joker0', 'joker1'];

const KIND = 2 ** 26;
const RANK_SET = 2 ** 13;
const KINDS =
  'High card,Pair,Two pair,Trips,Straight,Flush,Full house,Quads,Straight flush,Royal flush'.split(',');
const [PAIR, TRIPS, QUADS] = [1, 3, 7];
const ROYAL = HIGH.score(['ah', 'kh', 'qh', 'jh', 'th']);
/**
 * Royalties of the back row, by kind of hand. The middle row gets twice as much, and also a bonus for trips.
 */
const ROYALTIES = {
  AMERICAN: [0, 0, 0, 0, 2, 4, 6, 10, 15, 25],
  RUSSIAN: [0, 0, 0, 0, 2, 4, 6, 8, 10, 20],
};
const MIDDLE_TRIPS = 2;
const SCOOP = 3;
const [SIXES, QUEENS] = [4, 10];

export const isJoker = (card: Card): boolean => card.length > 2;

const kindOf = (score: number) => (score === ROYAL ? KINDS.length - 1 : Math.floor(score / KIND));
/** Returns the rank of a pair or of trips. */
const mainRank = (score: number) => Math.log2(Math.floor((score % KIND) / RANK_SET));

export const nameOf = (score: number): string => KINDS[kindOf(score)]!;

/**
 * Returns the cards that a joker may replace. `quick` tries only the likely ranks and can miss a straight.
 */
function standIns(cards: readonly Card[], quick: boolean): Card[] {
  const suits = [cards[0]?.[1] ?? 's', ...'shdc'];
  const ranks = quick ? new Set(['a', ...cards.map(card => card[0]!)]) : RANKS;
  return [...ranks].flatMap(rank =>
    [...new Set(suits.map(suit => rank + suit))]
      .filter(card => !cards.includes(card))
      .slice(0, quick ? 1 : 2),
  );
}

/** Returns the best score of a row that does not exceed `limit`, or 0 if there is none. */
export function rowScore(cards: readonly Card[], limit = Infinity, quick = false): number {
  const joker = cards.findIndex(isJoker);
  if (joker < 0) {
    const score = HIGH.score(cards);
    return score > limit ? 0 : score;
  }
  const real = cards.filter(card => !isJoker(card));
  return Math.max(...standIns(real, quick).map(card => rowScore(cards.with(joker, card), limit, quick)));
}

export function royaltyOf(row: number, score: number, system: keyof typeof ROYALTIES = 'AMERICAN'): number {
  const kind = kindOf(score);
  if (row === 1 && kind === TRIPS) return MIDDLE_TRIPS;
  if (row > 0) return ROYALTIES[system][kind]! * (row === 1 ? 2 : 1);
  if (kind === TRIPS) return 10 + mainRank(score);
  return kind === PAIR ? Math.max(0, mainRank(score) - SIXES + 1) : 0;
}

/**
 * Returns the scores of three full rows, front row first. Returns `undefined` if the hand is fouled, so if a
 * row beats the row behind it.
 */
export function judge(
  [front, middle, back]: readonly (readonly Card[])[],
  quick = false,
): number[] | undefined {
  const behind = rowScore(back!, Infinity, quick);
  const between = rowScore(middle!, behind, quick);
  const ahead = between && rowScore(front!, between, quick);
  return ahead ? [ahead, between, behind] : undefined;
}

/**
 * Returns the number of cards in the next fantasy hand, or 0. A player needs a better hand to stay in fantasy
 * than to get there.
 */
export function fantasyCards(
  scores: readonly number[] | undefined,
  kind: string,
  inFantasy: boolean,
): number {
  if (!scores || kind === 'NONE') return 0;
  const [front = 0, , back = 0] = scores;
  const trips = kindOf(front) === TRIPS;
  if (inFantasy) return trips || kindOf(back) >= QUADS ? 14 : 0;
  const above = trips ? 3 : kindOf(front) === PAIR ? mainRank(front) - QUEENS : -1;
  return above < 0 ? 0 : 14 + (kind.endsWith('PROGRESSIVE') ? above : 0);
}

export interface Comparison {
  /** The result of each row, front row first. */
  rows: { points: number; royalty: number }[];
  scoop: number;
  points: number;
}

/** Returns the points that the first hand wins from the second. */
export function compare(
  first: readonly number[] = [0, 0, 0],
  second: readonly number[] = [0, 0, 0],
  system?: keyof typeof ROYALTIES,
): Comparison {
  const rows = first.map((score, row) => ({
    points: Math.sign(score - second[row]!),
    royalty: royaltyOf(row, score, system) - royaltyOf(row, second[row]!, system),
  }));
  const won = rows.reduce((sum, { points }) => sum + points, 0);
  const scoop = Math.abs(won) === rows.length ? Math.sign(won) * SCOOP : 0;
  return { rows, scoop, points: rows.reduce((sum, { royalty }) => sum + royalty, won + scoop) };
}

/** Sorts a row for display: the most important cards first, jokers last. */
export function inOrder<T extends { card: Card }>(held: readonly T[]): T[] {
  const times = ({ card }: T) =>
    isJoker(card) ? 0 : held.filter(other => !isJoker(other.card) && other.card[0] === card[0]).length;
  return held.toSorted((a, b) => times(b) - times(a) || rankOf(b.card) - rankOf(a.card));
}
