/*
 * Turns the messages for one table into kept state, a recording of the hand, chat lines and an
 * adjusted message for the view. Full states enter through parseGameState, changes through
 * parseChanges and answers through parseAsynch; the last two look up a handler by the message's
 * name in maps that the constructor builds. The handlers get this object as their keeper and share
 * its fields and the session's status. A change must pass its handler before the recording and the
 * chat receive it, because both depend on the updated state.
 */
import { SimpleCall } from '../../../core/events/SimpleCall';
import { QVTicker } from '../../../core/time/QVTicker';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import type { Logger } from '../../../net/connection/Logger';
import type { WaitingListRecord } from '../../../net/parsers/table/GameStateDataParser.tournament';
import { DataKeyTable } from '../../../net/vocabulary/keys/DataKeyTable';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import type { TableChatMessages } from '../chatlog/TableChatMessages';
import type { HandHistory } from '../history/HandHistory';
import type { ITableSession } from '../ITableSession';
import {
  drop,
  put,
  recordOf,
  required,
  type BuyInOffer,
  type Change,
  type GameState,
  type NewPlayerChange,
  type TableAction,
  type Turn,
} from '../state/records';
import { TournamentTableStatuses } from '../state/TournamentTableStatuses';
import * as hands from './hands';
import { copyOf, type Handlers, type Keeper, type Shutdown } from './keeping';
import { LIMIT_ANSWERS, LIMIT_CHANGES } from './limits';
import * as seats from './seats';
import { ANSWERS, parseByIn, parseCloseTable } from './tableLife';
import { takeGameState } from './takeGameState';
import { changeMakeDeal, stopWaitingForRebuy, TOURNAMENT_CHANGES } from './tournament';

/** The name of a turn that was answered before the view received it. */
export const ACTIVE_CHANGE_COMPLETE = 'ActiveChangeComplete';

const DYNAMICS_INTERVAL_MS = 100;

/**
 * Keeps the state of one table: the last full state, with all later changes. This class has the parts that all games
 * share. Each family of games adds its own changes and chat log. If a message can't be applied, the handler throws,
 * and the session joins again.
 */
export abstract class TableProtocolHandler implements Keeper {
  readonly chatMessages: TableChatMessages;
  readonly notices: TournamentTableStatuses | undefined;
  gameState: GameState | undefined;
  waiting: WaitingListRecord | undefined;
  rakeStructure: Keeper['rakeStructure'];
  buyIn: BuyInOffer | undefined;
  autoRebuy: Keeper['autoRebuy'];
  history: HandHistory | undefined;
  announcedShutdown: Shutdown | undefined;
  playSameTournamentState: Keeper['playSameTournamentState'];

  private readonly _changes: Handlers;
  private readonly _answers: Handlers;
  /** Instructions for the view in the next state: how to turn the player's seat. */
  private _addSitMe = true;
  /**
   * The position for the player's seat, or -1 for none. Zero is a real position, so test it with
   * >= 0.
   */
  private _addPlaceMe = -1;
  private _lastLevelUpdate = 0;

  constructor(
    readonly main: ITableSession,
    readonly log: Logger | undefined,
  ) {
    this._changes = this.createNetChangeMap();
    this._answers = this.createNetAsynchMap();
    main.status.handBB = main.details.defaultHandBB;
    if (main.details.isTournament) {
      this.notices = new TournamentTableStatuses(main);
      main.assignData(DataKeyTable.TOURNEY_STATUSES, this.notices);
    }
    this.chatMessages = this.createChatMessages();
    main.assignData(DataKeyTable.CHAT_MESSAGES, this.chatMessages);
  }

  /**
   * For handlers that can't work without a state. Code that may run before the first state, such
   * as getMySeat, reads gameState directly.
   */
  get state(): GameState {
    return required(this.gameState, 'game state');
  }

  /** Returns a copy of the waiting list, packed as an item. */
  get waitingList(): INode {
    return XPath.packData(P.SD_WAINIG_LIST, copyOf(this.waiting) ?? { size: 0, waitingPlayer: [] });
  }

  /**
   * Returns -1 if there is no state or the player has no seat, so callers compare with 0 instead
   * of testing for truth.
   */
  getMySeat(): number {
    return this.gameState?.seats.me ?? -1;
  }

