import { LANGUAGES, translateXml } from '../language/translate';
import type { World } from '../World';
import { Refusal } from '../Refusal';
import { type Element, readXml, xml } from '../xml';
import type { Line } from './Line';
import type { Session } from './Session';

/** The close code of a lost connection or a terminated socket. */
const ABNORMAL_CLOSURE = 1006;

export type Enter = (world: World, socket: Line, request: Element) => Session;

export const serverTime = (): string =>
  xml('ServerTime', { time: Date.now(), timeUTCOffset: new Date().getTimezoneOffset() * -60_000 });

/** The part of a WebSocket that the server needs. Tests can provide their own. */
export interface OpenSocket {
  readonly readyState: number;
  readonly OPEN: number;
  readonly bufferedAmount: number;
  on(event: 'message' | 'pong' | 'close' | 'error', listener: (data: unknown) => void): unknown;
  send(text: string): void;
  /** Sends a ping. Every client replies with a "pong" that has the same data. */
  ping(data: string): void;
  close(code: number): void;
  terminate(): void;
}

/** A client's socket. Reads one request per frame and passes it to the place that the player has entered. */
export class GameSocket implements Line {
  session: Session | undefined;
  language = LANGUAGES[0]!;
  /** Callbacks for the replies to pings, by ping number. */
  private readonly confirming = new Map<string, () => void>();
  private pings = 0;

  constructor(
    private readonly world: World,
    private readonly socket: OpenSocket,
    /** The requests that enter a place, with their handlers. */
    private readonly doors: Readonly<Record<string, Enter>>,
  ) {
    const { switches } = world;
    world.sockets.add(this);
    socket.on('message', data => switches.carry(() => this.read(String(data))));
    socket.on('pong', data => switches.carry(() => this.confirming.get(String(data))?.()));
    socket.on('error', () => socket.terminate());
    socket.on('close', code => {
      if (code === ABNORMAL_CLOSURE) return this.end();
      // Handle all earlier messages before the close.
      switches.carry(() => {
        const late = Math.max(switches.delay, ...Object.values(switches.slow));
        if (late > 0) world.pace.after(late, () => this.end());
        else this.end();
      });
    });
  }

  get backlog(): number {
    return this.socket.bufferedAmount;
  }

  get isOpen(): boolean {
    return this.socket.readyState === this.socket.OPEN;
  }

  confirm(arrived: () => void): void {
    const number = String(++this.pings);
    this.confirming.set(number, () => {
      this.confirming.delete(number);
      arrived();
    });
    this.world.switches.carry(() => this.isOpen && this.socket.ping(number));
  }

  send(text: string): void {
    this.world.switches.carry(() => this.write(text));
  }

  write(text: string): void {
    if (this.isOpen) this.socket.send(translateXml(text, this.language));
  }

  close(): void {
    this.world.switches.carry(() => this.socket.close(1000));
  }

  drop(): void {
    this.socket.terminate();
  }

  private end(): void {
    this.world.sockets.delete(this);
    this.session?.leave();
  }

  private read(text: string): void {
    const { switches, pace } = this.world;
    const request = readXml(text);
    const late = switches.delay + (switches.slow[request?.name ?? ''] ?? 0);
    // Delay the request and not the answer. Otherwise, changes that the request causes would arrive before
    // the answer.
    if (late > 0) pace.after(late, () => this.take(request));
    else this.take(request);
  }

  private take(request: Element | undefined): void {
    if (!this.world.sockets.has(this)) return;
    try {
      if (!request) throw new Refusal('003', 'This is no element.');
      this.answer(request);
    } catch (error) {
      if (!(error instanceof Refusal)) console.error(error);
      this.send((error instanceof Refusal ? error : new Refusal('000', 'Something went wrong.')).toXml());
    }
  }

  private answer(request: Element): void {
    if (request.name === 'Ping') return this.send('<Ping/>');
    if (request.name === 'GetServerTime') return this.send(serverTime());
    if (this.session) return this.session.handle(request);
    const enter = Object.hasOwn(this.doors, request.name) && this.doors[request.name];
    if (!enter) throw new Refusal('003', `"${request.name}" came before entering.`);
    this.session = enter(this.world, this, request);
  }
}
