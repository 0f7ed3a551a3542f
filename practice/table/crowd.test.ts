/*
 * Plays 500 hands with guests who act at random and checks the table after each message. The
 * `Guest` viewers react to what the table sends them, while an `Inspector` watches the same table,
 * compares the total money with its first count and checks the blinds of each new hand. The main
 * loop gives a random guest something to do, lets the pending reactions run and sometimes moves
 * the fake clock. It stops at the first fault, so the list of faults is the result of the test.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { Account } from '../accounts/Account';
import { TABLES } from '../lobby/games';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import { type Practice, startPractice } from '../startPractice';
import type { Viewer } from './BaseTable';
import type { Table } from './Table';

/**
 * Shared with `Inspector.count`, so it must be set before an inspector is created.
 */
let practice: Practice;
afterEach(() => {
  vi.useRealTimers();
  return practice.close();
});

/** Guest who randomly plays, sits down, sits out, leaves and loses the connection. */
class Guest implements Viewer {
  readonly backlog = 0;

  constructor(
    readonly account: Account,
    private readonly table: Table,
    private readonly random: Random,
  ) {}

  /**
   * Reactions wait for `setImmediate`, so that a guest never calls the table while it is still
   * sending. That function is not among the faked timers and keeps working.
   */
  send(text: string): void {
    // Sometimes, the guest runs out of time.
    if (text.includes('<ActiveChange') && this.random.below(200) > 0) setImmediate(() => this.act());
    if (this.random.below(50) === 0) setImmediate(() => this.followMood());
  }

  private act(): void {
    const { table, random } = this;
    const { dealer } = table;
    const seat = table.seatOf(this.account);
    // The turn may have ended or passed on since the message arrived.
    if (dealer.turn?.seat !== seat) return;
    if (random.below(50) === 0) dealer.useBank(seat);
    // A choice without a range uses its amount for both ends, or 0 without an amount. Below, the
    // minimum is twice as likely as the maximum.
    const { name, amount = 0, min = amount, max = amount } = random.pick(dealer.turn.choices);
    if (name === 'SitOut') table.sitOut(this.account, false);
    else if (name === 'WaitForBigBlind') table.waitForBigBlind(this.account, true);
    else dealer.decide(seat, { name, amount: random.pick([min, min, max]) });
  }

  followMood(): void {
    const { table, account, random } = this;
    // Entries that appear twice are twice as likely. Leaving has one entry in 13 and then happens
    // only one time in four, so that the table does not empty.
    const moods = [
      () => table.takeSeat(account),
      () => table.buyChips(account, random.pick([80_00, 123_45, 200_00])),
      () => table.buyChips(account, random.pick([80_00, 123_45, 200_00])),
      () => table.sitIn(account),
      () => table.sitIn(account),
      () => table.sitOut(account, random.below(2) === 0),
      () => table.waitForBigBlind(account, random.below(2) === 0),
      () => random.below(4) === 0 && table.leave(account),
      () => table.joinWaitingList(account),
      () => random.below(4) === 0 && table.leaveWaitingList(account),
      () => table.viewers.delete(this),
      () => table.watch(this),
      () => table.watch(this),
    ];
    try {
      random.pick(moods)();
    } catch (error) {
      // The table may refuse a random request, such as a second seat. Any other error is a real
      // failure.
      if (!(error instanceof Refusal)) throw error;
    }
  }
}

/** Viewer that checks the table after each message. */
class Inspector implements Viewer {
  readonly backlog = 0;
  readonly faults: string[] = [];
  hands = 0;
  /**
   * Counted once, on creation. Cash that is handed out later would look like a fault.
   */
  private readonly money = this.count();
  /**
   * No seat has this number, so the first hand passes the check.
   */
  private lastBig = -1;
  /** The number of hands played since the last big blind, by player and seat. */
  private readonly free = new Map<string, number>();

  constructor(
    readonly account: Account,
    private readonly table: Table,
  ) {}

  send(text: string): void {
    if (this.count() !== this.money) this.fault(`${this.count() - this.money} more after ${text}`);
    if (text.includes('<NewHand')) this.checkLineUp();
    if (text.includes('<EndHand')) this.hands++;
  }

  /** Returns all money in the wallet: cash, chips and the balance of the house. */
  private count(): number {
    const { world } = practice;
    const { settings } = this.table;
    const cash = [...world.accounts.all].map(account => account.cash[settings.wallet]!);
    return cash.reduce((sum, each) => sum + each, this.table.total + (world.house[settings.wallet] ?? 0));
  }

  private checkLineUp(): void {
    const { seats, dealer } = this.table;
    const { entries, button, bigBlindSeat } = dealer.hand!.setup;
    if (bigBlindSeat === this.lastBig) this.fault(`seat ${bigBlindSeat} is the big blind again`);
    this.lastBig = bigBlindSeat;
    const small = entries.find(({ post }) => post?.name === 'PostSmallBlind');
    // With two players, a missing small blind is a fault too, because `undefined` never equals the
    // button.
    if (entries.length === 2 && small?.seat !== button) this.fault('the button does not pay the small blind');
    if (entries.length > 2 && bigBlindSeat === button) this.fault('the button is the big blind');
    for (const { seat, post } of entries) {
      const { out, stack, profile } = seats[seat]!;
      if (out || stack === 0) this.fault(`seat ${seat} does not play`);
      // A player who changes seats starts a new count.
      const key = `${profile.uuid} ${seat}`;
      // With two players, nobody owes a blind. Only the big blind has to alternate.
      const even = post?.name === 'PostBigBlind' || entries.length === 2;
      // Counts dealt hands in a row without a big blind. At a table with 6 seats, the seventh is a
      // fault.
      const free = even ? 0 : (this.free.get(key) ?? 0) + 1;
      this.free.set(key, free);
      if (free > seats.length) this.fault(`seat ${seat} has played ${free} hands without a big blind`);
    }
  }

  private fault(what: string): void {
    this.faults.push(`hand ${this.hands}: ${what}`);
  }
}

it.each([
  [6, 1, false],
  [9, 3, false],
  [6, 2, true],
])(
  'A table with %i seats treats everybody fairly while players come and go',
  async (seats, company, offersBlinds) => {
    practice = await startPractice({
      instant: true,
      seed: 'crowd',
      times: { turn: 2, bank: 2, buyIn: 5 },
      tables: [{ ...TABLES[0]!, seats, company, offersBlinds }],
    });
    // Use fake timers, so that every run is the same.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
    const [table] = practice.world.tables;
    // The first account only watches. All others become guests.
    const [first, ...others] = practice.world.accounts.all;
    for (const account of practice.world.accounts.all) account.cash.USD = 1_000_000_00;
    const inspector = new Inspector(first!, table!);
    table!.watch(inspector);
    // All guests draw from one generator, so one seed fixes the whole sequence.
    const random = new Random('guests');
    const guests = others.map(account => new Guest(account, table!, random));
    while (inspector.hands < 500 && inspector.faults.length === 0) {
      random.pick(guests).followMood();
      await new Promise(setImmediate);
      if (random.below(10) === 0) vi.advanceTimersByTime(1);
    }
    expect(inspector.faults).toEqual([]);
  },
);
