import type { Account, Profile } from '../accounts/Account';
import { PEOPLE, type Person } from '../house/people';
import type { Cents } from '../money';
import { Random } from '../Random';
import { share } from '../rules/pots';
import { payHouse, type Site, tellMoney } from '../Site';
import { Entry } from './Entry';
import { divide, type Prize, prizesOf } from './prizes';
import { CHIP, type Draw, type Payment, priceOf, type TournamentSettings } from './TournamentSettings';

/** An eliminated player and the shares of their bounty. Players who split the pot also split the bounty. */
export interface Knockout {
  entry: Entry;
  shares: {
    winner: Entry;
    cash: Cents;
    /** The amount that is added to the winner's own bounty. */
    raised: Cents;
    jackpot: Cents;
  }[];
}

/** The prize of the bounty jackpot, as a number of bounties. */
export const JACKPOT_BOUNTIES = 5;

/** The players of a tournament: entries, final places and prizes. */
export class Field {
  readonly entries: Entry[] = [];
  /** Eliminated entries, in the order of their elimination. */
  readonly out: Entry[] = [];
  readonly random: Random;
  /** The multiplier and prizes that a windfall has drawn. */
  drawn: Draw | undefined;
  /** True once a prize has been paid. After that, the prize pool can't change. */
  closed = false;

  private readonly people: Person[];
  private invited = 0;

  constructor(
    private readonly site: Site,
    private readonly settings: TournamentSettings,
  ) {
    this.random = new Random(`${site.seed}/${settings.id}`);
    this.people = this.random.shuffled(PEOPLE);
  }

  get alive(): Entry[] {
    const out = new Set(this.out);
    return this.entries.filter(entry => !out.has(entry));
  }

  get remaining(): number {
    return this.entries.length - this.out.length;
  }

  /** All entries by rank: first the remaining ones by stack, then the eliminated ones by place. */
  get ranking(): Entry[] {
    return [...this.alive.toSorted((a, b) => b.stack - a.stack), ...this.out.toReversed()];
  }

  /** The number of entries. Before the minimum is reached, the minimum. */
  get size(): number {
    return Math.max(this.entries.length, this.settings.players.least);
  }

  get pool(): Cents {
    const { buyIn, rebuy, addon } = this.settings;
    if (this.drawn) return this.drawn[0] * priceOf(this.settings);
    const [ofRebuy, ofAddon] = [rebuy, addon].map(purchase => (purchase ? purchase.cost - purchase.fee : 0));
    const paid = this.size * buyIn + this.total('rebuys') * ofRebuy! + this.total('addons') * ofAddon!;
    return Math.max(paid, this.settings.guarantee ?? 0);
  }

  /** The total of all open and won bounties. Includes the players who are still missing to the minimum. */
  get bounties(): Cents {
    const missing = (this.size - this.entries.length) * (this.settings.knockout?.bounty ?? 0);
    return this.total('bounty') + this.total('bountiesWon') + missing;
  }

  get prizes(): Prize[] {
    const { satellite, finish } = this.settings;
    // These prizes are known only after the last hand.
    if (finish) return [];
    if (this.drawn) return divide(this.pool, this.drawn[2]).map(cash => ({ cash }));
    return prizesOf(this.pool, this.size, satellite);
  }

  total(figure: 'rebuys' | 'addons' | 'stack' | 'bounty' | 'bountiesWon'): number {
    return this.entries.reduce((sum, entry) => sum + entry[figure], 0);
  }

  of(account: Account): Entry[] {
    return this.entries.filter(entry => entry.account === account);
  }

  /** Returns the best place that an entry shares, or 0 if it is still playing. */
  placeOf({ peers }: Entry): number {
    const at = this.out.indexOf(peers.at(-1)!);
    return at < 0 ? 0 : this.entries.length - at;
  }

  addGuest(account: Account, payment: Payment): Entry {
    const number = this.of(account).length + 1;
    return this.add(Object.assign(new Entry(account, this.site.times.bank, account), { number, payment }));
  }

  /** Adds a house player. */
  addCompany(person = this.nextPerson()): Entry {
    return this.add(new Entry(person, this.site.times.bank, undefined, person));
  }

  draw(): void {
    const { draws = [] } = this.settings;
    let lot = this.random.fraction() * draws.reduce((sum, [, frequency]) => sum + frequency, 0);
    this.drawn ??= draws.find(([, frequency]) => (lot -= frequency) < 0);
  }

  /** Gives the bounty of an eliminated player to the winners. */
  knockOut(entry: Entry, winners: readonly Entry[]): Knockout {
    const { bounty, percent, jackpot: lottery } = this.settings.knockout!;
    const hit = this.random.fraction() * 100 < (lottery?.percent ?? 0);
    const jackpots = share(hit ? bounty * JACKPOT_BOUNTIES : 0, winners);
    const shares = share(entry.bounty, winners).map(([winner, part], at) => {
      const cash = Math.floor((part * percent) / 100);
      const raised = part - cash;
      const jackpot = jackpots[at]![1];
      winner.knockouts++;
      winner.bounty += raised;
      winner.bountiesWon += cash;
      winner.jackpotWon += jackpot;
      this.credit(winner, { cash: cash + jackpot });
      return { winner, cash, raised, jackpot };
    });
    entry.bounty = 0;
    return { entry, shares };
  }

  /**
   * Gives the entry its final place and its prize, or the amount of a deal. A winner keeps their own bounty.
   */
  rank(entry: Entry, agreed?: Cents): void {
    this.out.push(entry);
    entry.dealt = agreed !== undefined && !this.settings.finish;
    if (agreed !== undefined) this.pay(entry, { cash: agreed });
    entry.bountiesWon += entry.bounty;
    this.credit(entry, { cash: entry.bounty });
    entry.bounty = 0;
    const { prizes } = this;
    this.closed ||= this.remaining < prizes.length;
    if (!this.closed) return;
    // Late entries can add paid places. Also pay players who have already finished in one of them.
    for (const [at, prize] of prizes.entries()) {
      const placed = this.out[this.entries.length - 1 - at];
      if (!placed || placed.prize || placed.peers.some(peer => !this.out.includes(peer))) continue;
      const { peers } = placed;
      const whole = prizes.slice(at, at + peers.length).reduce((sum, { cash }) => sum + cash, 0);
      for (const [peer, cash] of share(whole, peers)) this.pay(peer, { ...prize, cash });
    }
  }

  private add(entry: Entry): Entry {
    const { settings } = this;
    entry.stack = settings.chips * CHIP;
    entry.bounty = settings.knockout?.bounty ?? 0;
    entry.spent = priceOf(settings);
    this.entries.push(entry);
    return entry;
  }

  private nextPerson(): Person {
    const round = Math.floor(this.invited / this.people.length);
    const person = this.people[this.invited++ % this.people.length]!;
    const names: Partial<Profile> = {
      uuid: `${person.uuid}-${round}`,
      nickname: person.nickname + (round + 1),
    };
    return round ? { ...person, ...names } : person;
  }

  private pay(entry: Entry, prize: Prize): void {
    entry.prize = prize;
    this.credit(entry, prize);
  }

  private credit({ account }: Entry, { cash, ticket }: Prize): void {
    if (!account || !(cash || ticket)) return;
    const { wallet } = this.settings;
    account.cash[wallet]! += cash;
    payHouse(this.site, wallet, -cash);
    if (ticket) account.tickets.push({ ...ticket });
    tellMoney(this.site, account, wallet);
  }
}
