import { LANGUAGES, translateXml } from '../language/translate';
import type { World } from '../World';
import { Refusal } from '../Refusal';
import { type Element, readXml, xml } from '../xml';
import type { Line } from './Line';
import type { Session } from './Session';

/** Of a line that broke, and of a socket that was torn down. */
const ABNORMAL_CLOSURE = 1006;

export type Enter = (world: World, socket: Line, request: Element) => Session;

export const serverTime = (): string =>
  xml('ServerTime', { time: Date.now(), timeUTCOffset: new Date().getTimezoneOffset() * -60_000 });

/** What is needed of a WebSocket, so that a test can bring one of its own. */
export interface OpenSocket {
  readonly readyState: number;
  readonly OPEN: number;
  readonly bufferedAmount: number;
  on(event: 'message' | 'pong' | 'close' | 'error', listener: (data: unknown) => void): unknown;
  send(text: string): void;
  /** Whatever client there is, its side answers with a "pong" of the same data. */
  ping(data: string): void;
  close(code: number): void;
  terminate(): void;
}

/** One socket of a client: reads its requests, one element a frame, and hands them to the place it has entered. */
export class GameSocket implements Line {
  session: Session | undefined;
  language = LANGUAGES[0]!;
  /** Who waits for the answers to the pings, by their numbers. */
  private readonly confirming = new Map<string, () => void>();
  private pings = 0;

  constructor(
    private readonly world: World,
    private readonly socket: OpenSocket,
    /** The requests that enter a place. */
    private readonly doors: Readonly<Record<string, Enter>>,
  ) {
    const { switches } = world;
    world.sockets.add(this);
    socket.on('message', data => switches.carry(() => this.read(String(data))));
    socket.on('pong', data => switches.carry(() => this.confirming.get(String(data))?.()));
    socket.on('error', () => socket.terminate());
    socket.on('close', code => {
      if (code === ABNORMAL_CLOSURE) return this.end();
      // What was said before a farewell arrives before it.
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
    // It is the request that waits: an answer held back would be overtaken by the changes that follow from it.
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
