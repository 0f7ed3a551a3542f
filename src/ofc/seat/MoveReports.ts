import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';
import { BOARD, HANDS_NAMES, ROWS } from '../../sessions/ofc/rows';
import type { CardGrid, GridCard, Move } from '../placement/CardGrid';
import { moveRequest, positionsOf, type Positions } from '../placement/requests';

interface ReportsOwner {
  /** Of the turn, in milliseconds. */
  timeLeft(): number;
  /** Without a request, the cards lie where the server knows them. */
  report(cards: string | null): void;
  /** The player may be ready now, or no more. */
  renewButtons(): void;
}

/** How long the cards have to lie still before the server hears of them. */
const REPORT_DELAY = 400;
/** At the end of a turn they don't: what the server hears too late, it lays out in its own way. */
const REPORT_RESERVE = 500;
/** How long the player waits at most to hear what the server thinks of the cards. */
const ANSWER_TIME = 1000;

/** Tells the server where the player puts the cards of a street, and knows whether it has heard. */
export class MoveReports {
  /** Where the cards lay in the last report. A table that was drawn anew since may show them elsewhere. */
  private told: Positions = new Map();
  /** In which row each of them lies by the server's own words. */
  private held: ReadonlyMap<string, number | undefined> = new Map();
  private _sendDelay: IDelay | undefined;
  private answerDelay: IDelay | undefined;

  constructor(
    private readonly grid: CardGrid<GridCard>,
    private readonly owner: ReportsOwner,
  ) {}

  destructor(): void {
    this.cancel();
    this.answerDelay?.destructor();
  }

  /** Whether the player has to wait: the answer may warn of a dead hand, as soon as two rows are full. */
  get isUnderWay(): boolean {
    const fullRows = ROWS.filter(row => !this.grid.emptySlots(row).length);
    const isHeard = [...this.told].every(([card, slot]) => this.held.get(card) === slot?.row);
    return !!this._sendDelay?.running || (!!this.answerDelay?.running && !isHeard && fullRows.length > 1);
  }

  /** The server has said where the cards lie. If they are those of the last report, that may be older. */
  begin(): void {
    const shown = positionsOf(this.grid);
    if (![...shown.keys()].every(card => this.told.has(card))) this.told = shown;
    this.held = new Map([...shown].map(([card, slot]) => [card, slot?.row]));
  }

  /** What is on the screen counts, also where the server has heard otherwise. */
  correct(): void {
    if (moveRequest(this.grid, this.told)) this.getMovedCards();
  }

  /** The player may have moved cards. */
  setDelayBeforeSendMovedCards(): void {
    this.cancel();
    const delay = Math.min(REPORT_DELAY, Math.max(this.owner.timeLeft() - REPORT_RESERVE, 0));
    this._sendDelay = Delay.wait(delay, this.getMovedCards, this);
    this.owner.renewButtons();
  }

  cancel(): void {
    this._sendDelay?.destructor();
  }

  /** A report went out. */
  awaitAnswer(): void {
    this.answerDelay?.destructor();
    this.answerDelay = Delay.wait(ANSWER_TIME, this.owner.renewButtons, this.owner);
  }

  /** It may be the answer to an older report. */
  takeAnswer({ move }: { readonly move: readonly Move[] }): void {
    const held = new Map(this.held);
    for (const { id, hand = '' } of move) {
      const row = HANDS_NAMES.indexOf(hand);
      held.set(this.grid.byId(id)?.value ?? '', row < 0 ? BOARD : row);
    }
    this.held = held;
    this.owner.renewButtons();
  }

  private getMovedCards(): void {
    const cards = moveRequest(this.grid, this.told);
    this.told = positionsOf(this.grid);
    this.owner.report(cards);
  }
}
