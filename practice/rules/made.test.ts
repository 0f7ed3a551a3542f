/*
 * Checks how cards are turned into scores and names, first with the standard five-card ranking and
 * then with the rules of each game. `made` picks the best five of the given cards, while `inGame`
 * lets the game decide which combinations of hole cards and board are allowed. Order tests list
 * hands from worst to best and compare only their scores.
 */
import { expect, test } from 'vitest';
import { GAMES } from './GameRules';
import { bestOf, makeHand } from './made';

const made = (cards: string) => makeHand(cards.split(' '));

test.each([
  ['ah kd', 'ace high', 'ah kd'],
  ['ah kd 2c 2s 9h 7h 3d', 'pair of twos', '2c 2s ah kd 9h'],
  ['6h 6d 2c 2s 9h 9c 3d', 'two pair, nines and sixes', '9h 9c 6h 6d 3d'],
  ['ah 2d 3c 4s 5h 9c kd', 'straight to the five', '5h 4s 3c 2d ah'],
  ['ah 2h 3h 4h 9h tc kh', 'flush, ace high', 'ah kh 9h 4h 3h'],
  ['kh kd 9c 9s 9h kc 3d', 'full house, kings over nines', 'kh kd kc 9c 9s'],
  ['6h 6d 6c 6s 2h 3h 4d', 'four sixes', '6h 6d 6c 6s 4d'],
  ['th jh qh kh ah 3c 4d', 'royal flush', 'ah kh qh jh th'],
])('%s is a %s', (cards, name, best) => {
  // The order of the cards matters too: groups come first, then high cards, and the ace of a
  // five-high straight comes last.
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
  // Sorting alone would accept equal neighbours, so the next check also requires every score to be
  // different.
  expect(rising).toEqual(rising.toSorted((a, b) => a - b));
  expect(new Set(rising).size).toBe(rising.length);
  expect(made('ah kd 9c 7s 5h').score).toBe(made('ad kc 9s 7h 5d').score);
});

type Game = keyof typeof GAMES;

/** Returns the best hand of "hole cards / board". */
function inGame(game: Game, cards: string, low = false) {
  // Without a slash there is no board, and the hole cards are all there is.
  const [hole, board = []] = cards.split(' / ').map(part => part.split(' '));
  const rules = GAMES[game];
  return bestOf(rules.hands(hole!, board), low ? rules.low! : rules.ranking);
}

// In the first Omaha case the player holds one heart, so four hearts on the board make no flush.
// An undefined name means that no candidate scored above 0: a board with 9, king and queen leaves
// only two low cards.
test.each<[Game, string, string | undefined, boolean?]>([
  ['OMAHA', 'ah 2c 3d 9s / kh qh jh th 7h', 'ace high'],
  ['OMAHA', 'ah ac ad as / kh kd 2c', 'two pair, aces and kings'],
  ['OMAHA_HIGH_LOW', 'ah 2c kd ks / 8h 5d 3c 2d qs', '8-5-3-2-A', true],
  ['OMAHA_HIGH_LOW', 'ah 2c 3d 4s / 9h 5d 6c kd qs', undefined, true],
  ['TEXAS_6PLUS', 'ah 6c / 7d 8s 9h kd kc', 'straight to the nine'],
  ['POKER32CARD', 'ah 7c 8d 9s th', 'straight to the ten'],
  ['BADUGI', 'ah 2h 3d 3s', '3-A'],
  ['TEEN_PATTI', 'ah 2c 3d', 'straight to the three'],
  ['TEEN_PATTI', 'ah 2h 3h', 'straight flush to the three'],
  ['SEKA21', 'ah 7c kh', '32 points'],
])('In %s, the best hand of %s is %s', (game, cards, name, low) => {
  expect(inGame(game, cards, low)?.name).toBe(name);
});

// Three-card straights compare as rank masks: J-Q-K is 3584, A-2-3 is 4099 and Q-K-A is 7168. In
// Seka, two tens do not add up, so "th tc ad" is worth just the 11 of its ace.
test.each<[Game, string[], boolean?]>([
  ['TEXAS_6PLUS', ['ah 6c 7d 8s 9h', '6h 7c 8d 9s th', 'ah ac ad ks kh', '6h 7h 8h 9h jh', '6h 6c 6d 6s 7h']],
  ['OMAHA_HIGH_LOW', ['8h 2c / ah 3d 4s', '7h 6c / 5h 4d 3s', '7h 6c / ah 4d 3s', 'ah 2c / 3h 4d 5s'], true],
  ['BADUGI', ['ah 2h 3h 4h', 'ah 2c 3d 4d', 'kh qc jd ts', '5h 3c 2d as', '4h 3c 2d as']],
  ['TEEN_PATTI', ['ah kc jd', '2h 2c 3d', '2h 5h 9h', '2h 3c 4d', 'jh qc kd', 'ah 2c 3d', 'qh kc ad']],
  ['TEEN_PATTI', ['qh kc ad', '2h 3h 4h', 'jh qh kh', 'ah 2h 3h', 'qh kh ah', '2h 2c 2d']],
  [
    'SEKA21',
    ['th jc qd', 'th tc ad', 'th jh qd', 'th ah qd', 'ah ac qd', 'th tc td', 'th jh ah', 'ah ac 7c'],
  ],
])('The order of hands in %s is %j', (game, hands, low) => {
  const scores = hands.map(cards => inGame(game, cards, low)!.score);
  // The set drops equal scores, so a tie shortens the left side and fails like a wrong order does.
  expect([...new Set(scores)].toSorted((a, b) => a - b)).toEqual(scores);
});
