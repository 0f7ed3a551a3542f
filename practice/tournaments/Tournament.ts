import type { Account } from '../accounts/Account';
import type { Person } from '../house/people';
import type { Cents } from '../money';
import { Refusal } from '../Refusal';
import { type Site, tellInLobby } from '../Site';
import type { Script } from '../table/Script';
import { xml } from '../xml';
import { Clock } from './Clock';
import { Deal } from './Deal';
import type { Entry } from './Entry';
import { FastTournamentTable } from './FastTournamentTable';
import { Field } from './Field';
import { Floor } from './Floor';
import { tournamentStarted } from './messages';
import { charge, paymentNamed } from './payments';
import { divide } from './prizes';
import { Rebuys } from './Rebuys';
import { Rematch } from './Rematch';
import { keepResult } from './results';
import { knockoutPayouts, knockoutTime, ranked } from './tableMessages';
import { kindOf, mostEntries, type Payment, priceOf, type TournamentSettings } from './TournamentSettings';
import type { Status, TournamentState } from './TournamentState';
import { TournamentTable } from './TournamentTable';

/** The settings, with the class of the tables where the usual dealer doesn't know the game. */
export type TournamentKind = TournamentSettings & { table?: typeof TournamentTable };

const SEATING = 6000;
/** Long enough for a windfall's reel. */
const DRAWING = 13_500;
const ARRIVAL = 1200;
/** Where nothing waits, minutes would be thousands of hands. */
const INSTANT_HANDS = 12;
const FIRST_FREE_ID = 3001;
/** The tables stay open for a last word. */
const CLOSING = 2 * 60_000;

/** A tournament from its registration to its last prize. Hands are dealt only once a guest plays or watches. */
export class Tournament implements TournamentState {
  readonly field: Field;
  readonly clock: Clock;
  readonly floor: Floor;
  readonly rebuys: Rebuys = new Rebuys(this, () => this.review());
  /** For the next hands that a guest plays. */
  readonly scripts: Script[];
  /** Who has told the password. */
  readonly admitted = new Set<Account>();
  end: number | undefined;

  private begun = false;
  private startTime: number | undefined;
  private stopWaiting = () => {};
  private dealAnnounced = false;
  /** Guests who are out, but whose places depend on those who may still come. */
  private readonly unplaced = new Set<Entry>();

  /** Makes a tournament and adds it to those of the site. */
  static announce(site: Site, settings: TournamentKind, all: Tournament[]): Tournament {
    // The id of a windfall stands for all its games, and none of them has it.
    const own = settings.draws &&
      !settings.kind && { id: String(FIRST_FREE_ID + all.length), kind: settings.id };
    const tournament = new Tournament(site, { ...settings, ...own }, all);
    all.push(tournament);
    if (settings.startsIn === 0) tournament.begin();
    return tournament;
  }

  private constructor(
    readonly site: Site,
    readonly settings: TournamentKind,
    /** All tournaments of the site; the next of this kind joins them. */
    private readonly all: Tournament[],
  ) {
    const { fastFold, company, scripts = [] } = settings;
    const { table: Table = fastFold ? FastTournamentTable : TournamentTable } = settings;
    this.field = new Field(site, settings);
    this.clock = new Clock(site.pace, settings, () => this.ring());
    this.floor = new Floor(this, (...place) => new Table(this, () => this.review(), ...place));
    this.scripts = [...scripts];
    while (this.field.entries.length < company) this.field.addCompany();
  }

  get tables(): TournamentTable[] {
    return this.floor.tables;
  }

  get status(): Status {
    if (!this.begun) return 'REGISTERING';
    if (this.end) return 'COMPLETED';
    if (!this.clock.now) return 'SEATING';
    if (this.tables[0]?.question instanceof Deal) return 'DEALING';
    return this.comersWelcome ? 'LATE_REG' : 'RUNNING';
  }

  get start(): number | undefined {
    const { startsIn } = this.settings;
    const due = !this.begun && !this.hasGuests && (this.startTime ?? 0) <= Date.now();
    // On the full minute.
    if (startsIn && due) this.startTime = Math.ceil(Date.now() / 60_000 + startsIn) * 60_000;
    return this.startTime;
  }

