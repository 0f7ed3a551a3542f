/*
 * Keeps at most one current WebSocket and turns its events into calls of the base class's
 * handlers. The `newSocket` method stores the socket before it adds the listeners, because each
 * listener compares its own socket with the stored one. Frames go out through `socketSend`, and
 * incoming ones pass through `receive`, which announces them as events.
 */
import { StringUtils } from '../../core/utils/StringUtils';
import { Connection } from './Connection';
import { ConnectionCall } from './ConnectionCall';

const OPEN = 1;

/** A connection that uses a WebSocket. */
export class SocketConnection extends Connection {
  declare protected _socket: WebSocket | undefined;

  override get available(): boolean {
    return this._socket?.readyState === OPEN;
  }

  protected override newSocket(url: string): void {
    const socket = new WebSocket(url);
    this._socket = socket;
    /** Ignores events of a socket that was replaced or closed. */
    const listen = <K extends keyof WebSocketEventMap>(
      type: K,
      handler: (event: WebSocketEventMap[K]) => void,
    ) =>
      socket.addEventListener(type, event => {
        if (this._socket === socket) handler(event);
      });
    listen('open', () => this.connectHandler());
    listen('close', event => this.disconnect(event.code, 'Close'));
    listen('message', event => this.receive(event.data as string));
    listen('error', event => this.anyErrorHandler(StringUtils.extractError(event)));
  }

  protected override socketSend(request: string): void {
    this._socket?.send(request);
  }

  /**
   * The field is emptied before `close()`, so the close event that follows finds another value
   * there and doesn't reach `disconnect`.
   */
  protected override destroySocket(): void {
    super.destroySocket();
    const socket = this._socket;
    this._socket = undefined;
    socket?.close();
  }

  private receive(text: string): void {
    if (text === '' || text === ' ') {
      this.callEvent(ConnectionCall.LOG, 'Empty data received...');
      return;
    }
    // The raw text is logged first, so it precedes whatever the DATA listeners log.
    this.callEvent(ConnectionCall.LOG, text);
    this.callEvent(ConnectionCall.DATA, text);
  }
}
