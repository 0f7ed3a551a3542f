/*
 * Checks how the button and the blinds move from hand to hand, by comparing short strings instead
 * of whole objects. `seated` and `newcomer` build the players, `lineUp` gets them with the
 * positions of the hand before, and `tell` turns the result into one line such as "1/2/3: 0 2s 3B
 * 4". A seat that is missing after the colon is not dealt in. The first test feeds each lineup
 * into the next call, while the table of cases starts each one from fixed positions.
 */
import { expect, test } from 'vitest';
import { type Candidate, lineUp, type Lineup, missedBlinds, type Positions } from './positions';

/**
 * A plain number becomes a player who owes nothing and doesn't wait. A full candidate passes
 * through unchanged, so a case spells out only the players with debts or a wish to wait.
 */
const seated = (...seats: (number | Candidate)[]): Candidate[] =>
  seats.map(seat =>
    typeof seat === 'number' ? { seat, owes: { big: false, small: false }, waits: false } : seat,
  );
const newcomer = (seat: number, waits = false): Candidate => ({
  seat,
  owes: { big: true, small: false },
  waits,
});
/** Returns "button/small/big: seats", with the blinds that each seat posts. */
const tell = (lineup: Lineup | undefined) =>
  lineup &&
  `${lineup.button}/${lineup.small}/${lineup.big}: ${lineup.dealt
    .map(({ seat, blind, dead }) => `${seat}${blind === 'big' ? 'B' : blind ? 's' : ''}${dead ? '+s' : ''}`)
    .join(' ')}`;

test('The button and the blinds move clockwise', () => {
  const players = seated(0, 2, 3, 5);
  const told: (string | undefined)[] = [];
  let last: Lineup | undefined;
  // The assignment inside the call keeps the lineup as `last` for the next round. The first round
  // passes `undefined`, which starts a new game.
  for (let hand = 0; hand < 5; hand++) told.push(tell((last = lineUp(last, players))));
  // A new game puts the big blind on the third seat in order, here 3. Next, the big blind moves on
  // to 5, and the small blind and the button take over 3 and 2. With four players, the fifth hand
  // equals the first.
  expect(told).toEqual([
    '0/2/3: 0 2s 3B 5',
    '2/3/5: 0 2 3s 5B',
    '3/5/0: 0B 2 3 5s',
    '5/0/2: 0s 2B 3 5',
    '0/2/3: 0 2s 3B 5',
  ]);
});

/**
 * Equal button and small blind, as in `at(1, 1, 4)`, describe a hand of two players. Only after
 * such a hand can others join between the blinds.
 */
const at = (button: number, small: number, big: number): Positions => ({ button, small, big });

test.each<[string, Positions | undefined, Candidate[], string | undefined]>([
  ['one player cannot play alone', undefined, seated(4), undefined],
  ['with two players, the button is the small blind', undefined, seated(1, 4), '1/1/4: 1s 4B'],
  ['two players take turns with the blinds', at(1, 1, 4), seated(1, 4), '4/4/1: 1B 4s'],
  [
    'nobody is the big blind twice when only two of three players are left',
    at(0, 1, 2),
    seated(1, 2),
    '2/2/1: 1B 2s',
  ],
  [
    'the small blind is dead after the big blind has left',
    at(0, 1, 2),
    seated(0, 1, 3, 4),
    '1/2/3: 0 1 3B 4',
  ],
  ['the button is dead after the small blind has left', at(0, 1, 2), seated(0, 2, 3, 4), '1/2/3: 0 2s 3B 4'],
  ['a new player posts the big blind', at(0, 1, 2), seated(0, 1, 2, 3, newcomer(5)), '1/2/3: 0 1 2s 3B 5B'],
  [
    'a new player may wait for the big blind',
    at(0, 1, 2),
    seated(0, 1, 2, 3, newcomer(5, true)),
    '1/2/3: 0 1 2s 3B',
  ],
  [
    'a player who owes nothing may also wait for the big blind',
    at(0, 1, 2),
    seated(0, 1, 2, 3, { seat: 5, owes: { big: false, small: false }, waits: true }),
    '1/2/3: 0 1 2s 3B',
  ],
  [
    'a player who waited for the big blind is dealt in when it arrives',
    at(0, 1, 2),
    seated(0, 1, 2, newcomer(3, true), 5),
    '1/2/3: 0 1 2s 3B 5',
  ],
  [
    'nobody joins between the button and the big blind',
    at(0, 1, 3),
    seated(0, 1, newcomer(2), 3, 4),
    '1/3/4: 0 1 3s 4B',
  ],
  [
    'a player who missed both blinds also posts a dead small blind',
    at(0, 1, 2),
    seated(0, 1, 2, 3, { seat: 5, owes: { big: true, small: true }, waits: false }),
    '1/2/3: 0 1 2s 3B 5B+s',
  ],
  [
    'a player who missed only the small blind posts the small blind',
    at(0, 1, 2),
    seated(0, 1, 2, 3, { seat: 5, owes: { big: false, small: true }, waits: false }),
    '1/2/3: 0 1 2s 3B 5s',
  ],
  [
    'a third player who returns between the blinds gets the button',
    at(1, 1, 4),
    seated(1, 2, 4),
    '2/4/1: 1B 2 4s',
  ],
  [
    'the last of several players who return between the blinds gets the button',
    at(1, 1, 4),
    seated(1, 2, 3, 4),
    '3/4/1: 1B 2 3 4s',
  ],
  [
    'a player between the blinds gets the button even if both blinds have left',
    at(1, 1, 4),
    seated(2, 3, 5),
    '3/4/5: 2 3 5B',
  ],
  [
    'the game starts again if all players join between the blinds',
    at(5, 5, 4),
    seated(0, 1, 2),
    '2/4/0: 0B 1 2',
  ],
  [
    'a game of two continues without a player who waits for the big blind',
    at(0, 1, 2),
    seated(1, newcomer(2, true), newcomer(4, true)),
    '1/1/4: 1s 4B',
  ],
  [
    'the game starts again if all players wait for the big blind',
    at(0, 1, 2),
    seated(newcomer(1, true), newcomer(2, true), newcomer(4, true)),
    '1/2/4: 1 2s 4B',
  ],
])('%s', (_, last, players, expected) => {
  // `tell` passes `undefined` through, so a case can also expect that there is no hand.
  expect(tell(lineUp(last, players))).toBe(expected);
});

test('A player who sits out owes the blinds that pass their seat', () => {
  const missed = (last: Positions, next: Positions) =>
    [1, 2, 3, 4, 5].map(seat => {
      const { big, small } = missedBlinds(seat, last, next);
      return `${seat}${big ? 'B' : ''}${small ? 's' : ''}`;
    });
  // The big blind moves from 2 to 4, so it passes the empty seat 3 and lands on 4. Seat 2 had it
  // in the last hand and doesn't owe it again, but the small blind arrives there.
  expect(missed(at(0, 1, 2), at(1, 2, 4))).toEqual(['1', '2s', '3B', '4B', '5']);
  // The small blind follows the big blind, past the empty seats.
  expect(missed(at(1, 2, 4), at(2, 4, 5))).toEqual(['1', '2', '3s', '4s', '5B']);
});
