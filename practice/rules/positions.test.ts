import { expect, test } from 'vitest';
import { type Candidate, lineUp, type Lineup, missedBlinds, type Positions } from './positions';

const seated = (...seats: (number | Candidate)[]): Candidate[] =>
  seats.map(seat =>
    typeof seat === 'number' ? { seat, owes: { big: false, small: false }, waits: false } : seat,
  );
const newcomer = (seat: number, waits = false): Candidate => ({
  seat,
  owes: { big: true, small: false },
  waits,
});
/** "button/small/big: seats dealt in, with what they post". */
const tell = (lineup: Lineup | undefined) =>
  lineup &&
  `${lineup.button}/${lineup.small}/${lineup.big}: ${lineup.dealt
    .map(({ seat, blind, dead }) => `${seat}${blind === 'big' ? 'B' : blind ? 's' : ''}${dead ? '+s' : ''}`)
    .join(' ')}`;

test('The button and the blinds go round', () => {
  const players = seated(0, 2, 3, 5);
  const told: (string | undefined)[] = [];
  let last: Lineup | undefined;
  for (let hand = 0; hand < 5; hand++) told.push(tell((last = lineUp(last, players))));
  expect(told).toEqual([
    '0/2/3: 0 2s 3B 5',
    '2/3/5: 0 2 3s 5B',
    '3/5/0: 0B 2 3 5s',
    '5/0/2: 0s 2B 3 5',
    '0/2/3: 0 2s 3B 5',
  ]);
});

const at = (button: number, small: number, big: number): Positions => ({ button, small, big });

test.each<[string, Positions | undefined, Candidate[], string | undefined]>([
  ['one player can not play', undefined, seated(4), undefined],
  ['of two players the button is the small blind', undefined, seated(1, 4), '1/1/4: 1s 4B'],
  ['the blinds of two players change sides', at(1, 1, 4), seated(1, 4), '4/4/1: 1B 4s'],
  ['nobody is the big blind twice when three become two', at(0, 1, 2), seated(1, 2), '2/2/1: 1B 2s'],
  ['the small blind is dead when the big blind has left', at(0, 1, 2), seated(0, 1, 3, 4), '1/2/3: 0 1 3B 4'],
  ['the button is dead when the small blind has left', at(0, 1, 2), seated(0, 2, 3, 4), '1/2/3: 0 2s 3B 4'],
  ['a newcomer posts the big blind', at(0, 1, 2), seated(0, 1, 2, 3, newcomer(5)), '1/2/3: 0 1 2s 3B 5B'],
  ['a newcomer may wait for it', at(0, 1, 2), seated(0, 1, 2, 3, newcomer(5, true)), '1/2/3: 0 1 2s 3B'],
  [
    'so may one who owes nothing',
    at(0, 1, 2),
    seated(0, 1, 2, 3, { seat: 5, owes: { big: false, small: false }, waits: true }),
    '1/2/3: 0 1 2s 3B',
  ],
  ['who waits is in when it comes', at(0, 1, 2), seated(0, 1, 2, newcomer(3, true), 5), '1/2/3: 0 1 2s 3B 5'],
  [
    'nobody comes in between button and big blind',
    at(0, 1, 3),
    seated(0, 1, newcomer(2), 3, 4),
    '1/3/4: 0 1 3s 4B',
  ],
  [
    'who missed both blinds pays the small one on top',
    at(0, 1, 2),
    seated(0, 1, 2, 3, { seat: 5, owes: { big: true, small: true }, waits: false }),
    '1/2/3: 0 1 2s 3B 5B+s',
  ],
  [
    'who missed only the small blind pays that',
    at(0, 1, 2),
    seated(0, 1, 2, 3, { seat: 5, owes: { big: false, small: true }, waits: false }),
    '1/2/3: 0 1 2s 3B 5s',
  ],
  ['a third player who comes back gets the button', at(1, 1, 4), seated(1, 2, 4), '2/4/1: 1B 2 4s'],
  ['the last of several who come in there gets it', at(1, 1, 4), seated(1, 2, 3, 4), '3/4/1: 1B 2 3 4s'],
  ['also when the blinds have left', at(1, 1, 4), seated(2, 3, 5), '3/4/5: 2 3 5B'],
  ['and when all come in there', at(5, 5, 4), seated(0, 1, 2), '2/4/0: 0B 1 2'],
  [
    'one who waits leaves a game of two',
    at(0, 1, 2),
    seated(1, newcomer(2, true), newcomer(4, true)),
    '1/1/4: 1s 4B',
  ],
  [
    'when all wait, the game begins anew',
    at(0, 1, 2),
    seated(newcomer(1, true), newcomer(2, true), newcomer(4, true)),
    '1/2/4: 1 2s 4B',
  ],
])('%s', (_, last, players, expected) => {
  expect(tell(lineUp(last, players))).toBe(expected);
});

test('Blinds that pass a player who sits out are owed', () => {
  const missed = (last: Positions, next: Positions) =>
    [1, 2, 3, 4, 5].map(seat => {
      const { big, small } = missedBlinds(seat, last, next);
      return `${seat}${big ? 'B' : ''}${small ? 's' : ''}`;
    });
  expect(missed(at(0, 1, 2), at(1, 2, 4))).toEqual(['1', '2s', '3B', '4B', '5']);
  // The small blind follows the big one past the empty seats.
  expect(missed(at(1, 2, 4), at(2, 4, 5))).toEqual(['1', '2', '3s', '4s', '5B']);
});
