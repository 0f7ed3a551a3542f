/*
 * Tests how the client starts: the first page before and after a turn of the screen, a session
 * that ends while files still load, and a constant or a text that is missing. Routes set up in
 * `before` hold back or rewrite answers on their way to the client. The last test calls `play`
 * itself, because its walk has to reject and the test examines the complaint.
 */
import { expect, inject, test } from 'vitest';
import { journey } from './driver/journey';
import { play } from './driver/play';
import type { Player } from './driver/Player';
import { logIn } from './logIn';

journey("the client opens, and another page that opened it can't control it", async player => {
  await player.see('STR_SLOGAN');
  await player.picture('opened');
  await player.turn();
  await player.see('STR_SLOGAN');

  const { url } = player.practice;
  const context = player.page.context();
  const other = await context.newPage();
  await other.goto(`${url.replace('127.0.0.1', 'localhost')}client/news`);
  const [opened] = await Promise.all([
    context.waitForEvent('page'),
    other.evaluate(url => void Object.assign(globalThis, { opened: open(url) }), url),
  ]);
  await opened.waitForLoadState('domcontentloaded');
  // The window has just loaded, so it still exists. Its opener's handle reads as closed because
  // the browser has cut the link between the two.
  expect(await other.evaluate('opened.closed')).toBe(true);
});

const REFRESH = '/rest/public/auth/refresh-tokens';

journey(
  'a player whose session ends while the client loads gets to the form, and can log in',
  async player => {
    player.expectFault('status of 401');
    await logIn(player);
    await player.see('#homeCash');
  },
  {
    loggedIn: true,
    before: async ({ page, practice }) => {
      await page.route('**/client/startup*', async route => {
        const response = await route.fetch();
        await route.fulfill({ response, json: { ...(await response.json()), tokenRefreshInterval: 1 } });
      });
      const refreshed = (status: number) =>
        page.waitForResponse(response => response.url().includes(REFRESH) && response.status() === status);
      // The failure is armed after a refresh has succeeded, so the client starts with a valid
      // session and loses it at the next refresh.
      const ended = refreshed(200).then(() => {
        practice.switches.failRest(REFRESH, { status: 401, times: 2 });
        return refreshed(401);
      });
      // These files wait for the refused refresh. Otherwise, loading could finish before the
      // session has ended.
      await page.route(/table_mobile/, async route => {
        await ended;
        await route.continue();
      });
    },
  },
);

test.each([
  [
    'a constant of the launcher',
    '**/com/config.json*',
    '"launcherWidth"',
    /Missing layout var .*launcherWidth/,
  ],
  ['a text', '**/com/locale_en.json*', '"STR_SLOGAN"', /STR_SLOGAN/],
])('a journey fails if %s is missing', async (_what, file, name, complaint) => {
  const before = ({ page }: Player) =>
    page.route(file, async route => {
      const body = await (await route.fetch()).text();
      await route.fulfill({ body: body.replace(name, '"gone"') });
    });
  const walk = play(player => player.see('STR_SLOGAN'), { site: inject('client'), before });
  await expect(walk).rejects.toThrow(complaint);
});
