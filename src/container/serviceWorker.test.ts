/*
 * Runs the service worker and the push client against fake worker globals. `startWorker` loads a
 * fresh worker, and the tests raise events by hand and compare the recorded effects: `done` holds
 * calls in their order, `shown` the notifications and `posted` the channel messages. Both scripts
 * add their listeners to the same lists, so the tests also cover which one gets a click first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const SCOPE = 'https://poker.example/play/';

type Listener = (event: object) => void;

/** Starts the worker with the given windows and caches. */
async function startWorker(addresses: string[] = [], cacheNames: string[] = [], firebaseConfig = {}) {
  // The worker scope and the channel share these lists, so raising `message` reaches the channel's
  // listener.
  const listeners: Record<string, Listener[]> = {};
  const listen = (type: string, listener: Listener) => void (listeners[type] ??= []).push(listener);
  const shown: { data: object }[] = [];
  const done: string[] = [];
  const posted: unknown[] = [];
  const add = async (address: string) => {
    // This file fails on purpose, to prove that the installation goes on with the next one.
    if (address === 'index.htm') throw new TypeError('offline');
    done.push(`add ${address}`);
  };
  const scope = {
    PAGE_BUILD: { version: '2.0.1', data: { siteId: 'site', firebaseConfig } },
    registration: {
      scope: SCOPE,
      showNotification: (_title: string, one: { data: object }) => shown.push(one),
    },
    importScripts: (address: string) => done.push(`import ${address}`),
    addEventListener: listen,
    skipWaiting: () => done.push('skip waiting'),
    clients: {
      claim: () => done.push('claim'),
      matchAll: async () =>
        addresses.map(url => ({
          url,
          visibilityState: 'visible',
          postMessage: () => done.push(`tell ${url}`),
          focus: async () => done.push(`focus ${url}`),
        })),
      openWindow: async (address: string) => done.push(`open ${address}`),
    },
    caches: {
      open: async (name: string) => (done.push(`cache ${name}`), { add }),
      keys: async () => cacheNames,
      delete: (name: string) => done.push(`delete ${name}`),
    },
    BroadcastChannel: class {
      addEventListener = listen;
      postMessage = (message: unknown) => posted.push(message);
    },
  };
  // The globals must exist before the import, because the worker reads them while its module is
  // evaluated.
  for (const [name, value] of Object.entries(scope)) vi.stubGlobal(name, value);
  // Without this, a second import would return the finished module and add no listeners to the new
  // lists.
  vi.resetModules();
  await import('./serviceWorker');
  const raise = async (type: string, event: object = {}) => {
    const work: unknown[] = [];
    // A copy, so that stopping one event doesn't remove the listeners for later ones. A type
    // without listeners throws here.
    const waiting = [...listeners[type]!];
    // Emptying the queue ends the loop below after the current listener.
    const stopImmediatePropagation = () => waiting.splice(0);
    const waitUntil = (promise: unknown) => work.push(promise);
    while (waiting.length > 0) waiting.shift()!({ ...event, waitUntil, stopImmediatePropagation });
    // Only work passed to `waitUntil` is awaited.
    await Promise.all(work);
  };
  const notification = { data: { FCM_MSG: { id: 7 } }, close: () => done.push('close') };
  return { done, shown, posted, raise, notification };
}

/**
 * The worker adds `background` to a clicked message, but not to a closed one.
 */
const CLICK = { type: 'MSG_ID', notification: { id: 7, background: true }, click: true };

beforeEach(() => void vi.spyOn(console, 'log').mockReturnValue());
afterEach(() => void vi.unstubAllGlobals());

test('a new worker stores all available files of the shell, and deletes older caches', async () => {
  const { done, raise } = await startWorker([], ['site-1.9.9', 'site-2.0.0', 'site-2.0.1', 'casino-1']);
  await raise('install');
  // `splice` empties the array that the fakes still write to. Only four entries are compared,
  // because the fonts are stored in parallel and mix with the rest.
  expect(done.splice(0).slice(0, 4)).toEqual([
    'skip waiting',
    'cache site-2.0.1',
    'add ./#',
    'add page.js?version=2.0.1',
  ]);
  await raise('activate');
  // `claim` comes first, because `removeOthers` waits for the cache names before it deletes.
  // `site-2.0.1` is the current cache, and `casino-1` has another prefix.
  expect(done).toEqual(['claim', 'delete site-1.9.9', 'delete site-2.0.0']);
});

