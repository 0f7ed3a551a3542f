import type { Account } from '../accounts/Account';
import type { Cents } from '../money';
import { OpenFaceDealer } from '../ofc/OpenFaceDealer';
import { Refusal } from '../Refusal';
import type { Hand } from '../rules/Hand';
import type { Site } from '../Site';
import { xml } from '../xml';
import { playerAction } from './changes';
import { Dealer, type DealtTable, type News } from './Dealer';
import { Guard } from './Guard';
import { flags, gameState, message, newPlayer, seatedXml, waitingList } from './messages';
import type { Seated } from './Seated';
import type { TableSettings } from './TableSettings';
import type { Change } from './TableState';

/** A person who watches a table, with or without a seat. */
export interface Viewer {
  readonly account: Account;
  readonly backlog: number;
  send(text: string): void;
}

/**
 * Base class of all tables: seats, a dealer, and viewers who receive all changes. Subclasses decide who sits
 * at the table.
 */
export abstract class BaseTable implements DealtTable {
  readonly seats: (Seated | undefined)[];
  readonly viewers = new Set<Viewer>();
  readonly waiting: Account[] = [];
  readonly dealer: Dealer;
  readonly guard: Guard = new Guard(this, account => this.seatedOf(account) && this.sitOut(account, false));
  averagePot: Cents;

  /** Changes that are collected for one message. */
  private gathered: Map<Viewer, string> | undefined;

  constructor(
    readonly site: Site,
    readonly settings: TableSettings,
  ) {
    this.seats = Array.from({ length: settings.seats }, () => undefined);
    this.averagePot = settings.big * 12;
    const { openFace } = settings.rules;
    this.dealer = openFace ? new OpenFaceDealer(this, openFace) : new Dealer(this);
  }

  abstract prepare(): boolean;
  afterAct(_seat: number): void {}
  abstract afterWin(hand: Hand): Iterable<News>;
  abstract afterHand(hand: Hand): void;
  abstract sitOut(account: Account, whenBlind: boolean): void;

  get turnTime(): number {
    return Math.min(this.settings.turn ?? Infinity, this.site.times.turn);
  }

  get backlog(): number {
    return Math.max(0, ...[...this.viewers].map(viewer => viewer.backlog));
  }

  get playerCount(): number {
    return this.seats.filter(Boolean).length;
  }

  /** Returns all money at the table. */
  get total(): Cents {
    const { hand } = this.dealer;
    const pots = hand?.pots.reduce((sum, pot) => sum + pot.amount, hand.taken) ?? 0;
    return this.seats.reduce(
      (sum, seated) => sum + (seated ? this.chipsAt(seated) + seated.reserved : 0),
      pots,
    );
  }

  chipsAt(seated: Seated): Cents {
    const player = this.dealer.hand?.player(this.seats.indexOf(seated));
    return player ? player.stack + player.aside + player.bet + player.dead : seated.stack;
  }

  seatOf(account: Account): number {
    return this.seats.findIndex(seated => seated?.account === account);
  }

  protected tellFlags(seat: number): void {
    this.tellOne(seat, xml('GameFlagsChange', { flags: flags(this.seats[seat]!) }));
  }

  /**
   * Returns the player's seat, if any. Use it for requests that the client sends automatically: they may
   * arrive after the player has left the seat.
   */
  seatedOf(account: Account): Seated | undefined {
    return this.seats[this.seatOf(account)];
  }

  /** Returns the player's seat. Refuses a player without a seat. */
  mine(account: Account): Seated {
    const seated = this.seatedOf(account);
    if (!seated) throw new Refusal('031', 'You have no seat at this table.');
    return seated;
  }

  setOut(seat: number): void {
    const seated = this.seats[seat]!;
    Object.assign(seated, { out: true, mayWait: true, outNextHand: false, outOnBigBlind: false });
    this.tell(me => playerAction(seat, me, xml('SitOut')));
    this.tellFlags(seat);
  }

  protected seat(seat: number, seated: Seated | undefined): void {
    this.seats[seat] = seated;
    this.tell((me, viewer) => newPlayer(this, seat, me, viewer));
  }

  /** Sends the current profile of a seated player to all viewers. */
  tellProfile(account: Account): void {
    const seat = this.seatOf(account);
    if (seat < 0) return;
    this.tell((_, viewer) => xml('PlayerInfoChanged', { seat }, seatedXml(this, seat, viewer)));
  }

  isPresent(account: Account): boolean {
    return this.viewersOf(account).length > 0;
  }

  protected viewersOf(account: Account | undefined): Viewer[] {
    return [...this.viewers].filter(viewer => viewer.account === account);
  }

  /** Sends the full state of the table to a viewer, and from then on all changes. */
  watch(viewer: Viewer): void {
    const { account } = viewer;
    this.viewers.add(viewer);
    this.gathered?.delete(viewer);
    const state = gameState(this, account, this.stateOf(account));
    viewer.send(message('<NewGameState/>', state, waitingList(this, account)));
    this.dealer.wake();
  }

  /** Returns the part of the state that only this viewer receives. */
  protected stateOf(account: Account): string {
    return this.guard.stateOf(account);
  }

  tell(change: Change): void {
    for (const viewer of this.viewers) {
      const { account } = viewer;
      const text = typeof change === 'string' ? change : change(this.seatOf(account), account);
      if (text && this.gathered) this.gathered.set(viewer, (this.gathered.get(viewer) ?? '') + text);
      else if (text) viewer.send(message(text));
    }
  }

  tellOne(seat: number, change: string): void {
    this.tell(me => (me === seat ? change : ''));
  }

  gather(gathering: boolean): void {
    for (const [viewer, changes] of this.gathered ?? []) viewer.send(message(changes));
    this.gathered = gathering ? new Map() : undefined;
  }
}