  get seating(): number {
    const { seating, draws, startsIn } = this.settings;
    return seating ?? (draws ? DRAWING : startsIn === 0 ? 0 : SEATING);
  }

  get rebuysOpen(): boolean {
    const { rebuy } = this.settings;
    return !!rebuy && !this.field.closed && !this.clock.isPast(rebuy.levels);
  }

  get addonAhead(): boolean {
    const { rebuy, addon } = this.settings;
    return !!addon && !!rebuy && !this.field.closed && this.clock.number <= rebuy.levels;
  }

  get mayDeal(): boolean {
    const settled = !this.comersWelcome && !this.rebuysOpen && !this.addonAhead;
    return !!this.settings.dealMaking && this.begun && !this.end && this.tables.length === 1 && settled;
  }

  private get comersWelcome(): boolean {
    const { lateLevels } = this.settings;
    return !this.begun || (lateLevels > 0 && !this.field.closed && !this.clock.isPast(lateLevels));
  }

  /** No more hands are dealt: the last level is over, or everybody who is left has won a ticket. */
  private get decided(): boolean {
    const { finish, satellite } = this.settings;
    const { prizes, remaining } = this.field;
    if (satellite && !this.comersWelcome && prizes[remaining - 1]?.ticket) return true;
    return !!finish && this.clock.isPast(finish);
  }

  private get hasGuests(): boolean {
    return this.field.entries.some(({ account }) => account);
  }

  private get attended(): boolean {
    return this.hasGuests || this.tables.some(({ viewers }) => viewers.size > 0);
  }

  // Registration

  has(account: Account): boolean {
    return this.field.of(account).length > 0;
  }

  /** `confirm` is called when the entries are paid for, before anything follows from them. */
  register(account: Account, request: Record<string, string> = {}, confirm = () => {}): void {
    const { field, settings, site } = this;
    const mine = field.of(account);
    const several = settings.entries?.type === 'MULTI_ENTRY';
    const count = several ? Math.max(1, Math.trunc(Number(request.entries)) || 1) : 1;
    if (!this.comersWelcome) throw new Refusal('030', 'The registration has ended.');
    if (mine.length + count > mostEntries(settings) || (!several && mine.some(each => !field.placeOf(each))))
      throw new Refusal('030', 'You have registered already.');
    if (field.entries.length + count > settings.players.most)
      throw new Refusal('030', 'The tournament is full.');
    this.checkPassword(account, request.password);
    const payment = paymentNamed(settings, request.type);
    charge(site, account, settings, payment, priceOf(settings), count);
    const { start } = this;
    const entries = Array.from({ length: count }, () => field.addGuest(account, payment));
    // A windfall is waited for at its table.
    if (this.begun || settings.draws) this.floor.seatAll();
    confirm();
    for (const entry of entries) this.floor.call(entry);
    if (this.begun) this.review();
    else this.wait(start);
  }

  /** Gives the money back, and tells for which entries. */
  unregister(account: Account): Entry[] {
    const { field, settings, site } = this;
    const mine = field.of(account);
    if (mine.length === 0) throw new Refusal('030', 'You have not registered.');
    if (this.begun) throw new Refusal('030', 'The tournament has started.');
    for (const entry of mine) {
      const table = this.floor.tableOf(entry);
      table?.dismiss(account, '<CloseTable/>');
      table?.remove(entry);
      field.entries.splice(field.entries.indexOf(entry), 1);
      charge(site, account, settings, entry.payment, priceOf(settings), -1);
    }
    if (!this.hasGuests) this.stopWaiting();
    return mine;
  }

  private checkPassword(account: Account, told: string | undefined): void {
    const { password } = this.settings;
    if (told === password) this.admitted.add(account);
    if (!password || this.admitted.has(account)) return;
    throw told
      ? new Refusal('023', 'The password is wrong.')
      : new Refusal('022', 'This tournament asks for a password.');
  }

  /** For the time of the start, or for the next house player. */
  private wait(start: number | undefined): void {
    const { field, settings, site } = this;
    this.stopWaiting();
    if (start) this.stopWaiting = site.pace.after(start - Date.now(), () => this.begin());
    else if (field.entries.length >= settings.players.least) this.begin();
    else {
      this.stopWaiting = site.pace.after(settings.arrival ?? ARRIVAL, () => {
        field.addCompany();
        if (settings.draws) this.floor.seatAll();
        this.wait(undefined);
      });
    }
  }

