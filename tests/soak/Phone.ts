import { vi } from 'vitest';
import type { Account } from '../../practice/accounts/Account';
import type { Random } from '../../practice/Random';
import { startPractice, type Practice, type PracticeOptions } from '../../practice/startPractice';
import { QVLog } from '../../src/core/log/QVLog';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { fakeTime, settle, until } from '../../src/net/connection/testPeer';
import { NetworkServices } from '../../src/services/NetworkServices';
import { openBrowser, reloadClient } from '../headless/client';
import { Line } from './Line';
import type { Diary } from './rounds';
import { PLAYER } from './secrets';

const STEP_MS = 10;
const START = Date.UTC(2030, 0, 1);
/** The server's pauses for people to look are so much shorter. */
const HASTE = 0.1;

/** A phone with the client on it. Its clock stands still while it sleeps; that of the server goes on. */
export class Phone {
  asleep = false;
  readonly line: Line;
  private readonly timers: { at: number; run: () => void }[] = [];
  private readonly addresses: string[] = [];
  private calls = 0;
  private found: Error | undefined;

  static async start(options: PracticeOptions, random: Random, diary: Diary): Promise<Phone> {
    fakeTime();
    vi.setSystemTime(START);
    vi.spyOn(console, 'log').mockImplementation(() => undefined);
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    vi.spyOn(Math, 'random').mockImplementation(() => random.fraction());
    QVLog.clearLogs();
    const phone = new Phone(await startPractice({ ...options, player: PLAYER }), diary);
    openBrowser();
    const browserFetch = fetch;
    const { line } = phone;
    vi.stubGlobal('WebSocket', function WebSocket() {
      return line.open();
    });
    vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
      while (line.silent) await new Promise(resolve => void setTimeout(resolve, 500));
      if (line.down) throw new TypeError('Failed to fetch');
      phone.addresses.push(url);
      phone.calls++;
      try {
        return await wholeAnswer(await browserFetch(url, init));
      } finally {
        phone.calls--;
      }
    });
    await reloadClient(phone.practice.url);
    return phone;
  }

  private constructor(
    readonly practice: Practice,
    private readonly diary: Diary,
  ) {
    this.line = new Line(practice.accept, frame => this.note(frame));
    const { pace } = practice.world;
    pace.after = (milliseconds, run) => this.later(milliseconds, run);
    pace.pause = (milliseconds, run) => this.later(milliseconds * HASTE, run);
  }

  /** The player at the phone, as the server knows them. */
  get account(): Account {
    const { world, player } = this.practice;
    return world.accounts.find(player.name, player.password)!;
  }

  note(what: string): void {
    this.diary.push(`${new Date().toISOString().slice(11, 23)} ${what}`);
  }

  /** Something is wrong between client and server: time stops there. */
  fault(what: string): void {
    this.found ??= new Error(what);
  }

  /** Whatever went wrong on the way, neither the log nor an address tells how to get in. */
  checkSecrets(): void {
    const secrets = [...this.diary.join('\n').matchAll(/\bsessionId="([^"]+)"/g)].map(([, id]) => id!);
    const lines = [console.log, console.error].flatMap(stream =>
      vi.mocked(stream).mock.calls.flat().map(String),
    );
    for (const secret of new Set([PLAYER.password, ...secrets])) {
      const clear = [...lines, ...this.addresses].find(line => line.includes(secret));
      if (clear) throw new Error(`A secret is told: ${clear}`);
    }
    if (!secrets.length || !lines.length) throw new Error('Nobody has logged in');
  }

  async pass(milliseconds: number): Promise<void> {
    for (const end = Date.now() + milliseconds; Date.now() < end;) {
      if (this.asleep) vi.setSystemTime(Date.now() + STEP_MS);
      else vi.advanceTimersByTime(STEP_MS);
      while (this.timers[0] && this.timers[0].at <= Date.now()) this.timers.shift()!.run();
      this.line.carry(!this.asleep);
      await settle(1);
      if (this.found) throw this.found;
      if (!this.calls) continue;
      await until(() => !this.calls);
      await settle(5);
    }
  }

  async end(): Promise<void> {
    NetworkServices.networks.stopAllNetworks();
    NetworkServices.session.pauseSessionTimer();
    AppSettings.removeRecords('');
    await this.practice.close();
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  }

  /** The server's own timers. */
  private later(milliseconds: number, run: () => void): () => void {
    const timer = { at: Date.now() + milliseconds, run };
    const place = this.timers.findLastIndex(({ at }) => at <= timer.at);
    this.timers.splice(place + 1, 0, timer);
    return () => {
      const index = this.timers.indexOf(timer);
      if (index >= 0) this.timers.splice(index, 1);
    };
  }
}

/** One that has arrived to the last byte, so that reading it takes no time of the machine's own. */
async function wholeAnswer(answer: Response): Promise<Response> {
  const { ok, status, headers } = answer;
  const text = await answer.text();
  return { ok, status, headers, text: async () => text, json: async () => JSON.parse(text) } as Response;
}
