/*
 * Checks the scoring functions on fixed hands, then lets the house strategy play whole hands
 * against the rules of `Sheet`. The fixed hands are reused across the tables, so changing one
 * shifts the expected names, royalties and points in several tests. The simulated hands limit how
 * many sheets may end up fouled.
 */
import { expect, it } from 'vitest';
import { Random } from '../Random';
import { FULL_DECK } from '../rules/cards';
import { place } from './placing';
import { compare, fantasyCards, JOKERS, judge, nameOf, royaltyOf } from './scoring';
import { Sheet } from './Sheet';

const judged = (rows: string) => judge(rows.split(' / ').map(row => row.split(' ')));

/**
 * These rows earn no royalties, so the points of a comparison with them are easy to check.
 */
const PLAIN = '2c 3d 5h / 4c 4d 7h 8s 9c / tc td jh js 2d';
const QUEENS = 'qh qd 2h / 3c 3h 3s 9d 8d / as ks 7s 6s 4s';
/**
 * Fouled because the pair of aces in front beats the pair of kings in the middle.
 */
const DEAD = 'ah ad 2s / kh kd 5c 6c 7c / 9h 9s 8h 8c 5s';

// The last number is the size of the next fantasy hand. Queens in front give 14, and trips add 3
// in the progressive system, which makes 17.
it.each([
  [PLAIN, 'High card 0, Pair 0, Two pair 0', 0],
  [QUEENS, 'Pair 7, Trips 2, Flush 4', 14],
  [DEAD, undefined, 0],
  ['2c 2d 2h / 5c 6c 7c 8c 9c / joker0 kh qh jh joker1', 'Trips 10, Straight flush 30, Royal flush 25', 17],
  // A joker becomes the best card that does not foul the hand.
  ['ah joker0 2s / kh kd 5c 6c 7c / 9h 9s 8h 8c 5s', 'Pair 0, Pair 0, Two pair 0', 0],
])('scores and names %s', (rows, named, fantasy) => {
  const scores = judged(rows);
  expect(scores?.map((score, row) => `${nameOf(score)} ${royaltyOf(row, score)}`).join(', ')).toBe(named);
  expect(fantasyCards(scores, 'CLASSIC_PROGRESSIVE', false)).toBe(fantasy);
});

it('pays the royalties of the chosen system', () => {
  const strong = judged('qc qd 2h / 5c 6c 7c 8c 9c / ah kh jh th qh')!;
  const paid = (system: 'AMERICAN' | 'RUSSIAN') => strong.map((score, row) => royaltyOf(row, score, system));
  expect([paid('AMERICAN'), paid('RUSSIAN')]).toEqual([
    [7, 30, 25],
    [7, 20, 20],
  ]);
  // Three rows, 3 for the scoop and royalties of 7 + 20 + 20 make 53.
  expect(compare(strong, judged(PLAIN), 'RUSSIAN').points).toBe(53);
});

// A fouled hand has no scores, so `compare` uses zeros for it. It loses three rows and the scoop,
// which is 6, plus the other hand's royalties: 13 against the queens. Two fouled hands tie.
it.each([
  [QUEENS, PLAIN, 19],
  [DEAD, PLAIN, -6],
  [DEAD, QUEENS, -19],
  [DEAD, DEAD, 0],
])('compares %s with %s', (first, second, points) => {
  expect(compare(judged(first), judged(second)).points).toBe(points);
});

// Each case has the cards per street, the number of hands and the most fouls allowed. Five streets
// deal 17 cards, of which 4 are discarded; the single street of 14 is a fantasy hand with one
// discard.
it.each([
  [[5, 3, 3, 3, 3], 60, 15],
  [[14], 8, 0],
])('house players rarely foul a hand that is dealt as %j', (streets, hands, most) => {
  const random = new Random('house');
  const sheets = Array.from({ length: hands }, () => new Sheet(0, streets.length > 1 ? 0 : streets[0]!));
  for (const sheet of sheets) {
    const deck = random.shuffled([...FULL_DECK, ...JOKERS]);
    const seen: string[] = [];
    for (const count of streets) {
      const cards = deck.splice(0, count);
      seen.push(...cards);
      sheet.take(cards);
      // `seen` must already include the new cards, or `place` could deal them again in its random
      // endings.
      const way = place(sheet.cards, cards, seen, random);
      expect(sheet.allows(way)).toBe(true);
      // Must follow `allows`, because laying out empties the hand that `allows` counts.
      sheet.layOut(way);
    }
  }
  expect(sheets.filter(sheet => sheet.isDead).length).toBeLessThanOrEqual(most);
});
