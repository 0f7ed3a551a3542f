/*
 * Connects one open-face seat to the server and to the card animations. Changes from the server
 * update the grid first, are then drawn, and go to the distributor as requests; its reports come
 * back to a listener that finishes the card states and labels. Moves of the player take the other
 * way: they start a short delay, after which the difference from the last known positions is sent
 * as an action. Two timers, one before the report and one for its answer, decide together with the
 * arrangement whether "Ready" is enabled.
 */
import { PokerSounds } from '../../assets/sound/PokerSounds';
import { CardConstants as Card } from '../../controls/cards/CardConstants';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { IDelay } from '../../core/time/DeferredCall';
import { Delay } from '../../core/time/Delay';
import type { CardRecord, HandRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import type { SeatRecord } from '../../net/parsers/table/GameStateDataParser.seats';
import {
  BOARD,
  DISCARD,
  FIVE_CARDS,
  FULL_HAND,
  HANDS_NAMES,
  ROWS,
  THREE_CARDS,
} from '../../sessions/ofc/rows';
import { DistributorActions as Play } from '../../table/contracts/DistributorActions';
import type { IDistributor } from '../../table/contracts/markers';
import { SeatConstants } from '../../table/contracts/SeatConstants';
import { handName } from '../../table/game/poker/texts';
import type { CardsReport } from '../contracts';
import { cardsOf, type LayOut, type Move } from '../placement/CardGrid';
import { layOutRequest, moveRequest, positionsOf, type Positions } from '../placement/requests';
import type { Showdown } from '../results/SeatResults';
import { ChineseSeatView } from './ChineseSeatView';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IChineseSeat: ChineseSeatMobile;
  }
}

/** Time between the last move of a card and the report to the server, in milliseconds. */
const REPORT_DELAY = 400;
/** Maximum time for which "Ready" waits for the answer to a report, in milliseconds. */
const ANSWER_DELAY = 1000;
/** A fantasy of this type has no card to discard. */
const FANTASY_TOURNAMENT = 'TOURNAMENT';

/**
 * Seat at an open-face table. Shows cards that the server deals, moves and lays out, and reports the player's
 * moves.
 */
export class ChineseSeatMobile extends ChineseSeatView {
  static readonly HANDS_NAMES = HANDS_NAMES;
  static readonly BOARD = BOARD;
  static readonly DISCARD = DISCARD;
  static readonly THREE_CARDS = THREE_CARDS;
  static readonly FIVE_CARDS = FIVE_CARDS;

  /** Number of cards that moved when a row was last sorted. */
  sortedCards = 0;

  private readonly distributorEvents = new Subscriptions(this);
  /**
   * Positions at the last deal or report, with which the next report is compared. While undefined,
   * no report is sent.
   */
  private _cardIndexes: Positions | undefined;
  /**
   * Set exactly while a report is pending. canReady tests whether it exists, so it must be reset
   * to undefined when the delay ends or is cancelled.
   */
  private _sendDelay: IDelay | undefined;
  private _answerDelay: IDelay | undefined;

  /**
   * The timers need no call here, because the inherited destructor calls clear, which ends both.
   */
  override destructor(): void {
    this.distributorEvents.clear();
    super.destructor();
  }

  override setCardDistributor(distributor: IDistributor): void {
    super.setCardDistributor(distributor);
    // Drop the previous distributor first, or its reports would still reach this seat.
    this.distributorEvents.clear();
    this.distributorEvents.on(distributor, { [SimpleCall.ACTION]: this.eventListenerDistributor });
  }

  openCards(): void {}

  refreshCards(): void {}

  updateTableSkins(): void {}

  updateCards(): void {
    for (const card of this.cards.grid.all) card.loadSettings(this.theme);
  }

  /**
   * Returns the seat to its state before a deal. Both timers end here, so that no report or button
   * update from the old round arrives in the next one. The frames are drawn after the cards are
   * cleared, because they depend on the grid's fantasy flag.
   */
  override clear(removeHints = false): void {
    this.placement.interrupt();
    this.cancelReport();
    this._answerDelay?.destructor();
    this.cards.clear();
    this.chips.clear();
    this.results.clearScores();
    this._cardIndexes = undefined;
    this.sortedCards = 0;
    this.crashHand.visible = false;
    this.placement.refresh();
    this.drawFrames();
    super.clear(removeHints);
  }

