import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { StringUtils } from '../../core/utils/StringUtils';
import { DataService } from '../../data/DataService';
import type { DataWatcher } from '../../data/DataWatcher';
import { DataNetwork } from '../../net/connection/DataNetwork';
import type { RequestParams } from '../../net/connection/frameTexts';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { DataKeyGlobal } from '../../net/vocabulary/keys/DataKeyGlobal';
import { DataKeyTable } from '../../net/vocabulary/keys/DataKeyTable';
import { GameDetailsKeyTournament } from '../../net/vocabulary/keys/GameDetailsKeys';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { PlayerBalance } from '../balance/PlayerBalance';
import { ActionTimer } from './ActionTimer';
import type { TableProtocolHandler } from './handlers/TableProtocolHandler';
import { Orders } from './Orders';
import { PokerQuickAction } from './PokerQuickAction';
import { SessionOptions } from './SessionOptions';
import { followSettings, tellAnswers } from './standingChoices';
import { ActionsStates } from './state/ActionsStates';
import { GameDetails } from './state/GameDetails';
import { GameStatus } from './state/GameStatus';
import { PokerBets } from './state/PokerBets';
import type { BuyInOffer, Change, GameState, Turn } from './state/records';
import { TableRequests } from './TableRequests';
import { Wishes } from './Wishes';

/** If the answer to a ping takes longer, the next turn may have begun. */
const SLOW_MS = 500;

/**
 * State of a session with one table: its ids, and the models that views bind to. `TableNetwork` adds the
 * traffic.
 */
export abstract class TableSession extends DataNetwork {
  clanId = '';
  /** True if the player takes a seat as soon as the table is open. */
  trySitInWhenTableOpened = false;
  passwordProtected = false;
  /** True if the player is leaving the table. It then closes with its socket. */
  leaving = false;
  /**
   * True if the player gives up a seat or a place in the waiting list, and the server has not confirmed it
   * yet.
   */
  leaveUnheard = false;
  sessionLimitIsWaiting = false;
  unseenResult: Change<'getTournamentPlayerRanked'> | undefined;
  readonly unseenAlerts: string[] = [];

  readonly details = new GameDetails();
  readonly status = new GameStatus();
  readonly balance: PlayerBalance = new PlayerBalance(this);
  readonly requests: TableRequests = new TableRequests(this);
  readonly quickAction = new PokerQuickAction();
  readonly gameBets = new PokerBets();
  readonly actionsStates = new ActionsStates();
  readonly sessionOptions: SessionOptions = new SessionOptions(this);
  readonly actionTimer = new ActionTimer();
  readonly orders = new Orders();
  readonly wishes = new Wishes(then => this.ping(then));

  protected _protocolHandler: TableProtocolHandler | undefined;
  /**
   * The stage of a move to another table: it waits for the details, then for the state. Until the state
   * arrives, the last one is shown.
   */
  protected _move: 'none' | 'entering' | 'joining' = 'none';
  protected _baseId = '';
  private _entryId = '';
  private _closed = false;
  private _closeReason = '';
  private _groupWatcher: DataWatcher | undefined;

  constructor(
    serverUrl: string,
    public sessionId: string,
    tableId: string,
    public uiReferrer: string,
    public tournamentId: string,
    public windfallId: string,
  ) {
    super(serverUrl, tableId);
    this.setTableId(tableId);
    this.details.addEvent(SimpleCall.CHANGE, this.eventListenerDetails, this);
    this.actionsStates.addEvent(SimpleCall.ACTION, this.eventListenerActionsStateChanged, this);
    this.actionTimer.addEvent(SimpleCall.ACTION, this.eventListenerActionTimer, this);
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
    this.assignData(DataKeyTable.DETAILS, this.details);
    this.assignData(DataKeyTable.STATUS, this.status);
    this.assignData(DataKeyTable.ACTION_STATES, this.actionsStates);
    this.assignData(DataKeyTable.TABLE_ACTIONS_STATES, this.gameBets);
  }

  override get id(): string {
    return `table_${this.uniqueTableId}|${this.sessionId}`;
  }

  get entryId(): string {
    return this._entryId;
  }

  get tableId(): string {
    return this._entryId ? `${this._baseId}@${this._entryId}` : this._baseId;
  }

  get historyTableId(): string {
    return this.tournamentId ? `${this.tournamentId}_${this._baseId}` : this._baseId;
  }

  get uniqueTableId(): string {
    return this.tournamentId ? `${this.tournamentId}_${this.tableId}` : this.tableId;
  }

  get closed(): boolean {
    return this._closed;
  }

  get closeReason(): string {
    return this._closeReason;
  }

  get gameState(): GameState | undefined {
    return this._protocolHandler?.gameState;
  }

  get buyIn(): BuyInOffer | undefined {
    return this._protocolHandler?.buyIn;
  }

