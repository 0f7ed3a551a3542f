// The push client inside the service worker. Shows messages that arrive while no page is visible.
import { initializeApp } from '@firebase/app';
import { getMessaging } from '@firebase/messaging/sw';

interface PushEvent extends Event {
  readonly data: { json(): { notification?: NotificationOptions & { title?: string } } } | null;
  waitUntil(done: Promise<unknown>): void;
}

const { registration, clients } = globalThis as unknown as {
  registration: ServiceWorkerRegistration;
  clients: { matchAll(options: object): Promise<readonly { visibilityState: string }[]> };
};

getMessaging(initializeApp(PAGE_BUILD.data.firebaseConfig));

/** Shows a notification although a page is visible. Otherwise the push client would leave it to the page. */
async function showBesidePage({ data }: PushEvent): Promise<void> {
  const pages = await clients.matchAll({ type: 'window', includeUncontrolled: true });
  const message = data?.json();
  if (!message?.notification || !pages.some(({ visibilityState }) => visibilityState === 'visible')) return;
  const { title = '', ...options } = message.notification;
  await registration.showNotification(title, { ...options, data: { FCM_MSG: message } });
}

// Safari, and every browser on an iPhone, cancels the subscription if messages arrive without a notification.
addEventListener('push', event => {
  const isSafari = /AppleWebKit(?!.*Chrome)/.test(navigator.userAgent);
  if (isSafari) (event as PushEvent).waitUntil(showBesidePage(event as PushEvent));
});
