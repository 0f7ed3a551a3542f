/*
 * Checks the facts of the games and the lists derived from them against names written out by hand.
 */
import { expect, test } from 'vitest';
import { factsOf, GameTypes } from './GameTypes';

const { CHINESE_GAMES, HOLDEM_GAMES, ...others } = GameTypes;
/**
 * Drops the remaining lists, such as ANTE_GAMES, so that only single game names are left.
 */
const games = Object.values(others).filter(game => typeof game === 'string');
/**
 * Sorts the names, so the expected texts are alphabetical and don't depend on the order of the
 * games table.
 */
const having = (fact: keyof ReturnType<typeof factsOf>, value: unknown) =>
  games.filter(game => factsOf(game)[fact] === value).toSorted();

// A row fails if a game is missing or extra. STUD7CARD_HIGH_LOW, for example, counts as stud but
// not as highLow.
test.each([
  ['openFace', true, 'JOKER_PINEAPPLE JOKER_PINEAPPLE_OH OFC_PINEAPPLE OFC_PINEAPPLE_OH'],
  ['stud', true, 'AMERICANA RAZZ STUD7CARD STUD7CARD_HIGH_LOW'],
  ['ante', true, 'SEKA21 TURKISH'],
  ['highLow', true, 'OMAHA5CARD_HIGH_LOW OMAHA6CARD_HIGH_LOW OMAHA7CARD_HIGH_LOW OMAHA_HIGH_LOW'],
  ['changes', 3, 'MASTOURA'],
  ['changes', 4, 'BADUGI POKER32CARD'],
  ['changes', 5, 'DRAW5CARD'],
  ['cards', 3, 'POKER3X4 SEKA21 TEEN_PATTI'],
  ['cards', 4, 'BADUGI OMAHA OMAHA6PLUS OMAHA_HIGH_LOW'],
  ['cards', 5, 'AMERICANA DRAW5CARD MASTOURA OMAHA5CARD OMAHA5CARD_HIGH_LOW POKER32CARD TURKISH'],
  ['cards', 6, 'OMAHA6CARD OMAHA6CARD_HIGH_LOW'],
  ['cards', 7, 'OMAHA7CARD OMAHA7CARD_HIGH_LOW RAZZ STUD7CARD STUD7CARD_HIGH_LOW'],
] as const)('%s is %s for %s', (fact, value, names) => {
  expect(having(fact, value).join(' ')).toBe(names);
});

test('the lists of open-face games and of games with big blinds', () => {
  expect(CHINESE_GAMES).toEqual([
    'OFC_PINEAPPLE',
    'OFC_PINEAPPLE_OH',
    'JOKER_PINEAPPLE',
    'JOKER_PINEAPPLE_OH',
  ]);
  // The games with neither a big blind nor open-face play. A new game without either fact fails
  // here until its name is added.
  const without = games.filter(game => !HOLDEM_GAMES.includes(game) && !CHINESE_GAMES.includes(game));
  expect(without.toSorted().join(' ')).toBe(
    'AMERICANA HOLDEM_BLACKJACK POKER3X4 RAZZ SEKA21 STOPPA STUD7CARD STUD7CARD_HIGH_LOW TEEN_PATTI TURKISH',
  );
});
