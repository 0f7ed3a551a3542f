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

/** A question to the players of a table between two hands. */
export interface Question {
  /** Returns the question for the full state of the table. */
  toXml(account: Account): string;
}

/**
 * A table in a tournament. The tournament decides who sits here and when to deal. After each hand, the table
 * calls `report`. For other kinds of games, override `deal`, `watch`, `game` and `requests`.
 */
export class TournamentTable extends BaseTable {
  declare readonly seats: (Entry | undefined)[];
  /** True during a hand, and while clients still show its results. */
  busy = false;
  /** The number of hands in the current level. */
  hands = 0;
  question: Question | undefined;
  /** True if the table waits for the other tables, for example during hand-for-hand play. */
  waitsForOthers = false;
  /** Requests that only this kind of table answers. They replace the usual ones. */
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

  /** True if a guest plays at this table. */
  get visited(): boolean {
    return this.entries.some(({ account }) => account);
  }

  get dealing(): boolean {
    return this.tournament.mayDeal;
  }

  /** Returns the attributes of the game for the table details. */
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

  /** Deals one hand. At its end, the table calls `handOver`. */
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

  /**
   * Called at the end of a hand, when the seats have their new stacks. The tournament continues after the
   * viewers know the result.
   */
  protected handOver(): void {
    this.hands++;
    this.rest(0);
  }

  /** Pauses the table. */
  rest(time: number): void {
    this.busy = true;
    this.site.pace.pause(time, () => {
      this.busy = false;
      // Send the information again, because clients announce a break only between two hands.
      for (const viewer of this.viewers) this.told.delete(viewer);
      this.report();
    });
  }

  private setStakes({ small, big, ante }: Level): void {
    Object.assign(this.settings, { small: small * CHIP, big: big * CHIP, ante: ante * CHIP });
  }

  add(entry: Entry): void {
    entry.tableId = this.id;
    this.seat(this.seats.indexOf(undefined), entry);
    if (entry.out) this.setOut(this.seats.indexOf(entry));
  }

  remove(entry: Entry): void {
    entry.tableId = undefined;
    this.seat(this.seats.indexOf(entry), undefined);
  }

  /**
   * Sends a last message to the player's sockets at this table and removes them. Returns true if there were
   * any.
   */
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

  /** Sits a player out. They are still dealt in and post their blinds. */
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

  /** Sends the state of the tournament to all viewers for whom it has changed. */
  tellInfo(): void {
    for (const viewer of this.viewers) {
      const info = tournamentInfo(this.tournament, this, viewer.account);
      if (info !== this.told.get(viewer)) viewer.send(message(xml('TournamentInfoChange', {}, info)));
      this.told.set(viewer, info);
    }
  }

  protected override stateOf(account: Account): string {
    const info = tournamentInfo(this.tournament, this, account);
    // Send only the latest result, because a player has only one seat here.
    const [result = ''] = lostResults(this.site, account, this.id).slice(-1);
    return super.stateOf(account) + info + (this.question?.toXml(account) ?? '') + result;
  }
}
