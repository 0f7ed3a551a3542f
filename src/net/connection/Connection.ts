import { UrlUtils } from '../../core/addresses/UrlUtils';
import { EventCaller } from '../../core/events/EventCaller';
import type { IEventCaller } from '../../core/events/Interfaces';
import { Delay } from '../../core/time/Delay';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { StringUtils } from '../../core/utils/StringUtils';
import { ConnectionCall, ConnectionClose, type CloseInfo } from './ConnectionCall';

const OPENING_MS = 15000;
const FAILING_MS = 500;

/** The interface of a connection for its network. It raises the events of `ConnectionCall`. */
export interface IConnection extends IEventCaller {
  readonly available: boolean;
  readonly requestId: string;
  open(url: string): void;
  close(): void;
  send(request: string): void;
  destructor(): void;
}

/** Opens and monitors one socket at a time for a network. Subclasses implement the socket. */
export class Connection extends EventCaller implements IConnection {
  protected _socket: unknown;
  protected _opening = false;
  protected _opened = false;
  /** Changes each time a socket closes. An opening that waits can then detect that it is outdated. */
  protected _attempt = 0;
  private _requestId = '';
  private readonly _openingTimer = new UpdateTimer(OPENING_MS, 1, this.timeOut, this, [
    ConnectionClose.OPENING_TIMEOUT,
    'OpeningTimeOut',
  ]);
  private readonly _failingTimer = new UpdateTimer(FAILING_MS, 1, this.timeOut, this, [
    ConnectionClose.FAILING_TIMEOUT,
    'FailingTimeOut',
  ]);

  get available(): boolean {
    return !!this._socket && this._opened;
  }

  get requestId(): string {
    return this._requestId;
  }

  /** Opens a new socket. Closes the current one without an event. */
  open(url: string): void {
    if (this.destroyed) return;
    this.destroySocket();
    void this.createSocket(url);
  }

  /** Closes the socket without an event. */
  close(): void {
    if (!this.destroyed) this.destroySocket();
  }

  send(request: string): void {
    if (this.destroyed || !this._socket) return;
    this.socketSend(request);
    this.callEvent(ConnectionCall.SEND);
  }

  override destructor(): void {
    if (this.destroyed) return;
    this.destroySocket();
    this._openingTimer.destructor();
    this._failingTimer.destructor();
    super.destructor();
  }

  protected async createSocket(url: string): Promise<void> {
    if (this.destroyed) return;
    const attempt = this._attempt;
    this._openingTimer.start();
    this._opening = true;
    this._requestId = StringUtils.generateUniqId();
    try {
      const address = UrlUtils.packParmsToUrl(url, { requestId: this._requestId });
      this.callEvent(ConnectionCall.OPENING, address);
      if (attempt === this._attempt) this.newSocket(address);
    } catch (error) {
      await Delay.stop(1);
      if (attempt !== this._attempt) return;
      this.disconnect(
        ConnectionClose.FATAL,
        `Fatal, ${(error as Error | undefined)?.stack ?? String(error)}`,
      );
    }
  }

  protected newSocket(_url: string): void {
    throw new Error('Override!');
  }

  protected socketSend(_request: string): void {
    throw new Error('Override please!');
  }

  protected destroySocket(): void {
    this._attempt++;
    this._openingTimer.stop();
    this._failingTimer.stop();
    this._opened = this._opening = false;
  }

  /** Closes the socket, then informs the network. */
  protected disconnect(code: number, reason: string): void {
    this.destroySocket();
    this.callEvent(ConnectionCall.CLOSE, { code, reason } satisfies CloseInfo);
  }

  protected connectHandler(): void {
    this._opening = false;
    this._opened = true;
    this._openingTimer.stop();
    this._failingTimer.stop();
    this.callEvent(ConnectionCall.CONNECT);
  }

  protected anyErrorHandler(message: string): void {
    this.callEvent(ConnectionCall.LOG, `[connection][error] ${message}`);
    if (!this._opened && !this._opening) return;
    this._opened = false;
    // The socket's close event normally follows immediately, with more details.
    if (this._opening) this._failingTimer.start();
    else this.disconnect(ConnectionClose.FAILED, 'Failed');
  }

  private timeOut(code: number, reason: string): void {
    if (this._opened || this._opening) this.disconnect(code, reason);
  }
}
