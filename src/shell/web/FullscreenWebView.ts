import { withoutOtp } from '../../core/addresses/withoutOtp';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Padding } from '../../core/geometry/Padding';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { Await } from '../../display/stage/Await';
import type { WebPageController } from '../../display/stage/WebPageController';
import { hearEscape } from './hearEscape';
import { WebCall } from './WebCall';
import { closing, opening, placeToOpen, settle } from './webSwitches';
import { WebViewOverlay, WebViewSwitch, type WebViewRecord } from './WebViewRecord';
import { WindowMessageService, type WindowMessage } from './WindowMessageService';

const SANDBOX = 'allow-scripts allow-popups allow-same-origin allow-forms';
const CLOSES_AS: Partial<Record<WebViewSwitch, WebViewSwitch>> = { front: 'back', manual: 'instantly' };

/** "held": the page is loaded and waits for `open`. */
type State = 'idle' | 'loading' | 'settling' | 'held' | 'failed' | 'opening' | 'open' | 'closing';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IWebView: FullscreenWebView;
  }
}

/**
 * Shows one of the operator's web pages in a frame. The frame is between the main canvas and the canvas of
 * the web layer. Raises `WebCall` events.
 */
export class FullscreenWebView extends EventCaller implements WebPageController {
  static readonly TIME_TO_LOAD = 5000;

  private _state: State = 'idle';
  private _active: WebViewRecord | undefined;
  private _opened = false;
  private _frame: HTMLIFrameElement | undefined;
  /** The open page, while the next one loads and opens. */
  private _previous: HTMLIFrameElement | undefined;
  /** Cancels what would end the current state: the load limit, the wait for the stage, or an animation. */
  private _cancelWait: (() => void) | undefined;
  private _showTime: Delay | undefined;

  constructor(
    private readonly _application: HTMLElement,
    private readonly _main: HTMLElement,
    private readonly _web: HTMLElement,
    private readonly _padding: Padding,
  ) {
    super();
  }

  get active(): WebViewRecord | undefined {
    return this._active;
  }

  get opened(): boolean {
    return this._opened;
  }

  get switching(): boolean {
    return this._state === 'opening' || this._state === 'closing';
  }

  get loading(): boolean {
    return this._state === 'loading' || this._state === 'settling';
  }

  /** True if the page takes no more input. */
  get locked(): boolean {
    return this._frame?.style.pointerEvents === 'none';
  }

  navigate(target: string | WebViewRecord): void {
    if (this._state === 'closing') this.closed();
    this._showTime?.destructor();
    const record = (this._active = typeof target === 'string' ? { url: target } : target);
    record.overlay ??= WebViewOverlay.CLOSE;
    record.animation ??= WebViewSwitch.FRONT;
    if (this._frame && (this.loading || this.switching)) {
      if (!this.switching) this.place();
      // The lock belonged to the previous page.
      this._frame.style.pointerEvents = '';
      this._frame.src = record.url;
      return;
    }
    if (this._state === 'open') {
      this._previous = this._frame!;
      this._previous.style.zIndex = String(Number(this._web.style.zIndex) - 2);
    } else {
      this._frame?.remove();
    }
    this.log(`Load start ${withoutOtp(JSON.stringify(record))}`);
    this.callEvent(WebCall.START_LOADING);
    this.load(record.url);
    if (record.showTime) {
      this._showTime = Delay.wait(record.showTime, () => {
        this.log('Show time is over!');
        this.callEvent(WebCall.SHOW_TIME_IS_OVER, record.action);
      });
    }
    WindowMessageService.instance.addEvent(SimpleCall.ACTION, this.eventListenerMessage, this);
    this.callEvent(WebCall.PREPARE, record);
  }

  /**
   * Opens a page that was loaded with the animation "manual", or lets it open after loading. Returns false if
   * the page can't be shown.
   */
  open(animation: WebViewSwitch): boolean {
    if (this._active?.animation === WebViewSwitch.MANUAL) {
      this._active.animation = animation;
      // The frame is already open, or opening, with the previous page.
      if (this._state === 'opening' || this._state === 'open') return true;
      this.place();
      if (this._state === 'held') this.openView();
    }
    return !!this._active && this._state !== 'failed';
  }

  close(animation?: WebViewSwitch): void {
    const record = this._active;
    if (!record || this._state === 'closing') return;
    const own = record.animation!;
    animation ??= record.close ?? CLOSES_AS[own] ?? own;
    this.lock();
    WindowMessageService.instance.removeEvent(SimpleCall.ACTION, this.eventListenerMessage, this);
    if (this.loading || own === WebViewSwitch.MANUAL) {
      this.enter('idle');
      this.callEvent(WebCall.STOP_LOADING);
      this.log('Canceled and removed');
      return this.closed();
    }
    this.log('Start switch to close');
    this.enter('closing');
    this.dropPrevious();
    if (animation === WebViewSwitch.INSTANTLY) this.closed();
    else this.play(closing([this._frame!, this._web], this._main, animation), () => this.closed());
  }

