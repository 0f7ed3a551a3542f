import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { vi } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';

// A game server for tests. It records frames and sends the answers that a test defines. Sockets are real, timers are
// fake.

const realImmediate = setImmediate;

export function fakeTime(): void {
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  });
}

/** Waits until the condition is true, while sockets continue to work. */
export async function until(condition: () => unknown, what = 'what the test waits for'): Promise<void> {
  for (let turn = 0; !condition(); turn++) {
    if (turn > 50_000) throw new Error(`Never came: ${what}`);
    await new Promise(resolve => void realImmediate(resolve));
  }
}

/** Waits until the sockets have finished their work. */
export async function settle(turns = 60): Promise<void> {
  for (let turn = 0; turn < turns; turn++) await new Promise(resolve => void realImmediate(resolve));
}

export class TestPeer {
  readonly frames: string[] = [];
  /** The paths of the opened sockets. */
  readonly paths: string[] = [];
  readonly sockets: WebSocket[] = [];
  /** Returns the answer to a frame. */
  answer: (frame: string) => string | undefined = () => undefined;

  static async listen(): Promise<TestPeer> {
    vi.stubGlobal('WebSocket', WebSocket);
    const server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
    await once(server, 'listening');
    return new TestPeer(server);
  }

  private constructor(private readonly server: WebSocketServer) {
    server.on('connection', (socket, request) => {
      this.paths.push(request.url ?? '');
      this.sockets.push(socket);
      socket.on('message', data => {
        const frame = String(data as Buffer);
        this.frames.push(frame);
        const answer = this.answer(frame);
        if (answer) socket.send(answer);
      });
    });
  }

  get url(): string {
    return `ws://127.0.0.1:${(this.server.address() as AddressInfo).port}/l`;
  }

  /** The last opened socket. */
  get socket(): WebSocket {
    return this.sockets.at(-1)!;
  }

  send(...frames: string[]): void {
    for (const frame of frames) this.socket.send(frame);
  }

  async close(): Promise<void> {
    for (const socket of this.sockets) socket.terminate();
    await new Promise(resolve => void this.server.close(resolve));
  }
}
