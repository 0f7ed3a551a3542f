import type { Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Resolution } from '../../display/stage/Resolution';

export interface HiddenInputListeners {
  blur(): void;
  keyDown(event: KeyboardEvent): void;
  /** The text or the selection may have changed. */
  edited(): void;
  /** Only in the Android container, because its keyboard sends no Enter key. */
  textInput(event: InputEvent): void;
}

/** In a browser tab on iOS, the page scrolls if the input is above this fraction of its height. */
const IOS_TOP = 0.29;

const isIOS = () => AppInfo.os('ios') || AppInfo.group('iPad');

/** Hidden text field of the page for an editor. It receives the keyboard input and holds the real text. */
export class HiddenInput {
  readonly element: HTMLInputElement | HTMLTextAreaElement;
  private readonly _listening = new AbortController();

  constructor(password: boolean, listeners: HiddenInputListeners) {
    const element = (this.element = document.createElement(password ? 'input' : 'textarea'));
    const attributes = password
      ? { type: 'password', autocomplete: 'new-password' }
      : { autocomplete: 'off', autocorrect: 'off', autocapitalize: 'off', spellcheck: 'false' };
    for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, value);
    const phone = AppInfo.handheld;
    Object.assign(element.style, {
      position: 'fixed',
      top: '0px',
      height: '10px',
      width: phone ? '1050px' : '100vw',
      left: phone ? '-1100px' : '-100vw',
      boxSizing: 'border-box',
      visibility: 'hidden',
      zIndex: '-1',
      pointerEvents: 'none',
    });
    const on = <E>(type: string, listener: (event: E) => void) =>
      element.addEventListener(type, event => listener(event as E), { signal: this._listening.signal });
    on('blur', listeners.blur);
    on('keydown', listeners.keyDown);
    for (const type of ['keyup', 'input', 'compositionend']) on(type, listeners.edited);
    if (AppInfo.isContainer3D && AppInfo.os('android')) on('textInput', listeners.textInput);
  }

  destructor(): void {
    this._listening.abort();
    this.inPage = this.shown = false;
  }

  set inPage(value: boolean) {
    if (value) document.body.append(this.element);
    else this.element.remove();
  }

  /** Shows or hides the field. Only a visible field can have the focus. */
  set shown(value: boolean) {
    this.element.style.visibility = value ? 'visible' : 'hidden';
    if (value) document.addEventListener('mousedown', this.keepFocus, true);
    else document.removeEventListener('mousedown', this.keepFocus, true);
  }

  get text(): string {
    return this.element.value.replaceAll('\r', '');
  }

  /** Does nothing if the text is the same, because setting it ends a running composition. */
  set text(value: string) {
    if (value !== this.element.value) this.element.value = value;
  }

  set maxChars(value: number) {
    if (value > 0) this.element.maxLength = value;
    else this.element.removeAttribute('maxlength');
  }

  /** In code units. */
  get start(): number {
    return this.element.selectionStart ?? 0;
  }

  get end(): number {
    return this.element.selectionEnd ?? 0;
  }

  /** True if the caret is at the start of the selection. */
  get backward(): boolean {
    return this.element.selectionDirection === 'backward';
  }

  select(start: number, end = start, backward = this.backward): void {
    if (start === this.start && end === this.end && backward === this.backward) return;
    this.element.setSelectionRange(start, end, backward ? 'backward' : 'forward');
  }

  /** Focuses the field. In a browser on iOS the page must scroll to it, because the stage doesn't move. */
  focus(): void {
    this.element.focus({ preventScroll: !isIOS() || AppInfo.isContainer });
  }

  /**
   * On phones, moves the field to the height of the control. The stage then keeps the control above the
   * keyboard.
   */
  place(control: Container | null, roomBelow: number): void {
    if (!control || !AppInfo.handheld) return;
    let scale = 1;
    for (let object: Container | null = control; object; object = object.parent) scale *= object.scale.x;
    let top = control.getGlobalPosition().y - Resolution.stage.y;
    if (isIOS() && !AppInfo.browser.standalone && !AppInfo.isContainer) {
      top = Math.max(top, window.innerHeight * IOS_TOP);
    }
    this.element.style.top = `${top}px`;
    this.element.style.height = `${(control.height + roomBelow) * scale}px`;
  }

  /** Prevents the page from focusing a pressed canvas. The editor decides whether a press ends the typing. */
  private readonly keepFocus = (event: Event): void => {
    if (event.target instanceof HTMLCanvasElement) event.preventDefault();
  };
}
