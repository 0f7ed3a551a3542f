/*
 * Plays whole hands on a practice server without pauses and checks what the dealer reports. The
 * table has three seats, a house player at seat 2 and a fixed seed; guests are seated with a
 * viewer that hears each message and answers for them. Many checks run inside these listeners,
 * because the states they look at last just for a moment. The tests wait until the awaited state
 * has been reached, and the server is closed after each one.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { Account } from '../accounts/Account';
import { customTable } from '../lobby/games';
import { type Practice, startPractice } from '../startPractice';
import type { Table } from '../table/Table';
import { openFaceTable, pineapple } from './games';
import { OpenFaceDealer } from './OpenFaceDealer';

let practice: Practice;
afterEach(() => practice.close());

async function openTable(more: Partial<Parameters<typeof customTable>[0]> = {}) {
  const settings = { ...openFaceTable(1_00, pineapple()), seats: 3, house: { 2: 200_00 }, ...more };
  practice = await startPractice({ instant: true, seed: 'open-face', tables: [customTable(settings)] });
  const { tables, accounts } = practice.world;
  return { table: tables[0] as Table, guests: [...accounts.all] };
}

/** Seats a guest who posts the cap and lets the house place their cards. */
function sit(table: Table, account: Account, hear: (text: string) => void): void {
  const dealer = table.dealer as OpenFaceDealer;
  const seat = table.seats.indexOf(undefined);
  // Fits both kinds of question. In the call for the cap, `postCap` answers; during a game it
  // returns at once, and `pass` places the cards.
  const answer = () => {
    dealer.postCap(seat, () => {});
    dealer.pass(seat);
  };
  const send = (text: string) => {
    hear(text);
    // A microtask lets the dealer finish its current step. A direct answer would stop a clock
    // while other viewers are still being told about the turns.
    if (/<(MutualActions|ActiveChange)/.test(text)) queueMicrotask(answer);
  };
  table.takeSeat(account, seat);
  table.buyChips(account, 100_00);
  table.viewers.add({ account, backlog: 0, send });
}

it('A player who leaves during a result is not dealt in again, and the round continues for the others', async () => {
  const { table, guests } = await openTable();
  const [ann, bob] = guests as [Account, Account];
  // Cash, house and table together must stay equal at each message that Bob hears, so money may
  // not vanish even for a moment within a round.
  const money = () => ann.cash['USD']! + bob.cash['USD']! + practice.world.house['USD']! + table.total;
  const all = money();
  const hands: string[] = [];
  let back = NaN;
  sit(table, ann, () => {});
  sit(table, bob, text => {
    if (/<NewHand /.test(text)) hands.push(text.match(/gameNumber="\d"|<Seat id="\d"/g)!.join());
    if (/<Winners /.test(text) && hands.length === 1) table.leave(ann);
    // Ann's cash at the start of the second hand must equal her cash at the end. This shows that
    // the rest of her cap came back before the next deal, not after the round.
    if (/<NewHand /.test(text) && hands.length === 2) back = ann.cash['USD']!;
    expect(money()).toBe(all);
  });
  await vi.waitUntil(() => table.seatOf(ann) < 0, 20_000);
  expect(hands.slice(0, 2)).toEqual([
    'gameNumber="1",<Seat id="0",<Seat id="1",<Seat id="2"',
    'gameNumber="2",<Seat id="1",<Seat id="2"',
  ]);
  expect([ann.cash['USD'], money()]).toEqual([back, all]);
});

it('When time runs out, a layout that would foul the hand is replaced', async () => {
  // The player tries aces in the front row, kings in the middle, and weak cards in the back.
  const cards = 'as ah ad ks kh kd 2c 4c 7d 8d 9h js 3s 6s';
  // Seat 0 gets all 14 cards at once, so a single layout fills the sheet.
  const { table, guests } = await openTable({ scripts: [{ cards: { 0: cards }, fantasy: { 0: 14 } }] });
  const dealer = table.dealer as OpenFaceDealer;
  const rows = [0, 0, 0, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2];
  // Card ids start at 1, and places count from 0 within a row: the sixth card goes to row 1, place
  // 5 - 3 = 2. The fourteenth card has no row and is left over.
  const tried = rows.map((row, at) => ({ id: at + 1, row, place: at - rows.indexOf(row) }));
  const flags: unknown[] = [];
  let isDead: boolean | undefined;
  sit(table, guests[0]!, text => {
    // Runs before the queued answer, so the fouling layout is already tried when `pass` looks at
    // it.
    if (/<ActiveChange/.test(text)) dealer.move(0, tried);
    // Check only the first hand, because the next ones follow immediately.
    if (dealer.number === 1) flags.push(...(text.match(/deadHands|dead="true"/g) ?? []));
    // The sheet is full only for a moment.
    isDead ??= dealer.sheets.find(each => each.seat === 0 && each.isFull)?.isDead;
  });
  await vi.waitUntil(() => isDead !== undefined, 20_000);
  expect([flags, isDead]).toEqual([['deadHands'], false]);
});
