import type { Account } from '../accounts/Account';
import { chatter } from '../house/chatter';
import { PEOPLE, type Person } from '../house/people';
import { type Cents, toAmount } from '../money';
import { Random } from '../Random';
import { earn, POINTS_A_HAND } from '../promotions/levels';
import { Refusal } from '../Refusal';
import type { Hand } from '../rules/Hand';
import { payHouse, type Site, tellInLobby, tellMoney } from '../Site';
import type { Answers } from '../sockets/Answers';
import { xml } from '../xml';
import { BaseTable, type Viewer } from './BaseTable';
import { playerAction } from './changes';
import type { News } from './Dealer';
import { jackpotXml, payBadBeat } from './jackpot';
import { balanceInfo, buyInLimits, message, nameAt, profileXml, restriction } from './messages';
import { CHOOSING, JACKPOT_RAIN } from './pauses';
import { Seated } from './Seated';
import { groupOf, purseOf, type TableSettings } from './TableSettings';

/** The number of missed hands after which the player loses the seat. */
const PATIENCE = 60;

/** Time between changes at a table without viewers, in milliseconds. */
const DRIFT = 20_000;

/** Cash table. Handles buy-ins, the waiting list and the number of house players. */
export class Table extends BaseTable {
  /** For a fast-fold pool: the entry that plays at this table. */
  readonly entryId?: string | undefined;
  /** Requests that only this kind of table answers. */
  readonly answers: Answers<never> = {};
  /** Players who have entered the correct password. */
  private readonly admitted = new Set<Account>();
  private readonly random: Random;
  /** Seats that are reserved for players on the waiting list. */
  private readonly held = new Map<number, { account: Account; cancel: () => void }>();
  /** The number of house players that the table should have. */
  private company: number;
  private drifted = Date.now();

  constructor(site: Site, settings: TableSettings) {
    super(site, settings);
    this.random = new Random(`${site.seed}/${settings.id}/company`);
    this.company = settings.company;
    if (settings.lively) this.averagePot = settings.big * this.random.between(6, 22);
    this.dealer.scripts.push(...(settings.scripts ?? []));
    Object.keys(settings.house ?? {}).forEach((seat, at) => this.invite(Number(seat), PEOPLE[at]!));
    this.inviteCompany();
  }

  get hasFreeSeat(): boolean {
    return this.seats.some((_, seat) => this.isFree(seat));
  }

  chipsOf(account: Account): Cents {
    const seated = this.seatedOf(account);
    return seated ? this.chipsAt(seated) + seated.reserved : 0;
  }

  override watch(viewer: Viewer): void {
    super.watch(viewer);
    for (const [seat, { account }] of this.held) {
      if (account === viewer.account) viewer.send(message(xml('TakeSeat', { seat })));
    }
    const seat = this.seatOf(viewer.account);
    if (this.seats[seat]?.out) this.tellRest(seat);
  }

  /** Simulates what has changed while nobody watched. Deals no hands. */
  drift(): void {
    const { lively, company, big } = this.settings;
    const idle = this.viewers.size === 0 && !this.dealer.hand && !this.seats.some(seated => seated?.account);
    if (!lively || !idle || company === 0 || Date.now() - this.drifted < DRIFT) return;
    this.drifted = Date.now();
    this.company = Math.max(1, Math.min(company + this.random.between(-1, 1), this.seats.length - 1));
    this.notePot(big * this.random.between(2, 30));
    this.tidy();
  }

  /** Refuses a player who does not know the password. The client sends it only once. */
  checkPassword(account: Account, told: string | undefined): void {
    const { password } = this.settings;
    if (told === password) this.admitted.add(account);
    if (!password || this.admitted.has(account)) return;
    throw told
      ? new Refusal('023', 'The password is wrong.')
      : new Refusal('022', 'This table is password-protected.');
  }

  /** Gives the player a seat and offers chips. Without `wanted`, it takes any free seat. */
  takeSeat(account: Account, wanted?: number): void {
    if (this.seatOf(account) >= 0) throw new Refusal('031', 'You already have a seat at this table.');
    const seat = wanted ?? this.seats.findIndex((_, each) => this.isFree(each, account));
    if (!this.isFree(seat, account)) throw new Refusal('031', 'This seat is taken.');
    this.seat(seat, new Seated(account, this.site.times.bank, account));
    this.leaveWaitingList(account);
    this.offerChips(seat);
  }

  private isFree(seat: number, account?: Account): boolean {
    const holder = this.held.get(seat)?.account;
    return seat in this.seats && !this.seats[seat] && (!holder || holder === account);
  }

