// The push client inside the service worker: shows the messages that come while no page is in front.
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

/** The push client leaves the message to the page that is in front. */
async function showBesidePage({ data }: PushEvent): Promise<void> {
  const pages = await clients.matchAll({ type: 'window', includeUncontrolled: true });
  const message = data?.json();
  if (!message?.notification || !pages.some(({ visibilityState }) => visibilityState === 'visible')) return;
  const { title = '', ...options } = message.notification;
  await registration.showNotification(title, { ...options, data: { FCM_MSG: message } });
}

// Safari, and with it each application on an iPhone, ends the subscription after messages that the system did not show.
addEventListener('push', event => {
  const isSafari = /AppleWebKit(?!.*Chrome)/.test(navigator.userAgent);
  if (isSafari) (event as PushEvent).waitUntil(showBesidePage(event as PushEvent));
});
