import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ServerError } from '../vocabulary/errors/ServerError';
import type { IConnection } from './Connection';
import { ConnectionCall, type CloseInfo } from './ConnectionCall';
import { DataQueue } from './DataQueue';
import {
  receivedNote,
  requestNote,
  requestText,
  withoutSecrets,
  withoutToken,
  type RequestParams,
} from './frameTexts';
import type { Logger } from './Logger';
import { NetworkCall } from './NetworkCall';
import { Pings, type OnAnswer } from './Pings';
import { ReplyWaits, type ResponseChecker } from './ReplyWaits';
import { SocketConnection } from './SocketConnection';

const ANSWER_DELAY = 4000;
const PING_INTERVAL = 30000;
const RECONNECT_INTERVAL = 3000;
/** A connection that closes sooner after its opening is short-lived. */
const SHORT_LIFE_MS = 1000;

/** Timers with a longer delay run immediately. */
const LONGEST_TIMER = 2 ** 31;

const DEBUG_URL = 'debug';
const DISCONNECTED = 'Network is disconnected';
const PING = 'Ping';

/** Splits an element from the server into items for the paced queue and items that are announced immediately. */
export interface INetworkDataParser {
  parseSocketData(element: INode, paced: INode[], immediate: INode[]): void;
}

/** A view that paces the queue. It calls `processQueue` when it has finished an item. */
export type QueueHandler = object;

/**
 * The session with one object on the server: the lobby, a table or a tournament. It maintains and restores the
 * connection, and matches answers with requests. Listeners get all other elements, immediately or one at a time.
 */
export class Network extends EventCaller {
  protected _url = '';
  protected _connection: IConnection | undefined;
  protected _log: Logger | undefined;
  protected _parser: INetworkDataParser | undefined;
  protected _queue: DataQueue;
  protected _queueHandlers: QueueHandler[] | undefined = [];
  /** Messages that arrived while the network was held. */
  protected _pausedMessages: INode[] = [];
  /** Items that were in the queue when the network was paused. */
  protected _pausedQueue: INode[] = [];
  protected _paused = false;

  protected _connecting = false;
  protected _connected = false;
  protected _inited = false;
  protected _isReadyForEnterCall = true;
  protected _reconnect = true;
  protected _isWaitingForToken = false;
  protected _restorableDisconnect = false;
  protected _connectionReplaced = false;
  protected _shortLives = 0;
  protected _interrupted = false;
  protected _destroyed = false;
  protected _enterCount = 0;
  protected _enteredAt = 0;
  protected _forcePingSend = false;
  protected _reconnectDelay: Delay | undefined;

  /** True if the owner wants the next disconnection. Queued items are then kept. */
  requiredDisconnect = false;
  trimWhiteSpaces = false;

  private readonly _id: string;
  private readonly _replies = new ReplyWaits();
  private readonly _pings = new Pings();
  private readonly _disconnectTimer = new UpdateTimer(ANSWER_DELAY, 0, this.requestNotAnswered, this);
  private readonly _pingTimer = new UpdateTimer(PING_INTERVAL, 0, () => this.ping());

  /** The address may end with "@" and the interval of the heartbeat, in milliseconds. */
  constructor(serverUrl: string, id: string) {
    super();
    this._id = id;
    this._parser = this.newDataParser();
    this._queue = this.newDataQueue();
    this.setAddress(serverUrl);
    if (this._url === DEBUG_URL) return;
    this._connection = this.getNewConnection();
    this._connection.addEvent(ConnectionCall.OPENING, this.openingEventHandler, this);
    this.listenToConnection(this._connection);
  }

  get id(): string {
    return this._id;
  }

  get url(): string {
    return this._url;
  }

  set url(value: string) {
    if (this._url !== DEBUG_URL && value !== DEBUG_URL) this.setAddress(value);
  }

  get logger(): Logger | undefined {
    return this._log;
  }

  set logger(value: Logger | undefined) {
    this._log = value;
  }

  override get destroyed(): boolean {
    return this._destroyed;
  }

