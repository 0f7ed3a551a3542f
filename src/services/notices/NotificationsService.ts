/*
 * Holds the parts of push messaging and analytics that don't depend on a platform, with neutral
 * defaults for subclasses to override. eventListenerFCM() turns a payload into a record with
 * parseFCM(), then raises it as a message or, if the player tapped a system notification, as an
 * action. Analytics calls end in logEvent(), which does nothing here. The timing of permission
 * requests is kept in the settings, so tryToOpenNotificationRequest() can be called often.
 */
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { AnalyticsManager, type PushAnalytics } from '../../core/analytics/AnalyticsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { StringUtils } from '../../core/utils/StringUtils';
import { toJson } from '../../core/utils/toJson';
import { NotificationsAction } from '../../net/vocabulary/views/NotificationsAction';
import { NotificationsRequestData as Request } from '../../net/vocabulary/web/NotificationsRequestData';
import { phoneContainer } from '../containers';
import { WebSessionSetting } from '../session/WebSessionSetting';
import type { NotificationRecord } from './NotificationRecord';

declare module '../NetworkServices' {
  interface Services {
    fcmService: NotificationsService;
  }
}

/** Push message in the format of the platforms. Its links are in "0linkText", "0linkAddress" and so on. */
export interface PushPayload {
  /** True if the player tapped a system notification. */
  background?: boolean;
  readonly notification?: { readonly body?: string; readonly icon?: string; readonly image?: string };
  readonly aps?: { readonly alert?: { readonly body?: string } };
  readonly gcm?: { readonly body?: string; readonly message_id?: string };
  readonly google?: { readonly message_id?: string };
  readonly data?: Readonly<Record<string, string | undefined>>;
  readonly messageId?: string;
  readonly [field: string]: unknown;
}

/** Data of the "action" event. */
export interface PushAction {
  readonly action: string;
  readonly notificationId: string;
  readonly link?: string;
}

type Parameters = Record<string, unknown>;

const DAY = 86_400_000;
const FOREGROUND_LIFE_MS = 600_000;
/**
 * Limits the number of links that a payload can ask for, because every one of them costs several
 * lookups.
 */
const MOST_LINKS = 100;
/** Conditions for each request for permission: days since the last request, and total number of logins. */
const REQUEST_PERIODS = [
  { days: 0, logins: 0 },
  { days: 2, logins: 1 },
  { days: 3, logins: 2 },
  { days: 7, logins: 5 },
  { days: 30, logins: 5 },
];

/**
 * Base class for push messages and analytics on every platform. Raises these events:
 * - "open" when it is time to ask for permission
 * - "message" with a record
 * - "action" for a tapped system notification
 * - "complete" when a token may be available
 */
export class NotificationsService extends EventCaller implements PushAnalytics {
  readonly isInstallable = false;
  readonly waitingToken = false;

  constructor() {
    super();
    // Cleared at each start, so no permission request opens until this setting is turned on again.
    AppSettings.setRecord(Request.FIRST_SESSION_ENDED, false);
  }

  get token(): string {
    return '';
  }

  /** True if the player has answered the request for permission, or can't be asked. */
  get isNotification(): boolean {
    // In the container, a missing or unavailable manager counts as answered, since there is
    // nothing to ask.
    const container = phoneContainer();
    if (container)
      return !container.firebaseManager?.isAvailable || container.firebaseManager.isNotificationEnabled;
    // "default" means that the browser has no answer yet. Without the Notification API the value
    // is undefined, which counts as answered.
    return globalThis.Notification?.permission !== 'default';
  }

  installPwa(): boolean {
    return false;
  }

  notificationRequestPermission(): void {}

  releaseBackgroundMessages(): void {}

  logEvent(_name: string, _parameters?: Parameters): void {}

  track(name: string, parameters?: Parameters): void {
    QVLog.info(`FA track ${name}: ${toJson(parameters)}`, this);
    this.logEvent(name, parameters);
  }

  trackException(exDescription: string, exFatal = false): void {
    this.logEvent('exception', { exDescription, exFatal });
  }

  trackTiming(): void {}

  formatActionParams(action: string, control?: unknown): Parameters {
    const parameters: Parameters = {};
    try {
      // "a|b|c" gives the item id "a" and the action "b_c". An action without a separator is used
      // whole and has no item id.
      const [first, ...rest] = action.split('|');
      if (rest.length) parameters[AnalyticsManager.FB_PARAM_ITEM_ID] = first;
      parameters[AnalyticsManager.FB_CUSTOM_PARAM_ACTION] = rest.length ? rest.join('_') : action;
      const { label, selected } = (control ?? {}) as { label?: string; selected?: unknown };
      if (label) parameters[AnalyticsManager.FB_CUSTOM_PARAM_LABEL] = label.toUpperCase();
      // The loose comparison leaves out null and undefined but keeps false, which is sent as
      // "false".
      if (selected != null) parameters[AnalyticsManager.FB_CUSTOM_PARAM_SELECTED] = String(selected);
    } catch (error) {
      // An error doesn't reach the caller. The parameters gathered so far are returned with the
      // error text.
      parameters[AnalyticsManager.FB_CUSTOM_PARAM_ERROR_MESSAGE] = StringUtils.extractError(error);
    }
    return parameters;
  }