  /** Keeps the page, but takes no more input, and cancels its automatic closing. */
  lock(): void {
    this._showTime?.destructor();
    if (this._frame) this._frame.style.pointerEvents = 'none';
  }

  resize(): void {
    const { top, right, bottom, left } = this._padding;
    for (const frame of [this._frame, this._previous]) {
      if (!frame) continue;
      frame.style.width = `${innerWidth - left - right}px`;
      frame.style.height = `${innerHeight - top - bottom}px`;
      frame.style.margin = `${top}px ${right}px ${bottom}px ${left}px`;
    }
    if (this.loading || this._state === 'held' || this._state === 'failed') this.place();
  }

  private enter(state: State, cancelWait?: () => void): void {
    this._cancelWait?.();
    this._state = state;
    this._cancelWait = cancelWait;
  }

  private play(timeline: gsap.core.Timeline, then: () => void): void {
    this._cancelWait = () => timeline.kill();
    timeline.eventCallback('onComplete', then);
  }

  private load(url: string): void {
    const frame = (this._frame = document.createElement('iframe'));
    const listening = new AbortController();
    const limit = Delay.wait(FullscreenWebView.TIME_TO_LOAD, () => {
      this.log(`Load interrupted (${FullscreenWebView.TIME_TO_LOAD} ms)`);
      this.loaded();
    });
    this.enter('loading', () => (limit.destructor(), listening.abort()));
    const options = { capture: true, signal: listening.signal };
    frame.addEventListener('load', () => this.frameLoaded(), options);
    frame.addEventListener('error', () => this.frameFailed(), options);
    // Add the listener for each page that the frame loads.
    frame.addEventListener('load', () => hearEscape(frame));
    // Every site in the frame can read the frame's name, so it must contain no one-time code.
    frame.name = withoutOtp(url);
    frame.allow = "fullscreen 'none'";
    frame.setAttribute(
      'sandbox',
      SANDBOX + (AppInfo.os('ios') ? ' allow-storage-access-by-user-activation' : ''),
    );
    frame.style.cssText = `position:absolute;top:0;left:0;border:0;z-index:${Number(this._web.style.zIndex) - 1}`;
    frame.src = url;
    this._application.append(frame);
    WindowMessageService.instance.expect(frame.contentWindow);
    this.resize();
  }

  private frameLoaded(): void {
    this.log('Load complete');
    const settled = Await.wait(() => this.loaded());
    this.enter('settling', () => settled.destructor());
  }

  private frameFailed(): void {
    this.log('Load failed');
    this.enter('failed');
    this.callEvent(WebCall.STOP_LOADING);
  }

  private loaded(): void {
    this.enter('held');
    this.callEvent(WebCall.STOP_LOADING);
    if (this._state === 'held' && this._active?.animation !== WebViewSwitch.MANUAL) this.openView();
  }

  /** The elements that move when the page opens. The overlay doesn't move when one page replaces another. */
  private get coming(): HTMLElement[] {
    return this._previous ? [this._frame!] : [this._frame!, this._web];
  }

  private place(): void {
    placeToOpen(this.coming, this._main, this._active!.animation!);
  }

  private openView(): void {
    this.log('Start switch to open');
    this.enter('opening');
    const animation = this._active!.animation!;
    const done = () => {
      this.log('Opened');
      this.enter('open');
      settle(this._frame!, this._web);
      this.dropPrevious();
      this._opened = true;
      this.takeKeys();
      this.callEvent(WebCall.OPENED);
      this.callEvent(WebCall.STOP_SWITCHING);
    };
    if (animation === WebViewSwitch.INSTANTLY) done();
    else this.play(opening(this.coming, this._previous ?? this._main, animation), done);
  }

  /**
   * Gives the keyboard focus to the page, but only if the client can still hear Escape there. A page of
   * another site gets the focus by a click or Tab.
   */
  private takeKeys(): void {
    if (!AppInfo.handheld) this._frame?.contentDocument?.defaultView?.focus();
  }

  private closed(): void {
    const record = this._active;
    const animated = this._state === 'closing';
    this.enter('idle');
    if (animated) {
      this.log('Removed');
      this.callEvent(WebCall.STOP_SWITCHING);
    }
    this._opened = false;
    this._frame?.remove();
    this._active = this._frame = undefined;
    this.dropPrevious();
    settle(this._main, this._web);
    this.callEvent(WebCall.CLOSED, record);
  }

  private dropPrevious(): void {
    this._previous?.remove();
    this._previous = undefined;
  }

  private eventListenerMessage(_type: string, _target: unknown, message: WindowMessage): void {
    const own = [this._frame, this._previous].some(frame => frame?.contentWindow === message.source);
    if (own) this.callEvent(WebCall.ACTION, { action: SimpleCall.MESSAGE, message });
  }

  private log(text: string): void {
    QVLog.info(`[web][webview] ${text}`, this);
  }
}

Interfaces.mark(FullscreenWebView, 'IWebView');
