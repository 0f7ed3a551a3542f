/*
 * Checks when `WaitingTables` calls a player to a table that waits for him, and when it leaves him
 * in peace. Three plain objects serve as tables, and a mock of the questions module derives
 * everything from their `end` and `asks`. A test sets deadlines with `ask`, changes tables with
 * `go`, and moves the clock and reads the result with `news`. All times are on the scale of
 * `performance.now()`, so the fake timers must move that clock too. The steps build on each other:
 * in an array of `news` calls, each one starts where the last one stopped.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { holdServices } from '../../services/NetworkServices';
import { WaitingTables } from './WaitingTables';

interface Table {
  readonly name: string;
  /**
   * The moment at which the time runs out, not a duration. A moment in the past, such as -1, means
   * that the table doesn't wait.
   */
  end?: number;
  /** Chips, and not a turn. */
  asks?: boolean;
}

// Vitest moves this call above the imports, so `WaitingTables` already loads these functions.
vi.mock('./questions', () => ({
  awaitsMeUntil: ({ end = -1 }: Table) => (end > performance.now() ? end : undefined),
  isMyTurn: ({ end = -1, asks }: Table) => !asks && end > performance.now(),
  isDecided: () => false,
  hasLine: () => true,
}));

/**
 * The same three objects serve all tests, so `beforeEach` has to reset their fields.
 */
const [a, b, c] = ['a', 'b', 'c'].map((name): Table => ({ name })) as [Table, Table, Table];
let hub: { tables: Table[]; selectedTable: Table };
let waiting: WaitingTables;

beforeEach(() => {
  vi.useFakeTimers();
  hub = { tables: [a, b, c], selectedTable: a };
  holdServices({ networks: hub } as never);
  for (const table of hub.tables) Object.assign(table, { end: -1, asks: false });
  waiting = new WaitingTables();
  waiting.start();
  waiting.leftAt = undefined;
  // A first look while no table waits, so that whatever a test asks afterwards is new.
  waiting.look();
});

const ask = (table: Table, seconds: number) => (table.end = performance.now() + 1000 * seconds);

const go = (table: Table) => {
  // Must come before the selection changes, while the hub still names the table that is being
  // left.
  waiting.choose();
  hub.selectedTable = table;
  // The page of the tables has come.
  waiting.leftAt = undefined;
};

/** The tables that are news some time later. */
function news(seconds: number): string {
  // The clock jumps in one go and `look` is called once at the end. The names keep the order of
  // `look`, so 'ba' means that b comes first.
  vi.advanceTimersByTime(1000 * seconds);
  return waiting
    .look()
    .flatMap(({ table, isNews }) => (isNews ? (table as unknown as Table).name : []))
    .join('');
}

it('a table is news until the player has chosen another although it waits, and once more before it is too late', () => {
  ask(a, 20);
  ask(b, 15);
  expect(news(1)).toBe('ba');
  go(c);
  expect(news(5)).toBe('');
  ask(c, 20);
  // The second look is at 10 s: b has 5 s left and is news again, while a still has 10 s and is
  // not.
  expect([news(1), news(3)]).toEqual(['c', 'bc']);
  go(a);
  // At 13 s, b has 2 s left and a has 7 s. The player has just turned away from c, which has 13 s.
  expect(news(3)).toBe('ba');
});

it('whoever chooses a table in the last seconds of others, one that he leaves too, is fetched to them', () => {
  ask(a, 5);
  ask(b, 5);
  vi.advanceTimersByTime(1000);
  go(c);
  // At 1.5 s both have 3.5 s left and there is quiet. At 2 s, with 3 s left, both call.
  expect([news(0.5), news(0.5)]).toEqual(['', 'ab']);
});

it('whoever has left a question is fetched to a short turn that follows it there', () => {
  ask(a, 20);
  a.asks = true;
  vi.advanceTimersByTime(1000);
  go(c);
  a.asks = false;
  ask(a, 5);
  // The turn ends at 6 s, so he is fetched with 3.5 s left, but not yet with 4.5 s.
  expect([news(0.5), news(1)]).toEqual(['', 'a']);
});