  get connected(): boolean {
    return this._connected;
  }

  /** True if the connection was established at least once. */
  get inited(): boolean {
    return this._inited;
  }

  get interrupted(): boolean {
    return this._interrupted;
  }

  /** True if the connection repeatedly closes right after opening. Immediate retries would flood the server. */
  get turnedAway(): boolean {
    return this._shortLives > 1;
  }

  get enterCount(): number {
    return this._enterCount;
  }

  /** True if the server has sent everything that the views need. */
  get opened(): boolean {
    return true;
  }

  /** Names of large elements. The log only keeps their beginning. */
  get simplifiedXMLs(): readonly string[] {
    return [];
  }

  getPingRequest(): string {
    return '<Ping/>';
  }

  // ---------------------------------------------------------------- requests

  /** Sends a request. Returns false if that was impossible. Callers must escape the texts of players and servers. */
  send(request: string, params?: RequestParams | null): boolean {
    if (this._destroyed) {
      // The network's logger no longer exists.
      const note = `[socket] Net is destroyed, can't send ${requestNote(request, params)}`;
      QVLog.info(StringUtils.highlightComments(note), this);
      return false;
    }
    if (!this._connection?.available) {
      this.note(`Connection is not available: ${requestNote(request, params)}`);
      return false;
    }
    if (!this._disconnectTimer.running) this._disconnectTimer.start();
    const text = requestText(request, params);
    this._log?.info(StringUtils.blockComments('Send', withoutSecrets(text)), this);
    this._connection.send(text);
    return true;
  }

  /**
   * Sends a request and returns its answer. Rejects with the element of the refusal, or with a text. With
   * `noBroadcast`, listeners don't get the answer.
   */
  sendAsync(
    request: string,
    params?: RequestParams | null,
    responseChecker?: ResponseChecker,
    noBroadcast = true,
  ): Promise<INode> {
    const reply = responseChecker
      ? this._replies.add(responseChecker, noBroadcast)
      : Promise.reject<INode>(`No ResponseChecker, for request ${JSON.stringify(withoutSecrets(request))}`);
    this.send(request, params);
    return reply;
  }

  forcePing(): void {
    if (this._destroyed || (this._connection && !this._connection.available)) return;
    this.note('Force ping sent!');
    this._forcePingSend = true;
    this._disconnectTimer.reset();
    this._pingTimer.reset();
    this.ping();
  }

  /**
   * Asks if the server still answers. Does nothing if a check is under way, because another ping would delay the
   * result.
   */
  probe(): void {
    if (!this._forcePingSend) this.forcePing();
  }

  /**
   * Sends a ping. When its answer arrives, the server has received all earlier requests. If the connection is lost
   * first, `onAnswer` is never called.
   */
  ping(onAnswer?: OnAnswer): boolean {
    const sent = this.send(this.getPingRequest());
    if (sent) this._pings.add(onAnswer);
    return sent;
  }

  /**
   * Calls back when all earlier requests must have their answers, even on a slow connection. If the connection is
   * lost first, it never does.
   */
  afterAnswers(then: () => unknown): void {
    const wait = () => this._pings.wait(then);
    // Without a connection, no answer can arrive.
    if (!this.ping(wait)) wait();
  }

  /** Handles a request without an answer: sends a ping first, then gives the connection up. */
  protected requestNotAnswered(): void {
    if (!this._forcePingSend) {
      this.forcePing();
      return;
    }
    this._disconnectTimer.stop();
    this.failReplies();
    if (this._connected) {
      this.announce(`Force ping missed, disconnect, requestId='${this.requestId}'`);
      this._pingTimer.stop();
      this._connected = false;
      if (!this.raiseAndStay(NetworkCall.CONNECTION_LOST)) return;
    }
    this._connection?.close();
    this._isReadyForEnterCall = true;
    this.makeReconnect('request not answered');
  }

  private failReplies(): void {
    this._pings.clear();
    this._replies.fail(DISCONNECTED);
  }

  // ---------------------------------------------------------------- entering and leaving

