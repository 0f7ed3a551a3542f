/*
 * Runs the offer of another match to the two players of a table. The constructor starts a time
 * limit and the delayed answer of a house player. Each acceptance is charged at once, and the
 * second one passes both entries with their payments to the callback. A rejection, by a player or
 * by the time limit, returns what has been charged. Both outcomes stop the timers and clear the
 * table's question.
 */
import type { Account } from '../accounts/Account';
import { toAmount } from '../money';
import { profileXml } from '../table/messages';
import { tellMoney } from '../Site';
import { xml } from '../xml';
import type { Entry } from './Entry';
import { paymentsXml } from './messages';
import { charge, paymentNamed } from './payments';
import { keepResult } from './results';
import { ranked } from './tableMessages';
import { type Payment, POINTS_RATE, priceOf } from './TournamentSettings';
import type { Question, TournamentTable } from './TournamentTable';

/** The offer of a rematch between two players. House players always accept. */
export class Rematch implements Question {
  /**
   * Keeps the payment of each entry, so that a rejection gives the price back by the same method.
   */
  private readonly accepted = new Map<Entry, Payment>();
  private readonly started = Date.now();
  private readonly stopTimers: (() => void)[];

  constructor(
    private readonly table: TournamentTable,
    /** Called when both players have accepted, with their payment methods. */
    private readonly again: (entries: ReadonlyMap<Entry, Payment>) => void,
  ) {
    const { pace, times } = table.site;
    // Undefined if both players are guests. The delayed accept then does nothing, and both have to
    // answer themselves.
    const house = table.entries.find(({ account }) => !account);
    this.stopTimers = [
      pace.after(times.buyIn, () => this.reject()),
      pace.pause(2000, () => this.accept(house)),
    ];
  }

  /**
   * Does nothing without an entry or if it has already accepted, so a repeated request is not
   * charged twice.
   */
  accept(entry: Entry | undefined, type?: string): void {
    if (!entry || this.accepted.has(entry)) return;
    const payment = entry.account ? paymentNamed(this.table.tournament.settings, type) : 'BALANCE';
    // Charge before recording. If this throws, the entry doesn't count as accepted, and a later
    // rejection refunds nothing for it.
    this.charge(entry, payment, 1);
    this.accepted.set(entry, payment);
    this.table.tell(xml('RematchAccepted', { seat: this.table.seats.indexOf(entry) }));
    if (this.accepted.size < 2) return;
    this.end('<RematchAccepted/>');
    this.again(this.accepted);
  }

  reject(entry?: Entry): void {
    if (entry) this.table.tell(xml('RematchRejected', { seat: this.table.seats.indexOf(entry) }));
    // With one acceptance there is one refund; with none, the loop does nothing.
    for (const [each, payment] of this.accepted) this.charge(each, payment, -1);
    const { tournament, seats, entries, id } = this.table;
    // The rematch offer contained the places, so send the results again without it.
    for (const each of entries.filter(({ account }) => account))
      keepResult(tournament.site, each.account!, id, ranked(tournament, each, seats.indexOf(each)));
    this.end('<RematchRejected/>');
  }

  toXml(account: Account): string {
    const { table } = this;
    const { settings, site } = table.tournament;
    const seat = table.seatOf(account);
    const entry = table.seats[seat];
    // An account without a seat at this table gets no offer.
    if (!entry) return '';
    const price = priceOf(settings);
    return xml(
      'Rematch',
      {
        time: site.times.buyIn,
        startTime: this.started,
        name: settings.name,
        mode: settings.wallet,
        pocket: 'CASH',
      },
      ranked(table.tournament, entry, seat),
      xml('Entry', { registrationType: entry.payment }),
      xml('Parameters', {
        buyIn: toAmount(price),
        fee: toAmount(settings.fee),
        prizeFee: toAmount(settings.buyIn),
        compPoints: toAmount(price * POINTS_RATE),
        accepted: [...this.accepted.keys()].map(each => table.seats.indexOf(each)).join('|'),
      }),
      paymentsXml(settings),
      xml(
        'Seats',
        {},
        table.entries.map(({ profile }, id) => xml('Seat', { id }, profileXml(profile, account))),
      ),
    );
  }

  /**
   * The price is multiplied by `times`: 1 takes it and -1 returns it. House players have no
   * account and pay nothing.
   */
  private charge({ account }: Entry, payment: Payment, times: number): void {
    const { site, settings } = this.table.tournament;
    if (!account) return;
    charge(site, account, settings, payment, priceOf(settings), times);
    if (times < 0) tellMoney(site, account, settings.wallet);
  }

  private end(change: string): void {
    // A time limit that is still running would otherwise reject a rematch that both have accepted,
    // and refund it.
    for (const stop of this.stopTimers) stop();
    this.table.question = undefined;
    this.table.tell(change);
  }
}
