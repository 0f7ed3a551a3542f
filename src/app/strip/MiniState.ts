import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ITableSession } from '../../sessions/table/ITableSession';
import type { TimedOffer } from '../../sessions/table/OpenOffers';
import { QUESTIONS, rebuyAsks, type Question } from '../../sessions/table/questions';
import {
  recordOf,
  type BuyInOffer,
  type Card,
  type Change,
  type GameState,
  type Seats,
  type WaitingForRebuyChange,
} from '../../sessions/table/state/records';
import type { TournamentInfo } from '../../sessions/table/state/tournamentRecords';
import { BACK_VALUE, ZERO_VALUE, type CardRow } from './miniCards';
import { TimeVar, type TimerOwner } from './TimeVar';

type Session = Pick<ITableSession, 'status' | 'details' | 'orders'>;
type Cards = readonly Card[] | null | undefined;
type BySeat = { readonly seat?: number; readonly me?: boolean };

const CANCELLED = ['CANCELLING', 'CANCELED', 'CANCELED_NOT_PAID'];

const endOf = ({ startTime = 0, time = 0 }: TimedOffer) => startTime + time;

/**
 * State of a mini table: the player's cards, whether they sit out, and how long they wait for other players. It only
 * reads items that the session has already applied, and never delays the queue.
 */
export class MiniState {
  /** The countdown for which the whole table waits. */
  readonly status = new TimeVar();
  sitOut = false;
  /** True if the player was dealt cards in the last hand. */
  private _dealt = false;
  /** The kind of offer for which the player was last called. */
  private _talk: TimerOwner | undefined;

  private readonly _changes: Readonly<Record<string, (change: any) => unknown>> = {
    PlayerActionFold: this.ifMine(() => this.fill(BACK_VALUE)),
    PlayerActionPack: this.ifMine(() => this.fill(BACK_VALUE)),
    PlayerActionMuck: this.ifMine(() => this.fill(BACK_VALUE)),
    PlayerActionSitIn: this.ifMine(() => (this.sitOut = false)),
    PlayerActionSitOut: this.ifMine(() => (this.sitOut = true)),
    PlayerActionSeeCards: this.ifMine(({ seeCards }: Change<'getPlayerAction'>) =>
      this.show(seeCards?.cards),
    ),
    PlayerActionDiscard: this.ifMine(({ cards }: Change<'getPlayerActionChangeCards'>) => {
      if (!this._session.details.burnCards) return;
      for (const { id } of cards ?? []) this._row.swap(id, BACK_VALUE);
      this._row.sort();
    }),
    ShowCards: ({ cards }: Change<'getShowCards'>) => this.show(cards),
    ChangedCards: this.ifMine(({ cards }: Change<'getChangedCards'>) => {
      for (const { id, value } of cards ?? []) this._row.swap(id, value);
    }),
    DealingCards: ({ seats }: Change<'getDealingCards'>) => {
      const own = seats.seat.find(({ id }) => this.isMine(id));
      this._dealt ||= !!own;
      this.show(own?.cards);
    },
    NewPlayer: ({ me, preMe }: { me: boolean; preMe?: boolean }) => {
      if (!me && !preMe) return;
      this.sitOut = false;
      this.takeCards();
    },
    TakeSeat: () => this._attention(),
    NewHand: () => this.clean(),
    EndHand: () => {
      this.clearCountdown();
      if (this._dealt) this.fill(BACK_VALUE);
    },
    TournamentPlayerRanked: this.ifMine(() => this.takeCards()),
    MutualActions: () => {
      const { activeSeats, mySeat } = this._session.status;
      if (activeSeats.includes(mySeat)) this._attention();
    },
    SynchronousActions: (turns: readonly BySeat[]) =>
      turns.some(({ seat }) => this.isMine(seat)) && this._attention(),
    ActiveChange: this.ifMine(() => this._attention()),
    ChooseMultiBoards: change => this.chooseBoards(change),
    TournamentInfoChange: info => this.tournamentInfo(info),
    WaitingForRebuy: change => this.waitForRebuy(change) && this._attention(),
    // If the session has declined automatically, the player is already ranked.
    Rematch: offer =>
      this.offerAlone(offer, 'rematch') && !this._session.status.meRanked && this._attention(),
    RematchRejected: () => this.clearCountdown(),
    DealState: offer => this.offerAlone(offer, 'deal') && this._attention(),
    CaptchaState: ({ success }: Change<'getCaptchaState'>) => success === undefined && this._attention(),
  };

  /** Countdowns for questions to other players. */
  private readonly _counts: Readonly<Record<Question, (state: GameState) => unknown>> = {
    dealState: ({ dealState, tournamentInfo: info }) =>
      info?.status === 'DEALING' && this.offer(dealState, 'deal'),
    mutualActions: () => undefined,
    captchaState: () => undefined,
    waitingForRebuy: ({ waitingForRebuy: wait }) => wait && this.waitForRebuy(wait),
    rematch: ({ rematch }) => this.offer(rematch, 'rematch'),
  };

