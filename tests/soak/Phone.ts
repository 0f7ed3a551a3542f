/*
 * Runs the client and a practice server in one process, on a fake clock that `pass` moves in small
 * steps. `start` replaces the clock, randomness, console, `WebSocket` and `fetch` before the
 * client loads, so that its traffic goes through a `Line` that the test can delay or break. Each
 * step runs the client's timers, then the server's, then delivers messages. Faults reported in
 * between are thrown by `pass`, and `end` restores the globals.
 */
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
/** Factor for the server's pauses, which are there for people to look. */
const HASTE = 0.1;

/** A phone with the client. Its clock stops while it is asleep, but the server's clock continues. */
export class Phone {
  asleep = false;
  readonly line: Line;
  /**
   * Sorted by time, earliest first, because `pass` looks only at the first.
   */
  private readonly timers: { at: number; run: () => void }[] = [];
  private readonly addresses: string[] = [];
  /**
   * Requests in progress. `pass` waits for them before its next step.
   */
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
      // This wait isn't counted in `calls`. Otherwise `pass` would wait for the request without
      // moving the clock, and neither would ever end.
      while (line.silent) await new Promise(resolve => void setTimeout(resolve, 500));
      if (line.down) throw new TypeError('Failed to fetch');
      phone.addresses.push(url);
      phone.calls++;
      try {
        return await wholeAnswer(await browserFetch(url, init));
      } finally {
        // Also needed after a failure, or `pass` would wait forever.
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
    // Both kinds of delay go through `later`, so they continue during sleep. A pause of 1000 ms
    // takes 100 ms.
    pace.after = (milliseconds, run) => this.later(milliseconds, run);
    pace.pause = (milliseconds, run) => this.later(milliseconds * HASTE, run);
  }

  /** The server's account of the player. */
  get account(): Account {
    const { world, player } = this.practice;
    return world.accounts.find(player.name, player.password)!;
  }

  note(what: string): void {
    this.diary.push(`${new Date().toISOString().slice(11, 23)} ${what}`);
  }

  /** Stops the run because the client and the server disagree. */
  fault(what: string): void {
    // Keeps the first fault, since later ones may just follow from it. `pass` throws it towards
    // the end of a step.
    this.found ??= new Error(what);
  }

  /** Checks that the log and all addresses never contain a secret. */
  checkSecrets(): void {
    const secrets = [...this.diary.join('\n').matchAll(/\bsessionId="([^"]+)"/g)].map(([, id]) => id!);
    const lines = [console.log, console.error].flatMap(stream =>
      vi.mocked(stream).mock.calls.flat().map(String),
    );
    for (const secret of new Set([PLAYER.password, ...secrets])) {
      const clear = [...lines, ...this.addresses].find(line => line.includes(secret));
      if (clear) throw new Error(`A secret is told: ${clear}`);
    }
    // Without a session or a logged line, the search above would succeed without having tested
    // anything.
    if (!secrets.length || !lines.length) throw new Error('Nobody has logged in');
  }

  async pass(milliseconds: number): Promise<void> {
    for (const end = Date.now() + milliseconds; Date.now() < end;) {
      // Setting the time moves the clock without running the client's timers.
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

  /** Sets a timer of the server, which doesn't stop while the phone is asleep. */
  private later(milliseconds: number, run: () => void): () => void {
    const timer = { at: Date.now() + milliseconds, run };
    // Goes behind timers of the same time, so these run in the order in which they were set. With
    // times 10, 20 and 30, a new 20 lands at index 2. A new 5 finds -1 and lands at 0.
    const place = this.timers.findLastIndex(({ at }) => at <= timer.at);
    this.timers.splice(place + 1, 0, timer);
    return () => {
      // After the timer has run, it is no longer in the list, and cancelling does nothing.
      const index = this.timers.indexOf(timer);
      if (index >= 0) this.timers.splice(index, 1);
    };
  }
}

/** Returns a complete response. Reading it later takes no real time. */
async function wholeAnswer(answer: Response): Promise<Response> {
  const { ok, status, headers } = answer;
  const text = await answer.text();
  return { ok, status, headers, text: async () => text, json: async () => JSON.parse(text) } as Response;
}
