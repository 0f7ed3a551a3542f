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
import type { RequestParams } from '../../net/connection/frameTexts';
import { LogCategories, Logger } from '../../net/connection/Logger';
import { NetworkCall, TableNetworkCall } from '../../net/connection/NetworkCall';
import { PokerSocketConnection } from '../../net/connection/PokerSocketConnection';
import type { ResponseChecker } from '../../net/connection/ReplyWaits';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { NotificationsDataParser } from '../../net/parsers/lobby/NotificationsDataParser';
import { GameChangesDataParser } from '../../net/parsers/table/GameChangesDataParser';
import type { TableDetails } from '../../net/parsers/table/TableDetailsDataParser';
import { DataKeyCore } from '../../net/vocabulary/keys/DataKeyCore';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { DataKeyTable } from '../../net/vocabulary/keys/DataKeyTable';
import { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { PokerProtocol as P } from '../../net/vocabulary/protocol/PokerProtocol';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { TableTags } from '../../net/vocabulary/tables/TableTags';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { enterRequest } from '../enterRequest';
import { LobbyNetworkCall } from '../lobby/LobbyNetworkCall';
import { refusalText } from '../refusalText';
import { defaultTableDetails } from './defaultTableDetails';
import { PokerProtocolHandler } from './handlers/poker/PokerProtocolHandler';
import { CHAT_REFUSALS, moveOn, TABLE_ERRORS } from './handlers/tableLife';
import type { TableProtocolHandler } from './handlers/TableProtocolHandler';
import type { ITableSession } from './ITableSession';
import { OpenOffers } from './OpenOffers';
import type { Orders } from './Orders';
import { isTournamentDetails, PokerGameDataParser } from './PokerGameDataParser';
import { countsDown } from './questions';
import { Rejoining } from './Rejoining';
import { RematchFunds } from './RematchFunds';
import { tellAnswers } from './standingChoices';
import { recordOf, required, turnOf, type Change, type GameState, type Turn } from './state/records';
import { emptyItem, TableDataQueue } from './TableDataQueue';
import { TableSession } from './TableSession';

const TOLD_TIME = new RegExp(`<(?:${P.SD_GAME_STATE}|${P.AD_SHUTDOWN_TABLE})\\s[^>]*?serverTime="(\\d+)"`);
/**
 * Errors that never refuse an answer. After them the session asks for no new state, which would close the
 * password dialog.
 */
const REFUSE_NO_ANSWER: readonly string[] = [...CHAT_REFUSALS, '022', '023'];
/** In Seka the nine of clubs is the joker. */
const NINE_OF_CLUBS = /(<Card id="\d">)9c(?=<\/Card>)/gi;

const cardsOn = (state?: GameState) => state?.board?.reduce((count, { card }) => count + card.length, 0) ?? 0;

/**
 * The session with one table. It enters and joins the table, and applies each item from the server to the
 * kept state before it announces the item. Answers are announced immediately ("net_asynch_data"). Changes of
 * the game are announced one at a time ("net_synch_data"): the next one waits until the view releases the
 * last one.
 */
export class TableNetwork extends TableSession implements ITableSession {
  /**
   * Calls back when the frame rate has settled. Without a stage, the next turn of the event loop is enough.
   */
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
  /** True until a new connection has brought a state. The turn on the screen may be over by then. */
  private _outdated = true;
  private _rewind = false;
  /** Set while a new view waits for the kept state. */
  private _waitForGameState: IDestructor | undefined;
  /** The announced item that the view has not released yet. */
  private _announced: INode | undefined;
  /** Orders that were placed before the session asked for a state. That state ends them. */
  private _orderedBefore: Orders['open'] = [];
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
    // Drop held messages: the new state replaces them, but they would be applied first. Keep the open orders,
    // as these messages may hold their results.
    this._orderedBefore = this.orders.open;
    this._pausedMessages = this._pausedMessages.filter(held => held['#name'] !== PokerGameDataParser.MESSAGE);
    this.askForState();
  }

  /**
   * Sets the clocks after the device has slept: they are behind, so a turn seems to have more time than it
   * has. Only a fresh state sets them all. The table doesn't wait for it, because the connection may be dead.
   * Between two hands, asking for the server's time is enough, unless the table shows a countdown.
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

  /**
   * Moves to another table. Without an entry, the same table only gets a new id, and the player stays to
   * watch.
   */
  reseat(tableId: string): void {
    if (tableId === this.tableId) return;
    this._log?.info(`Change table id, oldId=${this.tableId} newId=${tableId}`, this);
    this._protocolHandler?.reseat();
    const renamed = tableId === this._baseId;
    this.resetJoinState();
    this.setTableId(tableId);
    if (renamed || !(this._entering || this._loaded)) return;
    this._move = 'entering';
    this._log?.info('Reconnect with new tableId', this);
    this.requiredDisconnect = true;
    this.exit();
    if (this.entryId) {
      // A new entry begins: forget the result of the last one.
      this.unseenResult = undefined;
      this.status.meRanked = false;
    }
    // The view can tell now whether the player is out of the tournament.
    if (this.details.isTournament) this.callEvent(TableNetworkCall.RESEATING, { started: true });
    this.reconnect = true;
    this.enter();
  }

  override destructor(): void {
    // Get the player's place and prize out of the queue: they may not have been shown yet.
    this.clearQueueAndPaused();
    this.forgetJoining();
    this.destroyWaitGameState();
    super.destructor();
  }

  protected override enterRequest(): void {
    this._entering = true;
    this._rewind = false;
    this._outdated = true;
    // The last answer may be lost with the connection. If so, the new state offers the turn again.
    this.offers.answered = this.offers.foldedHand = undefined;
    this.forgetJoining();
    // The server has restarted, maybe while no view showed the table.
    this.assignData(DataKeyLobby.SHUTDOWN_TIME, 0);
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
    const { offers, gameState, status } = this;
    const turn = this._outdated ? undefined : turnOf(gameState, status.mySeat);
    return turn && !offers.isAnswered(turn) && !offers.isOvertaken(turn) ? turn : undefined;
  }

  /**
   * Asks for a state after an error, because the error may have refused the player's last answer. Errors
   * don't name their request. Until the server has answered all earlier requests, the answer counts as given:
   * if the turn were offered sooner, a second answer could reach the next turn.
   */
  private doubtAnswer(code: string): void {
    const { offers } = this;
    const { answered } = offers;
    if (!answered || REFUSE_NO_ANSWER.includes(code)) return;
    offers.refused = answered.startTime;
    this.ping(() => {
      if (offers.answered === answered) offers.answered = undefined;
    });
    this.askForState();
  }

  private askForState(): void {
    this.requests.actionJoinTable(this._password);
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

  /** Closes the table and shows the reason. */
  private giveUp(reason: string): void {
    if (!this._loaded) this.initTableData(defaultTableDetails());
    this._loaded = true;
    this.close(false, reason);
    // A view that already shows the table must learn that it has closed.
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
   * Shows a new view the kept state. Its two items bypass the queue, because nothing waits for their release.
   * A join that is under way isn't waited for, as the connection may be dead. Its state is shown later.
   */
  private generateGameState(): void {
    this._waitForGameState = undefined;
    // The details already belong to the next table.
    if (this._move === 'joining') {
      this._log?.error('Generate GameState interapted from enter or real join..', this);
      return;
    }
    // During a join, the queue has continued until now.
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

  // ---------------------------------------------------------------- waiting changes

  /** Returns the changes that have arrived, but have not been applied. */
  private waitingChanges(): INode[] {
    const held = this._pausedMessages.flatMap(message => XPath.list(message, 'Changes/*'));
    return [...this._queue.pending(), ...this._pausedQueue, ...held];
  }

  /** Clears the queue, but keeps the player's place and prize: the server sends them only once. */
  protected override clearQueueAndPaused(): void {
    const waiting = (name: string) =>
      this.waitingChanges()
        .filter(item => XPath.nodeName(item) === name)
        .map(GameChangesDataParser.parseChange);
    const isMine = ({ seat }: Change<'getTournamentPlayerRanked'>) => seat === this.status.mySeat;
    const ranked = waiting(P.XML_TOURNAMENT_PLAYER_RANKED).find(item => isMine(recordOf(item)));
    const offered = waiting(P.XML_REMATCH)
      .map(item => recordOf<Change<'getRematch'>>(item).tournamentPlayerRanked)
      .find(isMine);
    super.clearQueueAndPaused();
    // The offer of a rematch includes the place, too. It may be over when the session has reconnected.
    if (offered && !this.details.isHistory) this.unseenResult = offered;
    try {
      if (ranked) this._protocolHandler?.parseChanges(ranked);
    } catch (error) {
      this.failed('Synch Data Error', error);
    }
  }

  pendingChanges(name: string): readonly INode[] {
    return this._queue.pending(name);
  }

  // ---------------------------------------------------------------- the socket

  /**
   * Sends a request. Drops an answer to a turn, or a fold ahead of the turn, if it could reach a later turn
   * or the next hand.
   */
  override send(text: string, params?: RequestParams | null): boolean {
    const { offers, status } = this;
    const turn = offers.answeredBy(text);
    const foldsFast = text.startsWith(`<${P.REQ_FAST_FOLD}`);
    const foldsAhead = !turn && foldsFast;
    if (turn || foldsAhead) {
      const isOver = this._outdated || offers.isOvertaken(turn) || (foldsAhead && offers.hasFoldedFast);
      const sleptThrough = !isOver && !!turn && offers.sleptThrough(turn);
      if (isOver || sleptThrough) {
        this.note(`Not sent, as the turn is over: ${text}`);
        if (sleptThrough) this.askForState();
        return false;
      }
    }
    const sent = super.send(text, params);
    if (sent && turn) offers.answered = { startTime: turn.startTime };
    if (sent && foldsFast) offers.foldedHand = status.currentHand;
    return sent;
  }

  /**
   * Sends a request and returns its reply. An error that refuses it is also handled as news of the table or
   * the turn.
   */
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
      const code = XPath.string(reason, '@code');
      if (TABLE_ERRORS.includes(code)) this.parseNetData(reason);
      else this.doubtAnswer(code);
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

  /**
   * Calls back when the answers to all requests have been applied. They may have arrived, but still wait in
   * the queue.
   */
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

  /**
   * Closes the table if the server doesn't answer the request to leave. A silent server doesn't close the
   * connection itself.
   */
  protected override requestNotAnswered(): void {
    super.requestNotAnswered();
    if (this.leaving && !this.connected) this.close();
  }

  protected override dataEventHandler(type: string, target: unknown, data: string | INode): void {
    if (typeof data === 'string') {
      if (this.details.gameType === GameTypes.SEKA21) data = data.replace(NINE_OF_CLUBS, '$1seka9c');
      // Set the clock now, while the time is correct: the item may wait in the queue for long.
      const time = TOLD_TIME.exec(data)?.[1];
      if (time) this.hearTime(Number(time));
    }
    super.dataEventHandler(type, target, data);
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

  /** Applies an answer. Returns false if no listener needs it. */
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
        this.doubtAnswer(recordOf<ErrorRecord>(item).code);
        this.open();
        // The error may have refused the join. Allow a later view to join again.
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
      // The session may have missed balance changes while it was disconnected.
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
    // Repeat the player's choices before the server sends its own: a lost connection may have swallowed them.
    if (again) tellAnswers(this);
    requests.getSeatSettings();
    const groups = ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW);
    if (groups && !this.tournamentId && !this.windfallId) requests.getTableGroup();
    if (this.clanId) requests.actionGetMemberInfo();
    return true;
  }

  /** Handles an error in a message: the kept state may be wrong, so a fresh one must replace it. */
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
      else handler.parseChanges(item);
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

  /** Applies a state. Returns true if the views must not see it. */
  private applyState(handler: TableProtocolHandler, state: GameState): boolean {
    const inside = !!state.inside;
    delete state.inside;
    if (!state.handMade) {
      const movedOn = this._move !== 'none';
      this.orders.endAll(this._orderedBefore);
      this._outdated = false;
      this._joining = false;
      this._move = 'none';
      if (this.checkPausedState()) this.clearQueueForPause(true);
      // Forget a pre-action if the hand or its cards have changed.
      const goesOn = state.hand === this.status.currentHand && cardsOn(state) === cardsOn(this.gameState);
      if (movedOn || !goesOn) this.quickAction.clear();
      this.offers.dropAnswered(state);
      this.sessionOptions.keepThrough(() => handler.parseGameState(state));
      const rematch = this._rematchFunds.takeFrom(state);
      if (rematch) this._queue.append([XPath.packData(P.XML_REMATCH, rematch)], true);
    }
    this.open();
    return inside;
  }
}

Interfaces.mark(TableNetwork, 'INetBalance');
