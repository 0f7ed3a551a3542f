// Journeys from the container's start page, which finds a server for the client.
import { expect } from 'vitest';
import { journey } from './driver/journey';
import { inContainer, raise, reachClient, startContainer, stored } from './inContainer';
import { atRest } from './logIn';

const DEAD = ['http://one.test', 'http://two.test'];

journey(
  "the only server that responds is the one from the operator's list, and it offers a newer container",
  async player => {
    const { page, practice } = player;
    const server = new URL(practice.url).origin;
    // The switch offers 69.0.200, but both this text and the download address show it as 69.200.
    await player.see('Version 69.200 is available. Please update to keep playing.');
    await player.picture('the update');
    expect(await stored(player, 'cross/@launch')).toBe('containerUpdate');
    // The document's list of other documents is empty, and must not replace the container's own list.
    expect(await stored(player, 'cus/@loginUrls')).toBe(server);
    expect(await stored(player, 'cus/@dataUrls')).toBeNull();
    expect(page.url()).toContain(`?url=${server}&root=${server}/www/`);
    await atRest(player, '#buttonUpdate');
    // Starts listening before the tap, because a request sent during the tap would otherwise be
    // missed.
    const download = page.context().waitForEvent('request', request => request.url().includes('download'));
    await player.tap('#buttonUpdate');
    expect((await download).url()).toBe(`${server}/update/download?version=69.200`);
  },
  inContainer(async player => {
    const { page, practice } = player;
    Object.assign(practice.switches, { deadServers: DEAD, containerOffer: '69.0.200' });
    // Comes before the start, because `until` checks for faults in each round without an answer,
    // and would throw on these.
    player.expectFault('Fetch timeout', 'Version critical catch');
    const asked: string[] = [];
    // Records the origin and neither answers nor aborts, so the request stays open, like one to a
    // silent server.
    await page.route(/\.test\//, route => void asked.push(new URL(route.request().url()).origin));
    await startContainer(player);
    for (const server of DEAD) {
      // Moves on only when the latest request went to this server, so DEAD must list the servers
      // in the order in which the page asks them.
      await player.until(server, () => asked.at(-1) === server);
      await page.evaluate(() => pass(1000));
    }
  }),
);

journey(
  'the container waits for a network, then for a server, and "back" closes it',
  async player => {
    const { page, practice } = player;
    await player.see('STR_LOGIN_NO_CONNECTION');
    await player.picture('offline');
    expect(await stored(player, 'cross/@launch')).toBe('connection');

    player.expectFault('Failed to load resource', 'Version critical catch', /\[web\]/);
    practice.switches.unreachable = /^\/(client|update)\//;
    // Listens from before the event, since the page may leave for main.html as soon as it is
    // online.
    const left = page.waitForEvent('framenavigated', frame => frame.url().endsWith('main.html'));
    await page.evaluate(() => {
      // Comes before the event, because handlers that read `navigator.onLine` get this flag
      // through the getter from the setup. It is stored as the text "true".
      sessionStorage['online'] = true;
      dispatchEvent(new Event('online'));
    });
    await left;
    await reachClient(player);
    await player.see('STR_CONNECTING_FAILED');
    practice.switches.unreachable = undefined;
    await player.tap('STR_RETRY');
    await atRest(player, '#inputAcc');

    // The log of the earlier start is now an archive.
    const logs = () =>
      page.evaluate<string>(
        "containerFramework.files.list('stored://phone/logs').then(all => all.map(one => one.type).join())",
      );
    // Polls the folder until it holds exactly one file, followed by one directory.
    await player.until('the archive', async () => (await logs()) === 'FILE,DIRECTORY');

    await raise(player, 'backbutton', 'backbutton');
    await page.waitForURL('about:blank');
  },
  inContainer(async player => {
    // The browser must stay online, because it also loads the container's own files. So only the page thinks
    // that it is offline.
    await player.page.addInitScript(
      "Object.defineProperty(navigator, 'onLine', { get: () => !!sessionStorage.online })",
    );
    // Must follow `addInitScript`, which only affects documents that load after it.
    await startContainer(player);
  }),
);
