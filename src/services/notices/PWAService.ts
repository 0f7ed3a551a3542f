/*
 * Connects to the push service, gets a token, and turns incoming messages into page events or
 * system notifications. It also keeps track of whether the client can be installed. `init` comes
 * first, because it sets the client that token fetching and event logging need. The token comes
 * from the desktop container's manager or from the browser, and both ways end in `takeToken`,
 * while their messages go through `receive`. Taps and dismissals, from this page's notifications
 * or from the service worker's channel, meet in `eventListenerNotificationClose`.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { page } from '../../core/environment/page';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { toJson } from '../../core/utils/toJson';
import { DataService } from '../../data/DataService';
import { desktopContainer } from '../containers';
import { NotificationsService, type PushPayload } from './NotificationsService';
import type { PushClient } from './pushClient';

const IS_INSTALLABLE = 'isInstallable';
const CHANNEL = 'sw-messages';
const TAPPED = 'MSG_ID';

let instance: PWAService | undefined;

/**
 * Push messages and the offer to install the client, in browsers and in the desktop container. Also raises
 * "closed" with the id of a system notification that the player dismissed, and "focus" when they tapped one.
 */
export class PWAService extends NotificationsService {
  static readonly IS_INSTALLABLE = IS_INSTALLABLE;

  private _token = '';
  /** Set only in builds with a push configuration, and in browsers that support push messages. */
  private _client: PushClient | undefined;
  private _channel: BroadcastChannel | undefined;

  /**
   * Creates the shared service on first use. A service made directly with `new` doesn't become the
   * shared one.
   */
  static get instance(): PWAService {
    return (instance ??= new PWAService());
  }

  override get token(): string {
    return this._token;
  }

  /**
   * Without a push client the answer is true and the base class isn't asked. With a client the
   * base class decides.
   */
  override get isNotification(): boolean {
    return !this._client || super.isNotification;
  }

  async init(): Promise<void> {
    if (AppInfo.isContainer3D) return;
    // Runs before the configuration is checked, so the install offer works in builds without push
    // too.
    this.watchInstallation();
    const config = globalThis.BuildData?.firebaseConfig;
    if (!config?.apiKey) return;
    try {
      // An unsupported browser gives undefined here, and a failed import or connection lands in
      // the catch. Either way the client stays unset and `init` stops below.
      this._client = await (await import('./pushClient')).connectPush(config);
    } catch (error) {
      QVLog.error(`Push is not available: ${String(error)}`, this);
    }
    if (!this._client) return;
    const manager = desktopContainer()?.notificationManager;
    if (manager) {
      // The first usable token wins: once `_token` is set, later "start" events change nothing and
      // raise no further "complete".
      manager.addEvent(
        SimpleCall.START,
        (_type, _manager, token: string) => token && !this._token && this.takeToken(token),
      );
      manager.addEvent(SimpleCall.MESSAGE, (_type, _manager, payload: PushPayload) => this.receive(payload));
      // Remove the listeners, because the manager lives longer than the page.
      addEventListener('pagehide', () =>
        [SimpleCall.START, SimpleCall.MESSAGE].forEach(type => manager.removeEvents(type)),
      );
    } else if (globalThis.Notification?.permission === 'granted') await this.fetchToken();
  }

  /** Resolves when the player has answered the browser's question. */
  override async notificationRequestPermission(): Promise<void> {
    // Without push support the method returns without a question and without raising "complete".
    if (!('PushManager' in globalThis)) return;
    // If `Notification` is missing, the answer is undefined and neither branch below runs.
    const answer = await globalThis.Notification?.requestPermission();
    // Not awaited, so this method resolves before the token is there. "complete" then comes from
    // `fetchToken`, whether it succeeds or fails. A refusal raises it at once.
    if (answer === 'granted') void this.fetchToken();
    else if (answer) this.callEvent(SimpleCall.COMPLETE);
  }

  /** Asks the service worker for a notification that the player tapped before this page was open. */
  override releaseBackgroundMessages(): void {
    // The channel doubles as the mark that listening has begun, so a second call adds no second
    // listener.
    if (AppInfo.isDesktop3D || this._channel || !globalThis.BroadcastChannel) return;
    QVLog.info('Listen to the service worker', this);
    this._channel = new BroadcastChannel(CHANNEL);
    // The listener is attached before the request is posted below, so the answer can't arrive
    // unheard.
    this._channel.addEventListener('message', ({ data }) => {
      QVLog.info(`Get message from service worker: ${toJson(data)}`, this);
      if (data?.type === TAPPED && data.notification?.data)
        this.eventListenerNotificationClose(data.notification, undefined, !!data.click);
    });
    // oxlint-disable-next-line unicorn/require-post-message-target-origin
    this._channel.postMessage({ type: TAPPED, isMac: AppInfo.os('mac') });
  }