  // ---------------------------------------------------------------- state for the buttons

  get street(): number {
    return this.cards.grid.street;
  }

  get numberCards(): number {
    return this.cards.grid.numberCards;
  }

  get allActiveCards(): string[] {
    return this.cards.grid.active.map(card => card.value);
  }

  get boardCards(): string[] {
    return this.cards.grid.hand.map(card => card.value);
  }

  /**
   * In a normal street the button is shown from the start, and canReady decides whether it is
   * enabled. In a fantasy it appears when the arrangement is complete.
   */
  get showReady(): boolean {
    return !this.cards.grid.isFantasy || this.cards.arrangement.isComplete;
  }

  /**
   * False until the server has answered the report of the last moves, because the answer may warn about a
   * foul.
   */
  get canReady(): boolean {
    return !this._sendDelay && !this._answerDelay?.running && this.cards.arrangement.isComplete;
  }

  get canSort(): boolean {
    return this.cards.grid.hand.length > 1;
  }

  get canAutoMove(): boolean {
    return this.cards.arrangement.isUntouched;
  }

  /** Ends the fantasy if its cards are laid out. */
  clearFantasy(): void {
    const { grid } = this.cards;
    if (!grid.active.length) grid.isFantasy = false;
  }

  // ---------------------------------------------------------------- actions of the player

  get placeCardsActive(): boolean {
    return this.placement.active;
  }

  set placeCardsActive(value: boolean) {
    this.placement.active = value;
  }

  seatAction(action: string): void {
    // The part after the first hyphen is the argument: "selectCombination-3,7" selects with the
    // list "3" and "7".
    const [name, argument = ''] = action.split('-');
    if (!this.placement.active) return;
    // The flag tells autoMove whether a card may be left over for the discard.
    if (name === 'Move') this.placement.autoMove(this.details?.fantasy !== FANTASY_TOURNAMENT);
    else if (name === 'sortRankSuit') this.placement.sort(argument === 'sort123');
    else if (name === 'selectCombination') this.placement.selectCombination(argument.split(','));
  }

  /** Returns the request that ends the player's street. */
  getCardsLayOut(): string {
    return layOutRequest(this.cards.grid);
  }

  /**
   * Ends the player's turn on this side. A report that has not been sent yet is dropped, and
   * canReady no longer waits for an answer.
   */
  timeOut(): void {
    this.placement.active = false;
    this.cancelReport();
    this._answerDelay?.destructor();
    this.cards.stopMoves();
  }

  /** Disables "Ready" until the server has answered the last report. */
  awaitAnswer(): void {
    // A new report replaces the wait for the previous one, so the full second starts again.
    this._answerDelay?.destructor();
    this._answerDelay = Delay.wait(ANSWER_DELAY, this.endWait, this);
  }

  /**
   * Runs when the server answers or when the time is up, whichever comes first. The timer has to
   * end before the action is sent, because listeners read canReady during that action and would
   * still find it false.
   */
  endWait(): void {
    this._answerDelay?.destructor();
    this.callAction(SeatConstants.ACTION_RENEW_LAYOUT_BUTTON);
  }

  /**
   * Each move restarts the delay, so a quick series of moves gives one report, 400 ms after the
   * last. The action then lets the buttons see that canReady has become false.
   */
  protected setDelayBeforeSendMovedCards(): void {
    this.cancelReport();
    this._sendDelay = Delay.wait(REPORT_DELAY, this.getMovedCards, this);
    this.callAction(SeatConstants.ACTION_RENEW_LAYOUT_BUTTON);
  }

  private getMovedCards(): void {
    const { grid } = this.cards;
    // Reset this before the action below, so that a listener no longer sees a pending report in
    // canReady.
    this._sendDelay = undefined;
    if (!this._cardIndexes) return;
    // Gives null if the cards are back where they were at the last report. The action is sent even
    // then, because the buttons were disabled when the delay started and need an update.
    const cards = moveRequest(grid, this._cardIndexes);
    // The next report is compared with this one, not with the deal.
    this._cardIndexes = positionsOf(grid);
    this.callAction(SeatConstants.ACTION_MOVE_CARDS, { cards });
  }

  private cancelReport(): void {
    this._sendDelay?.destructor();
    this._sendDelay = undefined;
  }

  // ---------------------------------------------------------------- changes from the server

