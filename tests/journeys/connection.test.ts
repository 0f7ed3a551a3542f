// Journeys of a player whose connection is silent.
import { setTimeout as pause } from 'node:timers/promises';
import { expect } from 'vitest';
import { atTable, awaitTurn, sitDown, tableOf } from './atTable';
import { journey } from './driver/journey';
import { accountOf, atRest, logOut, openMenu } from './logIn';

/**
 * `var` is necessary here, because `let` and `const` would not become properties of `globalThis`.
 */
declare global {
  var refreshes: { readonly times: number[]; open: number };
}

const REFRESH = '/rest/public/auth/refresh-tokens';
/** The browser's own messages about failed requests. */
const FAILED = 'Failed to load resource';

journey(
  'two minutes of silence: the player sees a message, stays logged in, and continues in the lobby',
  async player => {
    const { page, practice, wire } = player;
    const { switches } = practice;
    player.expectFault(FAILED);
    await atRest(player, '#homeCash');
    await player.tap('#homeCash');
    await player.see('#mainGrid #stakes');

    // Records the times of requests with the page's clock, because a busy computer reports them late.
    await page.evaluate(path => {
      // Keeps the original function, which the replacement calls. Looking it up later would find
      // the replacement itself and recurse.
      const { fetch } = globalThis;
      globalThis.refreshes = { times: [], open: 0 };
      globalThis.fetch = async (address, options) => {
        if (!String(address).includes(path)) return fetch(address, options);
        const { refreshes } = globalThis;
        refreshes.times.push(Date.now() / 1000);
        // Counts the requests without an answer. `finally` lowers the count for failures too, or
        // the loop below would wait forever.
        refreshes.open++;
        return fetch(address, options).finally(() => refreshes.open--);
      };
    }, REFRESH);
    const refreshes = () => page.evaluate(() => globalThis.refreshes);
    switches.silent = true;
    // 503 says that the service is unavailable, not that the session is invalid, so the client
    // must keep trying and not log out.
    switches.failRest(REFRESH, { status: 503, times: Infinity });
    // The page's clock is simulated, so two minutes pass quickly. Single seconds give each answer
    // the chance to arrive before the client's next timer runs.
    for (let second = 0; second < 120; second++) {
      await page.clock.runFor(1000);
      // Responses to web requests need real time.
      do await pause(30);
      while ((await refreshes()).open);
    }
    await player.see('STR_CONNECTION_RESTORING');
    await player.picture('silence');
    expect(await player.sees('#inputAcc')).toBe(false);
    const { times } = await refreshes();
    // A request every 5 seconds would make about 24 in two minutes, so this limit leaves room for
    // a late start.
    expect(times.length).toBeGreaterThan(8);
    // `slice(1)` shifts the index, so `times[at]` is the request before `time`. The times 100, 105
    // and 111 pass, with gaps of 5 and 6 seconds.
    for (const [at, time] of times.slice(1).entries())
      expect(Math.abs(time - times[at]! - 5)).toBeLessThanOrEqual(1);

    wire.clear();
    switches.silent = false;
    // The fault has no limit on its uses, so it must be removed before the client can refresh
    // again.
    delete switches.faults[REFRESH];
    await player.sent('<GetSingleTables');
    // The client must enter the lobby before it sends another frame on the new connection.
    expect(wire.sent(/^</)[0]).toContain('<EnterLobby');
    await player.gone('STR_CONNECTION_RESTORING');
    await player.tap('#filterTabsBar Tournaments');
    await player.see('#tournamentsGrid #prize');
  },
  { loggedIn: true, before: ({ page }) => page.clock.install() },
);

journey(
  'a logout on a silent connection immediately shows progress, and ends at the form',
  async player => {
    const { page, practice } = player;
    await atRest(player, '#homeCash');
    await openMenu(player);
    practice.switches.silent = true;
    // The handler neither answers nor continues the request, so it stays open. The logout must end
    // without its answer.
    await page.route('**/client/logout*', () => {});
    await player.tap('#btnLogout');
    // The limit of 1000 milliseconds is what "immediately" means here.
    await player.see('#waiter', 1000);
    await atRest(player, '#inputAcc');

    practice.switches.silent = false;
    await page.unroute('**/client/logout*');
    await player.type('#inputAcc', practice.player.name);
    await player.type('#inputPass', practice.player.password);
    await player.tap('#buttonLogin');
    await atRest(player, '#homeCash');
    await logOut(player);
  },
  { loggedIn: true },
);

journey(
  'a player who leaves their only table offline stays logged in, and the seat is free after the reconnection',
  async player => {
    const { page, practice } = player;
    await sitDown(player, 'Test', 20);
    await awaitTurn(player);
    player.expectFault(FAILED);
    player.expectFault('WebSocket connection');
    player.expectFault('Token re-request');
    // The network goes first, so that the client can't reconnect as soon as `drop` closes its
    // sockets.
    await page.context().setOffline(true);
    practice.switches.drop();
    await player.see('STR_CONNECTION_RESTORING');
    await player.tap('#buttonMenu');
    await player.tap('#btnLeaveTable');
    await player.tap('#interaction Leave');
    await player.gone('#interaction Leave');
    await player.picture('left without a line');
    const seat = () => tableOf(player).seatedOf(accountOf(player));
    // Also proves that the seat still exists, because a missing seat would give undefined. The
    // world hasn't heard of the departure yet.
    expect(seat()?.leaving).toBe(false);
    await page.context().setOffline(false);
    // Accepts both outcomes: the seat is marked as leaving, or it is already gone and gives
    // undefined.
    await player.until('the seat to be given up', () => seat()?.leaving !== false);
    await atRest(player, '#mainGrid');
    await player.gone('STR_CONNECTION_RESTORING');
  },
  atTable({ seats: 2, small: 10, big: 20, house: { 1: 20_00 } }),
);