  /** Frees a seat and pays back its chips. */
  private free(seat: number): void {
    const seated = this.seats[seat]!;
    seated.offer?.cancel();
    const { account } = seated;
    const chips = seated.stack + seated.reserved;
    // Otherwise, the lobby would count these chips twice: as cash and as chips in play.
    seated.stack = seated.reserved = 0;
    if (account) this.payBack(account, chips);
    else this.payHouse(chips);
    this.seat(seat, undefined);
    this.callWaiting();
    this.dealer.pass(seat);
  }

  /** The player leaves the seat, after the current hand if they are in it. They stay on the waiting list. */
  leave(account: Account): void {
    const seat = this.seatOf(account);
    const seated = this.seats[seat];
    if (!seated) return;
    if (!this.dealer.hand?.player(seat)) return this.free(seat);
    seated.leaving = true;
    seated.out = true;
    this.dealer.pass(seat);
    this.afterAct(seat);
  }

  /**
   * Pays back the chips of a player who has left and folded. The seat stays taken until the end of the hand.
   */
  override afterAct(seat: number): void {
    const seated = this.seats[seat];
    const player = this.dealer.hand?.player(seat);
    if (!seated?.leaving || !player?.folded) return;
    const chips = player.stack + player.aside;
    player.stack = player.aside = 0;
    seated.stack -= chips;
    this.payBack(seated.account!, chips);
  }

  private payBack(account: Account, chips: number): void {
    if (chips <= 0) return;
    const purse = purseOf(this.settings);
    account.cash[purse]! += chips;
    tellMoney(this.site, account, purse);
  }

  sitOut(account: Account, whenBlind: boolean): void {
    const seat = this.seatOf(account);
    const seated = this.mine(account);
    const player = this.dealer.hand?.player(seat);
    if (seated.out) return;
    // Before a hand, a turn is always the offer of a blind.
    if (!this.dealer.hand && this.dealer.turns.has(seat)) return this.dealer.pass(seat);
    if (!whenBlind && (!player || player.folded)) {
      this.setOut(seat);
      // In open-face, the player may also have an open question about the cap.
      return this.dealer.pass(seat);
    }
    // Each choice replaces the other. Otherwise, the client would show one and the server would use the
    // other.
    Object.assign(seated, { outOnBigBlind: whenBlind, outNextHand: !whenBlind });
    this.tellFlags(seat);
  }

  sitIn(account: Account): void {
    const seat = this.seatOf(account);
    const seated = this.mine(account);
    if (this.tellRest(seat)) return this.tellFlags(seat);
    if (this.isBroke(seated)) return this.offerChips(seat, true);
    const wasOut = seated.out;
    Object.assign(seated, {
      out: false,
      timedOut: false,
      leaving: false,
      outNextHand: false,
      outOnBigBlind: false,
    });
    const player = this.dealer.hand?.player(seat);
    // If the player's hand is still live, they continue it without waiting for the big blind.
    if (player && !player.folded) seated.waits = seated.mayWait = false;
    if (wasOut) this.tell(me => playerAction(seat, me, xml('SitIn')));
    this.tellFlags(seat);
    this.dealer.wake();
  }

  /**
   * If the player has reached their session limits, tells them how long the break lasts. Returns true during
   * the break, when they are not dealt in.
   */
  private tellRest(seat: number): boolean {
    const account = this.seats[seat]?.account;
    const rest = account ? this.site.limits.rest(account, this.settings.wallet) : 0;
    if (rest > 0) this.tellOne(seat, restriction(seat, rest));
    return rest > 0;
  }

  waitForBigBlind(account: Account, waits: boolean): void {
    const seated = this.seatedOf(account);
    if (!seated) return;
    const seat = this.seatOf(account);
    seated.waits = waits && seated.mayWait;
    this.tellFlags(seat);
    const offered = this.dealer.turns.get(seat)?.choices.some(({ name }) => name === 'WaitForBigBlind');
    if (seated.waits && offered) this.dealer.pass(seat);
  }

  /**
   * Asks the player how many chips to buy. A player without chips loses the seat if they do not answer in
   * time.
   */
  offerChips(seat: number, wantsIn = false, silently = false): void {
    const seated = this.seats[seat]!;
    const { pace, times } = this.site;
    seated.offer?.cancel();
    const cancel = pace.after(times.buyIn, () => this.refuseChips(seated.account!));
    seated.offer = { started: Date.now(), wantsIn, cancel };
    if (silently) return;
    for (const viewer of this.viewersOf(seated.account)) viewer.send(balanceInfo(this, seated));
  }

  refuseChips(account: Account): void {
    const seated = this.seatedOf(account);
    if (!seated) return;
    seated.offer?.cancel();
    seated.offer = undefined;
    if (this.isBroke(seated)) this.free(this.seatOf(account));
  }

