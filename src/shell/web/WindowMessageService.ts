import { UrlUtils } from '../../core/addresses/UrlUtils';
import { withoutOtp } from '../../core/addresses/withoutOtp';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { WebServiceWorkerMessages } from '../../net/vocabulary/web/WebServiceWorkerMessages';
import { PopupWindows } from '../../services/session/PopupWindows';
import { referrerOf } from './referrerOf';

/** What another window said. */
export interface WindowMessage {
  action?: string;
  source: unknown;
  /** Of "OPEN_LINK". */
  data?: { url: string; sourceReferrer: string | undefined };
  [field: string]: unknown;
}

const UNLOGGED = ['logging', 'broadcast'];
/** These log the player in: only a page of the operator may send them, and a window may have moved on to another site. */
const OPERATOR_ONLY = ['AUTH', 'AUTH_WITH_CAPTCHA'];
const UNWRITTEN = ['source', 'otp', 'captcha-answer'];

const forLog = (data: unknown) =>
  withoutOtp(JSON.stringify(data, (key, value: unknown) => (UNWRITTEN.includes(key) ? undefined : value), 4));

/** A page that hides its origin is nobody's; its "null" must not pass for an address on the server. */
const isOperators = (origin: string) =>
  UrlUtils.isAbsoluteUrl(origin) && PopupWindows.instance.isOperatorAddress(origin);

/** The one receiver of messages from other windows and the service worker. Raises "action" for those it expects. */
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

  /** Lets a frame or window that the client opened itself speak. */
  expect(sender: Window | null): void {
    if (sender) this._expected.add(sender);
  }

  /** A window of the container's own browser speaks through its own events. */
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
      // An object goes through JSON too: it may run in a circle.
      return JSON.parse(isJson ? data : JSON.stringify(data)) as object;
    } catch (error) {
      // The error's own text would quote the message.
      QVLog.error(`[webwindow] Critical error on message\n${(error as Error).name}`, this);
      return undefined;
    }
  }
}
