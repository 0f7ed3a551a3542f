import type { Account, Profile } from '../accounts/Account';
import { PEOPLE, type Person } from '../house/people';
import { type Cents, toAmount } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import type { GameRules } from '../rules/GameRules';
import type { RakeStep } from '../rules/pots';
import type { World } from '../World';
import { xml } from '../xml';
import { Dealer } from './Dealer';
import { balanceInfo, buyInLimits, flags, message, newPlayer, playerAction, profileXml } from './messages';
import { Seated } from './Seated';

export interface TableSettings {
  id: string;
  name: string;
  wallet: string;
  rules: GameRules;
  seats: number;
  small: Cents;
  big: Cents;
  minBuyIn: Cents;
  maxBuyIn: Cents;
  rake: readonly RakeStep[];
  /** How many seats the house fills. */
  company: number;
  password?: string;
}

/** Someone who watches a table, seated or not. */
export interface Viewer {
  readonly account: Account;
  readonly backlog: number;
  send(text: string): void;
}

/** Hands without the player after which a seat is free again. */
const PATIENCE = 60;

/** A cash table: its seats, who watches, who waits. Its dealer runs the hands. */
export class Table {
  readonly seats: (Seated | undefined)[];
  readonly viewers = new Set<Viewer>();
  readonly waiting: Account[] = [];
  readonly dealer = new Dealer(this);
  averagePot: Cents;

  /** Who has told the password. */
  private readonly admitted = new Set<Account>();
  private readonly random: Random;
  /** Seats held for players of the waiting list, with the end of the wait. */
  private readonly held = new Map<number, { account: Account; cancel: () => void }>();

  constructor(
    readonly world: World,
    readonly settings: TableSettings,
  ) {
    this.random = new Random(`${world.seed}/${settings.id}/company`);
    this.seats = Array.from({ length: settings.seats }, () => undefined);
    this.averagePot = settings.big * 12;
    this.inviteCompany();
  }

  /** Words that tell what is special about the table. */
  get attributes(): string[] {
    return this.settings.password ? ['PASSWORD'] : [];
  }

  get backlog(): number {
    return Math.max(0, ...[...this.viewers].map(viewer => viewer.backlog));
  }

  get playerCount(): number {
    return this.seats.filter(Boolean).length;
  }

  seatOf(account: Account): number {
    return this.seats.findIndex(seated => seated?.account === account);
  }

  isPresent(account: Account): boolean {
    return this.viewersOf(account).length > 0;
  }

  private viewersOf(account: Account | undefined): Viewer[] {
    return [...this.viewers].filter(viewer => viewer.account === account);
  }

  /** In front of a player, bets of this round included. */
  chipsAt(seated: Seated): Cents {
    const player = this.dealer.hand?.player(this.seats.indexOf(seated));
    return player ? player.stack + player.bet + player.dead : seated.stack;
  }

  chipsOf(account: Account): Cents {
    const seated = this.seats[this.seatOf(account)];
    return seated ? this.chipsAt(seated) + seated.reserved : 0;
  }

  /** All money on the table. */
  get total(): Cents {
    const pots = this.dealer.hand?.pots.reduce((sum, pot) => sum + pot.amount, this.dealer.hand.rake) ?? 0;
    return this.seats.reduce(
      (sum, seated) => sum + (seated ? this.chipsAt(seated) + seated.reserved : 0),
      pots,
    );
  }

  notePot(pot: Cents): void {
    this.averagePot = Math.round((this.averagePot * 9 + pot) / 10);
  }

  takeRake(amount: Cents): void {
    this.payHouse(amount);
  }

  // Telling

  watch(viewer: Viewer): void {
    this.viewers.add(viewer);
    for (const [seat, { account }] of this.held) {
      if (account === viewer.account) viewer.send(message(xml('TakeSeat', { seat })));
    }
    this.dealer.wake();
  }

