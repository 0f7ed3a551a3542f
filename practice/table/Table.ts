import type { Account, Profile } from '../accounts/Account';
import { PEOPLE } from '../house/people';
import { type Cents, toAmount } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import type { GameRules } from '../rules/GameRules';
import type { RakeStep } from '../rules/pots';
import type { World } from '../World';
import { xml } from '../xml';
import { Dealer } from './Dealer';
import {
  balanceInfo,
  buyInLimits,
  flags,
  gameState,
  message,
  newPlayer,
  playerAction,
  profileXml,
  waitingList,
} from './messages';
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
    const seated = this.seatedOf(account);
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

  /** Tells a viewer the whole table, and from then on its changes. */
  watch(viewer: Viewer): void {
    this.viewers.add(viewer);
    viewer.send(
      message('<NewGameState/>', gameState(this, viewer.account), waitingList(this, viewer.account)),
    );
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

  /** The player gets up; from a hand that is played only when it is over. A place on the waiting list stays. */
  leave(account: Account): void {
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
    if (seated.out) return;
    if (!whenBlind && (!player || player.folded)) return this.setOut(seat);
    // One wish replaces the other: told of both, a client would show the first and get the second.
    Object.assign(seated, { outOnBigBlind: whenBlind, outNextHand: !whenBlind });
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
    if (this.isBroke(seated)) return this.offerChips(seat, true);
    const wasOut = seated.out;
    Object.assign(seated, {
      out: false,
      timedOut: false,
      leaving: false,
      outNextHand: false,
      outOnBigBlind: false,
    });
    if (wasOut) this.tell(me => playerAction(seat, me, xml('SitIn')));
    this.tellFlags(seat);
    this.dealer.wake();
  }

  waitForBigBlind(account: Account, waits: boolean): void {
    const seated = this.seatedOf(account);
    if (!seated) return;
    seated.waits = waits && (seated.owes.big || seated.owes.small);
    this.tellFlags(this.seatOf(account));
  }

  private tellFlags(seat: number): void {
    this.tellOne(seat, xml('GameFlagsChange', { flags: flags(this.seats[seat]!) }));
  }

  /** For what a client sends by itself: it may not have shown yet that the seat is gone, and that is no fault. */
  seatedOf(account: Account): Seated | undefined {
    return this.seats[this.seatOf(account)];
  }

  /** The player's seat; refuses who has none. */
  mine(account: Account): Seated {
    const seated = this.seatedOf(account);
    if (!seated) throw new Refusal('031', 'You have no seat at this table.');
    return seated;
  }

  // Chips

  /** Asks the player how many chips to buy. Without an answer in time a seat without chips is free again. */
  offerChips(seat: number, wantsIn = false): void {
    const seated = this.seats[seat]!;
    const { pace, times } = this.world;
    seated.offer?.cancel();
    const cancel = pace.after(times.buyIn, () => this.refuseChips(seated.account!));
    seated.offer = { started: Date.now(), wantsIn, cancel };
    for (const viewer of this.viewersOf(seated.account)) viewer.send(balanceInfo(this, seated));
  }

  refuseChips(account: Account): void {
    const seated = this.seatedOf(account);
    if (!seated) return;
    seated.offer?.cancel();
    seated.offer = undefined;
    if (this.isBroke(seated)) this.free(this.seatOf(account));
  }

  /** Who is all in is not, as long as the hand goes on. */
  private isBroke(seated: Seated): boolean {
    return !this.dealer.hand?.player(this.seats.indexOf(seated)) && seated.stack + seated.reserved === 0;
  }

  buyChips(account: Account, amount: Cents): void {
    const seated = this.mine(account);
    const { min, max, available } = buyInLimits(this, seated);
    if (max === 0) throw new Refusal('030', 'You have as many chips as you may buy.');
    if (amount > available) throw new Refusal('030', 'You do not have that much money.');
    if (amount < min || amount > max || amount === 0) {
      throw new Refusal('030', `You can buy between ${toAmount(min)} and ${toAmount(max)} here.`);
    }
    this.sell(seated, amount);
  }

  private sell(seated: Seated, amount: Cents): void {
    seated.offer?.cancel();
    seated.offer = undefined;
    seated.account!.cash[this.settings.wallet]! -= amount;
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
    const id = this.waiting.push(account);
    this.tell((_, viewer) =>
      xml('NewWaitingPlayer', { id, me: viewer === account || undefined }, profileXml(account, viewer)),
    );
    this.callWaiting();
    // Between two hands one of the house gets up.
    this.dealer.wake();
  }

  leaveWaitingList(account: Account): void {
    const id = this.waiting.indexOf(account) + 1;
    if (id === 0) return;
    this.waiting.splice(id - 1, 1);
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
      session.socket.send(xml('OpenTable', { id, mode, type: 'SINGLE_TABLE' }));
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
    const { refill, stack, firstBuyIn } = seated;
    if (refill && firstBuyIn > 0 && (stack === 0 || stack < (refill.below ?? firstBuyIn))) {
      const { minBuyIn, maxBuyIn } = this.settings;
      const amount = Math.min(maxBuyIn, Math.max(minBuyIn, refill.to ?? firstBuyIn)) - stack;
      if (amount > 0 && amount <= buyInLimits(this, seated).available) this.sell(seated, amount);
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
    } else if (seated.stack < big * 25) this.fillCompany(seat);
  }

  private get housePlayers(): Profile[] {
    return this.seats.flatMap(seated => (seated?.character ? [seated.profile] : []));
  }

  /** A house player buys chips. */
  private fillCompany(seat: number): void {
    const { big, minBuyIn, maxBuyIn } = this.settings;
    const wish = big * this.random.between(50, 100);
    const amount = Math.min(maxBuyIn, Math.max(minBuyIn, wish)) - this.seats[seat]!.stack;
    this.payHouse(-amount);
    this.addChips(seat, amount);
  }

  private inviteCompany(): void {
    const here = this.housePlayers.map(({ nickname }) => nickname);
    const guests = this.random.shuffled(PEOPLE).filter(({ nickname }) => !here.includes(nickname));
    const free = this.random.shuffled([...this.seats.keys()]).filter(seat => this.isFree(seat));
    // Whoever waits comes first, and a seat stays free where the house doesn't fill the table.
    let missing = this.waiting.length > 0 ? 0 : this.settings.company - here.length;
    if (this.settings.company < this.seats.length) missing = Math.min(missing, free.length - 1);
    for (const seat of free.slice(0, Math.max(0, missing))) {
      const guest = guests.pop()!;
      // In two steps, like anybody: to a client a seat is only reserved until chips are bought for it.
      this.seat(seat, new Seated(guest, 0, undefined, guest));
      this.fillCompany(seat);
    }
  }
}
