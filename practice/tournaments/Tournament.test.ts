/*
 * Plays scripted tournaments on a real practice server and checks places, prizes, bounties, rebuys
 * and the final table. Most tests call start, which registers the guest and waits for the first
 * hand, and then gamble, which sends the guest all-in from seat 0 while the script decides the
 * cards and the other moves. Tests about messages also log in a client and read what it receives.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { type Practice, startPractice } from '../startPractice';
import { TestPlayer, type TestSocket } from '../testPlayer';
import { customTournament } from './kinds';
import { prizeInfo, tournamentRow } from './messages';
import type { Tournament } from './Tournament';

/**
 * The limit in milliseconds for each wait, longer than the default of one second in Vitest.
 */
const PATIENCE = 20_000;

let practice: Practice;
afterEach(() => practice.close());

/**
 * Starts a server with one tournament and returns once a hand is being played. The entries are in
 * seat order, so index 0 is the guest.
 */
async function start(more: Parameters<typeof customTournament>[0]) {
  // The options of a test come last, so they replace these defaults.
  const kind = customTournament({ seating: 0, arrival: 0, ...more });
  // Use a long time to act, because the guest does not act after the first hand.
  practice = await startPractice({ instant: true, times: { turn: 600_000 }, tournaments: [kind] });
  const tournament = practice.world.tournaments[0]!;
  tournament.register([...practice.world.accounts.all][0]!);
  // A tournament with a start time is begun by hand instead of waiting for it.
  if (kind.startsIn) tournament.begin();
  const { dealer, seats } = await vi.waitUntil(() => tournament.tables[0], PATIENCE);
  await vi.waitUntil(() => dealer.hand, PATIENCE);
  return { tournament, entries: seats.map(entry => entry!) };
}

/** Makes the guest in seat 0 go all-in. */
async function gamble(tournament: Tournament, { dealer } = tournament.tables[0]!) {
  // Stops after the first hand, at the end of the tournament, or when the table asks something,
  // such as whether the guest wants a rebuy.
  while (dealer.number === 1 && !tournament.end && !tournament.tables[0]!.question) {
    const choice = dealer.turn?.seat === 0 && dealer.turn.choices.at(-1);
    if (choice) dealer.decide(0, { name: choice.name, amount: choice.max ?? choice.amount! });
    // Gives the event loop a turn, because the other players and the dealer can't go on while this
    // loop runs.
    await new Promise(setImmediate);
  }
}

const KNOCKOUT = { bounty: 8_00, percent: 50 };
const BOARD = { button: 3, board: 'kh 9d 5s jh 4d', moves: { 1: 'all-in', 2: 'all-in', 3: 'all-in' } };
const ONE_WINS = { 0: '3s 8h', 1: 'as ac', 2: '2c 7d', 3: '3c 8d' };

// The best place, the prize and the bounties won, by seat.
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
    'give half of each bounty to the winners, who split it',
    { ...ONE_WINS, 0: 'ah ad' },
    [
      [0, 0, 4_00],
      [0, 0, 4_00],
      [3, 0, 0],
      [3, 0, 0],
    ],
  ],
])('Players who are eliminated together with equal stacks %s', async (_, cards, expected) => {
  const scripts = [{ ...BOARD, cards }];
  const { tournament, entries } = await start({ seats: 4, knockout: KNOCKOUT, scripts });
  await gamble(tournament);
  const { field } = tournament;
  // In the first case, three players share the second prize of 7_00 as 2_34, 2_33 and 2_33. Seat 1
  // wins half of three bounties in cash, 12_00, and its own bounty grows from 8_00 to 20_00, which
  // it keeps as the winner: 32_00 in total. In the second case, two winners split two bounties of
  // 8_00. Each gets 2_00 in cash from each bounty, so 4_00, and has place 0 because it is still
  // playing.
  expect(entries.map(entry => [field.placeOf(entry), entry.prize?.cash ?? 0, entry.bountiesWon])).toEqual(
    expected,
  );
});

const SHOVE = {
  button: 0,
  cards: { 0: '7c 2d', 1: 'as ah' },
  board: 'kh 9d 5s jh 4d',
  moves: { 1: 'all-in', 2: 'fold' },
};

// Does not use start, because that would wait for a hand, while here the field has to stay
// incomplete.
it('A knockout tournament shows the same prize pool in the list and in its lobby, even before all players have registered', async () => {
  const kind = customTournament({ knockout: KNOCKOUT, company: 2, arrival: 600_000 });
  practice = await startPractice({ tournaments: [kind] });
  const tournament = practice.world.tournaments[0]!;
  const [account] = practice.world.accounts.all;
  const promised = () =>
    [tournamentRow(tournament, account!), prizeInfo(tournament)].map(
      text => text.match(/totalPrizePool="(.*?)"/)![1],
    );
  expect(promised()).toEqual(['78', '78']);
  tournament.register(account!);
  // Registering changes nothing, because the field already counts the missing players up to the
  // minimum, with their bounties.
  expect(promised()).toEqual(['78', '78']);
});

