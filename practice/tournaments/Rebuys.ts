import type { Account } from '../accounts/Account';
import { toAmount } from '../money';
import { Refusal } from '../Refusal';
import { xml } from '../xml';
import type { Entry } from './Entry';
import { charge, paymentNamed } from './payments';
import { bountyFees, CHIP } from './TournamentSettings';
import type { TournamentState } from './TournamentState';
import type { TournamentTable } from './TournamentTable';

/** True if the entry has no chips. It has also lost its bounty then, and pays for a new one. */
const isBusted = ({ stack, reserved }: Entry): boolean => stack + reserved === 0;

/** Sells rebuys and add-ons. Pauses a table while a guest without chips decides. */
export class Rebuys {
  /** Entries that have an open offer, with a function that ends it. */
  private readonly asked = new Map<Entry, () => void>();
  private readonly declined = new Set<Entry>();

  constructor(
    private readonly tournament: TournamentState,
    private readonly review: () => void,
  ) {}

  /** Sells a rebuy or an add-on to a guest. */
  buy(table: TournamentTable, account: Account, { type, number, addon }: Record<string, string>): void {
    const { site, settings } = this.tournament;
    const entry = table.seats[table.seatOf(account)];
    const isAddon = addon === 'true';
    const count = !isAddon && number === '2' ? 2 : 1;
    const allowed = entry && (isAddon ? this.mayAddOn(entry) : this.left(entry) >= count);
    if (!allowed || type === 'TICKET') throw new Refusal('030', "You can't buy more chips now.");
    if (!isAddon && entry.stack + entry.reserved > settings.chips * CHIP)
      throw new Refusal('030', 'You have too many chips for a rebuy.');
    const bounty = isBusted(entry) ? bountyFees(settings) : 0;
    const price = isAddon ? settings.addon!.cost : settings.rebuy!.cost * count + bounty;
    charge(site, account, settings, paymentNamed(settings, type), price);
    entry.spent += price;
    this.sell(table, entry, isAddon, count);
    this.asked.get(entry)?.();
    this.review();
  }

  get isAsking(): boolean {
    return this.asked.size > 0;
  }

  /**
   * True if the entry may rebuy. An open offer stays valid, even if the rebuy period ends in the meantime.
   */
  isOpenTo(entry: Entry | undefined): boolean {
    return this.tournament.rebuysOpen || (!!entry && this.asked.has(entry));
  }

  decline(entry: Entry | undefined): void {
    if (!entry || !this.asked.has(entry)) return;
    this.declined.add(entry);
    this.asked.get(entry)!();
    this.review();
  }

  /**
   * Called between two hands: adds chips that were bought, lets house players buy and asks guests. Returns
   * true if the table has to wait.
   */
  serve(table: TournamentTable): boolean {
    const { random } = this.tournament.field;
    const guests: Entry[] = [];
    for (const entry of table.entries) {
      this.deliver(table, entry);
      const broke = entry.stack === 0 && this.left(entry) > 0 && !this.declined.has(entry);
      if (!entry.account) {
        if (broke && random.below(3) > 0) this.sell(table, entry, false, 1);
        else if (entry.stack > 0 && this.mayAddOn(entry)) this.sell(table, entry, true, 1);
      } else if (broke && !this.asked.has(entry)) guests.push(entry);
    }
    if (guests.length) this.ask(table, guests);
    return table.entries.some(entry => this.asked.has(entry));
  }

  private left(entry: Entry): number {
    return this.isOpenTo(entry) ? this.tournament.settings.rebuy!.count - entry.rebuys : 0;
  }

  private mayAddOn({ addons }: Entry): boolean {
    const { addonAhead, rebuysOpen } = this.tournament;
    return addonAhead && !rebuysOpen && addons === 0;
  }

  private sell(table: TournamentTable, entry: Entry, isAddon: boolean, count: number): void {
    const { rebuy, addon, knockout } = this.tournament.settings;
    const chips = (isAddon ? addon! : rebuy!).chips * count * CHIP;
    entry[isAddon ? 'addons' : 'rebuys'] += count;
    if (!isAddon && isBusted(entry)) entry.bounty += knockout?.bounty ?? 0;
    entry.reserved += chips;
    if (!table.busy) return this.deliver(table, entry);
    table.tellOne(
      table.seats.indexOf(entry),
      xml('PendingReBuy', { amount: toAmount(chips), addon: isAddon }),
    );
  }

  private deliver(table: TournamentTable, entry: Entry): void {
    if (entry.reserved === 0) return;
    table.tell(xml('ChipsRebuy', { seat: table.seats.indexOf(entry), amount: toAmount(entry.reserved) }));
    entry.stack += entry.reserved;
    entry.reserved = 0;
  }

  private ask(table: TournamentTable, guests: readonly Entry[]): void {
    const { pace, times } = this.tournament.site;
    const moment = { time: times.buyIn, startTime: Date.now() };
    for (const entry of guests) {
      const cancel = pace.after(times.buyIn, () => this.decline(entry));
      this.asked.set(entry, () => {
        cancel();
        this.asked.delete(entry);
        if (!table.entries.some(each => this.asked.has(each))) table.question = undefined;
      });
    }
    const toXml = () => {
      const waiting = guests.filter(entry => this.asked.has(entry));
      const seats = waiting.map(entry => xml('Seat', { id: table.seats.indexOf(entry), balance: 0 }));
      return xml('WaitingForRebuy', moment, seats);
    };
    table.question = { toXml };
    table.tell(toXml());
  }
}
