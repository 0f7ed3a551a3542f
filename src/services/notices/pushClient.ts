// The browser's push-messaging and analytics service. Loaded only by builds that are configured for it.
import { getAnalytics, logEvent } from '@firebase/analytics';
import { initializeApp } from '@firebase/app';
import { getMessaging, getToken, isSupported, onMessage } from '@firebase/messaging';
import type { PushPayload } from './NotificationsService';

export interface PushClient {
  getToken(vapidKey: string, worker: ServiceWorkerRegistration): Promise<string>;
  /** Messages that come while a page is open. */
  onMessage(listener: (payload: PushPayload) => void): void;
  logEvent(name: string, parameters?: object): void;
}

/** Nothing where the browser has no push. */
export async function connectPush(config: Readonly<Record<string, string>>): Promise<PushClient | undefined> {
  if (!(await isSupported())) return undefined;
  const app = initializeApp(config);
  const analytics = getAnalytics(app);
  const messaging = getMessaging(app);
  return {
    getToken: (vapidKey, serviceWorkerRegistration) =>
      getToken(messaging, { vapidKey, serviceWorkerRegistration }),
    onMessage: listener => void onMessage(messaging, payload => listener({ ...payload })),
    logEvent: (name, parameters) => logEvent(analytics, name, { ...parameters }),
  };
}
