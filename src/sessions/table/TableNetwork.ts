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
/** Errors that refuse no answer. A new state would close the dialog in which the player types a password. */
const REFUSE_NO_ANSWER: readonly string[] = [...CHAT_REFUSALS, '022', '023'];
/** In Seka the nine of clubs is the joker. */
const NINE_OF_CLUBS = /(<Card id="\d">)9c(?=<\/Card>)/gi;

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
  /** True until a new connection has brought a state: another turn may be open than the one on the screen. */
  private _outdated = true;
  private _rewind = false;
  /** A view that was just built is to get the kept state. */
  private _waitForGameState: IDestructor | undefined;
  /** The item that holds the queue. */
  private _announced: INode | undefined;
  /** The orders that the next state ends: they were placed before it was asked for. */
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
    // The state that comes replaces these messages, and would be applied before them. They may hold the results of orders.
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
    this.resetJoinState();
    this.setTableId(tableId);
    if (renamed || !(this._entering || this._loaded)) return;
    this._move = 'entering';
    this._log?.info('Reconnect with new tableId', this);
    this.requiredDisconnect = true;
    this.exit();
    if (this.entryId) {
      // Whatever place the last entry has taken, a new one begins.
      this.unseenResult = undefined;
      this.status.meRanked = false;
    }
    // By now it is known whether the player is out.
    if (this.details.isTournament) this.callEvent(TableNetworkCall.RESEATING, { started: true });
    this.reconnect = true;
    this.enter();
  }

  override destructor(): void {
    // Place and prize may still wait to be shown.
    this.clearQueueAndPaused();
    this.forgetJoining();
    this.destroyWaitGameState();
    super.destructor();
  }

  protected override enterRequest(): void {
    this._entering = true;
    this._rewind = false;
    this._outdated = true;
    // The last answer may be lost with the connection: then the new state offers the turn again.
    this.offers.answered = this.offers.foldedHand = undefined;
    this.forgetJoining();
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
   * Asks for a state after an error, which names no request: it may have refused the last answer. Until all earlier requests have
   * arrived, that answer counts as given. If its turn were offered sooner, a second answer could meet the next turn.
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

  /** Those that have come, but have not been applied. */
  private waitingChanges(): INode[] {
    const held = this._pausedMessages.flatMap(message => XPath.list(message, 'Changes/*'));
    return [...this._queue.pending(), ...this._pausedQueue, ...held];
  }

  /** Keeps the player's place and prize, which the server tells once. */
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
    // The offer of a rematch tells them, too, and may be over when the connection is back.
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
   * Sends a request. An answer to a turn, or a fold ahead of it, is dropped if it could meet a later turn or the next hand.
   */
  override send(text: string, params?: RequestParams | null): boolean {
    const { offers, status } = this;
    const turn = offers.answeredBy(text);
    const foldsAhead = !turn && text.startsWith(`<${P.REQ_FAST_FOLD}`);
    if (turn || foldsAhead) {
      const isOver = this._outdated || offers.isOvertaken(turn) || (foldsAhead && offers.hasFoldedAhead);
      const sleptThrough = !isOver && !!turn && offers.sleptThrough(turn);
      if (isOver || sleptThrough) {
        this.note(`Not sent, as the turn is over: ${text}`);
        if (sleptThrough) this.askForState();
        return false;
      }
    }
    const sent = super.send(text, params);
    if (sent && turn) offers.answered = { startTime: turn.startTime };
    if (sent && foldsAhead) offers.foldedHand = status.currentHand;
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
      // The item may wait long in the queue: the clock is set while the time is still true.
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
        this.doubtAnswer(recordOf<ErrorRecord>(item).code);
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

  /** True for a state that the views are not to see. */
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
      // What the player chose in advance was meant for the hand on the screen, and for its cards.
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
