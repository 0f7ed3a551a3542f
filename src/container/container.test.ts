// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { launch, launchWhenReady } from './launch';
import { ShellCache, isStored } from './shellCache';
import { SourceLoader } from './SourceLoader';

let trace: string[] = [];
beforeEach(() => {
  trace = [];
  globalThis.preloadTrace = message => void trace.push(message.split('\n')[0]!);
  vi.stubGlobal('PAGE_BUILD', { version: '69.0.196' });
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

/** Answers the scripts that the loader adds: those named fail. */
function answerScripts(...failing: string[]): string[] {
  const asked: string[] = [];
  vi.spyOn(document.body, 'append').mockImplementation(script => {
    const { src, type } = script as HTMLScriptElement;
    const name = src.slice(src.lastIndexOf('/') + 1);
    asked.push(`${type} ${name}`.trim());
    (script as HTMLScriptElement).dispatchEvent(
      new Event(failing.some(file => name.startsWith(file)) ? 'error' : 'load'),
    );
  });
  return asked;
}

const LIST = [
  { file: 'a.js', version: '1.20.4' },
  { file: 'b.js', required: false },
  { file: 'c.js', module: true },
];

test('files load one after another; only an optional one may fail', () => {
  const complete = vi.fn();
  const asked = answerScripts('b.js');
  SourceLoader.requireFiles(LIST, complete);
  expect(asked).toEqual(['a.js?version=1_20_4', 'b.js?version=69_0_196', 'module c.js?version=69_0_196']);
  expect(complete).toHaveBeenCalledOnce();

  document.body.innerHTML = '<div id="launcher"></div><div id="errorMessage"></div>';
  const refused = answerScripts('a.js');
  SourceLoader.requireFiles(LIST, complete);
  expect(refused).toHaveLength(1);
  expect(complete).toHaveBeenCalledOnce();
  expect(document.body.textContent).toContain('Please check connection');
});

test('the launch is tried again until the client is there', () => {
  vi.useFakeTimers();
  const app = vi.fn();
  setTimeout(() => void (globalThis.launchApp = app), 250);
  launch();
  vi.advanceTimersByTime(1000);
  expect(app).toHaveBeenCalledOnce();
  expect(trace).toEqual([4, 3, 2].map(left => `[error] Trying to launch app, attempts left: ${left}`));
  app.mockImplementation(() => {
    throw new Error('no');
  });
  launch();
  vi.advanceTimersByTime(1000);
  expect(app).toHaveBeenCalledTimes(7);
  vi.useRealTimers();
});

test('on a phone the launch waits for the services of the container', () => {
  const app = (globalThis.launchApp = vi.fn());
  const container: { logsService?: object } = {};
  vi.stubGlobal('Container3D', container);
  launchWhenReady();
  expect(app).not.toHaveBeenCalled();
  container.logsService = {};
  document.dispatchEvent(new Event('deviceready'));
  launchWhenReady();
  expect(app).toHaveBeenCalledTimes(2);
  vi.stubGlobal('Container3D', undefined);
});

test.each([
  ['a picture', { destination: 'image' }, 200, true],
  ['a sound', { url: 'https://a/b.ogg?version=1' }, 200, true],
  ['plain data', {}, 200, false],
  ['sent data', { method: 'POST', url: 'https://a/b.json' }, 200, false],
  ['an opaque answer', { destination: 'image' }, 0, false],
  ['an error page', { destination: 'document' }, 500, false],
  ['any file of a pack', { url: 'https://a/resources/sounds/b.mp3?version=1' }, 200, true],
  ['a page', { destination: 'document' }, 200, true],
  ['a page with a code', { destination: 'document', url: 'https://a/b?to=cashier&otp=1' }, 200, false],
] as const)('kept for later: %s', (_name, changes, status, expected) => {
  const request = { method: 'GET', destination: '', url: 'https://a/b', ...changes } as Request;
  expect(isStored(request, { status })).toBe(expected);
});

test('the network answers first, the cache when there is none', async () => {
  const stored = new Map<string, Response>();
  const cache = { put: async ({ url }: Request, response: Response) => void stored.set(url, response) };
  const caches = { open: async () => cache, match: async ({ url }: Request) => stored.get(url) };
  const fetch = vi.fn<(request: Request) => Promise<Response>>();
  const shell = new ShellCache('site-1', caches as unknown as CacheStorage, fetch);
  const request = new Request('https://a/b.json');
  fetch.mockResolvedValueOnce(new Response('new'));
  expect(await (await shell.networkFirst(request)).text()).toBe('new');
  fetch.mockRejectedValue(new TypeError('offline'));
  await vi.waitFor(() => expect(stored.size).toBe(1));
  expect(await (await shell.networkFirst(request)).text()).toBe('new');
  expect((await shell.networkFirst(new Request('https://a/other'))).type).toBe('error');
});