  override installPwa(): boolean {
    // The result tells that an offer was there to show, not that the player accepted it.
    const offer = globalThis.pwaInstallPrompt as { prompt(): unknown } | undefined;
    offer?.prompt();
    return !!offer;
  }

  override logEvent(name: string, parameters?: object): void {
    QVLog.info(`Log event ${name}${parameters ? `\n${toJson(parameters)}` : ''}`, this);
    try {
      // Without a client the event goes no further than the log. An exception from analytics is
      // caught, so logging can't break the caller.
      this._client?.logEvent(name, parameters);
    } catch (error) {
      QVLog.error(`Log event failed: ${String(error)}`, this);
    }
  }

  /**
   * `shown` is given for notifications that this page created and omitted for those the service
   * worker reports. A click raises "focus" before the message's own action is handled. A dismissal
   * raises "closed" only if the message has an id.
   */
  eventListenerNotificationClose(payload: PushPayload, shown?: Notification, clicked = false): void {
    QVLog.info(`PWA notification close received, clicked:${clicked}`, this);
    shown?.close();
    if (clicked) {
      this.callEvent(SimpleCall.FOCUS);
      this.nativeNotificationClicked(this.parseFCM(payload));
    } else if (payload.data?.messageId) this.callEvent(SimpleCall.CLOSED, payload.data.messageId);
  }

  private watchInstallation(): void {
    const offered = !AppInfo.browser.standalone && !AppInfo.isDesktop3D;
    // On iOS the browser makes no offer: the player installs the client from the browser's menu.
    DataService.setData(
      IS_INSTALLABLE,
      offered && (!!globalThis.pwaInstallPrompt || page.navigator?.standalone !== undefined),
    );
    // A client that already runs standalone or in the desktop container needs no install
    // listeners, and the flag set above is false for it.
    if (!offered) return;
    globalThis.addEventListener?.('beforeinstallprompt', () => {
      QVLog.info('[window] BeforeInstallPrompt called, enable app install', this);
      DataService.setData(IS_INSTALLABLE, true);
    });
    globalThis.addEventListener?.('appinstalled', () => {
      QVLog.info('[window] AppInstallPrompt, disable app install', this);
      // Dropping the used offer makes `installPwa` return false from here on.
      globalThis.pwaInstallPrompt = undefined;
      DataService.setData(IS_INSTALLABLE, false);
    });
  }

  /**
   * Works in a fixed order: subscribe, get the token, attach the message listener, announce. A
   * failure at one step skips the rest.
   */
  private async fetchToken(): Promise<void> {
    try {
      const { serviceWorker, vapidKey } = globalThis.BuildData;
      // Thrown inside the try, so a missing client or worker ends like a failed request, with a
      // log entry and "complete".
      if (!this._client || !serviceWorker) throw new Error('No push client or no service worker');
      await serviceWorker.pushManager.subscribe({ userVisibleOnly: true, applicationServerKey: vapidKey });
      const token = await this._client.getToken(vapidKey, serviceWorker);
      this._client.onMessage(payload => this.receive(payload));
      // Comes after the listener is attached, so messages are already being received when
      // "complete" is raised.
      this.takeToken(token);
    } catch (error) {
      // Raised on failure too, so whoever waits for the end of the set-up isn't left waiting. They
      // have to look at `token` to learn the outcome.
      this.callEvent(SimpleCall.COMPLETE);
      QVLog.error(`Push set-up failed: ${String(error)}`, this);
    }
  }

  private takeToken(token: string): void {
    this._token = token;
    QVLog.info('Push is set up', this);
    this.callEvent(SimpleCall.COMPLETE);
  }

  private receive(payload: PushPayload): void {
    // The flag is written into the payload itself, so the handlers further on can tell how the
    // message arrived.
    payload.background = !!page.document?.hidden;
    if (!payload.background) {
      this.eventListenerFCM(SimpleCall.MESSAGE, this, payload);
      return;
    }
    let shown: Notification;
    try {
      shown = new Notification('', payload.notification);
    } catch {
      // On phones only the service worker may show notifications. It reports taps on the channel.
      const options = { ...payload.notification, data: { FCM_MSG: payload } };
      // The whole payload travels in `data`, replacing a `data` field of the notification's own,
      // so that it can come back with a tap. Without a service worker nothing is shown.
      void globalThis.BuildData.serviceWorker?.showNotification('', options);
      return;
    }
    shown.addEventListener('click', () => this.eventListenerNotificationClose(payload, shown, true));
    shown.addEventListener('close', () => this.eventListenerNotificationClose(payload, shown, false), {
      once: true,
    });
  }
}