test("a click on a notification goes to the client's first window, and a closed notification is reported, too", async () => {
  // The first address is outside the scope and is filtered out, so the second one gets the focus.
  const windows = ['https://poker.example/news', `${SCOPE}index.htm`, `${SCOPE}index.htm?id=2`];
  const { done, posted, raise, notification } = await startWorker(windows);
  await raise('notificationclick', { notification });
  await raise('notificationclose', { notification: { data: { FCM_MSG: { id: 8 } } } });
  expect(done).toEqual(['close', `focus ${SCOPE}index.htm`]);
  expect(posted).toEqual([CLICK, { type: 'MSG_ID', notification: { id: 8 }, click: false }]);
});

test('without a window, a click opens one, and its page gets the notification once', async () => {
  const { done, posted, raise, notification } = await startWorker();
  await raise('notificationclick', { notification });
  expect(done).toEqual(['close', `open ${SCOPE}index.htm`]);
  // Only a message of the right type releases the waiting notification.
  await raise('message', { data: null });
  expect(posted).toEqual([]);
  await raise('message', { data: { type: 'MSG_ID' } });
  // The first request cleared the notification, so this one posts nothing.
  await raise('message', { data: { type: 'MSG_ID' } });
  expect(posted).toEqual([CLICK]);
});

/** Adds the global objects that the push client needs in a worker. */
function supportPush(): void {
  const opening = {
    result: { close() {} },
    // Assigning the handler queues its call, so it runs after the current code, as with a real
    // request.
    set onsuccess(opened: () => void) {
      queueMicrotask(opened);
    },
  };
  const scope = {
    self: globalThis,
    navigator: { userAgent: '' },
    location: new URL(SCOPE),
    indexedDB: { open: () => opening, deleteDatabase() {} },
    PushManager: {},
    Notification: {},
    ServiceWorkerRegistration: { prototype: { showNotification() {} } },
    PushSubscription: { prototype: { getKey() {} } },
  };
  for (const [name, value] of Object.entries(scope)) vi.stubGlobal(name, value);
}

test('a push message is shown while another page of the origin is visible, and a click on it opens one window', async () => {
  const config = { apiKey: 'key', projectId: 'project', appId: 'app', messagingSenderId: '1' };
  const windows = ['https://poker.example/news'];
  const { done, shown, posted, raise } = await startWorker(windows, [], config);
  // The fake `importScripts` only records the address, so the push client is imported by hand
  // below.
  expect(done.splice(0)).toEqual(['import pushWorker.js?version=2.0.1']);
  // The library warns that it has no database. It works without one.
  vi.spyOn(console, 'warn').mockReturnValue();
  // Must precede the import, because the push client is created while its module is evaluated.
  supportPush();
  await import('./pushWorker');

  const message = { notification: { title: 'Hi' }, data: { messageId: 'm1' }, fcmOptions: { link: SCOPE } };
  await raise('push', { data: { json: () => message } });
  // The visible news page is outside the scope. The worker's `matchAll` hides it, so the push
  // client shows the message instead of telling a page.
  expect([shown.length, done]).toEqual([1, []]);
  await raise('notificationclick', { notification: { ...shown[0], close() {} } });
  // A second entry would mean that the click had also reached the push client, which opens the
  // message's link.
  expect(done).toEqual([`open ${SCOPE}index.htm`]);
  await raise('message', { data: { type: 'MSG_ID' } });
  expect(posted).toEqual([{ ...CLICK, notification: { ...message, background: true } }]);

  // The client's own page shows the message itself. Safari needs a notification of the system as well.
  windows.push(`${SCOPE}index.htm`);
  // The number is the expected count of system notifications. Chrome's user agent contains
  // AppleWebKit, too, but the Chrome after it rules out Safari.
  for (const [engine, count] of [
    ['AppleWebKit/537.36 (KHTML, like Gecko) Chrome/143.0 Safari/537.36', 0],
    ['AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148', 1],
  ] as const) {
    vi.stubGlobal('navigator', { userAgent: engine });
    done.length = shown.length = 0;
    await raise('push', { data: { json: () => message } });
    expect([done, shown.length]).toEqual([[`tell ${SCOPE}index.htm`], count]);
  }
  // `shown` still holds the notification of the last round. A click finds its message under
  // `FCM_MSG`.
  expect(shown[0]!.data).toMatchObject({ FCM_MSG: { data: { messageId: 'm1' } } });
});