  placeCards(records: readonly CardRecord[], street: number): void {
    const { grid } = this.cards;
    const dealt = records.map(({ id, value }) => this.cards.create(id, value));
    grid.street = street;
    grid.deal(dealt, this._mainSeat);
    const { numberCards, isFantasy: fantasy } = grid;
    const otherFantasy = fantasy && !this._mainSeat;
    // The card at index FULL_HAND is also the last one only if exactly FULL_HAND + 1 cards were
    // dealt. For another player's fantasy, that extra card goes to the board at column 2.
    const last = dealt[FULL_HAND];
    if (otherFantasy && last && last === dealt.at(-1)) grid.put(last, { row: BOARD, col: 2 });
    // Draw and store the positions before the animation is requested, so that the deal itself
    // never counts as a move of the player.
    this.showDeal();
    this.distribute(Play.PLAYER_CARDS_DISTRIBUTE, { numberCards, fantasy, otherFantasy });
  }

  /** Shows how another player arranges their cards. */
  moveCards({ move }: { readonly move: readonly Move[] }): void {
    // Moved cards change to the layer that the seat adds last, which keeps them above its labels.
    for (const card of this.cards.grid.move(move)) this.cards.moving.addChild(card);
    this.cards.drawHand();
    this.distribute(Play.OTHER_PLAYER_CARDS_MOVE);
  }

  layoutCards(layOut: LayOut): void {
    const { cards } = this;
    // Stop the player's own moves and reports first, because the server's layout now decides where
    // the cards are.
    this.timeOut();
    const { laid, removed } = cards.grid.layOut(layOut, this._mainSeat);
    // Removes the marks of the previous layout. The distributor's reports then mark the new cards
    // one by one and lock the rest at the end.
    for (const row of ROWS) for (const card of cardsOf(cards.grid.row(row))) card.state = '';
    for (const { card } of laid) cards.laid.addChild(card);
    this.distribute(Play.PLAYER_CARDS_LAYOUT, {
      moveCards: laid,
      removeCards: removed.map(card => ({ card })),
    });
  }

  /**
   * Sorts a row as the server has ranked it. If cards have to move, the label and royalty travel
   * with the request and appear when the distributor reports back. If none move, the label is set
   * at once.
   */
  sortHandCards(hand: HandRecord): void {
    const { strength: label, royalty = 0 } = hand;
    const board = HANDS_NAMES.indexOf(hand.name);
    this.sortedCards = 0;
    try {
      this.sortedCards = this.cards.grid.sortRow(hand);
    } catch (error) {
      // Redraw before passing the error on, so that the cards on screen match the grid.
      // sortedCards is still 0 here.
      this.cards.drawCardsLayout();
      throw error;
    }
    if (this.sortedCards) this.distribute(Play.PLAYER_BALLON_CARDS_SORT, { label, board, royalty });
    else this.setCombination(label, board, false, royalty);
  }

  /** Sets the label of a row. An empty text hides the labels of all rows. */
  override setCombination(
    text?: string | null,
    row = 0,
    _instantly = false,
    royalty = 0,
    silent = false,
  ): void {
    if (!text) return this.results.clearCombinations();
    // A dead hand earns no royalty sound, and neither does a restored state, which passes silent.
    if (royalty > 0 && !silent && !this.crashHand.visible) this.soundPlayer?.play(PokerSounds.SOUND_ROYALTY);
    this.results.setCombination(handName(text), row, royalty);
  }

  setDeadHand(instantly = false): void {
    // The sound plays when the hand becomes dead, not when this is called again or for a restored
    // state.
    if (!instantly && !this.crashHand.visible) this.soundPlayer?.play(PokerSounds.SOUND_HAND_CRASH);
    this.crashHand.visible = true;
  }

  addScore(showdown: Showdown, instantly = false): void {
    // Clears the card marks, so that the rows look the same during scoring. The results then use
    // the seat index to choose the sign of each value.
    for (const row of ROWS) for (const card of cardsOf(this.cards.grid.row(row))) card.state = '';
    this.results.addScore(showdown, this.seatIndex, instantly);
  }