  // Playing

  /** Starts it now; the house takes the seats that are missing. */
  begin(followed = this.settings.startsIn !== 0): void {
    const { field, settings, floor } = this;
    this.stopWaiting();
    while (field.entries.length < settings.players.least) field.addCompany();
    this.begun = true;
    this.startTime = Date.now();
    field.draw();
    floor.seatAll();
    this.clock.begin(this.seating);
    for (const account of new Set(field.entries.map(entry => entry.account))) {
      if (account && !settings.draws) tellInLobby(this.site, account, tournamentStarted(this));
    }
    if (!settings.draws) for (const entry of field.entries) floor.call(entry);
    if (followed) this.follower();
    this.review();
  }

  /** A new tournament of this kind. */
  follower(more: Partial<TournamentSettings> = {}): Tournament {
    const id = String(FIRST_FREE_ID + this.all.length);
    const settings = { ...this.settings, id, kind: kindOf(this.settings), scripts: [], ...more };
    return Tournament.announce(this.site, settings, this.all);
  }

  /** Ends the seating, a level or a break now. */
  nextLevel(): void {
    this.clock.advance();
    for (const table of this.tables) table.hands = 0;
    this.review();
  }

  private ring(): void {
    if (this.attended || !this.clock.now) this.nextLevel();
    else this.clock.advance(0);
  }

  /** Does whatever is due at the tables that are between two hands. */
  review(): void {
    const { field, floor, clock, settings, site } = this;
    const isFree = (table: TournamentTable) => !table.busy && !table.question;
    if (clock.now && !this.end) {
      for (const table of this.tables.filter(isFree)) if (!this.rebuys.serve(table)) this.eliminate(table);
      const smallestFirst = this.tables.filter(isFree).toSorted((a, b) => a.playerCount - b.playerCount);
      for (const table of smallestFirst) if (!this.end) floor.balance(table);
      const [last] = this.tables.filter(isFree);
      const played = this.decided && this.tables.every(isFree);
      if (last && !this.end && (field.remaining === 1 || played))
        this.finish(last, field.ranking.slice(0, field.remaining));
    }
    const most = settings.handsPerLevel ?? (site.pace.instant ? INSTANT_HANDS : Infinity);
    if (!this.end && !clock.onBreak && this.tables.some(({ hands }) => hands >= most))
      return this.nextLevel();
    const free = this.end || !clock.now ? [] : this.tables.filter(isFree);
    if (this.mayDeal && free[0] && this.considerDeal(free[0])) free.length = 0;
    this.tellPlaces();
    for (const table of this.tables) table.tellInfo();
    if (clock.onBreak || !this.attended) return;
    const handForHand = field.remaining === field.prizes.length + 1 && free.length < this.tables.length;
    // In a fast-fold tournament the others wait to meet the guests.
    const visited = settings.fastFold ? this.tables.filter(({ visited }) => visited) : [];
    if (free.some(table => visited.includes(table))) floor.mix(free);
    for (const table of visited.length > 0 ? free.filter(table => visited.includes(table)) : free) {
      const waits = handForHand || this.decided || floor.isGathering(table);
      if (waits && !table.waitsForOthers) table.tell('<WaitingForOtherTables/>');
      table.waitsForOthers = waits;
      if (waits || table.playerCount < 2) continue;
      table.busy = true;
      table.deal(clock.now!, table.visited ? this.scripts.shift() : undefined);
    }
  }

  /** Of those who lose their chips in one hand, who had fewer goes first. Tickets can't be shared. */
  private eliminate(table: TournamentTable): void {
    const { field, settings } = this;
    const busted = table.entries.filter(({ stack }) => stack === 0).toSorted((a, b) => b.gain - a.gain);
    // A rebuy still adds to the prizes: none is paid before those who are asked have answered.
    if (busted.length > 0 && this.rebuys.isAsking && field.remaining - busted.length < field.prizes.length)
      return table.rest(1000);
    const knockouts = busted.flatMap(entry => {
      const winners = entry.beatenBy.filter(({ stack }) => stack > 0);
      return entry.bounty > 0 && winners.length > 0 ? [field.knockOut(entry, winners)] : [];
    });
    if (knockouts.length > 0) {
      table.tell(knockoutPayouts(table, knockouts));
      return table.rest(knockoutTime(knockouts));
    }
    for (const entry of busted)
      if (!settings.satellite) entry.peers = busted.filter(({ gain }) => gain === entry.gain);
    if (busted.length > 0 && busted.length === field.remaining - 1) {
      return this.finish(table, [...field.alive.filter(({ stack }) => stack > 0), ...busted.toReversed()]);
    }
    for (const entry of busted) field.rank(entry);
    for (const entry of busted) {
      this.tellRank(table, entry);
      table.remove(entry);
    }
  }

