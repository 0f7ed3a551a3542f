// The client as a web application that is installed.
import { expect } from 'vitest';
import { journey } from './driver/journey';
import { atRest, logIn } from './logIn';

/** A system notification is tapped. Only a real tap lets a worker bring its window to the front. */
const TAP = `WindowClient.prototype.focus = async () => {};
  const data = { messageId: 'm1', linksCount: 1, '0linkText': 'Pay in', '0linkAddress': '/go/deposit' };
  const notification = { data: { FCM_MSG: { data } }, close() {} };
  dispatchEvent(Object.assign(new Event('notificationclick'), { notification, waitUntil() {} }));`;

journey(
  'the page can be installed, starts without a network after one visit, and follows a tapped notification',
  async player => {
    const { page, practice } = player;
    const context = page.context();
    const browser = await context.newCDPSession(page);
    await atRest(player, '#inputAcc');
    const { installabilityErrors } = await browser.send('Page.getInstallabilityErrors');
    // Every window of a test is a private one.
    expect(installabilityErrors.map(({ errorId }) => errorId)).toEqual(['in-incognito']);

    await page.evaluate(() => {
      const prompt = () => void (document.title = 'asked to install');
      dispatchEvent(Object.assign(new Event('beforeinstallprompt'), { prompt }));
    });
    await player.tap('#buttonInstall');
    await player.until('the offer', async () => (await page.title()) === 'asked to install');

    // Nothing but the services, and the icons that the browser asks for when it likes, may be missed.
    player.expectFault(/Failed to load resource.*\/(client|icons)\//, /\[web\]/);
    await browser.send('Network.clearBrowserCache');
    practice.switches.unreachable = /./;
    await player.open('index.htm');
    await player.see('STR_CONNECTING_FAILED');
    await player.picture('without a network');
    // The dialog for testers, whose own server may be what is gone.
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
  // There the button to install it lies where the other steps of the log-in have the way back.
  { wholeBrowser: true, serviceWorker: true, shape: 'wide' },
);