it('turns that end together wait for no finger: there must be time for each', () => {
  const isBusyWith = (...seconds: number[]) => {
    // Tables without a number get -1 second, which is already over, so they don't wait.
    hub.tables.forEach((table, index) => ask(table, seconds[index] ?? -1));
    waiting.look();
    return waiting.isBusy();
  };
  // The finger never lifts, so the time left alone decides. The clock stands still in this test.
  waiting.busyUntil = Infinity;
  // One table needs more than 4 s, two more than 7 s and three more than 10 s: about 3 s for each
  // further table.
  expect([isBusyWith(5), isBusyWith(4), isBusyWith(8, 8), isBusyWith(7, 7)]).toEqual([
    true,
    false,
    true,
    false,
  ]);
  expect([isBusyWith(11, 11, 11), isBusyWith(10, 10, 10)]).toEqual([true, false]);
});

it('whoever has chosen a table hears nothing for a part of the time that is left, unless he plays a turn there', () => {
  ask(a, 30);
  expect(news(1)).toBe('a');
  go(b);
  ask(c, 12);
  // c ends at 13 s. It is held back with 10 s left and reported with 9 s.
  expect([news(2), news(1)]).toEqual(['', 'c']);
  go(a);
  expect(news(0.5)).toBe('');
  // The end of his turn at a lifts the quiet at once: c is news without any time passing.
  a.end = -1;
  expect(news(0)).toBe('c');
});

it('a table that is left in the moment in which it begins to wait is news', () => {
  ask(a, 15);
  expect(news(0.3)).toBe('a');
  go(b);
  // He chose b only 0.3 s after a began to wait, so that choice doesn't count as passing a over.
  // The next choice, at 3.3 s, does.
  expect(news(3)).toBe('a');
  go(c);
  expect(news(3)).toBe('');
});

// In all rows b waits while the player goes from a to c. Only a turn at a, to which he has
// returned, makes b news again.
it.each([
  ['has played a turn at another', true, false, 'b'],
  ['has bought chips at another, where he wants to play', true, true, ''],
  ['lets the time run out at one that he has left', false, false, ''],
])('a table that was passed over: the player %s', (_what, there, asks, is) => {
  ask(a, 20);
  a.asks = asks;
  ask(b, 30);
  vi.advanceTimersByTime(1000);
  go(c);
  if (there) go(a);
  vi.advanceTimersByTime(1000);
  a.end = -1;
  expect(news(3)).toBe(is);
});

it('a question that the player has left for the lobby is no news again, but a turn there is, and comes first', () => {
  ask(a, 40);
  a.asks = true;
  expect(news(1)).toBe('a');
  waiting.leave(a as never, performance.now());
  // At 35 s the question has only 5 s left and still doesn't call him.
  expect([news(1), news(33)]).toEqual(['', '']);
  ask(b, 20);
  // b ends at 55 s and a at 40 s, yet b comes first because it is a turn. Once a is a turn too,
  // the earlier end decides.
  expect(waiting.look().map(({ table }) => table)).toEqual([b, a]);
  a.asks = false;
  expect(news(0)).toBe('ab');
});

it('who has left a turn for the lobby in its last seconds, and picks another table there, is fetched to it', () => {
  ask(a, 7);
  vi.advanceTimersByTime(1000);
  waiting.leave(a as never, performance.now());
  expect(news(1)).toBe('');
  go(b);
  // At 4 s the turn at a has 3 s left.
  expect(news(2)).toBe('a');
});

it('who has left a turn for the lobby is fetched to another first, and to that one if he then has more time than he knew', () => {
  ask(a, 7);
  vi.advanceTimersByTime(1000);
  waiting.leave(a as never, performance.now());
  ask(b, 8);
  expect([news(0.3), waiting.look()[0]!.table]).toEqual(['b', b]);
  // The clock is at 1.3 s, so a now ends at 11.1 s instead of 7 s. He leaves it again at 2.1 s,
  // with 9 s left.
  ask(a, 9.8);
  ask(b, 9);
  vi.advanceTimersByTime(800);
  waiting.leave(a as never, performance.now());
  b.end = -1;
  expect(news(1)).toBe('a');
});

