/*
 * Logs in and out 20 times in one page and checks that memory, listeners, timers and sockets do
 * not grow. The same visit gives a reading after the second and after the last logout, and the
 * four rows share both. What the client creates once is already there at the first reading.
 */
import { runFirst } from '../tests/browser/drawing';
import { play } from '../tests/journeys/driver/play';
import type { Player } from '../tests/journeys/driver/Player';
import { atRest, logIn, logOut } from '../tests/journeys/logIn';
import { kept, type Kept } from './kept';
import { NO_COMPILERS, type FigureRow } from './measure';

const [FIRST, ALL] = [2, 20];

type InUse = Kept & Record<'timers' | 'sockets', number>;

declare global {
  var runningTimers: Set<unknown>;
}

/** Counts the timers that run for a longer time. */
function countTimers(): void {
  const running = (globalThis.runningTimers = new Set());
  const page: Window = window;
  for (const name of ['setTimeout', 'setInterval'] as const) {
    const set = page[name].bind(page);
    page[name] = (work, time = 0, ...values) => {
      // A timeout leaves the set when it runs, but an interval stays until it is cleared.
      const run = () => (name === 'setTimeout' && running.delete(id), (work as Function)(...values));
      const id = set(run, time);
      if (time > 2000) running.add(id);
      return id;
    };
  }
  // Timeouts and intervals share their ids in a browser, so one function can clear both.
  const clear = page.clearTimeout.bind(page);
  page.clearTimeout = page.clearInterval = id => (running.delete(id), clear(id));
}

/**
 * Returns the objects and memory in use at the login form: after the last visit to the lobby, and after the
 * first few.
 */
async function visit(): Promise<readonly InUse[]> {
  const found: InUse[] = [];
  let sockets = 0;
  const before = async ({ page }: Player) => {
    await runFirst(page.context(), countTimers);
    page.on('websocket', socket => (sockets++, socket.on('close', () => sockets--)));
  };
  const walk = async (player: Player) => {
    const devTools = await player.page.context().newCDPSession(player.page);
    for (let count = 1; count <= ALL; count++) {
      await logIn(player);
      await atRest(player, '#homeCash');
      await logOut(player);
      if (count !== FIRST && count !== ALL) continue;
      // Timeouts of up to 2000 ms, which are not counted, can run out before the reading.
      await player.page.waitForTimeout(3000);
      // Clear the console, because the browser keeps all messages.
      await devTools.send('Runtime.discardConsoleEntries');
      const timers = await player.page.evaluate(() => globalThis.runningTimers.size);
      // Added at the front, so the reading after 20 visits comes before the one after 2.
      found.unshift({ ...(await kept(devTools)), timers, sockets });
    }
  };
  await play(walk, { before, flags: [NO_COMPILERS], takesPictures: false });
  return found;
}

let measured: ReturnType<typeof visit> | undefined;

/**
 * If nothing is left at both readings, measureRows takes 0 against 0 as the ratio 1.
 */
export const figures: readonly FigureRow[] = (['heap', 'listeners', 'timers', 'sockets'] as const).map(
  key => ({
    name: `${key} after logging in and out ${ALL} times, against ${FIRST} times`,
    unit: key === 'heap' ? 'MB' : key,
    limit: 1.05,
    async figures() {
      const [last, first] = await (measured ??= visit());
      return [last![key], first![key]];
    },
  }),
);
