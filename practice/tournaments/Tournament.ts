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

/** The settings of a tournament. `table` is the class of its tables, if they need a special one. */
export type TournamentKind = TournamentSettings & { table?: typeof TournamentTable };

const SEATING = 6000;
/** Includes the time for the animation of a windfall's draw. */
const DRAWING = 13_500;
const ARRIVAL = 1200;
/**
 * The maximum number of hands in a level when pauses are off. Otherwise, a level would have thousands of
 * hands.
 */
const INSTANT_HANDS = 12;
const FIRST_FREE_ID = 3001;
/** The tables stay open for a while after the end, so that players can still chat. */
const CLOSING = 2 * 60_000;

/** A tournament from registration to the last prize. It deals hands only while a guest plays or watches. */
export class Tournament implements TournamentState {
  readonly field: Field;
  readonly clock: Clock;
  readonly floor: Floor;
  readonly rebuys: Rebuys = new Rebuys(this, () => this.review());
  /** Scripts for the next hands with a guest. */
  readonly scripts: Script[];
  /** Players who have entered the correct password. */
  readonly admitted = new Set<Account>();
  end: number | undefined;

  private begun = false;
  private startTime: number | undefined;
  private stopWaiting = () => {};
  private dealAnnounced = false;
  /** Eliminated guests whose final place still depends on late entries. */
  private readonly unplaced = new Set<Entry>();

  /** Creates a tournament and adds it to the site's list. */
  static announce(site: Site, settings: TournamentKind, all: Tournament[]): Tournament {
    // All games of a windfall share its id, so each game gets an id of its own.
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
    /** All tournaments of the site. The next tournament of this kind is added here. */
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
    // Start on a full minute.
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

  /** True if no more hands are dealt: the last level is over, or every remaining player has won a ticket. */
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

  has(account: Account): boolean {
    return this.field.of(account).length > 0;
  }

  /** Registers a player. Calls `confirm` after the payment, before the entries cause any messages. */
  register(account: Account, request: Record<string, string> = {}, confirm = () => {}): void {
    const { field, settings, site } = this;
    const mine = field.of(account);
    const several = settings.entries?.type === 'MULTI_ENTRY';
    const count = several ? Math.max(1, Math.trunc(Number(request.entries)) || 1) : 1;
    if (!this.comersWelcome) throw new Refusal('030', 'Registration is closed.');
    if (mine.length + count > mostEntries(settings) || (!several && mine.some(each => !field.placeOf(each))))
      throw new Refusal('030', 'You are already registered.');
    if (field.entries.length + count > settings.players.most)
      throw new Refusal('030', 'The tournament is full.');
    this.checkPassword(account, request.password);
    const payment = paymentNamed(settings, request.type);
    charge(site, account, settings, payment, priceOf(settings), count);
    const { start } = this;
    const entries = Array.from({ length: count }, () => field.addGuest(account, payment));
    // Players of a windfall wait for the start at its table.
    if (this.begun || settings.draws) this.floor.seatAll();
    confirm();
    for (const entry of entries) this.floor.call(entry);
    if (this.begun) this.review();
    else this.wait(start);
  }

  /** Unregisters a player and pays back the buy-in. Returns the entries that were removed. */
  unregister(account: Account): Entry[] {
    const { field, settings, site } = this;
    const mine = field.of(account);
    if (mine.length === 0) throw new Refusal('030', "You aren't registered.");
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
      : new Refusal('022', 'This tournament is password-protected.');
  }

  /** Waits for the start time, or for the next house player. */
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

  /** Starts the tournament now. House players fill the missing seats. */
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

  /** Creates the next tournament of this kind. */
  follower(more: Partial<TournamentSettings> = {}): Tournament {
    const id = String(FIRST_FREE_ID + this.all.length);
    const settings = { ...this.settings, id, kind: kindOf(this.settings), scripts: [], ...more };
    return Tournament.announce(this.site, settings, this.all);
  }

  /** Ends the seating time, the current level or the break. */
  nextLevel(): void {
    this.clock.advance();
    for (const table of this.tables) table.hands = 0;
    this.review();
  }

  private ring(): void {
    if (this.attended || !this.clock.now) this.nextLevel();
    else this.clock.advance(0);
  }

  /** Called after every change. Continues the tournament at all tables that are between two hands. */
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
    // In a fast-fold tournament, tables without a guest wait, so that their players can meet the guests.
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

  /**
   * Eliminates players without chips. If there are several, the one who started the hand with fewer chips is
   * out first. Players can't share a ticket.
   */
  private eliminate(table: TournamentTable): void {
    const { field, settings } = this;
    const busted = table.entries.filter(({ stack }) => stack === 0).toSorted((a, b) => b.gain - a.gain);
    // A rebuy would increase the prizes, so pay none until all open offers are answered.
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

  /**
   * Sends the final place to players who were eliminated during late registration, unless they have entered
   * again.
   */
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

  /**
   * Ends the tournament. `last` are the remaining players, starting with the first place. They keep their
   * seats.
   */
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

  /** Records whether a guest wants a deal. House players always agree with the guest. */
  wishDeal(table: TournamentTable, account: Account, value: boolean): void {
    if (!this.mayDeal || !table.seatedOf(account)) return;
    for (const entry of table.entries.filter(each => !each.account || each.account === account)) {
      entry.wantsDeal = value;
      table.tell(xml('MakeDeal', { seat: table.seats.indexOf(entry), value }));
    }
    if (!value && table.question instanceof Deal) table.question.end();
    else this.review();
  }

  /** Starts a deal negotiation if all players want one. Returns true if it has started. */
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