  /** Asks only players who have played a hand, and waits longer before each new request. */
  tryToOpenNotificationRequest(): void {
    const index = AppSettings.number(Request.NOTIFICATION_REQUEST_CURRENT_PERIOD) || 0;
    // The stored index grows with each request. After the fifth it points past the end of the
    // list, and the player isn't asked again.
    const period = REQUEST_PERIODS[index];
    if (!period || !AppSettings.boolean(Request.FIRST_SESSION_ENDED)) return;
    // Without an earlier request the time counts from 0, which gives many thousands of days and so
    // meets any period.
    const days = (Date.now() - (AppSettings.number(Request.LAST_NOTIFICATION_REQUEST) || 0)) / DAY;
    QVLog.info(`Notifications request. Current Status: days since last login: ${days}`, this);
    // At index 1, more than 2 days must have passed since the last request, and there must be at
    // least 1 login.
    if (days <= period.days || (AppSettings.number(WebSessionSetting.LOGIN_COUNT) || 0) < period.logins)
      return;
    this.callEvent(SimpleCall.OPEN);
    // Saved whatever the player answers, so a refused request also moves on to the next, longer
    // period.
    AppSettings.setRecord(Request.LAST_NOTIFICATION_REQUEST, Date.now());
    AppSettings.setRecord(Request.NOTIFICATION_REQUEST_CURRENT_PERIOD, index + 1);
  }

  parseFCM(payload: PushPayload, lifeTime = 10_000): NotificationRecord {
    const { notification, aps, gcm, google, data } = payload;
    const ios = AppInfo.os('ios');
    // A field may be at the top level or inside `data`. The top level wins, and a field that is in
    // neither gives an empty string.
    const field = (name: string) => String(payload[name] ?? data?.[name] ?? '');
    // A missing or unreadable count becomes 0, which means no links.
    const count = Math.min(parseInt(field('linksCount'), 10) || 0, MOST_LINKS);
    // With a count of 2, "linkText" reads "0linkText" and "1linkText". Empty values are left out,
    // so the result may be shorter than the count.
    const each = (name: string) =>
      Array.from({ length: count }, (_, index) => field(index + name)).filter(Boolean);
    const links =
      count > 0
        ? `<br>${each('linkText')
            .map(text => `<u>${text}</u>`)
            .join('')}`
        : '';
    // A record has room for one address, so the last one that isn't empty is used however many
    // link texts are shown.
    const webLink = each('linkAddress').at(-1);
    const icon = notification?.icon || notification?.image;
    // If the payload has `data`, the id comes from there alone and is empty when it is missing.
    // Otherwise it is the top-level id or the one in the platform's own part. An icon path that
    // starts with "/" is made into a full address.
    return {
      id: String((data ? data.messageId : (payload.messageId ?? (ios ? gcm : google)?.message_id)) ?? ''),
      text: ((notification ?? (ios ? aps?.alert : gcm))?.body ?? '') + links,
      sendReport: true,
      isMissionAward: false,
      isFCMNotification: true,
      lifeTime,
      ...(webLink && { webLink }),
      ...(icon && { iconUrl: icon.startsWith('/') ? UrlNavigator.getNavigateUrl(icon) : icon }),
      iconSize: 64,
    };
  }

  eventListenerFCM(_type: string, _sender: unknown, payload: PushPayload | null | undefined): void {
    QVLog.info(`FCM details: ${toJson(payload)}`, this);
    if (!payload) return;
    // Messages that arrive here may wait in a queue, so they get ten minutes instead of the
    // default ten seconds.
    const record = this.parseFCM(payload, FOREGROUND_LIFE_MS);
    // A tapped notification was already seen in the system, so it leads straight to its action. A
    // message with neither text nor links is dropped, as there is nothing to show.
    if (payload.background) this.nativeNotificationClicked(record);
    else if (record.text) this.callEvent(SimpleCall.MESSAGE, record);
  }

  nativeNotificationClicked({ id, webLink: link }: NotificationRecord): void {
    QVLog.info('Native notification clicked', this);
    // Without a link the tap has nothing to open, so listeners get the close action, still with
    // the id of the notification.
    const action = link
      ? { action: NotificationsAction.ACTION_TO_WEB, link }
      : { action: NotificationsAction.ACTION_CLOSE };
    QVLog.info('Native notification call action', this);
    this.callEvent(SimpleCall.ACTION, { ...action, notificationId: id } satisfies PushAction);
  }
}