  private tellRank(table: TournamentTable, entry: Entry): void {
    const { account } = entry;
    const change = ranked(this, entry, table.seats.indexOf(entry));
    table.tell(change);
    if (!account) return;
    if (this.comersWelcome) this.unplaced.add(entry);
    keepResult(this.site, account, table.id, change);
    if (!table.isPresent(account)) tellInLobby(this.site, account, change);
  }

  /** Who went out while others could still come hears of the place in the lobby, unless they have come again. */
  private tellPlaces(): void {
    if (this.comersWelcome) return;
    for (const entry of this.unplaced) {
      const { account } = entry;
      if (!account || this.field.of(account).at(-1) !== entry) continue;
      const change = ranked(this, entry, -1);
      keepResult(this.site, account, '', change);
      tellInLobby(this.site, account, change);
    }
    this.unplaced.clear();
  }

  /** Ranks those who are left, who are given from the first place down. They stay in their seats. */
  private finish(table: TournamentTable, last: Entry[], agreed?: Cents[]): void {
    const { field, settings } = this;
    this.end = Date.now();
    this.clock.stop();
    const chips = last.map(({ stack }) => stack);
    const amounts = agreed ?? (settings.finish ? divide(field.pool, chips) : undefined);
    for (let at = last.length - 1; at >= 0; at--) field.rank(last[at]!, amounts?.[at]);
    table.tellInfo();
    const present = last.every(({ account }) => !account || table.isPresent(account));
    if (settings.rematch && this.hasGuests && present) {
      const rematch = (table.question = new Rematch(table, entries => this.playAgain(table, entries)));
      table.tell((_, viewer) => rematch.toXml(viewer));
    } else for (const entry of last.toReversed()) this.tellRank(this.floor.tableOf(entry) ?? table, entry);
    if (settings.startsIn === 0) this.follower();
    this.site.pace.after(CLOSING, () => this.tables.forEach(each => each.close()));
  }

  private playAgain(table: TournamentTable, entries: ReadonlyMap<Entry, Payment>): void {
    this.site.pace.pause(3000, () => {
      const next = this.follower({ company: 0 });
      for (const [{ account, profile }, payment] of entries) {
        if (account) next.field.addGuest(account, payment);
        else next.field.addCompany(profile as Person);
      }
      next.begin(false);
      for (const { account } of entries.keys()) table.dismiss(account, '<CloseTable/>');
    });
  }

  // Deals

  /** A guest wants a deal or no longer does; the house goes along with the guests. */
  wishDeal(table: TournamentTable, account: Account, value: boolean): void {
    if (!this.mayDeal || !table.seatedOf(account)) return;
    for (const entry of table.entries.filter(each => !each.account || each.account === account)) {
      entry.wantsDeal = value;
      table.tell(xml('MakeDeal', { seat: table.seats.indexOf(entry), value }));
    }
    if (!value && table.question instanceof Deal) table.question.end();
    else this.review();
  }

  /** Tells whether the table talks now. */
  private considerDeal(table: TournamentTable): boolean {
    if (!this.dealAnnounced) table.tell(xml('GameAttributes', { dealing: true }));
    this.dealAnnounced = true;
    if (!table.entries.every(({ wantsDeal }) => wantsDeal)) return false;
    const deal: Deal = new Deal(table, amounts => {
      table.question = undefined;
      if (amounts) this.finish(table, deal.entries, amounts);
      for (const [seat, entry] of table.seats.entries()) {
        if (entry?.wantsDeal) table.tell(xml('MakeDeal', { seat, value: (entry.wantsDeal = false) }));
      }
      this.review();
    });
    table.question = deal;
    table.tellInfo();
    deal.begin();
    return true;
  }
}