  get reconnect(): boolean {
    return this._reconnect;
  }

  /** True if the network may reconnect. */
  set reconnect(value: boolean) {
    if (value === this._reconnect) return;
    this._reconnect = value;
    if (value) return;
    if (this._reconnectDelay) {
      this.note(`Disable reconnect delay, requestId='${this.requestId}'`);
      this.cancelReconnection();
    }
    if (this._connecting) {
      this.note(`Cancel connecting, requestId='${this.requestId}'`);
      this._connecting = false;
      this._connection?.close();
    }
  }

  get isWaitingForToken(): boolean {
    return this._isWaitingForToken;
  }

  /** While this is true, the tokens of the web session are being refreshed, and no reconnection starts. */
  set isWaitingForToken(value: boolean) {
    this._isWaitingForToken = value;
    if (!value) this.makeReconnect(`token answer received (${value})`);
  }

  get restorableDisconnect(): boolean {
    return this._restorableDisconnect;
  }

  /** True if the server has announced a shutdown after which the connection can be restored. */
  set restorableDisconnect(value: boolean) {
    if (value === this._restorableDisconnect) return;
    this._restorableDisconnect = value;
    if (value && this.connected) this.forcePing();
  }

  get connectionReplaced(): boolean {
    return this._connectionReplaced;
  }

  /** True if another connection of the same account has replaced this one. */
  set connectionReplaced(value: boolean) {
    this._connectionReplaced = value;
    if (value) this.exit();
  }

  enter(): void {
    if (this._destroyed || !this._connection) return;
    const { available } = this._connection;
    const flags = {
      AvailableConnection: available,
      RestorableDisconnect: this._restorableDisconnect,
      Reconnect: this._reconnect,
      IsReadyForEnterCall: this._isReadyForEnterCall,
      ConnectionReplaced: this._connectionReplaced,
      Connected: this._connected,
      Connecting: this._connecting,
      Inited: this._inited,
    };
    const marks = Object.entries(flags).map(([name, set]) => (set ? `[${name}]` : ''));
    this.note(`Enter network to url='${this._url}' ${marks.join('')}`);
    if (available || !this._isReadyForEnterCall || !this._reconnect) return;
    this._connectionReplaced = this._interrupted = false;
    this.clearQueueAndPaused();
    this.cancelReconnection();
    this._connected = this._isReadyForEnterCall = false;
    this._enterCount++;
    this._enteredAt = performance.now();
    this._connecting = true;
    this._connection.open(this._url);
  }

  /** Leaves the server. A planned reconnection still happens: to leave for good, set `reconnect` to false, too. */
  exit(): void {
    if (this._destroyed) return;
    this.note('Exit network!');
    this.clearQueueAndPaused();
    this._disconnectTimer.stop();
    this._pingTimer.stop();
    this._isReadyForEnterCall = true;
    this._connection?.close();
    this.failReplies();
  }

  restoreConnection(url?: string): void {
    if (url) this._url = url;
    this.note(`Restore connection to '${this._url}'`);
    this.cancelReconnection();
    this._reconnect = true;
    this._restorableDisconnect = false;
    this.exit();
    this.enter();
  }

  interrupt(message: unknown): void {
    if (this._interrupted) return;
    this._interrupted = this.requiredDisconnect = true;
    this.exit();
    this.callEvent(NetworkCall.INTERRUPTED, message);
  }

  /** Logs a fatal error, and stops the network until it is restored. */
  fatal(info: string): void {
    if (this._destroyed) {
      QVLog.fatal(info, this);
      return;
    }
    this._log?.fatal(info, this);
    this._connecting = this._connected = this._reconnect = false;
    this.exit();
    this.announce(`Fatal error on parse data, requestId='${this.requestId}'`);
    this.callEvent(NetworkCall.ERROR, { code: ServerError.ERROR_8002, description: info });
  }

  /** Handles a text as if the server had sent it. For the developer console. */
  imitateData(data: string): void {
    this.dataEventHandler(ConnectionCall.DATA, this._connection, data);
  }

