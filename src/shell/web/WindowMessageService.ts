import { UrlUtils } from '../../core/addresses/UrlUtils';
import { withoutOtp } from '../../core/addresses/withoutOtp';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { WebServiceWorkerMessages } from '../../net/vocabulary/web/WebServiceWorkerMessages';
import { PopupWindows } from '../../services/session/PopupWindows';
import { referrerOf } from './referrerOf';

/** Message from another window. */
export interface WindowMessage {
  action?: string;
  source: unknown;
  /** Only for "OPEN_LINK". */
  data?: { url: string; sourceReferrer: string | undefined };
  [field: string]: unknown;
}

const UNLOGGED = ['logging', 'broadcast'];
/**
 * Actions that log the player in. Only the operator's pages may send them. Check the origin, because a window
 * may have moved to another site.
 */
const OPERATOR_ONLY = ['AUTH', 'AUTH_WITH_CAPTCHA'];
const UNWRITTEN = ['source', 'otp', 'captcha-answer'];

const forLog = (data: unknown) =>
  withoutOtp(JSON.stringify(data, (key, value: unknown) => (UNWRITTEN.includes(key) ? undefined : value), 4));

/**
 * True if the origin belongs to the operator. A page that hides its origin sends "null", which must not count
 * as a relative address.
 */
const isOperators = (origin: string) =>
  UrlUtils.isAbsoluteUrl(origin) && PopupWindows.instance.isOperatorAddress(origin);

/**
 * Receives all messages from other windows and from the service worker. Raises "action" for messages of
 * expected senders.
 */
export class WindowMessageService extends EventCaller {
  private static _instance: WindowMessageService | undefined;
  private readonly _expected = new WeakSet<object>();

  static get instance(): WindowMessageService {
    return (this._instance ??= new WindowMessageService());
  }

  private constructor() {
    super();
    addEventListener('message', ({ source, origin, data }) => {
      if (source && this._expected.has(source)) this.eventWindowMessage(source, data, origin);
    });
    navigator.serviceWorker?.addEventListener('message', ({ source, data, origin }) =>
      this.eventWindowMessage(source, data, origin),
    );
  }

  /** Accepts messages from a frame or window that the client has opened. */
  expect(sender: Window | null): void {
    if (sender) this._expected.add(sender);
  }

  /** Accepts messages from a window of the in-app browser, which raises its own events. */
  registerNativeWindow(native: Pick<EventTarget, 'addEventListener'>): void {
    if (this._expected.has(native)) return;
    this._expected.add(native);
    native.addEventListener('message', event => {
      const { data, origin = '' } = event as Partial<MessageEvent>;
      this.eventWindowMessage(native, data, origin);
    });
  }

  private eventWindowMessage(source: unknown, data: unknown, origin: string): void {
    if (data === 'LinkManager:init') {
      QVLog.info('[webwindow] LinkManager:init', this);
      return this.callEvent(SimpleCall.ACTION, { action: 'LinkManager:handlingLinksOutside', source });
    }
    const sent = this.read(data);
    if (!sent) return;
    const message: WindowMessage = { ...sent, source };
    const { action = '' } = message;
    if (!UNLOGGED.includes(action)) QVLog.info(`[webwindow] Message action:\n${forLog(sent)}`, this);
    if (OPERATOR_ONLY.includes(action) && !isOperators(origin))
      return QVLog.warn(`[webwindow] ${action} is refused from ${origin}`, this);
    if (action === WebServiceWorkerMessages.OPEN_LINK) {
      const url: unknown = message.data;
      if (!url || typeof url !== 'string') return QVLog.error(`Invalid data from web: ${forLog(sent)}`, this);
      message.data = { url, sourceReferrer: referrerOf(url) };
    } else if (!action) {
      QVLog.warn('[webwindow] No action provided', this);
    }
    this.callEvent(SimpleCall.ACTION, message);
  }

  private read(data: unknown): object | undefined {
    const isJson = typeof data === 'string' && data.startsWith('{') && data.endsWith('}');
    if (typeof data === 'string' && !isJson) return { action: data };
    if (!isJson && (!data || typeof data !== 'object')) return undefined;
    try {
      // Copy objects through JSON, too. This fails for circular references.
      return JSON.parse(isJson ? data : JSON.stringify(data)) as object;
    } catch (error) {
      // Log only the error's name, because its text would quote the message.
      QVLog.error(`[webwindow] Critical error on message\n${(error as Error).name}`, this);
      return undefined;
    }
  }
}
