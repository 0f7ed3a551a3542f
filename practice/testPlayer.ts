/*
 * Plays the client's part in tests: it logs in over HTTP, opens WebSockets and turns the received
 * XML into a list of elements. `TestPlayer` keeps the session and takes the steps to a table or a
 * seat, where a request waits for the answer to the previous one. `TestSocket` has a single read
 * position, which `next` and `ask` move forward, so its waits have to run one after another.
 */
import { WebSocket } from 'ws';
import type { Practice } from './startPractice';
import { type Element, readXml, xml } from './xml';

/** A player for tests, who logs in and opens sockets. */
export class TestPlayer {
  private constructor(
    readonly practice: Practice,
    readonly cookie: string,
    readonly session: { sid: string; channels: { connectionURI: string }[] },
  ) {}

  static async logIn(practice: Practice, name = practice.player.name): Promise<TestPlayer> {
    const answer = await fetch(`${practice.url}client/login`, {
      method: 'POST',
      body: JSON.stringify({ username: name, password: practice.player.password }),
    });
    if (!answer.ok) throw new Error(await answer.text());
    const cookie = answer.headers.get('set-cookie')!.split(';')[0]!;
    return new TestPlayer(practice, cookie, (await answer.json()) as TestPlayer['session']);
  }

  async open(door: string, attributes: Record<string, string> = {}): Promise<TestSocket> {
    const socket = new TestSocket(this.session.channels[0]!.connectionURI);
    // Sending throws while the socket is still connecting.
    await new Promise(done => socket.socket.once('open', done));
    socket.send(door, { ...attributes, sessionId: this.session.sid });
    return socket;
  }

  async join(tableId: string, attributes: Record<string, string> = {}): Promise<TestSocket> {
    const socket = await this.open('EnterTable', { tableId });
    await socket.next('TableDetails');
    socket.send('JoinTable', attributes);
    await socket.next('NewGameState');
    return socket;
  }

  async sit(tableId: string, amount: number, seat?: number): Promise<TestSocket> {
    const socket = await this.join(tableId);
    socket.send('TakeSeat', seat === undefined ? {} : { seat });
    await socket.next('BalanceInfo');
    socket.send('BuyChips', { amount });
    await socket.next('ChipsRebuy');
    return socket;
  }
}

/**
 * A Message that holds A and a Changes with B and C becomes A, B, C. An element that is not a
 * Message stays whole.
 */
const flatten = (element: Element): Element[] =>
  element.name === 'Message'
    ? element.children.flatMap(part => (part.name === 'Changes' ? part.children : [part]))
    : [element];

/**
 * A socket that records all frames and elements. Table changes are separate elements without their envelope.
 */
export class TestSocket {
  readonly frames: string[] = [];
  readonly elements: Element[] = [];
  /** Resolves with the close code. */
  readonly closed: Promise<number>;
  /** Called for each new element. */
  watch: (element: Element) => void = () => {};
  readonly socket: WebSocket;
  /**
   * The index of the first element that has not been read or skipped.
   */
  private read = 0;
  private wake = () => {};

  constructor(url: string) {
    this.socket = new WebSocket(url);
    this.closed = new Promise(done => this.socket.once('close', done));
    this.socket.on('message', data => {
      const text = String(data as Buffer);
      this.frames.push(text);
      const element = readXml(text);
      for (const each of element ? flatten(element) : []) {
        this.elements.push(each);
        this.watch(each);
      }
      // Runs after the whole frame is recorded, so the woken search sees all its elements.
      this.wake();
    });
  }

  send(name: string, attributes: Record<string, string | number> = {}, ...children: string[]): void {
    this.socket.send(xml(name, attributes, children));
  }

  /** Waits for the next element with this name. Skips elements that were already read. */
  async next(name: string): Promise<Element> {
    for (;;) {
      const at = this.elements.findIndex((element, index) => index >= this.read && element.name === name);
      if (at >= 0) {
        // Elements before the match are given up, too: after a match at index 4, a search for any
        // name starts at 5.
        this.read = at + 1;
        return this.elements[at]!;
      }
      // There is one `wake`, so a second waiter would replace it and leave the first one waiting.
      await new Promise<void>(done => (this.wake = done));
    }
  }

  async ask(
    name: string,
    answer: string,
    attributes: Record<string, string | number> = {},
  ): Promise<Element> {
    // An older element with the same name must not pass for the answer.
    this.read = this.elements.length;
    this.send(name, attributes);
    return this.next(answer);
  }
}
