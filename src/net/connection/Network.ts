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
/** From opening to loss. */
const SHORT_LIFE_MS = 1000;

/** Timers run at once beyond it. */
const LONGEST_TIMER = 2 ** 31;

const DEBUG_URL = 'debug';
const DISCONNECTED = 'Network is disconnected';
const PING = 'Ping';

/** Splits an incoming element into items for the paced queue and items that are announced at once. */
export interface INetworkDataParser {
  parseSocketData(element: INode, paced: INode[], immediate: INode[]): void;
}

/** A view that releases the paced queue: it calls `processQueue` when it is done with an item. */
export type QueueHandler = object;

/**
 * The session with one server object: the lobby, a table, a tournament. It keeps the connection alive and restores it,
 * pairs answers with requests and hands everything else to whoever listens, at once or one item at a time.
 */
export class Network extends EventCaller {
  protected _url = '';
  protected _connection: IConnection | undefined;
  protected _log: Logger | undefined;
  protected _parser: INetworkDataParser | undefined;
  protected _queue: DataQueue;
  protected _queueHandlers: QueueHandler[] | undefined = [];
  /** What arrived while the network was held. */
  protected _pausedMessages: INode[] = [];
  /** What waited in the queue when the network was paused. */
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

  /** The owner wants the coming disconnection: what is queued stays. */
  requiredDisconnect = false;
  trimWhiteSpaces = false;

  private readonly _id: string;
  private readonly _replies = new ReplyWaits();
  private readonly _pings = new Pings();
  private readonly _disconnectTimer = new UpdateTimer(ANSWER_DELAY, 0, this.requestNotAnswered, this);
  private readonly _pingTimer = new UpdateTimer(PING_INTERVAL, 0, () => this.ping());

  /** The address may end in "@" and the interval of the heartbeat in milliseconds. */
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

  /** The connection was established at least once. */
  get inited(): boolean {
    return this._inited;
  }

  get interrupted(): boolean {
    return this._interrupted;
  }

  /** True if the connection is lost again and again as soon as it is open. Trying again at once would flood the server. */
  get turnedAway(): boolean {
    return this._shortLives > 1;
  }

  get enterCount(): number {
    return this._enterCount;
  }

  /** The server has sent everything that the views need. */
  get opened(): boolean {
    return true;
  }

  /** Elements so large that the log keeps only their beginning. */
  get simplifiedXMLs(): readonly string[] {
    return [];
  }

  getPingRequest(): string {
    return '<Ping/>';
  }

  // ---------------------------------------------------------------- requests

  /** Answers whether the request went out. It escapes nothing: texts of players and servers come escaped. */
  send(request: string, params?: RequestParams | null): boolean {
    if (this._destroyed) {
      // The logger is gone with the network.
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

  /** The answer, or the refusing element or a text as the reason. Nobody else sees an answer with `noBroadcast`. */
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

  /** Asks whether the server still answers, unless that is being asked: another ping would put the answer off. */
  probe(): void {
    if (!this._forcePingSend) this.forcePing();
  }

  /** With its answer all that was sent before has arrived. If the connection is lost first, `onAnswer` is never called. */
  ping(onAnswer?: OnAnswer): boolean {
    const sent = this.send(this.getPingRequest());
    if (sent) this._pings.add(onAnswer);
    return sent;
  }

  /** Calls when whatever was sent before should have its answer, however slow the connection is; never, if it is lost first. */
  afterAnswers(then: () => unknown): void {
    const wait = () => this._pings.wait(then);
    // Without a connection nothing more is under way.
    if (!this.ping(wait)) wait();
  }

  /** Nothing came since a request: asks once more, then gives the connection up. */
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

  /** Whether the network may open its connection again. */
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

  /** The tokens of the web session are being refreshed: until then no reconnection starts. */
  set isWaitingForToken(value: boolean) {
    this._isWaitingForToken = value;
    if (!value) this.makeReconnect(`token answer received (${value})`);
  }

  get restorableDisconnect(): boolean {
    return this._restorableDisconnect;
  }

  /** The server announced a shutdown after which the connection can be restored. */
  set restorableDisconnect(value: boolean) {
    if (value === this._restorableDisconnect) return;
    this._restorableDisconnect = value;
    if (value && this.connected) this.forcePing();
  }

  get connectionReplaced(): boolean {
    return this._connectionReplaced;
  }

  /** Another connection of the same account took the place of this one. */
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

  /** Leaves the server. A pending reconnection goes on: who leaves for good clears `reconnect` too. */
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

  /** Stops the network until it is restored. */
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

  /** For the developer's console: handles a text as if the server had sent it. */
  imitateData(data: string): void {
    this.dataEventHandler(ConnectionCall.DATA, this._connection, data);
  }

  /** Replays a log in place of the server. */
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

  // ---------------------------------------------------------------- what the connection tells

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

  /** Takes the text of a frame, or an element from the replay of a log. */
  protected dataEventHandler(_type: string, _target: unknown, data: string | INode): void {
    if (this._destroyed) return;
    this._disconnectTimer.stop();
    this._forcePingSend = false;
    const element = typeof data === 'string' ? XPath.XMLStringToJSON(data, true, this.trimWhiteSpaces) : data;
    if (!element) return this.note('Receive empty data from network..', 'error');
    if (element['#name'] === PING) this._pings.take();
    this.take(element);
  }

  /** Also for what the server has told another connection only. */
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

  /** Takes what the queue releases. An item of the client's own is not announced (`inside`). */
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

  /** Nobody paces the queue: it runs on by itself. */
  get autonomic(): boolean {
    return !this._queueHandlers?.length;
  }

  /** The player looks at it: of the views that pace the queue, one is active. */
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

  /** A queue handler is done with the item that it got. */
  processQueue(instantly = false): void {
    this.guard(() => this._queue.process(instantly));
  }

  // ---------------------------------------------------------------- pausing

  get paused(): boolean {
    return this._paused;
  }

  /** Whether incoming elements are held. */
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

  /** Goes on with what was held, unless the network still holds data or is paused again on the way. */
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
   * Takes the waiting items aside, behind those that are there from an earlier pause. Only a fresh game state of the
   * server makes the older ones obsolete (`replace`).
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

  // ---------------------------------------------------------------- made while the network is being built

  // The following are called before the fields of a subclass exist.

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

  /** Who fails with an item leaves the queue blocked: rather than a view that stands still, the player gets a notice. */
  private guard(handle: () => void): void {
    try {
      handle();
    } catch (error) {
      this.fatal(`Process data error:\n${StringUtils.extractError(error)}`);
    }
  }

  /** False when a listener destroyed the network or opened its connection anew: what was going on is over then. */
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