  /** Uses a replayed log instead of the server. */
  setDebugConnection(connection: IConnection): void {
    this._url = DEBUG_URL;
    this._connection?.destructor();
    this._isReadyForEnterCall = true;
    this._connection = connection;
    this.listenToConnection(connection);
    connection.open('');
    this._connected = true;
  }

  override destructor(): void {
    if (this._destroyed) return;
    this._queueHandlers = this._parser = undefined;
    this._queue.destructor();
    this._pausedMessages = [];
    this._pausedQueue = [];
    this._replies.clear();
    this._pings.clear();
    this._disconnectTimer.destructor();
    this.cancelReconnection();
    this._pingTimer.destructor();
    this._connection?.destructor();
    this._connection = undefined;
    this.note('Destroy network!');
    this._destroyed = true;
    this.callEvent(NetworkCall.DESTROYED);
    super.destructor();
    this._log?.destructor();
    this._log = undefined;
  }

  protected makeReconnect(reason: string): void {
    if (this._destroyed) return;
    const available = !!this._connection?.available;
    if (!this._reconnect || !this._isReadyForEnterCall) {
      this._log?.info(
        `[socket] Reconnect is unavailable. Reconnect reason: ${reason}. Inited:${this._inited}, ` +
          `reconnect:${this._reconnect}, enter available:${this._isReadyForEnterCall}, ` +
          `waiting for token:${this._isWaitingForToken}, connection available: ${available}`,
        this,
      );
      if (!available) this._isReadyForEnterCall = true;
    } else if (this._isWaitingForToken) {
      this._log?.info('[socket] Pause reconnect, waiting for token', this);
    } else {
      const { requestId } = this;
      this.note(`Make reconnect on ${reason}, delayed ${RECONNECT_INTERVAL} ms, requestId='${requestId}'`);
      this.cancelReconnection();
      this._reconnectDelay = Delay.wait(RECONNECT_INTERVAL, this.processReconnect, this, [requestId]);
    }
  }

  protected processReconnect(requestId: string): void {
    this._reconnectDelay = undefined;
    const current = this.requestId;
    if (requestId === current) {
      this.note(`Process reconnect, requestId='${current}'`);
      this.enter();
    } else this.note(`Cancel reconnect, requestId='${current}!=${requestId}'`);
  }

  // ---------------------------------------------------------------- events of the connection

  protected openingEventHandler(_type: string, _target: unknown, address: string): void {
    this.note(`Opening connection, requestId='${this.requestId}', url='${withoutToken(address)}'`);
  }

  protected connectEventHandler(): void {
    this._inited = true;
    this._connecting = this._connectionReplaced = this.requiredDisconnect = false;
    this._forcePingSend = false;
    if (!this._reconnect) {
      this.note('Reconnect is FALSE, shutting down connection...');
      this._disconnectTimer.stop();
      this._connection?.close();
      return;
    }
    this._isReadyForEnterCall = false;
    const text = `Connection established, requestId='${this.requestId}'`;
    if (this._connected) {
      this.note(`${text} [connected..]`, 'error');
      return;
    }
    this.announce(text);
    this._pingTimer.start();
    this._connected = true;
    this.callEvent(NetworkCall.CONNECTION_ESTABLISHED);
  }

  protected closeEventHandler(_type?: string, _target?: unknown, info?: CloseInfo): void {
    if (!this.requiredDisconnect) this.clearQueueAndPaused();
    const code = info ? ` (${info.code}:${withoutToken(info.reason)})` : '';
    this._disconnectTimer.stop();
    this._forcePingSend = false;
    this.failReplies();
    const isShortLife = this._connected && performance.now() - this._enteredAt < SHORT_LIFE_MS;
    this._shortLives = isShortLife ? this._shortLives + 1 : 0;
    if (this._connected) {
      this.announce(`Connection lost${code}, requestId='${this.requestId}'`);
      this._pingTimer.stop();
      this._connected = false;
      if (!this.raiseAndStay(NetworkCall.CONNECTION_LOST, { code: info?.code })) return;
    } else if (this._connecting) {
      this.announce(`Fail connection${code}, requestId='${this.requestId}'`);
      this._connecting = false;
      if (!this.raiseAndStay(NetworkCall.FAILED, { code: info?.code })) return;
    }
    this.announce(
      `Reconnect:${this._reconnect}, isWaitingForToken:'${this._isWaitingForToken}', inited:'${this._inited}'`,
    );
    this._isReadyForEnterCall = true;
    if (this._inited) this.makeReconnect(`socket close${code}`);
  }

