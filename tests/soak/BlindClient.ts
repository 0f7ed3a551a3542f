/*
 * Runs the real application in a test, with sockets, requests, log, random numbers and time under
 * the test's control. start replaces the globals and opens the application, pass then moves
 * timers, network, frames and tweens forward together, and faults compares what the client's parts
 * and the hall believe about the tables. end takes everything down again, so that the next run
 * finds a clean process. Globals, singletons and the tween clock are shared by the whole process,
 * so one client must end before another starts.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { gsap } from 'gsap';
import { vi } from 'vitest';
import type { Random } from '../../practice/Random';
import { createServices } from '../../src/app/startup/createServices';
import { LoginPage } from '../../src/app/login/LoginPage';
import { BackButton } from '../../src/app/root/BackButton';
import { MobileApplication } from '../../src/app/root/MobileApplication';
import { NoticeRouter } from '../../src/app/root/NoticeRouter';
import { PageRouter } from '../../src/app/root/PageRouter';
import { TablesSelector } from '../../src/app/strip/TablesSelector';
import { SimpleCall } from '../../src/core/events/SimpleCall';
import { AppSettings } from '../../src/core/settings/AppSettings';
import { Hotkeys } from '../../src/display/input/Hotkeys';
import type { InteractiveContainer } from '../../src/display/objects/InteractiveContainer';
import { RenderManager } from '../../src/display/stage/RenderManager';
import { Resolution } from '../../src/display/stage/Resolution';
import { ResolutionCall } from '../../src/display/stage/ResolutionCall';
import { useTestStage } from '../../src/framework/components/testStage';
import { FormatService } from '../../src/format/FormatService';
import { openSession } from '../../src/format/testSession';
import { fakeTime, settle } from '../../src/net/connection/testPeer';
import { PWAService } from '../../src/services/notices/PWAService';
import { NetworkServices } from '../../src/services/NetworkServices';
import { WindowMessageService } from '../../src/shell/web/WindowMessageService';
import { WaitingType } from '../../src/shell/pages/WaitingType';
import { FormatsPoker } from '../../src/wording/FormatsPoker';
import { Menu, Notices } from './bareLayers';
import { GameHall } from './GameHall';
import { Line } from './Line';
import type { Diary } from './rounds';
import type { Wanderer } from './Wanderer';
import { takePicturesAway } from './withoutPictures';

/**
 * A step of the fake clock. For example, pass(500) makes 10 steps, in which the tweens advance by
 * 10 times 3/64, or about 0.47 seconds.
 */
const STEP_MS = 50;
/**
 * Nearly as long as a step, but without a fraction that would be rounded. So tweens end at the same step in
 * each run.
 */
const STEP_S = 3 / 64;
/**
 * Log messages that are normal here: without packs, on a bad connection, or for a report that is sent when a
 * run ends.
 */
const EXPECTED =
  /invalid json passed to XPath|No sound|Token re-request|There aren't responses|destroyed while token refresh|interapted from enter|Force logout due to user activity|Cancel start switch|Critical error (repeat )?call|internal critical error 800[16]|Fail to send/;
/** These continue to exist after the client, which never removes its listeners. */
const PAGE: readonly EventTarget[] = [document, window];
const RENDERER = { gc: { run() {} } };
const CLEARING_MS = 6000;
const START = Date.UTC(2030, 0, 1);
const SIZE = [720, 1280] as const;

/** In seconds, for the tweens. It can't be reset. */
let clock = 0;

const LOCALES = `${import.meta.dirname}/../../resources/locale_com`;
/**
 * Merges the English files into one dictionary. If a key is in several files, the one read last
 * wins.
 */
const TEXTS: Record<string, string> = Object.assign(
  {},
  ...readdirSync(LOCALES).flatMap(name =>
    name.startsWith('en.') ? (JSON.parse(readFileSync(`${LOCALES}/${name}`, 'utf8')) as object) : [],
  ),
);

/**
 * The answer to a login request. Its socket address is not contacted, because start replaces
 * WebSocket.
 */
const SESSION = {
  sid: 'session',
  channels: [{ name: 'poker-websocket', connectionURI: 'ws://hall/game', pingInterval: 30_000 }],
  tokenRefreshInterval: 300_000,
  playerInfo: { shortId: 'me' },
};

/** The whole client without its pictures, connected to a hall of tables. The test controls the clock. */
export class BlindClient {
  readonly hall = new GameHall();
  readonly line: Line;
  readonly menu = new Menu();
  readonly notices = new Notices();
  readonly strip = new TablesSelector();
  /** The client's warnings. */
  readonly complaints: string[] = [];
  /**
   * Not set until open has validated the connection, so end falls back to the stage without it.
   */
  application!: MobileApplication;
  back!: BackButton;

