// The browser's service for push messages and analytics. Loaded only by builds that have a configuration for
// it.
import { getAnalytics, logEvent } from '@firebase/analytics';
import { initializeApp } from '@firebase/app';
import { getMessaging, getToken, isSupported, onMessage } from '@firebase/messaging';
import type { PushPayload } from './NotificationsService';

export interface PushClient {
  getToken(vapidKey: string, worker: ServiceWorkerRegistration): Promise<string>;
  /** Calls the listener for messages that arrive while a page is open. */
  onMessage(listener: (payload: PushPayload) => void): void;
  logEvent(name: string, parameters?: object): void;
}

/** Returns nothing if the browser doesn't support push messages. */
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