  protected errorEventHandler(_type: string, _target: unknown, text: string): void {
    this.fatal(text);
  }

  protected logEventHandler(_type: string, _target: unknown, text: string): void {
    if (this._destroyed || !this._log || !text) return;
    this._log.info(receivedNote(text, this.checkPausedState(), this.simplifiedXMLs), this);
  }

  /** Handles the text of a frame, or an element of a replayed log. */
  protected dataEventHandler(_type: string, _target: unknown, data: string | INode): void {
    if (this._destroyed) return;
    this._disconnectTimer.stop();
    this._forcePingSend = false;
    const element = typeof data === 'string' ? XPath.XMLStringToJSON(data, true, this.trimWhiteSpaces) : data;
    if (!element) return this.note('Receive empty data from network..', 'error');
    if (element['#name'] === PING) this._pings.take();
    this.take(element);
  }

  /** Handles an element. The hub also calls it with messages that the server only sent to another connection. */
  take(element: INode): void {
    if (this.checkPausedState()) this._pausedMessages.push(element);
    else this.parseNetData(element);
  }

  // ---------------------------------------------------------------- items

  protected parseNetData(element: INode): void {
    if (this._replies.take(element)) return;
    this.guard(() => {
      const paced: INode[] = [];
      const immediate: INode[] = [];
      if (this._parser) this._parser.parseSocketData(element, paced, immediate);
      else immediate.push(element);
      for (const item of immediate) this.asynchDataEventHandler(item);
      if (this._destroyed || !paced.length) return;
      // An immediate item may have paused the network.
      if (this.checkPausedState()) this._pausedQueue.push(...paced);
      else this._queue.append(paced);
    });
  }

  protected asynchDataEventHandler(item: INode): void {
    if (!this._destroyed) this.callEvent(NetworkCall.ASYNCH_DATA, item);
  }

  /** Handles a released item. With `inside`, it is the client's own item and isn't announced. */
  protected synchDataEventHandler(item: INode, inside = false): void {
    if (this._destroyed) return;
    if (!inside) this.callEvent(NetworkCall.SYNCH_DATA, item);
    if (inside || this.autonomic) this.processQueue(true);
  }

  get queueDelay(): number {
    return this._queue.delay;
  }

  set queueDelay(value: number) {
    this._queue.delay = value;
  }

  get queueUseFrames(): boolean {
    return this._queue.useFrames;
  }

  set queueUseFrames(value: boolean) {
    this._queue.useFrames = value;
  }

  /** True if no view paces the queue, so that it runs automatically. */
  get autonomic(): boolean {
    return !this._queueHandlers?.length;
  }

  /** True if one of the views that pace the queue is active, so the player sees it. */
  get watched(): boolean {
    return !!this._queueHandlers?.some(handler => 'active' in handler && !!handler.active);
  }

  addQueueHandler(handler: QueueHandler): void {
    if (!this._queueHandlers || this._queueHandlers.includes(handler)) return;
    this.note(`Add queue handler ${String(handler)}`);
    this._queueHandlers.push(handler);
  }

  removeQueueHandler(handler: QueueHandler): void {
    if (!this._queueHandlers?.length) return;
    const index = this._queueHandlers.indexOf(handler);
    if (index >= 0) {
      this.note(`Remove queue handler ${String(handler)}`);
      this._queueHandlers.splice(index, 1);
    }
    if (this._queueHandlers.length) return;
    this.resume();
    this.processQueue(true);
  }