  /** Returns a copy of the current state, packed as an item. */
  getGameState(): INode | undefined {
    if (!this.gameState) return undefined;
    // The time, the mark and the timer are added to a copy, so they don't get into the kept state.
    const state: GameState = {
      ...copyOf(this.gameState),
      serverTime: this.main.serverTime.time,
      handMade: true,
    };
    // For a player without a seat the index is -1, which finds nothing, and the timer is skipped.
    const mine = state.seats.seat[this.getMySeat()];
    if (this.buyIn && mine) {
      const { time = 0, startTime = 0, min, max, available, auto = false } = this.buyIn;
      // The start time of the offer is on the clock of performance.now(), not on the server's
      // clock. An offer of 30,000 ms that began 12,000 ms ago is shown with 12,000 elapsed; from
      // 30,000 on, there is no timer. An offer without a time gets none either.
      const elapsed = performance.now() - startTime;
      put(
        mine,
        'timer',
        elapsed < time
          ? {
              time,
              elapsed,
              buyChips: { min, max, available, auto: auto || this.main.orders.isOpen('chips') },
            }
          : undefined,
      );
    }
    return XPath.packData(P.SD_GAME_STATE, state);
  }

  // ---------------------------------------------------------------- messages from the session

  parseGameState(state: GameState): void {
    // This must come first, because getMySeat below has to find the player's seat in the new
    // state.
    takeGameState(this, state);
    if (this.getMySeat() >= 0) {
      if (this._addSitMe) state.seats.sitMe = true;
      if (this._addPlaceMe >= 0) state.seats.placeMe = this._addPlaceMe;
    }
    // Both instructions are valid for one state only. They are cleared even if the player has no
    // seat, so a later state doesn't turn the table unexpectedly.
    this._addSitMe = false;
    this._addPlaceMe = -1;
  }

  parseWaitingList(list: WaitingListRecord): void {
    this.waiting = copyOf(list);
    // A list that contains the player proves that they are waiting again.
    if (list.me !== undefined) this.main.status.hasLeftWaitingList = false;
  }

  /**
   * Applies a change. The state gets a copy, so that the view receives the original change, without answered
   * questions.
   */
  parseChanges(item: INode): void {
    // The name is kept from before the handler runs, because a handler may rename the change.
    const name = XPath.nodeName(item);
    const [fields, mySeat] = [item.$, this.getMySeat()];
    // The server may mark the player's own seat only with "me".
    if (fields?.['me'] && mySeat >= 0 && name.startsWith(P.XML_PLAYER_ACTION)) fields['seat'] = mySeat;
    // From here on there are two objects: the handler, the recording and the chat work with the
    // copy, while the item goes to the view. The branches below carry over just those results that
    // the view needs, such as turns that were removed because they are already answered.
    const change = copyOf(item);
    dispatch(this._changes, this, change);
    // The recording comes after the handler. A new hand therefore reaches the recording that its
    // own handler has just started, while the end of a hand finds none, because its handler has
    // already handed it over.
    this.history?.parse(change);
    if (name === P.XML_SYNCHRONOUS_ACTIONS || name === P.XML_WAITING_FOR_REBUY) item.$ = copyOf(change.$!);
    else if (name === P.XML_NEW_PLAYER) item.$!['preMe'] = change.$!['preMe'];
    else if (name === P.XML_ACTIVE_CHANGE && !this.state.active) item['#name'] = ACTIVE_CHANGE_COMPLETE;
    else if (name === P.XML_ACTIVE_CHANGE && !this.state.actions) delete item.$!['actions'];
    if (XPath.nodeName(change) !== name) item['#name'] = XPath.nodeName(change);
    // The chat comes last, since its lines read seats and chips as they are after the change.
    this.chatMessages.addMessage(change);
  }

  /**
   * Answers go to their handler without a copy, and neither the recording nor the chat receives
   * them.
   */
  parseAsynch(item: INode): void {
    dispatch(this._answers, this, item);
  }

  /**
   * Without a kept offer, getGameState adds no buy-in timer.
   */
  localJoiningReset(): void {
    this.buyIn = undefined;
  }

  resetJoinState(): void {
    this._addSitMe = true;
  }

  /** Keeps the player's position on the screen at the next table. */
  reseat(): void {
    const { status, details } = this.main;
    // Adds the turn of the table to the seat and wraps around. With a turn of 2, seat 5 and 6
    // seats, the result is (2 + 5 + 6) % 6 = 1. The extra seatsTotal keeps the result from being
    // negative if the turn is: -4, seat 1 and 6 seats give 3.
    this._addPlaceMe = (status.seatDiv + this.getMySeat() + details.seatsTotal) % details.seatsTotal;
  }

  /**
   * Removes the instructions once the view has followed them, so that later copies of the state
   * don't repeat them.
   */
  completeJoinState(): void {
    drop(this.gameState?.seats, 'sitMe', 'placeMe');
  }

  runTournamentDynamics(active: boolean): void {
    // Starts the measurement anew, so the first step after a break doesn't include the time of the
    // break.
    this._lastLevelUpdate = performance.now();
    // A replay shows the time when its hand began.
    if (active && !this.main.details.isHistory)
      QVTicker.instance.addEvent(SimpleCall.FRAME, this.eventListenerFrame, this);
    else QVTicker.instance.removeEvent(SimpleCall.FRAME, this.eventListenerFrame, this);
  }

