import { afterEach, expect, it, vi } from 'vitest';
import { type Practice, startPractice } from '../startPractice';
import { customTournament } from './kinds';

let practice: Practice;
afterEach(() => practice.close());

const KNOCKOUT = { bounty: 8_00, percent: 50 };
const BOARD = { button: 3, board: 'kh 9d 5s jh 4d', moves: { 1: 'all-in', 2: 'all-in', 3: 'all-in' } };
const ONE_WINS = { 0: '3s 8h', 1: 'as ac', 2: '2c 7d', 3: '3c 8d' };

// The best place, the prize, and the bounties won, by seat.
it.each([
  [
    'share their places and prizes',
    ONE_WINS,
    [
      [2, 2_34, 0],
      [1, 13_00, 32_00],
      [2, 2_33, 0],
      [2, 2_33, 0],
    ],
  ],
  [
    'bring those who share the pot half of each bounty',
    { ...ONE_WINS, 0: 'ah ad' },
    [
      [0, 0, 4_00],
      [0, 0, 4_00],
      [3, 0, 0],
      [3, 0, 0],
    ],
  ],
])('Players who go out together with equal stacks %s', async (_, cards, expected) => {
  const kind = { seats: 4, seating: 0, arrival: 0, knockout: KNOCKOUT, scripts: [{ ...BOARD, cards }] };
  // After the first hand the guest says nothing more.
  practice = await startPractice({
    instant: true,
    times: { turn: 600_000 },
    tournaments: [customTournament(kind)],
  });
  const [tournament] = practice.world.tournaments;
  tournament!.register([...practice.world.accounts.all][0]!);
  const { dealer, seats } = await vi.waitUntil(() => tournament!.tables[0]);
  await vi.waitUntil(() => dealer.hand);
  const entries = seats.map(entry => entry!);
  while (dealer.number === 1 && !tournament!.end) {
    const choice = dealer.turn?.seat === 0 && dealer.turn.choices.at(-1);
    if (choice) dealer.decide(0, { name: choice.name, amount: choice.max ?? choice.amount! });
    await new Promise(setImmediate);
  }
  const { field } = tournament!;
  expect(entries.map(entry => [field.placeOf(entry), entry.prize?.cash ?? 0, entry.bountiesWon])).toEqual(
    expected,
  );
});
