// Simulates the phone container in a browser. Also serves its update configuration.
import { xml } from '../xml';
import { clientFile } from './clientFiles';
import type { Call, Reply, Routes } from './http';

/** The URL path of the container's folder. */
export const CONTAINER_PATH = '/www/';

/** The client recognises a phone container by the user agent. Only a script in the page can change it. */
const PHONE_AGENT =
  'Mozilla/5.0 (Linux; Android 13; Practice) AppleWebKit/537.36 (KHTML, like Gecko) ' +
  'Chrome/120.0.0.0 Mobile Safari/537.36 PokerPhoneBridge';

export const CONTAINER_ROUTES: Routes = {
  'GET /update/container.json': ({ world: { switches } }) => {
    const current = switches.containerOffer;
    const offer = { current, label: current.replace('.0.', '.'), updateApplicationUrl: '/update/download' };
    return { body: current ? offer : {} };
  },
  /**
   * The operator's document of servers, for containers whose known servers have all failed. An empty list
   * must not replace the container's own list.
   */
  'GET /update/servers.xml': ({ url }) => ({
    headers: { 'Content-Type': 'text/xml' },
    body: xml(
      'Faces',
      {},
      xml(
        'Face',
        { id: url.searchParams.get('site') ?? '' },
        xml('LoginURLs', {}, xml('URL', {}, url.origin)),
        xml('DataUpdateURLs'),
      ),
    ),
  }),
  'GET /update/download': () => ({
    headers: { 'Content-Type': 'text/plain' },
    body: 'An operator would hand out the new container here.',
  }),
  'GET /phone-agent.js': () => ({
    headers: { 'Content-Type': 'text/javascript' },
    body: `Object.defineProperty(navigator, 'userAgent', { value: '${PHONE_AGENT}' });`,
  }),
};

/**
 * Returns a file of the container. Its pages get the user agent of a phone and the addresses of this server.
 */
export async function containerFile(call: Call, folder: string): Promise<Reply | undefined> {
  const { url, world } = call;
  const path = url.pathname.slice(CONTAINER_PATH.length - 1);
  const reply = await clientFile({ ...call, url: new URL(url.origin + path) }, folder);
  if (!reply?.body || !/\.html?$/.test(path)) return reply;
  const page = String(reply.body as Buffer);
  const [, site] = /"siteId":"([^"]*)"/.exec(page) ?? [];
  const { deadServers } = world.switches;
  const urls = {
    clientUrls: deadServers.join() || url.origin,
    dataUrls: `${url.origin}/update/servers.xml?site=${site}`,
  };
  const body = page
    .replace('<script', '<script src="/phone-agent.js"></script><script')
    .replace(/(?<="urls":)\{[^}]*\}/, () => JSON.stringify(urls));
  return { headers: { 'Content-Type': 'text/html; charset=utf-8', 'Cache-Control': 'no-store' }, body };
}
