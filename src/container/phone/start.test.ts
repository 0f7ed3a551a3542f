// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { VersionUtils } from '../../core/container/VersionUtils';
import { ownFolder } from '../ownFolder';
import type { ClientData } from './ClientData';
import { ClientUrlService } from './ClientUrlService';
import { ContainerApplication } from './ContainerApplication';
import { ContainerMain } from './ContainerMain';
import { testPhone } from './testPhone';

let page: { href: string; search: string; replace: (address: string) => void };
let listening: AbortController;

beforeEach(() => {
  localStorage.clear();
  vi.stubGlobal(
    'location',
    (page = { href: 'app://phone/www/application/index.htm', search: '', replace: vi.fn() }),
  );
  // Remove all listeners after each test, as a new page would.
  listening = new AbortController();
  const add = document.addEventListener.bind(document);
  vi.spyOn(document, 'addEventListener').mockImplementation((type, listener) =>
    add(type, listener, { signal: listening.signal }),
  );
});
afterEach(() => {
  listening.abort();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const raise = (type: string) => document.dispatchEvent(new Event(type));

async function walk(service: ClientUrlService): Promise<string> {
  const url = await service.nextUrl();
  return url && `${url}${await walk(service)}`;
}

/**
 * Starts the container. The servers "503" and "hang" behave like their names, "new" and "out" offer an
 * update.
 */
async function start(clientUrls: string, more: Partial<ClientData> = {}) {
  vi.useFakeTimers();
  const phone = testPhone({ network: { type: 'wifi' } });
  vi.spyOn(VersionUtils, 'local').mockResolvedValue({
    current: '1.0.5',
    updateConfigUrl: 'u.json',
  } as object);
  vi.stubGlobal('fetch', async (address: string, { signal }: { signal: AbortSignal }) => {
    if (address.startsWith('hang'))
      await new Promise((_done, fail) => signal.addEventListener('abort', fail));
    if (address.startsWith('503')) return new Response('', { status: 503 });
    return Response.json(
      address.startsWith('out') ? { 'external-containerAndroid': 'https://store/' } : { current: '2' },
    );
  });
  const client = { urls: { clientUrls }, appId: 'id', type: 'containerAndroid', siteId: 'site', ...more };
  const main = new ContainerMain(client);
  listening.abort();
  listening = new AbortController();
  void main.configurate();
  await vi.advanceTimersByTimeAsync(20_000);
  return phone;
}

test.each([
  ['Android tries the next server', 'hang,new', 'containerAndroid', 'containerUpdate', 'new'],
  ['iOS does not', 'hang,new', 'containerIOS', 'application', 'hang'],
  [
    'a server that answers with an error counts as found',
    'hang,503,new',
    'containerAndroid',
    'application',
    '503',
  ],
  [
    'after ten seconds the client opens',
    `${'hang,'.repeat(11)}new`,
    'containerAndroid',
    'application',
    'hang',
  ],
  ['an address stays whole', 'new?a=1&b=%#', 'containerAndroid', 'containerUpdate', 'new?a%3D1%26b%3D%25%23'],
])('%s', async (_name, servers, type, launch, url) => {
  await start(servers, { type });
  expect(localStorage.getItem('cross/@launch')).toBe(launch);
  expect(vi.mocked(page.replace).mock.calls).toEqual([
    [`application/index.htm?url=${url}&root=app://phone/www/`],
  ]);
});

test('an update may send the player to another address', async () => {
  const { phone } = await start('out');
  expect([page.href, localStorage.getItem('cross/@launch')]).toEqual(['https://store/', null]);
  expect(page.replace).not.toHaveBeenCalled();
  expect(phone.splash.hide).toHaveBeenCalled();
});

test("without its version record, the start page shows an error in the player's language", async () => {
  testPhone();
  document.body.innerHTML = '<div id="block"></div>';
  localStorage.setItem('site/mobile/client/@locale', 'ru');
  vi.spyOn(VersionUtils, 'local').mockRejectedValue(404);
  void new ContainerMain({ urls: { clientUrls: 'a' }, appId: '', type: '', siteId: 'site' });
  raise('deviceready');
  await expect.poll(() => document.body.textContent).toContain('Внутренняя ошибка');
});

test("the client's page starts with the server that was found, and on iOS shows the splash until the client is ready", async () => {
  await start('hang,new');
  localStorage.setItem('cross/client', localStorage.getItem('cross/client')!.replace('Android', 'IOS'));
  const { phone } = testPhone({ network: { type: 'wifi' } });
  page.search = '?root=https://elsewhere/';
  const bridge = new ContainerApplication();
  raise('deviceready');
  expect(await walk(bridge.urlService)).toBe('newhang');
  expect([bridge.update, bridge.osVersion]).toEqual([{ current: '2' }, 'Android 13, API 33']);
  for (const type of ['pause', 'appready', 'pause', 'resume']) raise(type);
  expect(phone.splash.show).toHaveBeenCalledTimes(2);
  bridge.backToContainer();
  expect(page.replace).toHaveBeenLastCalledWith('../main.html');
});

test.each([
  ['app://phone/www/', true],
  ['app://phone/www', true],
  ['app://phone/uploads/', false],
  ['//elsewhere/www/', false],
  ['javascript:alert(1)//', false],
])("%s is the container's folder: %s", (root, is) => {
  expect(ownFolder(root)).toBe(is ? 'app://phone/www/' : undefined);
});

const DOCUMENT = `<Faces>
  <Face id="other" askLoginURL="true"><LoginURLs><URL>x</URL></LoginURLs></Face>
  <Face id="site">
    <LoginURLs country="de"><URL>y</URL></LoginURLs>
    <LoginURLs country="es, PT" city="porto"><URL>b</URL><URL> c </URL></LoginURLs>
    <DataUpdateURLs><URL>d4</URL></DataUpdateURLs>
  </Face>
</Faces>`;

test('when all servers have failed, the first usable document adds new ones, and only once', async () => {
  testPhone();
  const answers = [new Response('', { status: 404 }), new Response('<Faces/>'), new Response(DOCUMENT)];
  const fetch = vi.fn(async () => answers.shift());
  vi.stubGlobal('fetch', fetch);
  const urls = { clientUrls: 'a, b', dataUrls: 'd1,d2,d3', askLoginUrl: true };
  const service = new ClientUrlService('site', urls);
  expect(service.askLoginUrl()).toBe(true);
  service.success('b', { country: 'PT', city: 'Porto' });
  expect([await walk(service), await walk(service)]).toEqual(['bac', 'bc']);
  expect(fetch).toHaveBeenCalledTimes(3);
  expect(new ClientUrlService('site', urls).askLoginUrl()).toBe(false);
  service.success('typed');
  expect(['a', 'c', 'typed'].filter(url => service.knows(url))).toEqual(['a', 'c']);
  expect(['dataUrls', 'loginUrls'].map(key => localStorage.getItem(`cus/@${key}`))).toEqual(['d4', 'b,c']);
  expect(await walk(new ClientUrlService('site', { clientUrls: 'a,b' }))).toBe('ab');
});

test("a document with empty lists doesn't replace the known servers, now or at the next start", async () => {
  testPhone();
  // An earlier version may have stored this.
  localStorage.setItem('cus/@dataUrls', '');
  const lists = '<LoginURLs/><DataUpdateURLs><URL> </URL></DataUpdateURLs>';
  const answers = [`<Faces><Face id="site">${lists}</Face></Faces>`, '<Faces/>', DOCUMENT];
  vi.stubGlobal('fetch', async () => new Response(answers.shift()));
  const start = () => new ClientUrlService('site', { clientUrls: 'a', dataUrls: 'd' });
  const service = start();
  expect([await walk(service), await walk(service)]).toEqual(['a', 'a']);
  service.success('a', { country: 'pt', city: 'porto' });
  expect([await walk(start()), await walk(start())]).toEqual(['a', 'abc']);
});

test('an address that the player typed is tried first at the next start', async () => {
  testPhone();
  vi.stubGlobal('fetch', () => Promise.reject(new Error('offline')));
  const start = () => new ClientUrlService('site', { clientUrls: 'a', dataUrls: 'd', askLoginUrl: true });
  const service = start();
  expect([await walk(service), service.askLoginUrl()]).toEqual(['a', true]);
  service.success('typed');
  expect(await walk(start())).toBe('typeda');
});

test("the operator's own addresses are known with and without a slash at the end", async () => {
  testPhone();
  localStorage.setItem('cus/@validUrl', 'https://a/');
  const service = new ClientUrlService('site', { clientUrls: 'https://a/, https://b/' });
  expect(['https://a', 'https://b', 'https://c'].map(url => service.knows(url))).toEqual([true, true, false]);
  expect([service.validUrl, await walk(service)]).toEqual(['https://a', 'https://ahttps://b']);
});