  /** `_attention` is called when the player has to decide something. */
  constructor(
    private readonly _session: Session,
    private readonly _row: CardRow,
    private readonly _attention: () => void,
  ) {}

  get seated(): boolean {
    return this._session.status.mySeat >= 0;
  }

  parseChange(item: INode): void {
    const name = XPath.nodeName(item);
    if (Object.hasOwn(this._changes, name)) this._changes[name]!(recordOf(item));
  }

  parseGameState(state: GameState): void {
    this.clean();
    this.tournamentInfo(state.tournamentInfo);
    this.takeSeats(state.seats);
    for (const question of QUESTIONS) this._counts[question](state);
    if (state.chooseMultiBoards) this.chooseBoards(state.chooseMultiBoards);
  }

  /**
   * True if a player who has played here has to buy in again. A player who has just sat down expects the question
   * anyway.
   */
  asksForChips({ time = 0, auto }: Partial<BuyInOffer>): boolean {
    return time > 0 && !auto && this._session.status.firstBuyIn > 0;
  }

  clean(): void {
    this.clearCountdown();
    this.takeCards();
  }

  private takeCards(): void {
    this._dealt = false;
    this.fill(ZERO_VALUE);
  }

  private isMine(seat: number | undefined): boolean {
    return this.seated && seat === this._session.status.mySeat;
  }

  private ifMine<T extends BySeat>(handler: (change: T) => unknown): (change: T) => unknown {
    return change => (change.me || this.isMine(change.seat)) && handler(change);
  }

  private fill(value: string): void {
    for (let index = 0; index < this._row.size; index++) this._row.swap(index, value);
  }

  private show(cards: Cards): void {
    cards?.forEach(({ value }, index) => this._row.swap(index, value));
  }

  private takeSeats({ seat: seats }: Seats): void {
    const { burnCards } = this._session.details;
    const own = seats[this._session.status.mySeat];
    this.sitOut = own?.status === 'out';
    this._dealt = !!own?.cards?.length;
    if (this._dealt) this.fill(BACK_VALUE);
    if (burnCards || !own?.cards?.[0]?.folded) {
      this.show(own?.cards?.map(card => (burnCards && card.folded ? { ...card, value: BACK_VALUE } : card)));
    }
    if (burnCards) this._row.sort();
  }

  private clearCountdown(): void {
    this.status.clear();
    this._talk = undefined;
  }

  private chooseBoards({ chooser, chosenNumberOfBoards, votingSeats }: Change<'getChooseMultiBoards'>): void {
    const asked = chosenNumberOfBoards ? (votingSeats?.match(/\d+/g) ?? []).map(Number) : [chooser];
    if (asked.some(seat => this.isMine(seat))) this._attention();
  }

  /** Starts the countdown for other players. Returns true if this player is asked, too. */
  private waitForRebuy(wait: WaitingForRebuyChange): boolean {
    const { me, others } = rebuyAsks(wait, this._session);
    this.clearCountdown();
    if (others) this.status.setTo(endOf(wait), 'rebuy');
    return me;
  }

  /** Shows an offer as a countdown, but only to observers. Seated players are asked themselves. */
  private offer(offer: TimedOffer | null | undefined, owner: TimerOwner): void {
    if (offer?.time && !this.seated) this.status.setTo(endOf(offer), owner);
  }

  /**
   * Returns true if the player has to decide now. A deal is sent again with each change, but calls the player only
   * once.
   */
  private offerAlone(offer: TimedOffer, owner: TimerOwner): boolean {
    const known = this._talk === owner;
    this.clearCountdown();
    this.offer(offer, owner);
    if (offer.time && this.seated) this._talk = owner;
    return !known && !!this._talk;
  }

  private tournamentInfo(info: TournamentInfo | null | undefined): void {
    if (!info || info.status === 'DEALING') return;
    this.status.clear();
    if (this._talk === 'deal') this._talk = undefined;
    const end = endOfWait(info);
    if (end) this.status.setTo(end, 'break');
    if (CANCELLED.includes(info.status ?? '')) this.clean();
  }
}

/** Returns the time at which a waiting tournament continues. */
function endOfWait({ status, currentLevel, nextLevel, break: pause }: TournamentInfo): number | undefined {
  if (status === 'RUNNING') return pause?.launching ? undefined : pause?.periodTo;
  const beforeStart =
    (status === 'LATE_REG' || status === 'PAUSED') && !currentLevel?.number && !pause?.launching;
  return status === 'SEATING' || beforeStart ? nextLevel?.periodFrom : undefined;
}
