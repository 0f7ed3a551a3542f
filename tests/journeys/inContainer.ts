// Simulates the phone's container in the browser.
import { inject } from 'vitest';
import { buildContainer } from '../../tools/buildContainer';
import { runFirst } from '../browser/drawing';
import type { PlayOptions } from './driver/play';
import type { Player } from './driver/Player';

declare global {
  /** Advances the start page's clock. */
  var pass: (milliseconds: number) => void;
}

const containerFolder = await buildContainer(inject('client'));

/**
 * The start page gives a server only one second, which is too short on a busy computer. So the test controls
 * the clock there.
 */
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

/** Waits until the client has replaced the start page and hidden the phone's splash screen. */
export const reachClient = ({ page }: Player): Promise<unknown> =>
  page.waitForSelector('html[data-splash=hidden]', { state: 'attached', timeout: 240_000 });

/** Options of a journey from the container's start page. `start` leads from there to the client. */
export const inContainer = (
  start: (player: Player) => Promise<unknown>,
  options: PlayOptions = {},
): PlayOptions => ({
  ...options,
  practice: { ...options.practice, containerFolder },
  async open(player) {
    // The container logs the steps of its update check as errors. At the first start, there is no data file.
    player.expectFault('Get update version', 'Update version reserved', /Fail to load: \S+data\.json/);
    await runFirst(player.page.context(), stepClock);
    await start(player);
    await reachClient(player);
  },
});

export const stored = ({ page }: Player, key: string): Promise<string | null> =>
  page.evaluate(key => localStorage.getItem(key), key);

/** Raises several events of the phone at the same time. */
export const raise = ({ page }: Player, ...types: string[]): Promise<void> =>
  page.evaluate(types => types.forEach(type => document.dispatchEvent(new Event(type))), types);

/** Taps a system notification with a link. */
export const tapNotification = ({ page }: Player, link: string): Promise<void> =>
  page.evaluate(link => {
    const data = { messageId: 'm1', linksCount: 1, '0linkText': 'Open', '0linkAddress': link };
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel stays within its origin
    new BroadcastChannel('phone-push').postMessage({ payload: { data }, tapped: true });
  }, link);
