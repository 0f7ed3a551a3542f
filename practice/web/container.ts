// The phone's container, played in a browser, and the update configuration that it asks for.
import { xml } from '../xml';
import { clientFile } from './clientFiles';
import type { Call, Reply, Routes } from './http';

/** Where the container's folder is served. */
export const CONTAINER_PATH = '/www/';

/** A container is known by its user agent, which a server can only set from inside the page. */
const PHONE_AGENT =
  'Mozilla/5.0 (Linux; Android 13; Practice) AppleWebKit/537.36 (KHTML, like Gecko) ' +
  'Chrome/120.0.0.0 Mobile Safari/537.36 PokerPhoneBridge';

export const CONTAINER_ROUTES: Routes = {
  'GET /update/container.json': ({ world: { switches } }) => {
    const current = switches.containerOffer;
    const offer = { current, label: current.replace('.0.', '.'), updateApplicationUrl: '/update/download' };
    return { body: current ? offer : {} };
  },
  /** Where the container finds this server when all that it knows are gone. An empty list must not replace its own. */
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

/** A file of the container. Its pages take themselves for a phone's, and this server for the operator's. */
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
