import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { CoreRestConfig } from '../../net/vocabulary/web/RestConfig';
import { WebServMessages } from '../../net/vocabulary/web/WebServMessages';
import type { InAppWindow } from '../../services/containers';
import { FullscreenWebView } from '../../shell/web/FullscreenWebView';
import { WebCall } from '../../shell/web/WebCall';
import type { WebViewRecord } from '../../shell/web/WebViewRecord';
import { WindowMessageService, type WindowMessage } from '../../shell/web/WindowMessageService';

/** Actions that an operator's page can do for the player. */
export interface WebLoginOwner {
  actionLogin(otp: string): void;
  actionCaptcha(answer: string, hash: string): void;
}

const text = (value: unknown) => (typeof value === 'string' ? value : '');

/** The operator's page for the login or a captcha, in the web view or in a separate window. */
export class WebLogin {
  /** The server of the opened page. No other server may receive its code. */
  private _server = '';
  private _webView: FullscreenWebView | undefined;
  private _delivered: WebViewRecord | undefined;
  private _afterClose: (() => void) | undefined;
  private readonly _viewEvents = new Subscriptions(this);
  private readonly _windowEvents = new Subscriptions(this);

  constructor(private readonly _owner: WebLoginOwner) {}

  /** The web view's page after it has sent its result. It stays locked until the server answers. */
  get delivered(): WebViewRecord | undefined {
    return this._delivered;
  }

  /** Opens a page. Returns false if there is no page that could send a result. */
  async open(link: string): Promise<boolean> {
    this._server = CoreRestConfig.BASE;
    const opened = await UrlNavigator.open(link);
    if (!opened) return false;
    const framed = opened instanceof FullscreenWebView;
    this.log(`[web][inappbrowser] Show web window '${link}'${framed ? '(webview)' : '(window)'}`);
    if (framed) this.keepView(opened);
    else this.keepWindow(opened as InAppWindow);
    return true;
  }

  closeView(then: () => void): void {
    this._delivered = undefined;
    this._afterClose = then;
    this._webView?.close();
  }

  /** Forgets the web view, but doesn't close it. */
  dropView(): void {
    this._viewEvents.clear();
    this._delivered = this._webView = this._afterClose = undefined;
  }

  clear(): void {
    this.dropView();
    this._windowEvents.clear();
  }

  private keepView(view: FullscreenWebView): void {
    this.dropView();
    this._webView = view;
    this._viewEvents.on(view, {
      [WebCall.ACTION]: this.eventWebViewAction,
      [WebCall.CLOSED]: this.eventWebViewClosed,
    });
  }

  private keepWindow(opened: InAppWindow): void {
    this.log('[web][inappbrowser] Show web window registration');
    const bus = WindowMessageService.instance;
    const events = this._windowEvents;
    const exit = () => {
      this.log('[web][inappbrowser] Closed');
      events.clear();
    };
    events.clear();
    events.on(bus, {
      [SimpleCall.ACTION]: (_type, _bus, message: WindowMessage) => {
        if (message.source === opened) this.eventWebWindowMessage(message);
      },
    });
    // A browser doesn't report that a window was closed.
    if (AppInfo.isContainer3D) {
      bus.registerNativeWindow(opened);
      opened.addEventListener('exit', exit);
      events.add(() => this.attempt('Web window error: ', () => opened.removeEventListener('exit', exit)));
    }
    events.add(() => this.attempt('Fail to close web window ', () => opened.close()));
  }

  private eventWebWindowMessage(message: WindowMessage): void {
    this.log(`[web][inappbrowser] Message action: ${message.action}`);
    if (this.deliver(message)) this._windowEvents.clear();
    else if (message.action === WebServMessages.OPEN && text(message['url']))
      void UrlNavigator.open(text(message['url']));
  }

  private eventWebViewAction(
    _type: string,
    view: FullscreenWebView,
    { action, message }: { action: string; message: WindowMessage },
  ): void {
    this.log(`[application][web][action] Web view action '${action}'`);
    if (action !== SimpleCall.MESSAGE || !this.deliver(message)) return;
    view.removeEvent(WebCall.ACTION, this.eventWebViewAction, this);
    view.lock();
    this._delivered = view.active;
  }

  private eventWebViewClosed(): void {
    this.log('[application][web] Web view closed');
    const then = this._afterClose;
    this.dropView();
    then?.();
  }

  /** Passes the page's result on. Returns false if the message isn't a result. */
  private deliver(message: WindowMessage): boolean {
    if (this._server !== CoreRestConfig.BASE) return false;
    if (message.action === WebServMessages.AUTH) {
      // With an empty code, the form would send its own name and password.
      if (!text(message['otp'])) return false;
      this._owner.actionLogin(text(message['otp']));
    } else if (message.action === WebServMessages.AUTH_WITH_CAPTCHA) {
      this.log('[application] Login on web captcha');
      this._owner.actionCaptcha(text(message['captcha-answer']), text(message['captcha-hash']));
    } else return false;
    return true;
  }

  private attempt(complaint: string, act: () => void): void {
    try {
      act();
    } catch (error) {
      QVLog.warn(`[application] ${complaint}${String(error)}`, this._owner);
    }
  }

  private log(line: string): void {
    QVLog.info(line, this._owner);
  }
}