  /**
   * The order matters: time is faked before anything can set a timer, and the globals are replaced
   * before the services and the application use them.
   */
  static async start(random: Random, diary: Diary): Promise<BlindClient> {
    fakeTime();
    vi.setSystemTime(START);
    const client = new BlindClient(diary);
    // The spies still add the listeners, but also record the arguments, from which end removes
    // them.
    for (const target of PAGE) vi.spyOn(target, 'addEventListener');
    const hear = (line: string) => client.hear(line);
    vi.stubGlobal('console', { ...console, log: hear, error: hear });
    // Vitest keeps mocks forever. A closure here would also keep everything that it can see.
    vi.spyOn(Math, 'random').mockImplementation(random.fraction.bind(random));
    // The tweens must not follow gsap's own ticker, which runs on real time. From here on, pass
    // moves them.
    gsap.ticker.remove(gsap.updateRoot);
    // Jumps to a multiple of 1024 that is at least 1024 seconds ahead: 0 becomes 1024, and 1100
    // becomes 3072. So the time never goes back between runs, and adding steps of 3/64 stays
    // exact.
    gsap.updateRoot((clock = Math.ceil(clock / 1024 + 1) * 1024));
    const stage = useTestStage();
    Object.assign(stage, { renderer: RENDERER });
    Resolution.attach(Resolution.stage);
    vi.spyOn(Resolution, 'registerAnimation').mockReturnValue();
    takePicturesAway();
    openSession(TEXTS);
    for (const formatter of FormatsPoker.links()) FormatService.register(formatter);
    // When a constructor returns an object, new yields that object, so the client gets a
    // connection of the line. An arrow function wouldn't do, because it can't be called with new.
    vi.stubGlobal('WebSocket', function WebSocket() {
      return client.line.open();
    });
    vi.stubGlobal('fetch', (url: string) => client.fetch(url));
    createServices('http://hall', { generateLogsPack: async () => new Uint8Array(4), cleanup() {} });
    await client.open();
    return client;
  }

  private constructor(readonly diary: Diary) {
    this.line = new Line(this.hall.accept, frame => this.note(frame));
  }

  note(what: string): void {
    // Keeps minutes, seconds and milliseconds, such as 12:03.450. The hour is cut off, so the
    // times repeat in longer runs.
    this.diary.push(`${new Date().toISOString().slice(14, 23)} ${what}`);
  }