  /** Tells everybody a change, each from the own seat. */
  tell(change: string | ((me: number, viewer: Account) => string)): void {
    for (const viewer of this.viewers) {
      const { account } = viewer;
      const text = typeof change === 'string' ? change : change(this.seatOf(account), account);
      if (text) viewer.send(message(text));
    }
  }

  /** Tells a change only to the player in a seat. */
  tellOne(seat: number, change: string): void {
    for (const viewer of this.viewersOf(this.seats[seat]?.account)) viewer.send(message(change));
  }

  // Seats

  /** Refuses who doesn't know the password. It is told once: later requests come without it. */
  checkPassword(account: Account, told: string | undefined): void {
    const { password } = this.settings;
    if (told === password) this.admitted.add(account);
    if (!password || this.admitted.has(account)) return;
    throw told
      ? new Refusal('023', 'The password is wrong.')
      : new Refusal('022', 'This table asks for a password.');
  }

  /** Gives the player a seat, any when none is named, and offers chips. */
  takeSeat(account: Account, wanted?: number): void {
    if (this.seatOf(account) >= 0) throw new Refusal('031', 'You have a seat at this table.');
    const seat = wanted ?? this.seats.findIndex((_, each) => this.isFree(each, account));
    if (!this.isFree(seat, account)) throw new Refusal('031', 'The seat is taken.');
    this.seat(seat, new Seated(account, this.world.times.bank, account));
    this.leaveWaitingList(account);
    this.offerChips(seat);
  }

  private isFree(seat: number, account?: Account): boolean {
    const holder = this.held.get(seat)?.account;
    return seat in this.seats && !this.seats[seat] && (!holder || holder === account);
  }

  private seat(seat: number, seated: Seated): void {
    this.seats[seat] = seated;
    this.tell((me, viewer) => newPlayer(this, seat, me, viewer));
  }

  /** Frees a seat and pays out its chips. */
  private free(seat: number): void {
    const seated = this.seats[seat]!;
    seated.offer?.cancel();
    this.seats[seat] = undefined;
    const chips = seated.stack + seated.reserved;
    if (seated.account) seated.account.cash[this.settings.wallet]! += chips;
    else this.payHouse(chips);
    this.tell((me, viewer) => newPlayer(this, seat, me, viewer));
    this.callWaiting();
  }

  /** The player gets up; from a hand that is played only when it is over. */
  leave(account: Account): void {
    this.leaveWaitingList(account);
    const seat = this.seatOf(account);
    const seated = this.seats[seat];
    if (!seated) return;
    if (!this.dealer.hand?.player(seat)) return this.free(seat);
    seated.leaving = true;
    seated.out = true;
    this.dealer.pass(seat);
  }

  sitOut(account: Account, whenBlind: boolean): void {
    const seat = this.seatOf(account);
    const seated = this.mine(account);
    const player = this.dealer.hand?.player(seat);
    if (whenBlind) seated.outOnBigBlind = true;
    else if (player && !player.folded) seated.outNextHand = true;
    else return this.setOut(seat);
    this.tellFlags(seat);
  }

  setOut(seat: number): void {
    const seated = this.seats[seat]!;
    Object.assign(seated, { out: true, outNextHand: false, outOnBigBlind: false });
    this.tell(me => playerAction(seat, me, xml('SitOut')));
    this.tellFlags(seat);
  }

  sitIn(account: Account): void {
    const seat = this.seatOf(account);
    const seated = this.mine(account);
    if (this.chipsAt(seated) + seated.reserved === 0) return this.offerChips(seat, true);
    const wasOut = seated.out;
    Object.assign(seated, { out: false, timedOut: false, outNextHand: false, outOnBigBlind: false });
    if (wasOut) this.tell(me => playerAction(seat, me, xml('SitIn')));
    this.tellFlags(seat);
    this.dealer.wake();
  }

  waitForBigBlind(account: Account, waits: boolean): void {
    const seated = this.mine(account);
    seated.waits = waits && (seated.owes.big || seated.owes.small);
    this.tellFlags(this.seatOf(account));
  }