it('A player who is offline at the end of a tournament sees their result once, at the table or in the lobby', async () => {
  const { tournament } = await start({ seats: 2, scripts: [SHOVE] });
  const { id } = tournament.tables[0]!;
  const player = await TestPlayer.logIn(practice);
  let dead: TestSocket['socket'] | undefined;
  // Joins the table on a new connection and returns the place in its first state, or undefined if
  // that state contains no result.
  const joinTable = async () => {
    const socket = await player.open('EnterTable', { tableId: id, tournamentId: '9101', entryId: '1' });
    socket.send('JoinTable');
    const { children } = await socket.next('GameState');
    dead = socket.socket;
    return children.find(({ name }) => name === 'TournamentPlayerRanked')?.attributes.placeFrom;
  };
  expect(await joinTable()).toBe(undefined);
  // The connection stays open but reads nothing more, so the guest can't see the result when the
  // hand ends.
  dead!.pause();
  await gamble(tournament);
  expect(await joinTable()).toBe('2');
  // The join before has already shown the result, so it is not sent again.
  expect(await joinTable()).toBe(undefined);

  // The guest has no connection to the table of this second tournament, so its result has to wait
  // for the lobby.
  const next = tournament.follower({ scripts: [SHOVE] });
  next.register([...practice.world.accounts.all][0]!);
  await vi.waitUntil(() => next.tables[0]?.dealer.hand, PATIENCE);
  await gamble(next);
  const results = async () => {
    const lobby = await player.open('EnterLobby');
    // Waiting for this answer makes sure that messages sent before it have arrived and are
    // counted.
    await lobby.ask('GetServerTime', 'ServerTime');
    return lobby.elements.filter(({ name }) => name === 'TournamentPlayerRanked').length;
  };
  expect([await results(), await results()]).toEqual([1, 0]);
});

it('A player who is eliminated before late registration ends gets their place as soon as it is final', async () => {
  const players = { least: 3, most: 9 };
  const { tournament } = await start({ seats: 3, players, startsIn: 60, lateLevels: 1, scripts: [SHOVE] });
  const lobby = await (await TestPlayer.logIn(practice)).open('EnterLobby');
  await lobby.next('LobbyInfo');
  const place = async () => (await lobby.next('TournamentPlayerRanked')).attributes.placeFrom;
  await gamble(tournament);
  // Late entries could still move the place, so the first message contains 0. Once the level ends
  // late registration, the first of three players to leave gets place 3.
  expect(await place()).toBe('0');
  tournament.nextLevel();
  expect(await place()).toBe('3');
});

it('A player with an open rebuy offer can still buy after the rebuy period and a reload', async () => {
  const { tournament, entries } = await start({
    seats: 2,
    rebuy: { cost: 5_00, fee: 0, chips: 500, count: 1, levels: 1 },
    scripts: [SHOVE],
  });
  await gamble(tournament);
  const [table] = tournament.tables;
  // Ends the rebuy period, which lasts one level, while the offer to the guest is still open. From
  // here on, only that offer allows the purchase.
  tournament.nextLevel();
  expect(tournament.rebuysOpen).toBe(false);

  const player = await TestPlayer.logIn(practice);
  const socket = await player.open('EnterTable', { tableId: table!.id, tournamentId: '9101', entryId: '1' });
  socket.send('JoinTable');
  const { children } = await socket.next('GameState');
  const info = children.find(({ name }) => name === 'TournamentInfo')!;
  expect(info.children.find(({ name }) => name === 'Rebuy')?.attributes).toMatchObject({
    cost: '5',
    count: '1',
  });
  socket.send('ReBuy', { type: 'BALANCE', number: 1 });
  expect((await socket.next('ChipsRebuy')).attributes.amount).toBe('500');
  // The tournament goes on, and the pool is two buy-ins of 5_00 plus one rebuy of 5_00 without a
  // fee.
  expect([tournament.end, tournament.field.pool, entries[0]!.rebuys]).toEqual([undefined, 15_00, 1]);
  socket.socket.close();
});

it('Only a player without chips also buys a new bounty', async () => {
  const { tournament, entries } = await start({
    seats: 2,
    knockout: KNOCKOUT,
    rebuy: { cost: 5_00, fee: 0, chips: 500, count: 2, levels: 9 },
  });
  const entry = entries[0]!;
  const buy = () => {
    const { spent, bounty } = entry;
    tournament.rebuys.buy(tournament.tables[0]!, entry.account!, { type: 'BALANCE', number: '1' });
    return [entry.spent - spent, entry.bounty - bounty];
  };
  expect(buy()).toEqual([5_00, 0]);
  // Puts the guest in the state of an eliminated player. The next purchase costs 5_00 for the
  // chips and 8_00 for the bounty. The count of 2 leaves room for this second rebuy.
  Object.assign(entry, { stack: 0, reserved: 0, bounty: 0 });
  expect(buy()).toEqual([13_00, 8_00]);
});

it('The last nine players of two tables meet at a final table, which waits until all have arrived', async () => {
  const players = { least: 10, most: 10 };
  const { tournament } = await start({ players, company: 9, chips: 100, finalSeats: 9 });
  // The guest does not act, so their table stays in its hand.
  const final = await vi.waitUntil(() => tournament.tables.find(({ seats }) => seats.length === 9), PATIENCE);
  // The table of the guest and the final table are left. The final table has dealt no hand,
  // because it waits while another table exists.
  expect([tournament.tables.length, final.waitsForOthers, final.dealer.number]).toEqual([2, true, 0]);
  while (tournament.tables.length > 1) {
    // The final table was opened last, so index 0 is the table of the guest. Passing there ends
    // the hand, after which its players can move.
    tournament.tables[0]!.dealer.pass(0);
    await new Promise(setImmediate);
  }
  // Compared with the remaining players instead of nine, because more of them may have been
  // eliminated by now.
  expect([final.visited, final.playerCount]).toEqual([true, tournament.field.remaining]);
  await vi.waitUntil(() => final.dealer.hand, PATIENCE);
});
