// Handles the server's errors in the lobby.
import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';
import { AppInfo } from '../../core/environment/AppInfo';
import { ComplexFormat } from '../../format/ComplexFormat';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { ServerError as E } from '../../net/vocabulary/errors/ServerError';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { refusalText } from '../refusalText';
import { notify, type Lobby } from './Lobby';

/** The data of the event "requestError". */
export interface RequestError {
  readonly code: string;
  readonly description: string;
  /** A label template. */
  message: string;
}

/**
 * Runs before the event "requestError" and may rewrite `error.message`. `denied` is true if a
 * template or the server's denial message supplied the text. The returned value is ignored.
 */
type Effect = (lobby: Lobby, error: RequestError, denied: boolean) => unknown;

const tell = (lobby: Lobby, message: string) =>
  notify(lobby, NotificationState.ERROR, NotificationPriority.MEDIUM, message);

/**
 * The text key is built from the code, so a code listed with this effect needs a matching locale
 * entry.
 */
const tellCode: Effect = (lobby, { code }) => tell(lobby, `{locale|STR_DLG_MESSAGEBOX_ERROR_${code}}`);

const stop: Effect = (lobby, { code, description }) => {
  // Cleared before `exit`, so the flag is already false while the lobby closes.
  lobby.reconnect = false;
  // Before the lobby has opened, the interruption is reported as well as the error that follows.
  if (!lobby.opened) lobby.callEvent(NetworkCall.INTERRUPTED, description);
  lobby.exit();
  lobby.callEvent(NetworkCall.ERROR, { code, description });
};

/** Shows that the target of a link no longer exists. The link may be old. */
const notFound =
  (key: string, keepDenial = false): Effect =>
  ({ wish }, error, denied) => {
    if (!wish.byLink) return;
    // The flag is used up, so a later error of this kind isn't blamed on the same link.
    wish.byLink = false;
    // With `keepDenial`, a specific denial text is kept instead of the general one.
    if (!(denied && keepDenial)) error.message = `{locale|${key}}`;
  };

/**
 * Codes without an entry have no effect of their own, but still raise the event. ERROR_047 stops
 * the lobby only while it isn't active.
 */
const EFFECTS: ReadonlyMap<string, Effect> = new Map<string, Effect>([
  [E.ERROR_002, stop],
  [E.ERROR_012, stop],
  [E.ERROR_047, (...args) => args[0].active || stop(...args)],
  [
    E.ERROR_003,
    (...args) => (AppInfo.debugDomain ? tellCode(...args) : args[0].logger?.error(args[1].message, args[0])),
  ],
  [E.ERROR_021, tellCode],
  [E.ERROR_031, tellCode],
  [E.ERROR_032, tellCode],
  [E.ERROR_033, tellCode],
  [E.ERROR_041, (...args) => AppInfo.isContainer3D || tellCode(...args)],
  [E.ERROR_052, (lobby, { message }) => tell(lobby, message)],
  [E.ERROR_029, notFound('STR_TOURNAMENT_NOT_FOUND', true)],
  [E.ERROR_034, notFound('STR_TABLE_NOT_FOUND')],
  [E.ERROR_046, notFound('STR_WINDFALL_NOT_FOUND')],
]);

/** Handles an error. `template` replaces the server's denial message. */
export function responseError(lobby: Lobby, refusal: ErrorRecord, template?: string): void {
  // Forget the player's request: a later table isn't the one that was refused.
  lobby.wish.uiReferrer = undefined;
  lobby.wish.selectTable = false;
  const { code, description, denialMessage } = refusal;
  // An empty template counts as none and falls back to the text of the refusal.
  const message = template || refusalText(refusal);
  // Tracked before the effects run, so analytics gets the message without the rewriting by
  // `notFound`.
  trackServerError(code, message);
  // One mutable object is shared by the effect and the event, which is how a rewritten message
  // reaches the listeners.
  const error: RequestError = { code, description, message };
  EFFECTS.get(code)?.(lobby, error, !!(template || denialMessage));
  lobby.callEvent(NetworkCall.REQUEST_ERROR, error);
}

/**
 * Ends the session like `stop`, but raises neither an interruption nor "requestError", and its
 * error has no description.
 */
export function responseConnectionReplaced(lobby: Lobby): void {
  lobby.reconnect = false;
  lobby.exit();
  lobby.callEvent(NetworkCall.ERROR, { code: E.ERROR_012 });
}

export function trackServerError(code: string, message: string): void {
  AnalyticsManager.trackEventFB(AnalyticsManager.FB_ACTION_SERVER_ERROR, {
    [AnalyticsManager.FB_CUSTOM_PARAM_ERROR_CODE]: code,
    [AnalyticsManager.FB_CUSTOM_PARAM_ERROR_MESSAGE]: message,
  });
  if (!AnalyticsManager.gaAvailable) return;
  // The first tracker gets the raw template, while this one gets the finished label.
  const action = AnalyticsManager.formatError(code, ComplexFormat.getLabel(message));
  AnalyticsManager.trackEventGA(AnalyticsManager.GA_CATEGORY_SERVER_ERROR, action, '');
}
