import type { Account } from '../accounts/Account';
import type { Hand } from '../rules/Hand';
import { toAmount } from '../money';
import { openFaceParameters } from '../ofc/games';
import { BaseTable, type Viewer } from '../table/BaseTable';
import { playerAction } from '../table/changes';
import type { News } from '../table/Dealer';
import { message } from '../table/messages';
import type { Script } from '../table/Script';
import { type Element, xml } from '../xml';
import type { Level } from './Clock';
import type { Entry } from './Entry';
import { lostResults } from './results';
import { tournamentInfo } from './tableMessages';
import { CHIP } from './TournamentSettings';
import type { TournamentState } from './TournamentState';

/** What the players of a table are asked between two hands. */
export interface Question {
  /** As a part of the whole state. */
  toXml(account: Account): string;
}

/**
 * A table of a tournament. It deals one hand whenever it is told to, and reports when that is over; who sits here is
 * the tournament's business. Another family of games overrides `deal`, `watch`, `game` and `requests`.
 */
export class TournamentTable extends BaseTable {
  declare readonly seats: (Entry | undefined)[];
  /** A hand is played, or something that follows from it is still shown. */
  busy = false;
  /** The hands of this level. */
  hands = 0;
  question: Question | undefined;
  /** Has finished its hand while all play hand for hand. */
  waitsForOthers = false;
  /** Answers of its own, which come before the usual ones. */
  readonly requests: Readonly<Record<string, (viewer: Viewer, request: Element) => string | void>> = {};

  private readonly told = new WeakMap<Viewer, string>();
  private mayDealOne = false;

  constructor(
    readonly tournament: TournamentState,
    private readonly report: () => void,
    number: number,
    seats: number,
  ) {
    const { id, name, wallet, rules } = tournament.settings;
    const stakes = { small: 0, big: 0, minBuyIn: 0, maxBuyIn: 0, rake: [], chip: CHIP };
    const names = { id: `${id}${String(number).padStart(3, '0')}`, name: `${name} #${number}` };
    super(tournament.site, { ...names, ...stakes, wallet, rules, seats, company: 0, dealsAbsent: true });
    this.setStakes(tournament.clock.levels[0]!);
  }

  get id(): string {
    return this.settings.id;
  }

  get entries(): Entry[] {
    return this.seats.filter(entry => !!entry);
  }

  /** A guest plays here. */
  get visited(): boolean {
    return this.entries.some(({ account }) => account);
  }

  get dealing(): boolean {
    return this.tournament.mayDeal;
  }

  /** What the details say of the game: as attributes of the table, and of its parameters. */
  get game(): { table: Record<string, string>; parameters: Record<string, string | number> } {
    const { rules, small, big } = this.settings;
    return {
      table: {
        game: rules.game,
        limit: rules.limit,
        ...(rules.openFace && { fantasy: rules.openFace.fantasy }),
      },
      parameters: {
        lowStake: toAmount(small),
        highStake: toAmount(big),
        ...openFaceParameters(rules, small),
      },
    };
  }

  // Hands

  /** Plays one hand, and ends with `handOver`. */
  deal(level: Level, script?: Script): void {
    this.setStakes(level);
    for (const entry of this.entries) entry.owes = { big: false, small: false };
    if (script) this.dealer.scripts.push(script);
    this.mayDealOne = true;
    this.dealer.wake();
  }

  prepare(): boolean {
    const { mayDealOne } = this;
    this.mayDealOne = false;
    return mayDealOne;
  }

  afterWin(hand: Hand): Iterable<News> {
    const { wins } = this.dealer.result!;
    for (const { seat, stack, spent } of hand.players) {
      const able = stack === 0 ? wins.filter(win => hand.player(win.seat)!.spent >= spent) : [];
      const winners = new Set(
        able.filter(({ pot }) => pot === able[0]!.pot).map(win => this.seats[win.seat]!),
      );
      this.seats[seat]!.beatenBy = [...winners];
    }
    return [];
  }

  afterHand(): void {
    this.handOver();
  }

  /** The stacks are the seats' again. The tournament hears of it when the end of the hand has been told. */
  protected handOver(): void {
    this.hands++;
    this.rest(0);
  }

  /** Lets nothing happen here for a while. */
  rest(time: number): void {
    this.busy = true;
    this.site.pace.pause(time, () => {
      this.busy = false;
      // Of a break a client tells only between two hands.
      for (const viewer of this.viewers) this.told.delete(viewer);
      this.report();
    });
  }

  private setStakes({ small, big, ante }: Level): void {
    Object.assign(this.settings, { small: small * CHIP, big: big * CHIP, ante: ante * CHIP });
  }

  // Seats

  add(entry: Entry): void {
    entry.tableId = this.id;
    this.seat(this.seats.indexOf(undefined), entry);
    if (entry.out) this.setOut(this.seats.indexOf(entry));
  }

  remove(entry: Entry): void {
    entry.tableId = undefined;
    this.seat(this.seats.indexOf(entry), undefined);
  }

  /** Says a last word to a player's sockets here, and tells whether there were any. */
  dismiss(account: Account | undefined, text: string): boolean {
    const viewers = this.viewersOf(account);
    for (const viewer of viewers) {
      this.viewers.delete(viewer);
      viewer.send(text);
    }
    return viewers.length > 0;
  }

  close(): void {
    for (const { account } of this.viewers) this.dismiss(account, '<CloseTable/>');
  }

  /** Who sits out is dealt in all the same, and pays the blinds. */
  sitOut(account: Account): void {
    const seat = this.seatOf(account);
    if (seat < 0 || this.seats[seat]!.out) return;
    this.setOut(seat);
    this.dealer.pass(seat);
  }

  sitIn(account: Account): void {
    const seated = this.seatedOf(account);
    if (!seated?.out) return;
    seated.out = seated.timedOut = false;
    this.tell(me => playerAction(this.seatOf(account), me, xml('SitIn')));
  }

  // Telling

  /** Tells how the tournament stands, to those for whom that is news. */
  tellInfo(): void {
    for (const viewer of this.viewers) {
      const info = tournamentInfo(this.tournament, this, viewer.account);
      if (info !== this.told.get(viewer)) viewer.send(message(xml('TournamentInfoChange', {}, info)));
      this.told.set(viewer, info);
    }
  }

  protected override stateOf(account: Account): string {
    const info = tournamentInfo(this.tournament, this, account);
    // One place for each table: nobody sits here twice.
    const [result = ''] = lostResults(this.site, account, this.id).slice(-1);
    return super.stateOf(account) + info + (this.question?.toXml(account) ?? '') + result;
  }
}
