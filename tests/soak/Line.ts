import { EventEmitter } from 'node:events';
import type { OpenSocket } from '../../practice/sockets/GameSocket';

export const ABNORMAL = 1006;
const REFUSED_AFTER_MS = 50;
/** Minimum delay, because the client treats 0 as "not measured". */
const LEAST_LAG_MS = 5;

interface Parcel {
  at: number;
  arrive: () => unknown;
  /** True for the end of the socket. It arrives after all messages. */
  ends?: boolean;
}

/** The server's end of a socket. */
class ServerEnd extends EventEmitter implements OpenSocket {
  readonly OPEN = 1;
  readonly bufferedAmount = 0;
  readyState = 1;

  constructor(private readonly socket: Socket) {
    super();
  }

  send(text: string): void {
    this.socket.post('down', () => {
      this.socket.line.note(`${this.socket.id} < ${text}`);
      this.socket.tell('message', { data: text });
    });
  }

  ping(data: string): void {
    const answer = () => this.socket.post('up', () => this.emit('pong', data));
    this.socket.post('down', () => this.socket.readyState === 1 && answer());
  }

  close(code: number): void {
    this.socket.postEnd(code);
    this.hangUp();
  }

  terminate(): void {
    this.socket.end(ABNORMAL);
  }

  hangUp(): void {
    if (this.readyState === 3) return;
    this.readyState = 3;
    this.emit('close');
  }
}

/** A WebSocket of the client. Messages arrive in order in both directions, when the connection allows it. */
export class Socket extends EventTarget {
  readyState = 0;
  /** True if nothing arrives on this socket. Others may still work. */
  silent = false;
  readonly server = new ServerEnd(this);
  private readonly ways: Record<'up' | 'down', Parcel[]> = { up: [], down: [] };

  constructor(
    readonly line: Line,
    readonly id: number,
  ) {
    super();
    if (line.down || line.full) this.postEnd(ABNORMAL, REFUSED_AFTER_MS);
    else
      this.post('up', () => {
        line.accept(this.server);
        this.post('down', () => {
          if (this.readyState) return;
          this.readyState = 1;
          this.tell('open');
        });
      });
  }

  send(text: string): void {
    const onArrival = this.line.onSend(text);
    this.line.note(`${this.id} > ${text}`);
    this.post('up', () => {
      if (this.server.readyState !== this.server.OPEN) return;
      onArrival?.();
      this.server.emit('message', text);
    });
  }

  close(): void {
    this.readyState = 3;
    this.ways.down.length = 0;
    this.post('up', () => this.server.hangUp());
  }

  tell(type: string, data: object = {}): void {
    if (this.readyState < 3) this.dispatchEvent(Object.assign(new Event(type), data));
  }

  /** Closes the socket, and tells both ends. */
  end(code: number): void {
    this.tell('close', { code, reason: '' });
    this.readyState = 3;
    this.ways.down.length = 0;
    this.server.hangUp();
  }

  post(way: 'up' | 'down', arrive: () => unknown, delay = this.line.lag || LEAST_LAG_MS): void {
    const queue = this.ways[way];
    queue.push({ at: Math.max(Date.now() + delay, queue.at(-1)?.at ?? 0), arrive });
  }

  postEnd(code: number, delay?: number): void {
    this.post('down', () => this.end(code), delay);
    this.ways.down.at(-1)!.ends = true;
  }

  /** Delivers all messages that are due. Returns true if the socket is still in use. */
  carry(clientListens: boolean): boolean {
    for (const queue of clientListens ? [this.ways.up, this.ways.down] : [this.ways.up]) {
      for (let count = 0; queue.length && queue[0]!.at <= Date.now(); count++) {
        if (queue[0]!.ends && count) break;
        queue.shift()!.arrive();
      }
    }
    return this.readyState < 3 || this.ways.up.length > 0;
  }

  /** True if both ends agree on the state and no message is on its way. */
  get isQuiet(): boolean {
    return this.readyState === this.server.readyState && !this.ways.up.length && !this.ways.down.length;
  }
}

/** The connection between client and server, in memory. The test decides when messages arrive. */
export class Line {
  /** Delay of each message, in milliseconds. */
  lag = 0;
  /** True if nothing arrives. Messages can arrive later. */
  silent = false;
  /** True if nobody can connect. */
  down = false;
  /** True if existing connections continue, but new ones fail. */
  full = false;
  sockets: Socket[] = [];
  private opened = 0;
  /** Called for each message that the client sends. The returned function is called when the message arrives. */
  onSend: (frame: string) => (() => void) | undefined = () => undefined;

  constructor(
    readonly accept: (socket: OpenSocket) => void,
    /** Called for each message that the client sends or receives. */
    readonly note: (frame: string) => void,
  ) {}

  /** True if everything works and no message is on its way. */
  get isQuiet(): boolean {
    return !this.silent && !this.down && !this.lag && this.sockets.every(socket => socket.isQuiet);
  }

  open(): Socket {
    const socket = new Socket(this, ++this.opened);
    this.sockets.push(socket);
    return socket;
  }

  carry(clientListens: boolean): void {
    if (this.silent) return;
    const over = this.sockets.filter(socket => !socket.silent && !socket.carry(clientListens));
    // A message that arrives may open other sockets.
    this.sockets = this.sockets.filter(socket => !over.includes(socket));
  }

  /** Breaks some sockets. With `clientHears` false, the client isn't told. */
  cut(sockets: readonly Socket[] = this.sockets, clientHears = true): void {
    for (const socket of sockets) {
      if (clientHears) socket.postEnd(ABNORMAL, 0);
      socket.server.hangUp();
    }
  }
}
