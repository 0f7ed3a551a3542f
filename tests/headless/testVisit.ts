import { afterEach, beforeEach, vi } from 'vitest';
import { WebSocket } from 'ws';
import { startPractice, type Practice } from '../../practice/startPractice';
import type { IEventCaller } from '../../src/core/events/Interfaces';
import { QVLog } from '../../src/core/log/QVLog';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { fakeTime, settle, until } from '../../src/net/connection/testPeer';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { NetworkServices } from '../../src/services/NetworkServices';
import type { LobbyNetwork } from '../../src/sessions/lobby/LobbyNetwork';
import { openBrowser, reloadClient } from './client';

const STEP_MS = 100;

/** A client at a practice server. The test controls the clock. Sockets and web requests are real. */
export class Visit {
  practice!: Practice;
  /** Messages that the client has sent on its sockets, and its requests to the web services. */
  readonly frames: string[] = [];
  readonly calls: { path: string; body: unknown; time: number }[] = [];
  private _pending = 0;

  /** Each test gets a new server, and a client that has started. */
  constructor() {
    beforeEach(() => this.begin());
    afterEach(() => this.end());
  }

  get log(): string {
    return Object.values(QVLog.getLogs()).flat().join('\n');
  }

  /** Returns the names of all messages since the last call, without pings. */
  sent(): string[] {
    return this.frames
      .splice(0)
      .map(frame => /\w+/.exec(frame)![0])
      .filter(name => name !== 'Ping');
  }

  callsTo(path: string) {
    return this.calls.filter(call => call.path.endsWith(path));
  }

  /** Advances the clock, and handles all sockets and web requests that happen in this time. */
  async pass(milliseconds: number): Promise<void> {
    await this.rest();
    for (let left = milliseconds; left > 0; left -= STEP_MS) {
      await vi.advanceTimersByTimeAsync(Math.min(left, STEP_MS));
      await this.rest();
    }
  }

  async enter(): Promise<LobbyNetwork> {
    const { name: username, password } = this.practice.player;
    await NetworkServices.session.login({ username, password });
    const lobby = NetworkServices.networks.openLobby();
    await until(() => lobby.active);
    await this.pass(1000);
    return lobby;
  }

  async watchTable(lobby: LobbyNetwork, index = 0) {
    const { id } = this.practice.world.tables[index]!.settings;
    await lobby.requests.openTable(id, 'SINGLE_TABLE');
    const table = NetworkServices.networks.getTable(id)!;
    const opened = heard(table, NetworkCall.OPEN);
    await until(() => opened.length);
    return table;
  }

  /** Sends messages from the server to the lobby. */
  async tell(...frames: string[]): Promise<void> {
    for (const frame of frames) this.practice.switches.sendFrame(frame, { place: 'lobby' });
    await this.rest();
  }

  private async rest(): Promise<void> {
    do {
      await until(() => !this._pending);
      await settle(25);
    } while (this._pending);
  }

  private async begin(): Promise<void> {
    fakeTime();
    vi.spyOn(console, 'log').mockImplementation(() => undefined);
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    QVLog.clearLogs();
    this.frames.length = this.calls.length = 0;
    this.practice = await startPractice({ seed: 'visit' });
    openBrowser();
    const { frames } = this;
    const browserFetch = fetch;
    vi.stubGlobal(
      'WebSocket',
      class extends WebSocket {
        override send(frame: string): void {
          frames.push(frame);
          super.send(frame);
        }
      },
    );
    vi.stubGlobal('fetch', (url: string, init: RequestInit) => {
      const body = typeof init.body === 'string' ? JSON.parse(init.body) : init.body;
      this.calls.push({ path: new URL(url).pathname, body, time: Date.now() });
      this._pending++;
      return browserFetch(url, init).finally(() => this._pending--);
    });
    await reloadClient(this.practice.url);
  }

  private async end(): Promise<void> {
    NetworkServices.networks.stopAllNetworks();
    await this.rest();
    AppSettings.save();
    AppSettings.removeRecords('');
    await this.practice.close();
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  }
}

/** Returns a list that collects the data of an event. */
export function heard<T = any>(source: IEventCaller, type: string): T[] {
  const list: T[] = [];
  source.addEvent(type, (_type, _source, data: T) => void list.push(data));
  return list;
}