  get reseating(): boolean {
    return this._move === 'entering';
  }

  get captchaIsWaiting(): boolean {
    const captcha = this.getCaptchaState();
    return !!captcha && !captcha.shown;
  }

  getGameState = () => this._protocolHandler?.getGameState();
  getWaitingList = () => this._protocolHandler?.waitingList;
  getRakeStructure = () => this._protocolHandler?.rakeStructure;
  getDealInfo = () => this.gameState?.dealState;
  getCaptchaState = () => this.gameState?.captchaState;
  getPlaySameTournamentState = () => this._protocolHandler?.playSameTournamentState;
  resetJoinState = () => this._protocolHandler?.resetJoinState();
  completeJoinState = () => this._protocolHandler?.completeJoinState();

  override toString(): string {
    return `[TableNetwork#${this.tableId}]`;
  }

  override enter(): void {
    if (!this._closed) super.enter();
  }

  override send(request: string, params?: RequestParams | null): boolean {
    return !this._closed && super.send(request, params);
  }

  /**
   * Closes the session. After a soft close, its owners remove the table. After a hard one, it stays on the
   * screen and shows the reason.
   */
  close(soft = true, reason = ''): void {
    if (this._closed) return;
    this.sessionOptions.destructor();
    this.actionTimer.stop();
    this._closeReason = reason;
    this._closed = this.status.closed = this.requiredDisconnect = true;
    this.actionsStates.playerActionsActive = this.reconnect = false;
    this.exit();
    this.status.mySeat = -1;
    if (soft) this.callEvent(NetworkCall.CLOSE);
  }

  override destructor(): void {
    if (this._destroyed) return;
    super.destructor();
    AppSettings.status.removeEvent(SimpleCall.REFRESH, this.eventListenerSettings, this);
    this.watchGroup(undefined);
    const { balance, actionTimer, details, status, sessionOptions, requests, actionsStates, gameBets } = this;
    for (const part of [
      balance,
      actionTimer,
      details,
      status,
      sessionOptions,
      requests,
      actionsStates,
      gameBets,
    ]) {
      part.destructor();
    }
    this._protocolHandler?.destructor();
    this._protocolHandler = undefined;
    this._closed = true;
  }

  abstract get openTurn(): Turn | undefined;

  protected override createDataRoot(): string {
    return StringUtils.generateStringId({ prefix: 'table', indexDigits: 4, dateMark: true });
  }

  protected setTableId(tableId: string): void {
    [this._baseId = '', this._entryId = ''] = tableId.split('@');
    this.actionTimer.tableId = this.tableId;
  }

  /**
   * Updates the waiting list when the lobby reports that the player has joined or left the one of the table's
   * group.
   */
  protected watchGroup(groupId: string | undefined): void {
    if (this._groupWatcher) DataService.clearWatcher(this._groupWatcher);
    this._groupWatcher = undefined;
    if (!groupId) return;
    const path = DataService.join(DataKeyGlobal.MY_WAITING_LIST, groupId);
    this._groupWatcher = DataService.watchData(path);
    this._groupWatcher.addEvent(SimpleCall.CHANGE, () => {
      const entries = Number(DataService.getData(path) ?? 0);
      if (entries !== this.details.groupMyWaitingListEntries) this.requests.getTableGroup();
    });
  }

  private eventListenerDetails(_type: string, _target: unknown, key: string | null): void {
    if (key !== GameDetailsKeyTournament.LEVEL_PROGRESS) return;
    const progress = this.details.tiLevelProgress;
    if (progress) this.assignData(key, { ...progress });
    else this.removeData(key);
  }

  private eventListenerActionsStateChanged(_type: string, _states: unknown, data: { action: string }): void {
    // Before the table has opened, the player may have had the seat on another client. The server then knows
    // the choices and sends them.
    if (data.action === PokerActions.AS_PLAYER_ACTIONS_STATE && this.opened) tellAnswers(this);
  }

  private eventListenerSettings(_type: string, _target: unknown, keys: readonly string[] | null): void {
    if (keys) followSettings(this, keys);
  }

  private eventListenerActionTimer(_type: string, _target: unknown, data: { action: string }): void {
    // Don't time out while the time bank is requested: that would end the turn that the bank extends. If the
    // server refuses the bank, its own clock ends the turn.
    if (data.action !== PokerActions.AT_TIME_OUT || this.actionTimer.bankAsked) return;
    // "TimedOut" names no turn: a late one would end the next turn. The server ends this one in any case.
    const { startTime } = this.openTurn ?? {};
    if (startTime === undefined) return;
    const askedAt = performance.now();
    this.ping(() => {
      const { bankAsked, running } = this.actionTimer;
      const isOpen = this.openTurn?.startTime === startTime && !running && !bankAsked;
      if (isOpen && performance.now() - askedAt <= SLOW_MS) this.requests.actionTimedOut();
    });
  }
}