  private tellFlags(seat: number): void {
    this.tellOne(seat, xml('GameFlagsChange', { flags: flags(this.seats[seat]!) }));
  }

  /** The player's seat; refuses who has none. */
  mine(account: Account): Seated {
    const seated = this.seats[this.seatOf(account)];
    if (!seated) throw new Refusal('031', 'You have no seat at this table.');
    return seated;
  }

  // Chips

  /** Asks the player how many chips to buy. Without an answer in time a seat without chips is free again. */
  offerChips(seat: number, wantsIn = false): void {
    const seated = this.seats[seat]!;
    const { pace, times } = this.world;
    seated.offer?.cancel();
    const cancel = pace.after(times.buyIn, () => this.refuseChips(seated));
    seated.offer = { started: Date.now(), wantsIn, cancel };
    for (const viewer of this.viewersOf(seated.account)) viewer.send(balanceInfo(this, seated));
  }

  refuseChips(seated: Seated): void {
    seated.offer?.cancel();
    seated.offer = undefined;
    const seat = this.seats.indexOf(seated);
    if (seat >= 0 && !this.dealer.hand?.player(seat) && seated.stack + seated.reserved === 0) this.free(seat);
  }

  /** The chips that the player may buy; refuses who has as many as that. */
  roomOf(seated: Seated): ReturnType<typeof buyInLimits> {
    const limits = buyInLimits(this, seated);
    if (limits.max === 0) throw new Refusal('030', 'You have as many chips as you may buy.');
    return limits;
  }

  buyChips(account: Account, amount: Cents): void {
    const seated = this.mine(account);
    const { min, max, available } = this.roomOf(seated);
    if (amount > available) throw new Refusal('030', 'You do not have that much money.');
    if (amount < min || amount > max || amount === 0) {
      throw new Refusal('030', `You can buy between ${toAmount(min)} and ${toAmount(max)} here.`);
    }
    seated.offer?.cancel();
    seated.offer = undefined;
    account.cash[this.settings.wallet]! -= amount;
    seated.stats.boughtIn += amount;
    seated.firstBuyIn ||= amount;
    this.addChips(this.seats.indexOf(seated), amount);
    this.dealer.wake();
  }

  /** Chips bought during a hand wait for its end. */
  private addChips(seat: number, amount: Cents): void {
    const seated = this.seats[seat]!;
    if (this.dealer.hand?.player(seat)) {
      seated.reserved += amount;
      this.tellOne(seat, xml('ReservedChipsChange', { amount: toAmount(amount) }));
    } else {
      seated.stack += amount;
      this.tell(xml('ChipsRebuy', { seat, amount: toAmount(amount) }));
    }
  }

  private payHouse(amount: Cents): void {
    const { house } = this.world;
    house[this.settings.wallet] = (house[this.settings.wallet] ?? 0) + amount;
  }

  // The waiting list

  joinWaitingList(account: Account): void {
    if (this.seatOf(account) >= 0 || this.waiting.includes(account)) return;
    const id = this.waiting.push(account) - 1;
    this.tell((_, viewer) =>
      xml('NewWaitingPlayer', { id, me: viewer === account || undefined }, profileXml(account, viewer)),
    );
    this.callWaiting();
  }

  leaveWaitingList(account: Account): void {
    const id = this.waiting.indexOf(account);
    if (id < 0) return;
    this.waiting.splice(id, 1);
    for (const [seat, { account: holder, cancel }] of this.held) {
      if (holder !== account) continue;
      cancel();
      this.held.delete(seat);
    }
    this.tell((_, viewer) => xml('NewWaitingPlayer', { id, me: viewer === account || undefined }));
    this.callWaiting();
  }