  /** Handles a line of the client's log. */
  private hear(line: string): void {
    // Splits a line such as "[WARN] [a] [b] text" into WARN and the text, where the third bracket
    // is optional. A line of another form has no level, so it becomes a complaint as a whole
    // unless it is expected.
    const [, level, text] = /^\[(\w+)\][^\]]*\](?: \[[^\]]*\])? *([^]*)/.exec(line) ?? [];
    if (level === 'INFO') {
      if (text?.startsWith('[application]')) this.note(`  ${text.split('\n', 1)[0]}`);
    } else if (!EXPECTED.test(line)) {
      this.complaints.push(text ?? line);
      this.note(`! ${line}`);
    }
  }

  /**
   * Advances in whole steps until at least this time has passed, so 120 takes 150. Within a step,
   * timers run before the network, and frames before tweens. The await at the end lets promises
   * continue before the next step.
   */
  async pass(milliseconds: number): Promise<void> {
    for (const end = Date.now() + milliseconds; Date.now() < end;) {
      vi.advanceTimersByTime(STEP_MS);
      this.line.carry(true);
      for (const event of [ResolutionCall.ENTER_FRAME, ResolutionCall.AWAIT, ResolutionCall.RENDER])
        Resolution.stage.callEvent(event);
      gsap.updateRoot((clock += STEP_S));
      await settle(1);
    }
  }

  /** Returns everything that is wrong after the server has answered all requests. */
  faults(player: Wanderer): string[] {
    const { application, strip } = this;
    const { networks, session } = NetworkServices;
    // Takes the complaints out, so that each is reported once.
    const faults = this.complaints.splice(0);
    if (!session.loggedIn) return [];
    // The brackets reach private members, which TypeScript doesn't allow with a dot.
    if (application.waiting) faults.push(`locked: ${[...application['_reasons']['_waiters'].keys()].join()}`);
    if (application.switching) faults.push('still switching');
    const { tables } = networks;
    // The order counts too: 7,9 in the strip and 9,7 in the hub is a fault.
    const inStrip = strip['_tables'].map(({ network }) => network?.tableId);
    const open = tables.flatMap(({ opened, tableId }) => (opened ? tableId : []));
    if (inStrip.join() !== open.join())
      faults.push(`the strip has ${inStrip.join()}, the hub ${open.join()}`);
    // A closed table of a tournament may stay until the hub has an open one of the same
    // tournament. Cash tables have no tournament and are passed over.
    for (const { closed, tableId, tournamentId } of tables) {
      const next = tables.find(each => !each.closed && tournamentId && each.tournamentId === tournamentId);
      if (closed && next) faults.push(`${tableId} stays, though the player was moved to ${next.tableId}`);
    }
    // The hall knows where the player sits. The client must have some table of that tournament,
    // unless the hall's table has refused or the player has left the tournament.
    for (const { hasRefused, id, seated, tournamentId } of this.hall.tables) {
      if (
        seated &&
        !hasRefused &&
        tournamentId &&
        !player.left.has(tournamentId) &&
        !tables.some(each => each.tournamentId === tournamentId)
      )
        faults.push(`the tournament's table ${id} is not there`);
    }
    const { tables: page } = player;
    if (!page) return faults;
    const { shown } = page['_deck'];
    // Three parts remember the table in front. The set has more than one entry as soon as one of
    // them differs, even if it has no table at all.
    const ids = [shown?.network.tableId, networks.selectedTable?.tableId, strip.selectedTable?.tableId];
    if (new Set(ids).size > 1) faults.push(`deck, hub and strip show ${ids.join()}`);
    if (!shown) faults.push('no table in front');
    else if (shown.network.closed && shown.network.leaving) faults.push('a table in front that was left');
    if (page['_locks'].any) faults.push(`page locked: ${[...page['_locks']['_held']].join()}`);
    if (!strip.selectable) faults.push('strip locked');
    return faults;
  }

  /**
   * Stops the client while the fake clock still runs, then removes what it left in shared objects.
   * The real time and globals come back last.
   */
  async end(): Promise<void> {
    gsap.globalTimeline.clear();
    NetworkServices.networks.stopAllNetworks();
    NetworkServices.session.pauseSessionTimer();
    const { children } = this.application ?? Resolution.stage;
    // The loop uses a copy, because a child that removes itself from the list would make the loop
    // skip its neighbour.
    for (const child of children.slice()) (child as InteractiveContainer).destructor();
    RenderManager.release();
    // The connections remove their data from the data tree a bit later.
    vi.advanceTimersByTime(CLEARING_MS);
    // Waits for a logout that is still running. Otherwise, it would set timers on the real clock, and fail
    // during a later run.
    await settle();
    // Must come before the mocks are cleared, because the recorded calls are the only list of
    // these listeners.
    for (const target of PAGE)
      for (const listener of vi.mocked(target.addEventListener).mock.calls)
        target.removeEventListener(...listener);
    // These objects outlive the client. Handlers left on them would still be called in the next
    // run.
    for (const source of [
      AppSettings.status,
      Hotkeys.status,
      PWAService.instance,
      WindowMessageService.instance,
    ])
      source.removeEvents();
    AppSettings.removeRecords('');
    Resolution.stage.removeChildren();
    Resolution.stage.removeEvents();
    vi.clearAllMocks();
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  }

  /** Opens the application like the real start. */
  private async open(): Promise<void> {
    const { menu: system, notices: notification, strip: tablesSelector } = this;
    // Started here but awaited after pass, because the clock stands still otherwise and a timer in
    // the validation would never fire.
    const validated = NetworkServices.connection.validate();
    await this.pass(500);
    await validated;
    const layers = {
      system,
      notification,
      tablesSelector,
      animationLayer: undefined,
      pictureCropper: undefined,
    };
    const application = (this.application = new MobileApplication(layers as never));
    application.setSize(...SIZE);
    Resolution.stage.addElement(application);
    const router = new PageRouter(application);
    const notices = new NoticeRouter(application, router);
    // Added before initialize, so that the event can't be missed. The routers start when the
    // application is ready.
    application.addEvent(SimpleCall.INIT, () => {
      application.setWaiting(WaitingType.WAITING_TYPE_ALL, false, false, 'App created');
      this.back = new BackButton(application, router);
      Resolution.focus.reaches = target => this.back.reaches(target);
      router.start();
      notices.start();
    });
    application.initialize('nova', LoginPage);
    await this.pass(1000);
  }

  /**
   * On a silent line, a request hangs and looks again every 500 ms of the fake clock. Whether the
   * line is down is checked after that, so a connection that breaks during the silence still fails
   * the request, with the kind of error that a browser throws.
   */
  private async fetch(url: string): Promise<Response> {
    while (this.line.silent) await new Promise(resolve => void setTimeout(resolve, 500));
    if (this.line.down) throw new TypeError('Failed to fetch');
    // Requests other than the login succeed with an empty object.
    const body = url.includes('/client/login') ? SESSION : url.includes('startup') ? {} : undefined;
    const text = JSON.stringify(body ?? {});
    // A Map offers get and has like real headers, but here the case of the name matters.
    const headers = new Map([['Content-Type', 'application/json']]);
    return { ok: true, status: 200, headers, text: async () => text } as unknown as Response;
  }
}