  /** True if the player has no chips. An all-in player still counts as having chips. */
  private isBroke(seated: Seated): boolean {
    return !this.dealer.hand?.player(this.seats.indexOf(seated)) && seated.stack + seated.reserved === 0;
  }

  buyChips(account: Account, amount: Cents): void {
    const seated = this.mine(account);
    const { min, max, available } = buyInLimits(this, seated);
    if (amount > this.site.limits.left(account, this.settings.wallet)) {
      throw new Refusal('030', 'This is more than your limit for this session.');
    }
    if (max === 0) throw new Refusal('030', 'You already have the maximum number of chips.');
    if (amount > available) throw new Refusal('030', "You don't have enough money.");
    if (amount < min || amount > max || amount === 0) {
      throw new Refusal('030', `You can buy between ${toAmount(min)} and ${toAmount(max)} here.`);
    }
    this.sell(seated, amount);
  }

  /** Takes a seat and buys chips. If the purchase fails, the seat is free again. */
  join(account: Account, amount: Cents): void {
    this.takeSeat(account);
    try {
      this.buyChips(account, amount);
    } catch (refusal) {
      this.refuseChips(account);
      throw refusal;
    }
  }

  private sell(seated: Seated, amount: Cents): void {
    seated.offer?.cancel();
    seated.offer = undefined;
    const account = seated.account!;
    const purse = purseOf(this.settings);
    account.cash[purse]! -= amount;
    seated.stats.boughtIn += amount;
    seated.firstBuyIn ||= amount;
    this.addChips(this.seats.indexOf(seated), amount);
    tellMoney(this.site, account, purse);
    this.dealer.wake();
  }

  /** Adds chips to a seat. During a hand, they are reserved until it ends. */
  private addChips(seat: number, amount: Cents): void {
    const seated = this.seats[seat]!;
    if (this.dealer.hand?.player(seat)) {
      seated.reserved += amount;
      this.tellOne(seat, xml('ReservedChipsChange', { amount: toAmount(amount) }));
    } else {
      if (!seated.stack) seated.choosesUntil = this.dealer.toldBy + CHOOSING;
      seated.stack += amount;
      this.tell(xml('ChipsRebuy', { seat, amount: toAmount(amount) }));
    }
  }

  private payHouse(amount: Cents): void {
    payHouse(this.site, purseOf(this.settings), amount);
  }

