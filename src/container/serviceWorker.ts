// Service worker that lets the client start without a network, and sends clicks on notifications to its
// pages.
import { ShellCache } from './shellCache';

interface WindowClient {
  readonly url: string;
  focus(): Promise<WindowClient>;
}

interface PushMessage {
  background?: boolean;
}

interface WorkerEvent extends Event {
  waitUntil(done: Promise<unknown>): void;
}

interface FetchEvent extends WorkerEvent {
  readonly request: Request;
  respondWith(response: Promise<Response>): void;
}

interface NotificationEvent extends WorkerEvent {
  readonly notification: Notification;
}

interface WorkerScope {
  readonly registration: ServiceWorkerRegistration;
  readonly clients: {
    claim(): Promise<void>;
    matchAll(options: { type: 'window'; includeUncontrolled: boolean }): Promise<readonly WindowClient[]>;
    openWindow(address: string): Promise<WindowClient | null>;
  };
  skipWaiting(): Promise<void>;
  importScripts(address: string): void;
  addEventListener(type: 'install' | 'activate', listener: (event: WorkerEvent) => void): void;
  addEventListener(type: 'fetch', listener: (event: FetchEvent) => void): void;
  addEventListener(
    type: 'notificationclick' | 'notificationclose',
    listener: (event: NotificationEvent) => void,
  ): void;
}

const worker = globalThis as unknown as WorkerScope;
const { version, data } = PAGE_BUILD;

const RESOURCES = [
  './#',
  'index.htm',
  `page.js?version=${version}`,
  `page.css?${version}`,
  ...['launcher.js', 'manifest.json', 'icons/70.png', 'icons/150.png', 'icons/icon.svg'].map(
    file => `${file}?version=${version}`,
  ),
];
const FONTS = 'fonts/fonts.css';

const { scope } = worker.registration;
const shell = new ShellCache(`${data.siteId}-${version}`, caches, request => fetch(request), scope);
const channel = new BroadcastChannel('sw-messages');
const MESSAGE = 'MSG_ID';

// The push client calls this, too. Return only the client's windows, because other pages of the origin must
// not get its messages.
const allClients = worker.clients.matchAll.bind(worker.clients);
worker.clients.matchAll = async options =>
  (await allClients(options)).filter(({ url }) => url.includes(scope));

/** Notification that was clicked while no page was open. It waits for the new page. */
let lastNotification: PushMessage | undefined;

const post = (notification: PushMessage | undefined, click: boolean) =>
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel stays within its origin
  channel.postMessage({ type: MESSAGE, notification, click });

const messageOf = ({ data }: Notification): PushMessage | undefined =>
  (data as { FCM_MSG?: PushMessage } | null)?.FCM_MSG;

async function openClient(message: PushMessage | undefined): Promise<void> {
  const [open] = await worker.clients.matchAll({ type: 'window', includeUncontrolled: true });
  if (open) {
    await open.focus();
    post(message, true);
    return;
  }
  lastNotification = message;
  await worker.clients.openWindow(new URL('index.htm', scope).href);
}

/**
 * Returns the font files. The page may have loaded its fonts before the worker existed, so they are not in
 * the cache yet.
 */
async function fontFiles(): Promise<string[]> {
  const sheet = await fetch(FONTS)
    .then(answer => answer.text())
    .catch(() => '');
  return [FONTS, ...Array.from(sheet.matchAll(/url\("([^"]+)"\)/g), ([, file]) => `fonts/${file}`)];
}

worker.addEventListener('install', event => {
  void worker.skipWaiting();
  // The first visit waits for the installation, so load the fonts in parallel.
  const fonts = fontFiles().then(files => Promise.all(files.map(file => shell.fill([file]))));
  event.waitUntil(Promise.all([shell.fill(RESOURCES), fonts]));
});

worker.addEventListener('activate', event => {
  // On a first visit, the client loads after this. Its requests must already go through the worker.
  event.waitUntil(Promise.all([shell.removeOthers(`${data.siteId}-`), worker.clients.claim()]));
});

worker.addEventListener('fetch', event => event.respondWith(shell.networkFirst(event.request)));

worker.addEventListener('notificationclick', event => {
  // Otherwise the push client would open a second window for the message's link.
  event.stopImmediatePropagation();
  event.notification.close();
  const message = messageOf(event.notification);
  if (message) message.background = true;
  event.waitUntil(openClient(message));
});

worker.addEventListener('notificationclose', event => post(messageOf(event.notification), false));

channel.addEventListener('message', ({ data }: MessageEvent<{ type?: string } | null>) => {
  if (data?.type !== MESSAGE || !lastNotification) return;
  post(lastNotification, true);
  lastNotification = undefined;
});

// Import this last, so that the listeners above receive clicks first.
if (data.firebaseConfig['apiKey']) worker.importScripts(`pushWorker.js?version=${version}`);