  /**
   * Rebuilds the seat from a snapshot without animations or sounds. Cards already laid out come
   * first, then the open cards of the current street, then the drawing, and last the marks for the
   * latest action.
   */
  override restoreState(record: Partial<SeatRecord>): void {
    const { cards } = this;
    const { grid } = cards;
    const { time, timedOut, layOut, moves, lastAction } = record;
    super.restoreState(record);
    grid.street = record.street ?? 0;
    // Shows the remaining time if there is any, else 0 after a timeout, else the full time. With a
    // limit of 30, a time of 12 shows 12, and a time of 0 shows 30 unless the seat has timed out.
    this.clocks.setTimeLabel(time || (timedOut ? 0 : (this.details?.actionTimeout ?? 0)));
    if (layOut) this.restoreLayOut(layOut);
    if (moves) {
      grid.deal(
        moves.move.map(({ id, name }) => cards.create(id, name)),
        this._mainSeat,
      );
      // Cards without a hand have not been placed yet, so they stay where the deal put them.
      // Another player's fantasy skips this step, so its placement is not shown.
      if (this._mainSeat || !grid.isFantasy) grid.move(moves.move.filter(({ hand }) => hand));
      grid.closeUp(BOARD);
    }
    this.showDeal();
    for (const { id } of lastAction?.hands?.flatMap(hand => hand.cards ?? []) ?? []) {
      const card = grid.byId(id);
      // The same mark that a card gets when its layout animation is ready. Face-down cards stay
      // unmarked, and ids that are not in the grid are skipped.
      if (card && card.value !== Card.BACK) card.state = Card.STATE_DISABLE;
    }
  }

  private restoreLayOut({ hands = [], discarded, dead }: LayOut): void {
    const { cards } = this;
    const lay = (records: readonly CardRecord[] | null | undefined, row: number, state: string) => {
      // Records without a value are skipped, and a missing list counts as empty.
      for (const { id, value } of records?.filter(record => record.value) ?? []) {
        const card = cards.laid.addChild(Object.assign(cards.create(id, value), { state }));
        cards.grid.locked.add(card);
        cards.grid.push(card, row);
      }
    };
    for (const { name, strength, royalty, cards: records } of hands) {
      const row = HANDS_NAMES.indexOf(name);
      // The last argument keeps the royalty sound quiet, because this result is not new.
      if (strength) this.setCombination(strength, row, true, royalty, true);
      // A hand with an unknown name has row -1. Its cards are not laid, and its label is ignored
      // by the results.
      if (row >= 0) lay(records, row, Card.STATE_LOCKED);
    }
    if (dead) this.setDeadHand(true);
    // Discarded cards are laid for the player's own seat and left out for the others.
    if (this._mainSeat) lay(discarded, DISCARD, Card.STATE_DISABLE);
  }

  private showDeal(): void {
    const { cards } = this;
    cards.arrangement.select();
    cards.arrangement.fitHand();
    cards.drawCardsLayout();
    this.drawFrames();
    this.placement.refresh();
    // Comes last, after the hand has been fitted, so that the starting point for the next report
    // includes that change.
    this._cardIndexes = positionsOf(cards.grid);
  }

  private eventListenerDistributor(_type: string, _target: unknown, report: CardsReport | null): void {
    // The seats of a table share one distributor, so reports for other seats end here.
    if (report?.seatIndex !== this.seatIndex) return;
    const { cards } = this;
    const { card } = report;
    switch (report.action) {
      case Play.PLAYER_CARD_CHECK_POSITION:
        return card && cards.fixCardLayout(card);
      case Play.PLAYER_CARD_LAYOUT_READY:
        // Marks a card that has just been laid. A face-down card gets no mark.
        if (card) card.state = card.value === Card.BACK ? '' : Card.STATE_DISABLE;
        return card && cards.fixCardLayout(card);
      case Play.PLAYER_CARDS_LAYOUT:
        // The layout is finished. Cards that were just marked as disabled keep that look, and the
        // other locked cards become locked in appearance too.
        for (const each of cards.grid.locked)
          if (each.state !== Card.STATE_DISABLE) each.state = Card.STATE_LOCKED;
        return cards.drawCardsLayout();
      case Play.PLAYER_BALLON_CARDS_SORT:
        // Sets the label that sortHandCards held back until the cards had moved.
        return this.setCombination(report.label, report.board, false, report.royalty);
      case Play.PLAYER_CARDS_SWITCH:
        // During a drag the hand keeps its order, so that the dragged card stays where the player
        // holds it.
        return this.placement.isDragging ? undefined : cards.raiseHand();
    }
  }
}

Interfaces.mark(ChineseSeatMobile, 'IChineseSeat');
