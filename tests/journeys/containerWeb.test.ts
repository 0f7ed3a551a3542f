// Journeys with the client as an installed web app.
import { expect } from 'vitest';
import { journey } from './driver/journey';
import { atRest, logIn } from './logIn';

/** Simulates a tap on a system notification. Only a real tap lets a worker bring its window to the front. */
const TAP = `WindowClient.prototype.focus = async () => {};
  const data = { messageId: 'm1', linksCount: 1, '0linkText': 'Pay in', '0linkAddress': '/go/deposit' };
  const notification = { data: { FCM_MSG: { data } }, close() {} };
  dispatchEvent(Object.assign(new Event('notificationclick'), { notification, waitUntil() {} }));`;

journey(
  'the page can be installed, starts offline after one visit, and opens the link of a notification',
  async player => {
    const { page, practice } = player;
    const context = page.context();
    const browser = await context.newCDPSession(page);
    await atRest(player, '#inputAcc');
    const { installabilityErrors } = await browser.send('Page.getInstallabilityErrors');
    // All windows in tests are private, which is the only obstacle.
    expect(installabilityErrors.map(({ errorId }) => errorId)).toEqual(['in-incognito']);

    await page.evaluate(() => {
      const prompt = () => void (document.title = 'asked to install');
      dispatchEvent(Object.assign(new Event('beforeinstallprompt'), { prompt }));
    });
    await player.tap('#buttonInstall');
    await player.until('the offer', async () => (await page.title()) === 'asked to install');

    // Only requests to the services may fail, and those for icons, which the browser can send at any time.
    player.expectFault(/Failed to load resource.*\/(client|icons)\//, /\[web\]/);
    await browser.send('Network.clearBrowserCache');
    practice.switches.unreachable = /./;
    await player.open('index.htm');
    await player.see('STR_CONNECTING_FAILED');
    await player.picture('without a network');
    // Opens the dialog for testers, who need it if their own server is down.
    await player.hold({ x: 20, y: player.page.viewportSize()!.height - 20 }, 3200);
    await player.see('STR_DEBUG_TITLE');
    await player.tap('#close');
    await player.gone('STR_DEBUG_TITLE');
    practice.switches.unreachable = undefined;
    await player.tap('STR_RETRY');
    await logIn(player);

    await atRest(player, '#homeCash');
    await context.serviceWorkers()[0]!.evaluate(`{ ${TAP} }`);
    await player.until('the cashier', () => page.frames().some(frame => /to=deposit/.test(frame.url())));
  },
  // On this screen, the install button is where the other login steps have "back".
  { wholeBrowser: true, serviceWorker: true, shape: 'wide' },
);
