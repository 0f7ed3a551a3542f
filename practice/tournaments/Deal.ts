/*
 * Negotiates how the players at a table split the prizes. The constructor calculates the amounts
 * for three kinds of deal and starts the time limit, and `begin` opens the talk. A proposal by the
 * chip leader starts the voting. The negotiation ends with the chosen amounts when everyone has
 * accepted, or without amounts when the time runs out. Entries without an account are house
 * players, who act by themselves after short pauses.
 */
import { type Cents, toAmount } from '../money';
import { escape, xml } from '../xml';
import type { Entry } from './Entry';
import { divide, expectations } from './prizes';
import type { Question, TournamentTable } from './TournamentTable';

/**
 * The deal negotiation at a final table. The chip leader proposes a deal, and all players have to accept it.
 */
export class Deal implements Question {
  /** The players, largest stack first. */
  readonly entries: Entry[];
  /**
   * The amounts for each kind of deal, in the order of `entries`.
   */
  private readonly offers: Map<string, Cents[]>;
  /**
   * Empty until a deal is proposed. After that it also locks the kind of deal, so that nobody
   * accepts one and gets another.
   */
  private readonly accepted = new Set<Entry>();
  private readonly started = Date.now();
  private readonly stopTimer: () => void;
  private type = 'ICM';

  constructor(
    private readonly table: TournamentTable,
    /** Called at the end, with the amounts in the order of `entries`. Without amounts, there is no deal. */
    private readonly done: (amounts?: Cents[]) => void,
  ) {
    const { field, site } = table.tournament;
    this.entries = table.entries.toSorted((a, b) => b.stack - a.stack);
    const { prizes } = field;
    // The largest stack gets the first prize, and a place without a prize counts as 0. With prizes
    // of 50 and 30 for three players, this is 50, 30, 0, and the pool is 80.
    const byPlaces = this.entries.map((_, at) => prizes[at]?.cash ?? 0);
    const pool = byPlaces.reduce((sum, prize) => sum + prize, 0);
    const stacks = this.entries.map(({ stack }) => stack);
    const weights = { ICM: expectations(stacks, byPlaces), EQUAL: stacks.map(() => 1) };
    this.offers = new Map([
      ['BY_PLACES', byPlaces],
      ...Object.entries(weights).map(([type, each]) => [type, divide(pool, each)] as const),
    ]);
    this.stopTimer = site.pace.after(site.times.buyIn * 2, () => this.end());
  }

  begin(): void {
    const [leader] = this.entries;
    this.table.tell(this.toXml());
    const talker = this.entries.find(({ account }) => !account);
    // The client shows chat messages immediately, so wait until its deal dialog is open.
    this.later(4000, () => talker && this.say(talker, 'A chip chop would be fair, I think.'));
    if (!leader!.account) this.later(2500, () => this.propose(leader, this.type, true));
  }

  /** Selects a kind of deal. With `submitted`, the chip leader also proposes it to the others. */
  propose(entry: Entry | undefined, type = '', submitted: boolean): void {
    if (entry !== this.entries[0] || this.accepted.size > 0 || !this.offers.has(type)) return;
    this.type = type;
    if (submitted) this.accepted.add(entry!);
    this.table.tell(this.toXml());
    if (!submitted) return;
    for (const [at, other] of this.entries.entries()) {
      // The second player answers after 800 ms, the third after 1600. A chip leader from the house
      // is included, but `accept` ignores the repeated vote.
      if (!other.account) this.later(800 * at, () => this.accept(other));
    }
  }

  accept(entry: Entry | undefined): void {
    if (!entry || this.accepted.size === 0 || this.accepted.has(entry)) return;
    this.accepted.add(entry);
    this.table.tell(xml('DealAccepted', { seat: this.seatOf(entry) }));
    if (this.accepted.size === this.entries.length) this.end(this.offers.get(this.type));
  }

  /** Lets a house player answer a chat message. */
  hear(): void {
    // This is the house player with the smallest stack, while `begin` picks the one with the
    // largest.
    const talker = this.entries.findLast(({ account }) => !account);
    this.later(1200, () => talker && this.say(talker, 'Fine by me.'));
  }

  end(amounts?: Cents[]): void {
    // Otherwise, the time limit could call `done` again after an agreed deal.
    this.stopTimer();
    this.done(amounts);
  }

  toXml(): string {
    const { entries, offers, accepted } = this;
    // The player list shows the payouts by place, whichever kind is selected. The amounts of each
    // kind follow in its own DealMakingInfo.
    const byPlaces = offers.get('BY_PLACES')!;
    const players = entries.map((entry, at) =>
      xml('Player', {
        seat: this.seatOf(entry),
        place: at + 1,
        chips: toAmount(entry.stack),
        payout: toAmount(byPlaces[at]!),
        accepted: accepted.has(entry),
      }),
    );
    const shares = (amounts: Cents[]) =>
      entries.map((entry, at) =>
        xml('SeatAmount', { seat: this.seatOf(entry), amount: toAmount(amounts[at]!) }),
      );
    return xml(
      'DealState',
      {
        dealType: this.type,
        chipLeader: this.seatOf(entries[0]!),
        prizePool: toAmount(byPlaces.reduce((sum, prize) => sum + prize, 0)),
        startTime: this.started,
        time: this.table.site.times.buyIn * 2,
        leftTo1stPlace: 0,
        acceptance: accepted.size > 0,
      },
      xml('CurrentGameInfo', {}, players),
      [...offers].map(([dealType, amounts]) => xml('DealMakingInfo', { dealType }, shares(amounts))),
    );
  }

  private seatOf(entry: Entry): number {
    return this.table.seats.indexOf(entry);
  }

  private say(entry: Entry, text: string): void {
    const line = { sender: entry.profile.nickname, level: 'PLAYER', seat: this.seatOf(entry) };
    this.table.tell(xml('ChatMessage', line, escape(text)));
  }

  private later(time: number, run: () => void): void {
    // The negotiation may end during the pause. A late chat message or vote is dropped when the
    // table no longer asks this question.
    this.table.site.pace.pause(time, () => this.table.question === this && run());
  }
}
