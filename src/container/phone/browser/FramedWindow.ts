/*
 * Shows a web page in a frame and passes its messages on as events of this object. They arrive on
 * two paths: the page posts to its parent window, or a script calls the channel object that
 * `executeScript` puts into the page. Both end in `tell`, so listeners get the same kind of event.
 * `close` ends the window's listener, takes the frame away and raises "exit".
 */
import type { NativeWindow } from '../Native';

/**
 * In-app browser for tests in a desktop browser: a frame over the whole page, with a close button above it.
 */
export class FramedWindow extends EventTarget implements NativeWindow {
  private readonly _sheet = document.createElement('div');
  private readonly _frame = document.createElement('iframe');
  private readonly _closed = new AbortController();

  constructor(address: string) {
    super();
    const close = Object.assign(document.createElement('button'), { id: 'closeWindow', textContent: '✕' });
    close.style.cssText =
      'height:44px;padding:0 16px;border:0;background:#010101;color:#fff;text-align:right';
    close.addEventListener('click', () => this.close());
    this._frame.style.cssText = 'flex:1;border:0;background:#fff';
    this._frame.src = address;
    this._frame.addEventListener('load', () => this.dispatchEvent(new Event('loadstop')));
    this._sheet.style.cssText = 'position:fixed;inset:0;z-index:2000;display:flex;flex-direction:column';
    this._sheet.append(close, this._frame);
    document.body.append(this._sheet);
    // The window hears messages from other frames too, so the source is compared with this frame.
    const hear = ({ source, data, origin }: MessageEvent) =>
      source === this._frame.contentWindow && this.tell(data, origin);
    window.addEventListener('message', hear, { signal: this._closed.signal });
  }

  executeScript({ code }: { code: string }): void {
    try {
      const inside = this._frame.contentWindow as Window & typeof globalThis;
      const postMessage = (data: unknown) => this.tell(data, inside.origin);
      // Set again before each script, because a newly loaded page can have a new global object.
      Object.assign(inside, { containerChannel: { postMessage } });
      inside.eval(code);
    } catch {
      // Scripts can't run in pages of other origins. These pages can still post messages to their parent.
    }
  }

  close(): void {
    // The signal is also the "closed" flag. Without this check, a second call would raise "exit"
    // again.
    if (this._closed.signal.aborted) return;
    this._closed.abort();
    this._sheet.remove();
    this.dispatchEvent(new Event('exit'));
  }

  private tell(data: unknown, origin: string): void {
    this.dispatchEvent(new MessageEvent('message', { data, origin }));
  }
}
