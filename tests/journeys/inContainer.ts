// The phone's container, played by the browser.
import { inject } from 'vitest';
import { buildContainer } from '../../tools/buildContainer';
import { runFirst } from '../browser/drawing';
import type { PlayOptions } from './driver/play';
import type { Player } from './driver/Player';

declare global {
  /** Moves the start page's clock. */
  var pass: (milliseconds: number) => void;
}

const containerFolder = await buildContainer(inject('client'));

/** The start page gives a server one second, which a busy machine can't keep to: there, time passes only when told. */
function stepClock(): void {
  if (!location.pathname.endsWith('main.html')) return;
  const timers = new Map<number, { at: number; run: () => void }>();
  let [now, count] = [0, 0];
  Object.assign(globalThis, {
    setTimeout: (run: () => void, delay = 0) => (timers.set(++count, { at: now + delay, run }), count),
    clearTimeout: (id: number) => timers.delete(id),
  });
  globalThis.pass = milliseconds => {
    now += milliseconds;
    for (const [id, { at, run }] of timers) if (at <= now && timers.delete(id)) run();
  };
}

export const startContainer = ({ page, practice }: Player): Promise<unknown> =>
  page.goto(`${practice.url}www/main.html`, { waitUntil: 'commit' });

/** Waits until the start page has given way to the client, and the client has let the phone's splash go. */
export const reachClient = ({ page }: Player): Promise<unknown> =>
  page.waitForSelector('html[data-splash=hidden]', { state: 'attached', timeout: 240_000 });

/** The options of a journey that begins at the container's start page; `start` leads from there to the client. */
export const inContainer = (
  start: (player: Player) => Promise<unknown>,
  options: PlayOptions = {},
): PlayOptions => ({
  ...options,
  practice: { ...options.practice, containerFolder },
  async open(player) {
    // The shell logs the steps of its update check as errors, and a first start has no data file.
    player.expectFault('Get update version', 'Update version reserved', /Fail to load: \S+data\.json/);
    await runFirst(player.page.context(), stepClock);
    await start(player);
    await reachClient(player);
  },
});

export const stored = ({ page }: Player, key: string): Promise<string | null> =>
  page.evaluate(key => localStorage.getItem(key), key);

/** Raises events of the phone, in one go. */
export const raise = ({ page }: Player, ...types: string[]): Promise<void> =>
  page.evaluate(types => types.forEach(type => document.dispatchEvent(new Event(type))), types);

/** The player taps a notification of the system that has a link. */
export const tapNotification = ({ page }: Player, link: string): Promise<void> =>
  page.evaluate(link => {
    const data = { messageId: 'm1', linksCount: 1, '0linkText': 'Open', '0linkAddress': link };
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel stays within its origin
    new BroadcastChannel('phone-push').postMessage({ payload: { data }, tapped: true });
  }, link);