  /** Called when a queue handler has finished its item. */
  processQueue(instantly = false): void {
    this.guard(() => this._queue.process(instantly));
  }

  // ---------------------------------------------------------------- pausing

  get paused(): boolean {
    return this._paused;
  }

  /** True if incoming elements are held. */
  checkPausedState(): boolean {
    return this._paused && !this.autonomic;
  }

  pause(): void {
    if (this._destroyed || this._paused) return;
    this.note('Pause network!');
    this._paused = true;
    this.clearQueueForPause();
  }

  resume(): void {
    if (!this._paused || this._destroyed) return;
    if (this._queue.executed) this.note('Resume network, queue executed in pause time!', 'error');
    else this.note('Resume network!');
    this._paused = false;
    this.resumePausedData();
  }

  /** Continues with held items and messages, until the network is held again. */
  protected resumePausedData(): void {
    if (this._destroyed || this.checkPausedState()) return;
    const items = this._pausedQueue;
    this._pausedQueue = [];
    if (items.length) this.guard(() => this._queue.append(items));
    while (this._pausedMessages.length && !this._destroyed && !this.checkPausedState()) {
      this.parseNetData(this._pausedMessages.shift()!);
    }
  }

  /**
   * Moves the waiting items into the paused queue, behind the items of an earlier pause. With `replace`, the older
   * ones are dropped, because a fresh game state has replaced them.
   */
  protected clearQueueForPause(replace = false): void {
    const items = this._queue.queueClear();
    this._pausedQueue = replace ? items : [...this._pausedQueue, ...items];
  }

  protected clearQueueAndPaused(): void {
    if (this._destroyed) return;
    this._pausedMessages = [];
    this._pausedQueue = [];
    this._queue.queueClear();
  }

  // ---------------------------------------------------------------- factories

  // These methods are called before the fields of a subclass are initialised.

  protected getNewConnection(): IConnection {
    return new SocketConnection();
  }

  protected newDataParser(): INetworkDataParser {
    throw new Error('newDataParser must be overridden');
  }

  protected newDataQueue(): DataQueue {
    return new DataQueue(this.synchDataEventHandler, this);
  }

  // ---------------------------------------------------------------- helpers

  protected get requestId(): string {
    return this._connection?.requestId ?? '';
  }

  protected note(text: string, level: 'info' | 'error' = 'info'): void {
    this._log?.[level](StringUtils.highlightComments(`[socket] ${text}`), this);
  }

  private announce(text: string): void {
    this._log?.info(StringUtils.evolvedComments(`[socket] ${text}`), this);
  }

  /**
   * Ends the session if a handler fails. The queue would stay blocked, so the player gets a notice instead of a
   * frozen view.
   */
  private guard(handle: () => void): void {
    try {
      handle();
    } catch (error) {
      this.fatal(`Process data error:\n${StringUtils.extractError(error)}`);
    }
  }

  /**
   * Raises an event. Returns false if a listener destroyed the network or reconnected it: the caller must then stop.
   */
  private raiseAndStay(type: string, data?: object): boolean {
    const count = this._enterCount;
    this.callEvent(type, data);
    return !this._destroyed && count === this._enterCount;
  }

  private cancelReconnection(): void {
    this._reconnectDelay?.destructor();
    this._reconnectDelay = undefined;
  }

  private setAddress(value: string): void {
    const [address = '', interval] = value.split('@');
    this._url = address;
    const period = Number(interval);
    if (period > 0 && period < LONGEST_TIMER) this._pingTimer.delay = period;
  }

  private listenToConnection(connection: IConnection): void {
    connection.addEvent(ConnectionCall.CONNECT, this.connectEventHandler, this);
    connection.addEvent(ConnectionCall.CLOSE, this.closeEventHandler, this);
    connection.addEvent(ConnectionCall.DATA, this.dataEventHandler, this);
    connection.addEvent(ConnectionCall.LOG, this.logEventHandler, this);
    connection.addEvent(ConnectionCall.ERROR, this.errorEventHandler, this);
  }
}