  /** Offers free seats to those who wait, in their order, each for as long as buying chips may take. */
  private callWaiting(): void {
    const called = [...this.held.values()].map(({ account }) => account);
    for (const account of this.waiting.filter(each => !called.includes(each))) {
      const seat = this.seats.findIndex((_, at) => this.isFree(at));
      if (seat < 0) return;
      const cancel = this.world.pace.after(this.world.times.buyIn, () => this.leaveWaitingList(account));
      this.held.set(seat, { account, cancel });
      this.call(account, seat);
    }
  }

  /** Tells a player of a free seat, at the table or in the lobby. */
  private call(account: Account, seat: number): void {
    const { id, wallet: mode } = this.settings;
    const viewers = this.viewersOf(account);
    for (const viewer of viewers) viewer.send(message(xml('TakeSeat', { seat })));
    if (viewers.length > 0) return;
    for (const { session } of this.world.sockets) {
      if (session?.account !== account || session.place !== 'lobby') continue;
      session.socket.send(xml('OpenTable', { id, mode, type: 'SINGLE_TABLE', uiReferrer: 'WAITING_LIST' }));
    }
  }

  // Between two hands

  tidy(): void {
    this.seats.forEach((seated, seat) => {
      if (!seated) return;
      if (seated.leaving || seated.missed > PATIENCE) return this.free(seat);
      if (seated.outNextHand) this.setOut(seat);
      if (seated.reserved > 0) {
        const amount = seated.reserved;
        seated.reserved = 0;
        this.addChips(seat, amount);
      }
      if (seated.account) this.refill(seat, seated);
      else this.renewCompany(seat, seated);
    });
    this.inviteCompany();
  }

  private refill(seat: number, seated: Seated): void {
    const { refill, account, stack } = seated;
    if (refill && stack <= refill.when && stack < refill.to) {
      const { min, max, available } = buyInLimits(this, seated);
      const amount = Math.min(max, Math.max(min, refill.to - stack));
      if (amount > 0 && amount <= available) this.buyChips(account!, amount);
    }
    if (seated.stack === 0 && !seated.offer) this.offerChips(seat);
  }

  /** House players buy more chips when they run short, and go when they have won enough. */
  private renewCompany(seat: number, seated: Seated): void {
    const { big, maxBuyIn } = this.settings;
    // One gets up for each who waits.
    const crowded = this.waiting.length > this.held.size || this.housePlayers.length > this.settings.company;
    if (crowded || seated.stack > maxBuyIn * 3 || (seated.stack === 0 && this.random.below(3) === 0)) {
      this.free(seat);
    } else if (seated.stack < big * 25) {
      const amount = this.houseBuyIn() - seated.stack;
      this.payHouse(-amount);
      this.addChips(seat, amount);
    }
  }

  private get housePlayers(): Profile[] {
    return this.seats.flatMap(seated => (seated?.character ? [seated.profile] : []));
  }

  private houseBuyIn(): Cents {
    const { big, minBuyIn, maxBuyIn } = this.settings;
    const wish = big * this.random.between(50, 100);
    return Math.min(maxBuyIn, Math.max(minBuyIn, wish));
  }

  private inviteCompany(): void {
    const here = this.housePlayers.map(({ nickname }) => nickname);
    const guests = this.random.shuffled(PEOPLE).filter(({ nickname }) => !here.includes(nickname));
    const free = this.random.shuffled([...this.seats.keys()]).filter(seat => this.isFree(seat));
    // Whoever waits comes first, and a seat stays free where the house doesn't fill the table.
    let missing = this.waiting.length > 0 ? 0 : this.settings.company - here.length;
    if (this.settings.company < this.seats.length) missing = Math.min(missing, free.length - 1);
    for (const seat of free.slice(0, Math.max(0, missing))) this.seat(seat, this.guest(guests.pop()!));
  }

  private guest(person: Person): Seated {
    const seated = new Seated(person, 0, undefined, person);
    seated.stack = this.houseBuyIn();
    this.payHouse(-seated.stack);
    return seated;
  }
}
