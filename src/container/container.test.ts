// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { launch, launchWhenReady } from './launch';
import { ShellCache } from './shellCache';
import { SourceLoader } from './SourceLoader';

/**
 * Replaced before each test, so that a test sees only its own messages.
 */
let trace: string[] = [];
beforeEach(() => {
  trace = [];
  // Only the first line of a message is kept, so exact comparisons don't depend on details that
  // follow it.
  globalThis.preloadTrace = message => void trace.push(message.split('\n')[0]!);
  // Files without their own version get this one in their address, as 69_0_196.
  vi.stubGlobal('PAGE_BUILD', { version: '69.0.196' });
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

/** Simulates the loading of the scripts that the loader adds. The given files fail. */
function answerScripts(...failing: string[]): string[] {
  const asked: string[] = [];
  // The script never enters the page. Its event is dispatched inside append, so the loader's whole
  // chain runs synchronously and the tests needn't wait. This relies on the loader adding its
  // listeners before it appends the script.
  vi.spyOn(document.body, 'append').mockImplementation(script => {
    const { src, type } = script as HTMLScriptElement;
    const name = src.slice(src.lastIndexOf('/') + 1);
    // Classic scripts have an empty type, and trim removes the space that it would leave.
    asked.push(`${type} ${name}`.trim());
    (script as HTMLScriptElement).dispatchEvent(
      new Event(failing.some(file => name.startsWith(file)) ? 'error' : 'load'),
    );
  });
  return asked;
}

/**
 * The first file is required by default and has its own version. The others fall back to the
 * version of the build.
 */
const LIST = [
  { file: 'a.js', version: '1.20.4' },
  { file: 'b.js', required: false },
  { file: 'c.js', module: true },
];

test('files load one after another, and only an optional file may fail', () => {
  const complete = vi.fn();
  const asked = answerScripts('b.js');
  SourceLoader.requireFiles(LIST, complete);
  // The optional b.js fails here, yet c.js is still requested after it.
  expect(asked).toEqual(['a.js?version=1_20_4', 'b.js?version=69_0_196', 'module c.js?version=69_0_196']);
  expect(complete).toHaveBeenCalledOnce();

  // Elements for the error message that the player sees when a required file fails.
  document.body.innerHTML = '<div id="launcher"></div><div id="errorMessage"></div>';
  const refused = answerScripts('a.js');
  SourceLoader.requireFiles(LIST, complete);
  // The chain stops at a.js: nothing else is requested, and the count of completions stays at one
  // from the first run.
  expect(refused).toHaveLength(1);
  expect(complete).toHaveBeenCalledOnce();
  expect(document.body.textContent).toContain('Please check connection');
});

test('the launch is retried until the client is loaded', () => {
  vi.useFakeTimers();
  const app = vi.fn();
  // Must come after the switch to fake timers, so that advancing the clock also makes the client
  // appear. The first three tries find no client, and the next one succeeds.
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
  // One successful call from before plus six that throw. A client that fails is retried too, but
  // not endlessly.
  expect(app).toHaveBeenCalledTimes(7);
  vi.useRealTimers();
});

test("on a phone, the launch waits for the container's services", () => {
  const app = (globalThis.launchApp = vi.fn());
  const container: { logsService?: object } = {};
  vi.stubGlobal('Container3D', container);
  launchWhenReady();
  expect(app).not.toHaveBeenCalled();
  // The stubbed global is this same object, so the service becomes visible without stubbing again.
  container.logsService = {};
  document.dispatchEvent(new Event('deviceready'));
  launchWhenReady();
  // The event triggers the launch that was waiting. The second call finds the service present and
  // launches at once.
  expect(app).toHaveBeenCalledTimes(2);
  vi.stubGlobal('Container3D', undefined);
});

const FOLDER = 'https://a/play/';

/** Creates the worker's cache, with a network that the test controls. */
function openShell() {
  const stored = new Map<string, Response>();
  const match = async ({ url }: Request) => stored.get(url);
  const put = async ({ url }: Request, response: Response) => void stored.set(url, response);
  // Both lookups share one map, so it doesn't matter whether the cache asks the opened store or
  // the whole storage.
  const caches = { open: async () => ({ put, match }), match };
  const fetch = vi.fn<(request: Request) => Promise<Response>>();
  const shell = new ShellCache('site-1', caches as unknown as CacheStorage, fetch, FOLDER);
  return { shell, stored, fetch };
}

// Each row gives the changes to a GET request for the folder, the answer, and whether it should be
// stored. Some rows put slashes or a file name into the query, which must not affect the decision.
// Response.error() has status 0, as an opaque answer does.
test.each([
  ['the page', {}, new Response(''), true],
  ['the page under its name', { url: `${FOLDER}index.htm?a=/b#c` }, new Response(''), true],
  ['a part of the bundle', { url: `${FOLDER}assets/main-1.js` }, new Response(''), true],
  ['any file of a pack', { url: `${FOLDER}resources/sounds/b.mp3?version=1` }, new Response(''), true],
  [
    'an answer that forbids storing',
    {},
    new Response('', { headers: { 'Cache-Control': 'private, No-Store' } }),
    false,
  ],
  ['sent data', { method: 'POST' }, new Response(''), false],
  ['an error page', {}, new Response('', { status: 500 }), false],
  ['an opaque answer', {}, Response.error(), false],
  [
    'a page of the account',
    { url: `${FOLDER}account.html`, destination: 'document' },
    new Response(''),
    false,
  ],
  [
    'one that names a file',
    { url: `${FOLDER}account?back=index.htm`, destination: 'document' },
    new Response(''),
    false,
  ],
  [
    'a picture of the storage',
    { url: `${FOLDER}storage/icon.png`, destination: 'image' },
    new Response(''),
    false,
  ],
  [
    'a file beside the client',
    { url: 'https://a/assets/b.js', destination: 'script' },
    new Response(''),
    false,
  ],
])('stored for offline use: %s', async (_name, request, response, expected) => {
  const { shell, stored } = openShell();
  // A plain object is used because the constructor of Request can't set a destination.
  await shell.cache({ method: 'GET', url: FOLDER, ...request } as Request, response);
  expect(stored.size).toBe(Number(expected));
});

test('answers come from the network, or from the cache if it is offline', async () => {
  const { shell, stored, fetch } = openShell();
  const request = new Request(`${FOLDER}app.js`);
  fetch.mockResolvedValueOnce(new Response('new'));
  expect(await (await shell.networkFirst(request)).text()).toBe('new');
  fetch.mockRejectedValue(new TypeError('offline'));
  // The answer can be returned before its copy is stored, so the test waits for the copy. A body
  // can be read only once, so the stored copy needs its own.
  await expect.poll(() => stored.size).toBe(1);
  expect(await (await shell.networkFirst(request)).text()).toBe('new');
  // With neither network nor stored copy, the result is an error response, not a rejected promise.
  expect((await shell.networkFirst(new Request('https://a/other'))).type).toBe('error');
});

test('a picture from the storage can be shown, but not opened as a page', async () => {
  const { shell, fetch } = openShell();
  // Creates a new response for each call, since a body can't be read twice.
  fetch.mockImplementation(async () => new Response('<svg/>'));
  const open = async (mode: string, url = 'https://a/storage/7?b') =>
    (await shell.networkFirst({ method: 'GET', url, mode } as Request)).type;
  expect([await open('no-cors'), await open('navigate')]).toEqual(['basic', 'error']);
  // The path is "/storage/7" in percent-encoding, so the check has to compare the decoded form.
  expect(await open('navigate', 'https://a/%73torage%2f7')).toBe('error');
  // %E9 alone isn't valid UTF-8, and decodeURIComponent throws on it. Such an address must still
  // be answered, and "/storage/" in its query doesn't count as the path.
  expect(await open('navigate', 'https://a/caf%E9?at=/storage/')).toBe('basic');
});
