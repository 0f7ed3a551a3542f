import { expect, test } from 'vitest';
import { makeHand } from './made';

const made = (cards: string) => makeHand(cards.split(' '));

test.each([
  ['ah kd', 'ace high', 'ah kd'],
  ['ah kd 2c 2s 9h 7h 3d', 'pair of twos', '2c 2s ah kd 9h'],
  ['6h 6d 2c 2s 9h 9c 3d', 'two pairs, nines and sixes', '9h 9c 6h 6d 3d'],
  ['ah 2d 3c 4s 5h 9c kd', 'straight to the five', '5h 4s 3c 2d ah'],
  ['ah 2h 3h 4h 9h tc kh', 'flush, ace high', 'ah kh 9h 4h 3h'],
  ['kh kd 9c 9s 9h kc 3d', 'full house, kings over nines', 'kh kd kc 9c 9s'],
  ['6h 6d 6c 6s 2h 3h 4d', 'four sixes', '6h 6d 6c 6s 4d'],
  ['th jh qh kh ah 3c 4d', 'royal flush', 'ah kh qh jh th'],
])('%s is a %s', (cards, name, best) => {
  expect(made(cards)).toMatchObject({ name, cards: best.split(' ') });
});

test('Hands rank by kind first, then card by card', () => {
  const rising = [
    'kh qd 9c 7s 5h',
    'ah 3d 4c 6s 7h',
    '2h 2d 9c 7s 5h',
    '2h 2d ac 3s 4h',
    '3h 3d 2c 2s 4h',
    '2h 2d 2c 3s 4h',
    'ah 2d 3c 4s 5h',
    '2h 3d 4c 5s 6h',
    '2h 3h 4h 5h 7h',
    '2h 2d 2c 3s 3h',
    '2h 2d 2c 2s 3h',
    'ah 2h 3h 4h 5h',
  ].map(cards => made(cards).score);
  expect(rising).toEqual(rising.toSorted((a, b) => a - b));
  expect(new Set(rising).size).toBe(rising.length);
  expect(made('ah kd 9c 7s 5h').score).toBe(made('ad kc 9s 7h 5d').score);
});