  /**
   * The frame listener is removed first, so no frame reaches the handler once its state is
   * cleared.
   */
  destructor(): void {
    this.runTournamentDynamics(false);
    this.history?.destructor();
    if (this.notices) this.main.removeData(DataKeyTable.TOURNEY_STATUSES);
    this.notices?.destructor();
    this.chatMessages.destructor();
    this.history = this.buyIn = this.gameState = this.waiting = this.playSameTournamentState = undefined;
  }

  // ---------------------------------------------------------------- hooks for families of games

  changeActiveChange(turn: Turn): void {
    hands.changeActiveChange(this, turn);
  }

  /**
   * Returns true if the turn was answered at once. The turn is then removed from the state, and
   * parseChanges renames the change to ACTIVE_CHANGE_COMPLETE. In this class no turn is answered.
   */
  processMyActiveChange(_actions: readonly TableAction[], _turn: Turn): boolean {
    return false;
  }

  protected parseByIn(offer: BuyInOffer): void {
    parseByIn(this, offer);
  }

  protected changeNewPlayer(change: NewPlayerChange): void {
    stopWaitingForRebuy(this, change.seat);
    seats.changeNewPlayer(this, change);
  }

  protected changeChipsRebuy(change: Change<'getChipsReBuy'>): void {
    seats.changeChipsRebuy(this, change);
    stopWaitingForRebuy(this, change.seat);
  }

  protected changeNewHand(change: Change<'getNewHand'>): void {
    hands.changeNewHand(this, change);
  }

  protected changeEndHand(change: Change<'getEndHand'>): void {
    hands.changeEndHand(this, change);
  }

  protected changeActiveSeats(change: Change<'getActiveSeats'>): void {
    hands.changeActiveSeats(this, change);
  }

  protected changePlayerActionUseTimeBank(change: Change<'getPlayerActionUseTimeBank'>): void {
    hands.changePlayerActionUseTimeBank(this, change);
  }

  // These methods are called before the fields of a subclass are initialised.

  protected abstract createChatMessages(): TableChatMessages;

  /**
   * Later entries replace earlier ones with the same name, so the entries below win over the
   * shared maps. A subclass can add its own changes in the same way.
   */
  protected createNetChangeMap(): Handlers {
    return {
      ...seats.SEAT_CHANGES,
      ...hands.HAND_CHANGES,
      ...LIMIT_CHANGES,
      ...TOURNAMENT_CHANGES,
      [P.AD_CLOSE_TABLE]: parseCloseTable,
      // This entry and those below call methods of this object instead of the shared functions, so
      // that an override in a subclass takes effect.
      [P.XML_NEW_PLAYER]: (_, change) => this.changeNewPlayer(change),
      [P.XML_CHIP_REBUY]: (_, change) => this.changeChipsRebuy(change),
      [P.XML_NEW_HAND]: (_, change) => this.changeNewHand(change),
      [P.XML_END_HAND]: (_, change) => this.changeEndHand(change),
      [P.XML_ACTIVE_SEATS]: (_, change) => this.changeActiveSeats(change),
      [P.XML_ACTIVE_CHANGE]: (_, change) => this.changeActiveChange(change),
      [P.XML_PLAYER_ACTION + P.XML_USE_TIME_BANK]: (_, change) => this.changePlayerActionUseTimeBank(change),
    };
  }

  protected createNetAsynchMap(): Handlers {
    return {
      ...ANSWERS,
      ...LIMIT_ANSWERS,
      [P.XML_MAKE_DEAL]: changeMakeDeal,
      [P.AD_BALANCE_INFO]: (_, offer) => this.parseByIn(offer),
    };
  }

  private eventListenerFrame(): void {
    const now = performance.now();
    const elapsed = now - this._lastLevelUpdate;
    // Short frames add up until the interval is reached, and then the whole time is passed on, so
    // none is lost. With frames of 16 ms, six make 96 and are skipped; the seventh passes 112.
    if (elapsed < DYNAMICS_INTERVAL_MS) return;
    this._lastLevelUpdate = now;
    const { details, serverTime, status } = this.main;
    details.processTournamentDynamics(elapsed, serverTime.time, status.isHandInAction);
  }
}

function dispatch(handlers: Handlers, keeper: Keeper, item: INode): void {
  const name = XPath.nodeName(item);
  // Only own keys count, so a message named like a member of Object's prototype finds no handler.
  // A message without a handler is ignored and causes no error.
  if (Object.hasOwn(handlers, name)) handlers[name]?.(keeper, recordOf<never>(item));
}
