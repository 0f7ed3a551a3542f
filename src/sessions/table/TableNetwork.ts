import { Interfaces, type IDestructor } from '../../core/events/Interfaces';
import { Slot } from '../../core/Slot';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { IConnection } from '../../net/connection/Connection';
import type { CloseInfo } from '../../net/connection/ConnectionCall';
import type { ServerTimeRecord } from '../../net/connection/DataNetwork';
import type { RequestParams } from '../../net/connection/frameTexts';
import { LogCategories, Logger } from '../../net/connection/Logger';
import { NetworkCall, TableNetworkCall } from '../../net/connection/NetworkCall';
import { PokerSocketConnection } from '../../net/connection/PokerSocketConnection';
import { Question } from '../../net/connection/Question';
import type { ResponseChecker } from '../../net/connection/ReplyWaits';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { NotificationsDataParser } from '../../net/parsers/lobby/NotificationsDataParser';
import { GameChangesDataParser } from '../../net/parsers/table/GameChangesDataParser';
import type { TableDetails } from '../../net/parsers/table/TableDetailsDataParser';
import { DataKeyCore } from '../../net/vocabulary/keys/DataKeyCore';
import { DataKeyTable } from '../../net/vocabulary/keys/DataKeyTable';
import { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { TableTags } from '../../net/vocabulary/tables/TableTags';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { enterRequest } from '../enterRequest';
import { LobbyNetworkCall } from '../lobby/LobbyNetworkCall';
import { refusalText } from '../refusalText';
import { defaultTableDetails } from './defaultTableDetails';
import { finishHistory } from './handlers/hands';
import { PokerProtocolHandler } from './handlers/poker/PokerProtocolHandler';
import { CHAT_REFUSALS, moveOn, TABLE_ERRORS } from './handlers/tableLife';
import type { TableProtocolHandler } from './handlers/TableProtocolHandler';
import type { ITableSession } from './ITableSession';
import { OpenOffers, type TurnAnswer } from './OpenOffers';
import type { Order, Orders } from './Orders';
import { isTournamentDetails, PokerGameDataParser } from './PokerGameDataParser';
import { answerAgain, countsDown } from './questions';
import { Rejoining } from './Rejoining';
import { RematchFunds } from './RematchFunds';
import { tellAnswers } from './standingChoices';
import {
  recordOf,
  required,
  timeOf,
  type Change,
  type GameState,
  type NewPlayerChange,
  type Turn,
} from './state/records';
import { emptyItem, TableDataQueue } from './TableDataQueue';
import { TableSession } from './TableSession';

/** More than that is the server's time, and not the line's. */
const LONGEST_LAG_MS = 3000;
const BUILDING_MS = 1500;
/** So much more than there is must not stay on the screen. */
const WRONG_CLOCK_MS = 500;
const STATE_TIME = new RegExp(`<${P.SD_GAME_STATE}\\s[^>]*?serverTime="(\\d+)"`);
const BEGINNING = new RegExp(
  `<(?:${P.XML_ACTIVE_CHANGE}|${P.XML_USE_TIME_BANK}|${P.XML_NEW_HAND})\\s[^>]*?startTime="(\\d+)"`,
  'g',
);
const USE_TIME_BANK = P.XML_PLAYER_ACTION + P.XML_USE_TIME_BANK;
/** In Seka the nine of clubs is the joker. */
const NINE_OF_CLUBS = /(<Card id="\d">)9c(?=<\/Card>)/gi;

/** Whether the player has what he asked for. */
const PLACES: Partial<Record<Order, (table: TableNetwork) => boolean>> = {
  seat: ({ status }) => status.mySeat >= 0 || status.isTakingSeat,
  waitingList: ({ status, waitingPlace }) => status.mySeat >= 0 || status.isTakingSeat || !!waitingPlace,
  groupWaitingList: ({ details }) => details.groupMyWaitingListEntries > 0,
};

const cardsOn = (state?: GameState) => state?.board?.reduce((count, { card }) => count + card.length, 0) ?? 0;

/**
 * The session with one table. It enters and joins, applies every item to the kept state, and then announces it: answers
 * at once ("net_asynch_data"), the game one item at a time ("net_synch_data"), each until the view releases it.
 */
export class TableNetwork extends TableSession implements ITableSession {
  /** Calls back when the frame rate has settled. Without a stage the next turn of the event loop will do. */
  static readonly settled = new Slot<(func: () => void) => IDestructor>('settled frames');
  static readonly openFaceHandler = new Slot<
    new (session: ITableSession, log: Logger | undefined) => TableProtocolHandler
  >('open-face tables');

  readonly offers: OpenOffers = new OpenOffers(this, () => this.waitingChanges());
  declare protected _queue: TableDataQueue;
  private _password = '';
  private _loaded = false;
  private _opened = false;
  private _joining = false;
  /** Until a state comes, another turn may be open than the one on the screen. */
  private _outdated = true;
  private readonly _stateQuestion = new Question();
  private _rewind = false;
  /** A view that was just built is to get the kept state. */
  private _waitForGameState: IDestructor | undefined;
  private _measuring: Delay | undefined;
  /** The last answer, which may not have arrived. */
  private _lastAnswer: TurnAnswer | undefined;
  /** The item that holds the queue. */
  private _announced: INode | undefined;
  /** What was ordered before the state was asked for that is on its way. */
  private _orderedBefore: Orders['open'] = [];
  /** The time of the latest state that came over the line. */
  private _latestStateTime = -Infinity;
  private _lastRefusal: unknown;
  private readonly _rematchFunds = new RematchFunds(this);
  private readonly _rejoining = new Rejoining(
    () => this.joinTable(),
    () => this.giveUp('{locale|STR_TABLE_INFO_TABLE_OUT_OF_ORDER}'),
  );

  constructor(
    serverUrl: string,
    sessionId: string,
    tableId: string,
    uiReferrer: string = UiReferrer.UNKNOWN,
    tournamentId = '',
    windfallId = '',
  ) {
    super(serverUrl, sessionId, tableId, uiReferrer, tournamentId, windfallId);
    this.logger = new Logger(`${LogCategories.NETWORK}.#${this.id}`);
    if (serverUrl) this._log?.info(`Table network created, url: ${serverUrl}`, this);
  }

  /** The first details have been applied. */
  get loaded(): boolean {
    return this._loaded;
  }

  override get opened(): boolean {
    return this._opened;
  }

  get joining(): boolean {
    return !this.closed && (this._joining || this._entering);
  }

  get rewinding(): boolean {
    return this._rewind;
  }

  // ---------------------------------------------------------------- joining and moving

  setPassword(password: string): void {
    this._password = password;
  }

  joinTable(): void {
    if (this.connectionReplaced) return;
    this._joining = true;
    this.forgetJoining();
    // The state that comes makes them obsolete, and would be applied before them. The answers to orders may be among them.
    this._orderedBefore = this.orders.open;
    this._pausedMessages = this._pausedMessages.filter(held => held['#name'] !== PokerGameDataParser.MESSAGE);
    this.askForState();
  }

  /**
   * If the device slept, its clocks are behind, and a turn seems to have more time than there is: a fresh state sets
   * them. Nobody waits for it, as the line may be dead; and between two hands a table in sight stays as it is, unless
   * it counts down to something.
   */
  wake(): void {
    if (!this.connected || this.joining || !this.offers.slept) return;
    if (this.status.isHandInAction || this.autonomic || countsDown(this)) this.askForState();
    else this.requests.actionGetServerTime();
  }

  fastJoinTable(): void {
    if (this.closed || this.connectionReplaced) return;
    this.destroyWaitGameState();
    this._log?.info('Fast Join Table', this);
    const draw = () => this.generateGameState();
    if (this.gameState) this._waitForGameState = TableNetwork.settled.optional?.(draw) ?? Delay.wait(1, draw);
    else if (!this.joining) this.joinTable();
    if (this.checkPausedState()) this.clearQueueForPause();
  }

  /** Without an entry, the same table is only renamed: the player stays to watch. */
  reseat(tableId: string): void {
    if (tableId === this.tableId) return;
    this._log?.info(`Change table id, oldId=${this.tableId} newId=${tableId}`, this);
    this._protocolHandler?.reseat();
    const renamed = tableId === this._baseId;
    const { entryId: lastEntry } = this;
    this.resetJoinState();
    this.setTableId(tableId);
    if (renamed || !(this._entering || this._loaded)) return;
    this._move = 'entering';
    this._log?.info('Reconnect with new tableId', this);
    this.requiredDisconnect = true;
    this.exit();
    if (this.entryId && this.entryId !== lastEntry) {
      // Whatever place the last entry has taken, a new one begins. Who has several at a time is told of each.
      if (this.unseenResult && this.details.isMultiEntry) this.tellInLobby(this.unseenResult);
      this.unseenResult = undefined;
    }
    if (this.entryId) this.status.meRanked = false;
    // By now it is known whether the player is out.
    if (this.details.isTournament) this.callEvent(TableNetworkCall.RESEATING, { started: true });
    this.reconnect = true;
    this.enter();
  }

  override destructor(): void {
    // Place and prize may still wait to be shown.
    this.clearQueueAndPaused();
    this.forgetJoining();
    this.stopMeasuring();
    this.destroyWaitGameState();
    super.destructor();
  }

  protected override enterRequest(): void {
    this._entering = true;
    this._rewind = false;
    this._outdated = true;
    // The last answer may have died with the line: it goes out again if its turn is still open.
    this.offers.underWay = this.offers.leftHand = undefined;
    this.forgetJoining();
    this.serverTime.lag = 0;
    // After a reload the page is busy: the lobby may have heard of the time sooner.
    const lobbyTime = NetworkServices.networks?.lobby?.serverTime;
    if (lobbyTime) this.serverTime.follow(lobbyTime);
    this._stateQuestion.drop();
    this.stopMeasuring();
    const { sessionId, _baseId: tableId, entryId, tournamentId } = this;
    const where = { sessionId, tableId, entryId: entryId || null, tournamentId: tournamentId || null };
    this.send(enterRequest(P.REQ_ENTER_TABLE, where));
  }

  protected initTableData(record: TableDetails): void {
    const { details, requests } = this;
    this._protocolHandler?.destructor();
    this._protocolHandler = undefined;
    details.parseTableDetails(record);
    this.actionsStates.initialize(
      details.gameType,
      details.isTournament,
      details.isHistory,
      details.boostPoker,
      details.hasTag(TableTags.PRIVATE),
      details.straddle,
      details.runItTwice || details.runItThreeTimes,
      details.hasTag(TableTags.ALL_IN_CASHOUT),
      details.forcedShowdown,
    );
    const Handler = details.isOpenFace ? TableNetwork.openFaceHandler.value : PokerProtocolHandler;
    this._protocolHandler = new Handler(this, this._log);
    this.actionTimer.gameType = details.gameType;
    const target = details.isTournament ? TargetBalanceType.TOURNAMENT : TargetBalanceType.SINGLE_TABLE;
    this.balance.initDetails(requests.actionGetPlayerInfo, details.mode, target);
    if (details.isTournament)
      requests.getTableDetails(this.windfallId || this.tournamentId, details.tableType);
    this.watchGroup(details.groupId);
  }

  override get openTurn(): Turn | undefined {
    const turn = this._outdated ? undefined : this.offers.unanswered;
    return turn && !this.offers.isOvertaken(turn) ? turn : undefined;
  }

  /**
   * Between two betting rounds the server passes a fold over, without a word. Once its answer must be on the screen, the
   * player is in the hand like any other, and a turn that was held for answered is offered after all. Sooner, a second fold
   * would meet the next hand.
   */
  private leaveHand(): void {
    const hand = (this.offers.leftHand = this.status.currentHand);
    this.afterNews(() => {
      if (this.offers.leftHand !== hand) return;
      this.offers.leftHand = undefined;
      const { currentHand, activeSeats, mySeat } = this.status;
      if (currentHand === hand && activeSeats.includes(mySeat)) this.askForState();
    });
  }

  /** The best of all measures counts: the others have waited for something, such as a page that builds a table. */
  protected override pinged(lag: number): void {
    super.pinged(lag);
    this.serverTime.lag = Math.min(lag, this.serverTime.lag || LONGEST_LAG_MS);
  }

  /** Sends what was held back or lost, if its turn is still open, and takes the offer out of the state. */
  private answerLate(state: GameState): void {
    const { _lastAnswer: late } = this;
    const turn = late && this.offers.answeredBy(late.text);
    if (!turn || turn.startTime !== late.startTime) return;
    // It needs its time, as the state did. Too late, it would meet the next turn.
    const arrival = state.serverTime + (this._stateQuestion.elapsed ?? 0);
    if (arrival >= turn.startTime + timeOf(turn) || !this.send(late.text)) return;
    this.actionTimer.stop();
    this.offers.dropAnswered(state);
  }

  /**
   * The server may have refused one, or something else while one is under way: given again, that would meet the next turn.
   * Once all that went out before has arrived, a fresh state tells.
   */
  private doubtAnswers(): void {
    // None has gone out on this line.
    if (this._outdated) return;
    const { offers } = this;
    const { underWay: answer, leftHand } = offers;
    if (!answer && !offers.hasLeftHand) return;
    this.ping(() => {
      if (offers.underWay === answer) offers.underWay = undefined;
      if (this._lastAnswer === answer) this._lastAnswer = undefined;
      if (offers.leftHand === leftHand) offers.leftHand = undefined;
    });
    this._outdated = true;
    this.askForState();
    // The server may refuse that, too.
    this.afterAnswers(() => (this._outdated = false));
  }

  private askForState(): void {
    this.requests.actionJoinTable(this._password);
  }

  private stopMeasuring(): void {
    this._measuring?.destructor();
    this._measuring = undefined;
  }

  private forgetJoining(): void {
    this._rejoining.cancel();
    this._protocolHandler?.localJoiningReset();
  }

  private open(): void {
    if (this._opened) return;
    this._opened = true;
    this.callEvent(NetworkCall.OPEN);
  }

  /** The table is shown closed, with the reason. */
  private giveUp(reason: string): void {
    if (!this._loaded) this.initTableData(defaultTableDetails());
    this._loaded = true;
    this.close(false, reason);
    // Who looks at it already has to hear of it.
    if (this._opened) this.callEvent(LobbyNetworkCall.DELAYED_SHUTDOWN, false);
    this.open();
  }

  // ---------------------------------------------------------------- pausing

  override checkPausedState(): boolean {
    return !this._entering && !this._joining && (!!this._waitForGameState || super.checkPausedState());
  }

  private destroyWaitGameState(): void {
    this._waitForGameState?.destructor();
    this._waitForGameState = undefined;
  }

  /**
   * These two items go past the queue: there is nothing to release for them. A join under way is not waited for, as the
   * line may have died: the state that it brings is shown after this one.
   */
  private generateGameState(): void {
    this._waitForGameState = undefined;
    // The details are those of the next table already.
    if (this._move === 'joining') {
      this._log?.error('Generate GameState interapted from enter or real join..', this);
      return;
    }
    // A join under way lets the queue run on until now.
    this.clearQueueForPause();
    const items = this.snapshot('My GameState Data');
    this._announced = undefined;
    this.open();
    try {
      for (const item of items) this.callEvent(NetworkCall.SYNCH_DATA, item);
    } finally {
      if (!super.checkPausedState()) this.resumePausedData();
    }
  }

  private snapshot(title: string): INode[] {
    const state = this.getGameState();
    if (state && !this.details.isHistory) {
      this.offers.dropPast(recordOf(state));
      this._log?.info(StringUtils.blockComments(title, state.$), this);
    }
    return state ? [state, this.getWaitingList()!] : [];
  }

  // ---------------------------------------------------------------- what waits

  synchronizeWithState(serverTime: number): void {
    if (serverTime > this._latestStateTime) this.serverTime.synchronize(serverTime);
  }

  /** Those that have come, but have not been applied. */
  private waitingChanges(): INode[] {
    const held = this._pausedMessages.flatMap(message => XPath.list(message, 'Changes/*'));
    return [...this._queue.pending(), ...this._pausedQueue, ...held];
  }

  /** Place and prize are told once: who is moved on or loses the line before he sees them hears of them all the same. */
  protected override clearQueueAndPaused(): void {
    const changes = this.waitingChanges();
    const waiting = (...names: string[]) =>
      changes.filter(item => names.includes(XPath.nodeName(item))).map(GameChangesDataParser.parseChange);
    const results = waiting(P.XML_NEW_PLAYER, P.XML_TOURNAMENT_PLAYER_RANKED);
    const offered = waiting(P.XML_REMATCH)
      .map(item => recordOf<Change<'getRematch'>>(item).tournamentPlayerRanked)
      .find(({ seat }) => seat === this.status.mySeat);
    super.clearQueueAndPaused();
    // The offer of a rematch tells them, too, and may be over when the line is back.
    if (offered && !this.details.isHistory) this.unseenResult = offered;
    const { _protocolHandler: handler } = this;
    // What fails in the record of a hand doesn't cost the player the news of a prize.
    for (const take of [() => handler && finishHistory(handler, changes), () => this.takeResults(results)]) {
      try {
        take();
      } catch (error) {
        this.failed('Synch Data Error', error);
      }
    }
  }

  /** Another entry of the player may have come to this table after the first was out: the lobby tells what became of it. */
  private takeResults(changes: readonly INode[]): void {
    let { mySeat } = this.status;
    let hasCome = false;
    for (const change of changes) {
      const { seat, me } = recordOf<NewPlayerChange>(change);
      if (me) [mySeat, hasCome] = [seat, true];
      else if (seat !== mySeat) continue;
      else if (XPath.nodeName(change) === P.XML_NEW_PLAYER) mySeat = -1;
      else if (hasCome) this.tellInLobby(recordOf(change));
      else this._protocolHandler?.parseChanges(change);
    }
  }

  private tellInLobby(result: Change<'getTournamentPlayerRanked'>): void {
    if (!this.details.isHistory) NetworkServices.networks.lobby?.tellResult(result);
  }

  pendingChanges(name: string): readonly INode[] {
    return this._queue.pending(name);
  }

  // ---------------------------------------------------------------- the socket

  override send(text: string, params?: RequestParams | null): boolean {
    const turn = this.offers.answeredBy(text);
    const leavesHand = text.startsWith(`<${P.REQ_FAST_FOLD}`);
    // After a pause the screen is behind the game, and on the way to another table it shows the last one: the answer
    // would meet another turn, or the next hand.
    const isPast = turn
      ? this._move !== 'none' || this.offers.isOvertaken(turn)
      : this._outdated || this.offers.isOvertaken({});
    if ((turn || leavesHand) && isPast) {
      this.note(`Not sent, as the turn is over: ${text}`);
      return false;
    }
    // What no line takes goes out with the next one, too.
    const answer = turn && { text, seat: turn.seat, startTime: turn.startTime };
    if (answer) this._lastAnswer = answer;
    // Without a line, or while the device slept, the turn may have ended: a fresh state tells.
    if (turn && (this._outdated || this.offers.sleptThrough(turn))) {
      this.note(`Not sent yet, as the turn may be over: ${text}`);
      if (!this._outdated) this.askForState();
      return false;
    }
    const sent = super.send(text, params);
    if (sent && text.startsWith(`<${P.REQ_JOIN_TABLE}`)) this._stateQuestion.ask();
    if (sent && answer) this.offers.underWay = answer;
    if (sent && leavesHand) this.leaveHand();
    return sent;
  }

  /** What an error tells of the table or of the turn counts even when a waiting request takes it for its refusal. */
  override sendAsync(
    text: string,
    params?: RequestParams | null,
    checker?: ResponseChecker,
    noBroadcast = true,
  ): Promise<INode> {
    const reply = super.sendAsync(text, params, checker, noBroadcast);
    reply.catch((reason: unknown) => {
      if (!noBroadcast || reason === this._lastRefusal || !Interfaces.check(reason, '$INode')) return;
      this._lastRefusal = reason;
      this.afterOrders();
      if (TABLE_ERRORS.includes(XPath.string(reason, '@code'))) this.parseNetData(reason);
      else this.doubtAnswers();
    });
    return reply;
  }

  afterOrders(then?: () => void): void {
    const { open } = this.orders;
    if (!open.length) then?.();
    else if (this.connected)
      this.afterNews(() => {
        this.orders.endAll(open);
        then?.();
      });
  }

  /** Calls when the answers to all that was sent have been applied: they may have come, and wait behind what is still shown. */
  private afterNews(then: () => void): void {
    this.afterAnswers(() => (this.waitingChanges().length ? this.afterNews(then) : then()));
  }

  protected override getNewConnection(): IConnection {
    return new PokerSocketConnection();
  }

  protected override newDataParser(): PokerGameDataParser {
    return new PokerGameDataParser();
  }

  protected override newDataQueue(): TableDataQueue {
    return new TableDataQueue(this.synchDataEventHandler, this);
  }

  protected override connectEventHandler(): void {
    if (!this.closed) super.connectEventHandler();
  }

  protected override closeEventHandler(type?: string, target?: unknown, info?: CloseInfo): void {
    if (this.leaving && !this.closed) {
      this.note('Network connection closed, imitating server <CloseTable/> answer!');
      super.parseNetData(emptyItem(P.AD_CLOSE_TABLE));
    } else super.closeEventHandler(type, target, info);
  }

  /** A server that goes silent closes nothing: the leave that it doesn't answer counts all the same. */
  protected override requestNotAnswered(): void {
    super.requestNotAnswered();
    if (this.leaving && !this.connected) this.close();
  }

  protected override dataEventHandler(type: string, target: unknown, data: string | INode): void {
    if (typeof data === 'string') {
      if (this.details.gameType === GameTypes.SEKA21) data = data.replace(NINE_OF_CLUBS, '$1seka9c');
      this.takeTimes(data);
    }
    super.dataEventHandler(type, target, data);
  }

  /** What came may wait long for its turn: the clock is set by it while it is still true. */
  private takeTimes(data: string): void {
    const { serverTime } = this;
    const time = Number(STATE_TIME.exec(data)?.[1]);
    if (time) {
      this._latestStateTime = time;
      serverTime.synchronize(time, 0, this._stateQuestion.answered());
      this.refineTime();
    }
    if (!this.details.isHistory)
      for (const [, start] of data.matchAll(BEGINNING)) serverTime.hasBegun(Number(start));
  }

  /** A clock of the player's turn that runs already shows too much, if the time was told late: a fresh state sets it. */
  protected override responseServerTime(data: ServerTimeRecord | INode): void {
    const { runtimeOffset } = this.serverTime;
    super.responseServerTime(data);
    const behind = this.serverTime.runtimeOffset - runtimeOffset;
    if (behind > WRONG_CLOCK_MS && this.openTurn && !this.joining) this.askForState();
  }

  protected override parseNetData(element: INode): void {
    if (XPath.nodeName(element) === P.AD_CLOSE_TABLE) {
      this.requiredDisconnect = true;
      this.reconnect = false;
      if (XPath.exists(element, '@nextTableId')) return;
      this.leaveUnheard = false;
    }
    super.parseNetData(element);
  }

  // ---------------------------------------------------------------- answers

  protected override asynchDataEventHandler(item: INode): void {
    if (this._destroyed) return;
    try {
      if (!this.applyAnswer(item)) return;
    } catch (error) {
      this.failed('Asynch Data Error', error);
    }
    super.asynchDataEventHandler(item);
  }

  /** False when nobody else needs to hear of it. */
  private applyAnswer(item: INode): boolean {
    const name = XPath.nodeName(item);
    if (isTournamentDetails(item)) this.details.parseTournamentDetails(item);
    else if (name === P.AD_NOTIFICATION_MESSAGE) {
      this.callEvent(NetworkCall.ADD_NOTIFICATION, NotificationsDataParser.parseNotificationMessage(item));
    } else if (name === P.AD_ERROR && !this._loaded) {
      const error = recordOf<ErrorRecord>(item);
      if (error.code === '034' && error.nextTable) moveOn(this, error);
      else this.giveUp(refusalText(error));
    } else if (name === P.AD_TABLE_DETAILS) return this.takeDetails(recordOf<TableDetails>(item));
    else {
      if (name === P.AD_ERROR) {
        if (!CHAT_REFUSALS.includes(recordOf<ErrorRecord>(item).code)) this.doubtAnswers();
        this.open();
        // The join may be what was refused: a view that is built later asks again.
        if (!this.gameState) this._joining = false;
      }
      this._protocolHandler?.parseAsynch(item);
      return true;
    }
    return false;
  }

  private takeDetails(record: TableDetails): boolean {
    const { details, requests } = this;
    const again = this._loaded;
    this._entering = false;
    if (again) {
      details.parseTableDetails(record);
      // Without a line it has missed what the player has spent meanwhile.
      this.balance.update();
    } else {
      try {
        this.initTableData(record);
      } catch (error) {
        this._log?.error(`Asynch Data Error\n${StringUtils.extractError(error)}`, this);
        this.giveUp('{locale|STR_TABLE_INFO_GAME_NOT_SUPPORTED}');
        return false;
      }
      this._loaded = true;
    }
    this.assignData(DataKeyCore.CASH, { mode: details.mode, pocket: details.pocket });
    this.assignData(DataKeyTable.PLAY_MODE, { mode: details.playMode, pocket: details.pocket });
    if (this.reseating) {
      this._move = 'joining';
      if (details.isTournament) this.callEvent(TableNetworkCall.RESEATING, { started: false });
    }
    this.joinTable();
    requests.actionGetPlayerInfo();
    // What was chosen on a line that had died has not arrived, and the answer would take it back.
    if (again) tellAnswers(this);
    requests.getSeatSettings();
    const groups = ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW);
    if (groups && !this.tournamentId && !this.windfallId) requests.getTableGroup();
    if (this.clanId) requests.actionGetMemberInfo();
    return true;
  }

  /** The kept state can't be trusted any more; a fresh one replaces it. */
  protected failed(title: string, error: unknown): void {
    if (this.closed) return;
    this._log?.error(`${title}\n${StringUtils.extractError(error)}`, this);
    if (!this.joining) this._rejoining.failed();
  }

  // ---------------------------------------------------------------- the game

  release(item: INode): void {
    if (item !== this._announced) return;
    this._announced = undefined;
    this.processQueue();
  }

  protected override synchDataEventHandler(item: INode, inside = false): void {
    if (this._destroyed) return;
    const name = XPath.nodeName(item);
    this._announced = undefined;
    if (name === P.XML_REMATCH && this._rematchFunds.isAwaited(item)) {
      this._announced = item;
      this._queue.append([item], true);
      return;
    }
    try {
      const handler = required(this._protocolHandler, 'table details');
      if (name === P.SD_GAME_STATE) inside = this.applyState(handler, recordOf<GameState>(item)) || inside;
      else if (name === P.SD_WAINIG_LIST) handler.parseWaitingList(recordOf(item));
      else {
        this.followAnswer(item);
        handler.parseChanges(item);
        if (this.offers.isHeard(item)) this.offers.underWay = this._lastAnswer = undefined;
      }
      if (name === P.XML_END_HAND) this._rejoining.recovered();
    } catch (error) {
      this.failed('Synch Data Error', error);
    }
    if (this._destroyed) return;

    if (name === P.XML_START_REWIND) {
      if (!this.details.isHistory) this._log?.info('Start Rewind Message', this);
      this._rewind = true;
      this.processQueue();
    } else if (name === P.XML_STOP_REWIND) {
      this._rewind = false;
      if (!this._queue.append(this.snapshot('Stop Rewind Data'), true)) this.processQueue();
    } else if (this._rewind) this.processQueue();
    else {
      this._announced = item;
      super.synchDataEventHandler(item, inside);
      if (name === P.XML_END_HAND) this.status.showWinners = false;
    }
  }

  private followAnswer(item: INode): void {
    const { offers } = this;
    const { underWay } = offers;
    if (!underWay) return;
    if (offers.overtakes(item, underWay)) offers.underWay = undefined;
    else if (XPath.nodeName(item) === USE_TIME_BANK) {
      const { seat, startTime } = recordOf<Change<'getPlayerActionUseTimeBank'>>(item);
      // The bank begins in the answered turn, and gives it another start.
      if (seat === underWay.seat && !offers.unanswered) underWay.startTime = startTime;
    } else if ([recordOf<Partial<Turn>>(item)].flat().some(turn => offers.isAnswered(turn)))
      // The server has not heard the answer yet, or goes on with the turn all the same.
      this.doubtAnswers();
  }

  /** The lists come behind the state. Who asked for a place there, and has none, hears that the line died with that. */
  private tellOfPlace(order: Order): void {
    const hasPlace = PLACES[order];
    if (hasPlace)
      this.afterNews(() => hasPlace(this) || this.tellOfPayment('{locale|STR_TLOBBY_ORDER_LOST}'));
  }

  /** True for a state that the views are not to see. */
  private applyState(handler: TableProtocolHandler, state: GameState): boolean {
    const inside = !!state.inside;
    delete state.inside;
    if (!state.handMade) {
      // A new line is measured soon, but not while the page builds the table and leaves the answer lying.
      this._measuring ??= Delay.wait(BUILDING_MS, () => this.serverTime.lag || this.ping());
      const movedOn = this._move !== 'none';
      const unanswered = this.orders.endUnanswered(this._orderedBefore, this.status.myMoneyInPlay);
      for (const { order } of unanswered) this.tellOfPlace(order);
      this._outdated = false;
      this._joining = false;
      this._move = 'none';
      if (this.checkPausedState()) this.clearQueueForPause(true);
      // What the player chose in advance was meant for the hand on the screen, and for its cards.
      const goesOn = state.hand === this.status.currentHand && cardsOn(state) === cardsOn(this.gameState);
      if (movedOn || !goesOn) this.quickAction.clear();
      this.offers.dropAnswered(state);
      this.sessionOptions.keepThrough(() => handler.parseGameState(state));
      this.answerLate(state);
      for (const lost of unanswered) answerAgain(this, lost);
      const rematch = this._rematchFunds.takeFrom(state);
      if (rematch) this._queue.append([XPath.packData(P.XML_REMATCH, rematch)], true);
    }
    this.open();
    return inside;
  }
}

Interfaces.mark(TableNetwork, 'INetBalance');