  joinWaitingList(account: Account): void {
    if (this.seatOf(account) >= 0 || this.waiting.includes(account)) return;
    const id = this.waiting.push(account);
    this.tell((_, viewer) =>
      xml('NewWaitingPlayer', { id, me: viewer === account || undefined }, profileXml(account, viewer)),
    );
    this.callWaiting();
    // A house player leaves between two hands to make room.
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

  /** Offers free seats to waiting players, in order. Each offer has the same time limit as a buy-in. */
  private callWaiting(): void {
    const called = [...this.held.values()].map(({ account }) => account);
    for (const account of this.waiting.filter(each => !called.includes(each))) {
      const seat = this.seats.findIndex((_, at) => this.isFree(at));
      if (seat < 0) return;
      const cancel = this.site.pace.after(this.site.times.buyIn, () => this.leaveWaitingList(account));
      this.held.set(seat, { account, cancel });
      this.call(account, seat);
    }
  }

  /** Tells a player about a free seat, at the table or in the lobby. */
  private call(account: Account, seat: number): void {
    const viewers = this.viewersOf(account);
    for (const viewer of viewers) viewer.send(message(xml('TakeSeat', { seat })));
    if (viewers.length > 0) return;
    tellInLobby(this.site, account, this.openingXml());
  }

  /** Returns the message that opens the table in the client. */
  openingXml(uiReferrer?: string): string {
    const { id, wallet: mode } = this.settings;
    return xml('OpenTable', {
      id,
      entryId: this.entryId,
      mode,
      type: 'SINGLE_TABLE',
      groupId: groupOf(this.settings),
      uiReferrer,
    });
  }

  prepare(): boolean {
    this.tidy();
    return this.viewers.size > 0;
  }

  *afterWin(hand: Hand): Iterable<News> {
    const { site, settings } = this;
    if (settings.chatty) this.chat(hand);
    if (!settings.jackpotFee) return;
    site.jackpot += hand.fee;
    const change = payBadBeat(this, hand);
    if (change) yield { kind: 'news', change, pause: JACKPOT_RAIN };
    yield { kind: 'news', change: jackpotXml(site), pause: 0 };
  }

  afterHand(hand: Hand): void {
    const { limits } = this.site;
    const { wallet } = this.settings;
    this.payHouse(hand.taken);
    this.notePot(hand.players.reduce((sum, { spent }) => sum + spent, 0));
    for (const player of hand.players) {
      const seated = this.seats[player.seat]!;
      const { account } = seated;
      if (!account) continue;
      earn(this.site, account, POINTS_A_HAND);
      account.efforts.note(hand, player, this.settings.rules.game, seated.gain > 0);
      limits.note(account, wallet, seated.gain);
      if (limits.left(account, wallet) > 0) continue;
      seated.outNextHand = !seated.out;
      const notice = limits.toXml(
        account,
        'LimitsOnPokerSessionsNotification',
        'You have reached your limit for this session.',
      );
      for (const viewer of this.viewersOf(account)) viewer.send(notice);
    }
  }

  private notePot(pot: Cents): void {
    this.averagePot = Math.round((this.averagePot * 9 + pot) / 10);
  }

  /** Sometimes, a house player comments on a large pot between two players. */
  private chat(hand: Hand): void {
    const random = new Random(`${this.site.seed}/${this.dealer.historyId}/chat`);
    const winner = this.dealer.result!.wins[0]?.seat;
    if (winner === undefined) return;
    const loser = hand.players
      .filter(({ seat }) => seat !== winner)
      .toSorted((a, b) => b.spent - a.spent)[0]!;
    const won = random.below(2) === 0;
    const [seat, other] = won ? [winner, loser.seat] : [loser.seat, winner];
    const { character, profile } = this.seats[seat]!;
    if (!character || loser.spent < this.settings.big * 6 || random.below(2) === 0) return;
    const change = chatter(won ? 'won' : 'lost', nameAt(this, seat), seat, other, random);
    this.tell((_, viewer) => (viewer.muted.has(profile.uuid) ? '' : change));
  }

  tidy(): void {
    this.seats.forEach((seated, seat) => {
      if (!seated) return;
      if (seated.leaving || seated.missed > PATIENCE) return this.free(seat);
      if (seated.outNextHand || (!seated.out && this.tellRest(seat))) this.setOut(seat);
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
      const { minBuyIn, maxBuyIn, wallet } = this.settings;
      const allowed = this.site.limits.left(seated.account!, wallet);
      const amount = Math.min(maxBuyIn, Math.max(minBuyIn, refill.to ?? firstBuyIn)) - stack;
      if (amount > 0 && amount <= Math.min(buyInLimits(this, seated).available, allowed))
        this.sell(seated, amount);
    }
    if (seated.stack > 0 || seated.offer) return;
    // Keep the seat, but send no offer to a player who has just reached their limit.
    this.offerChips(seat, false, !this.site.limits.left(seated.account!, this.settings.wallet));
  }

  /** House players buy more chips when they have few, and leave after winning enough. */
  private renewCompany(seat: number, { stack }: Seated): void {
    const { minBuyIn, maxBuyIn, house } = this.settings;
    // One house player leaves for each player who waits.
    const crowded = this.waiting.length > this.held.size || this.housePlayers.length > this.company;
    const done = stack > maxBuyIn * 3 || (stack === 0 && this.random.below(3) === 0);
    if (!house && (crowded || done)) this.free(seat);
    else if (stack <= (house ? 0 : minBuyIn * 0.6)) this.fillCompany(seat);
  }

  private get housePlayers(): string[] {
    return this.seats.flatMap(seated => (seated?.character ? [seated.profile.nickname] : []));
  }

  /** Buys chips for a house player. */
  private fillCompany(seat: number): void {
    const { big, minBuyIn, maxBuyIn, house } = this.settings;
    const seated = this.seats[seat]!;
    const wish = Math.round((maxBuyIn * this.random.between(50, 100)) / 100 / big) * big;
    const amount = (house?.[seat] ?? Math.min(maxBuyIn, Math.max(minBuyIn, wish))) - seated.stack;
    seated.stats.boughtIn += amount;
    this.payHouse(-amount);
    this.addChips(seat, amount);
  }

  private inviteCompany(): void {
    const here = this.housePlayers;
    const guests = this.random.shuffled(PEOPLE).filter(({ nickname }) => !here.includes(nickname));
    const free = this.random.shuffled([...this.seats.keys()]).filter(seat => this.isFree(seat));
    // Keep free seats for waiting players. Also keep one seat free, unless a guest would sit alone.
    let missing = this.waiting.length > 0 || this.settings.house ? 0 : this.company - here.length;
    if (this.company < this.seats.length) {
      const alone = free.length === this.seats.length - 1;
      missing = Math.min(missing, Math.max(free.length - 1, alone ? 1 : 0));
    }
    for (const seat of free.slice(0, Math.max(0, missing))) this.invite(seat, guests.pop()!);
  }

  /**
   * Adds a house player in two steps, like any player. Clients show a seat as reserved until its player buys
   * chips.
   */
  private invite(seat: number, guest: Person): void {
    this.seat(seat, new Seated(guest, 0, undefined, guest));
    this.fillCompany(seat);
  }
}