it('who has set out from a question, but stays, as the lobby does not come, is fetched to it from another table', () => {
  ask(a, 40);
  a.asks = true;
  vi.advanceTimersByTime(1000);
  waiting.leave(a as never, performance.now());
  waiting.leftAt = undefined;
  expect(news(1)).toBe('a');
  go(b);
  // At 22 s the question has 18 s left and keeps quiet. At 35 s it has 5 s left.
  expect([news(20), news(13)]).toEqual(['', 'a']);
});

it('who goes back to the lobby again and again is fetched to each of two turns once', () => {
  ask(a, 7);
  ask(b, 7.5);
  vi.advanceTimersByTime(1000);
  const seen = [a, b].map(table => {
    waiting.leave(table as never, performance.now());
    const is = news(0.5);
    waiting.choose(true);
    hub.selectedTable = b;
    waiting.leftAt = undefined;
    vi.advanceTimersByTime(1700);
    return is;
  });
  // In the second round a has 3.3 s left, but he has already left it for the lobby once.
  expect(seen).toEqual(['b', '']);
});

it('who comes back from the lobby to a question, and leaves it for another table, is fetched before it is too late', () => {
  ask(a, 40);
  a.asks = true;
  vi.advanceTimersByTime(1000);
  waiting.leave(a as never, performance.now());
  go(a);
  go(b);
  // Returning to a makes it an ordinary table that he leaves, so it calls with 5 s left, unlike a
  // question left for the lobby.
  expect([news(20), news(14)]).toEqual(['', 'a']);
});

it('a turn that runs out is unseen until its table has been in sight for a moment, and so is one behind the menu', () => {
  const isUnseen = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    return waiting.hasUnseenTurn(performance.now());
  };
  ask(a, 10);
  ask(b, 10);
  expect([isUnseen(0.5), isUnseen(0.5)]).toEqual([true, false]);
  go(b);
  expect(isUnseen(0.9)).toBe(true);
  waiting.isCovered = () => true;
  expect(isUnseen(2)).toBe(true);
  waiting.isCovered = () => false;
  // The 0.9 s before the menu opened don't count: the time in sight starts anew when the menu is
  // gone.
  expect([isUnseen(0.5), isUnseen(0.5)]).toEqual([true, false]);
  // With more time he is fetched from the lobby.
  ask(c, 20);
  go(c);
  expect(isUnseen(0.5)).toBe(false);
});

it('a turn that he has only seen from the lobby, the first one too, is unseen as he comes to its table', () => {
  // A new object starts as if the player were away from the tables, which `beforeEach` had undone.
  waiting.leftAt = new WaitingTables().leftAt;
  ask(a, 10);
  vi.advanceTimersByTime(3000);
  waiting.leftAt = undefined;
  expect(waiting.hasUnseenTurn(performance.now())).toBe(true);
});

it.each([
  ['is taken from who has opened it before he saw the turn', 0.5, false],
  ['stays with who has seen it', 1, true],
])('over the last seconds of a turn the menu %s', (_what, seconds, stays) => {
  ask(a, 5);
  vi.advanceTimersByTime(seconds * 1000);
  waiting.look()[0]!.marks.add('freed');
  waiting.isCovered = () => true;
  expect(waiting.look()[0]!.isLeft).toBe(stays);
});

it('a turn that begins while a busy page looks at nothing is unseen', () => {
  // This object is not started, so nothing looks between the one call below and the question at
  // the end.
  waiting = new WaitingTables();
  waiting.leftAt = undefined;
  waiting.look();
  vi.advanceTimersByTime(1000);
  ask(a, 7);
  expect(waiting.hasUnseenTurn(performance.now())).toBe(true);
});

it('who is fetched to a question, and turns away at once, is not fetched to it again', () => {
  ask(b, 8);
  b.asks = true;
  vi.advanceTimersByTime(1000);
  go(b);
  vi.advanceTimersByTime(500);
  waiting.leave(b as never, performance.now());
  // 4.5 s are left, but he turned away from b after only half a second there.
  expect(news(2)).toBe('');
});
