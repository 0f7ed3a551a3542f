/*
 * Checks which combinations are found in a set of cards, with and without jokers, and in which
 * order they are offered. Cards are named by their positions in the input, so "04321" starts with
 * the first card.
 */
import { expect, it } from 'vitest';
import { CombinationChecker } from './CombinationChecker';

/** Returns each combination as the digits of its positions. */
const found = (cards: string) =>
  Object.fromEntries(
    Object.entries(CombinationChecker.checkCombinations(cards.split(' '))).map(([kind, all]) => [
      kind,
      all.map(positions => positions.join('')).join(' '),
    ]),
  );

it.each([
  ['Th Jh Qh Kh Ah', { ROYAL_FLUSH: '43210' }],
  ['Ah 2d 3c 4s 5h', { STRAIGHT: '04321' }],
  ['ah 2h 3h 4h 5h', { STRAIGHT_FLUSH: '04321' }],
  ['Ah 2h 3h 4h 7h', { FLUSH: '04321' }],
  ['9h 9d 9c 9s', { PAIR: '01 02 03 12 13 23', TRIPS: '012 023 013 123', QUADS: '0123' }],
  ['Qh Kh Kd Qd Kc', { PAIR: '12 14 24 03', TRIPS: '124', TWO_PAIRS: '1203', FULL_HOUSE: '12403' }],
  [
    'Joker0 Kh Qh Jh Th',
    { ROYAL_FLUSH: '12340', STRAIGHT_FLUSH: '12340', FLUSH: '12340', STRAIGHT: '12340', PAIR: '10 20 30 40' },
  ],
  ['joker0 2c 3d 4h 5s', { STRAIGHT: '43210', PAIR: '40 30 20 10' }],
  ['Joker0 Joker1 Ah', { TRIPS: '201', PAIR: '20 01' }],
])('finds in "%s"', (cards, combinations) => {
  expect(found(cards)).toEqual(combinations);
});

it('offers the full house with the highest three first, then the one with the highest pair', () => {
  // Positions 2, 3 and 7 are the kings. Kings with aces are worth 13 * 16 + 14 = 222, kings with
  // twos 210, and twos with aces only 46.
  expect(found('Ah Ad Kh Kd 2h 2d 2c Kc').FULL_HOUSE!.split(' ').slice(0, 5)).toEqual([
    '01237',
    '23745',
    '23746',
    '23756',
    '01456',
  ]);
});
