import type { Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Resolution } from '../../display/stage/Resolution';

export interface HiddenInputListeners {
  blur(): void;
  keyDown(event: KeyboardEvent): void;
  /** The text or the selection may be another. */
  edited(): void;
  /** Only in the Android container, whose keyboard sends no Enter key. */
  textInput(event: InputEvent): void;
}

/** A browser tab on iOS scrolls the page for an input above this part of its height. */
const IOS_TOP = 0.29;

const isIOS = () => AppInfo.os('ios') || AppInfo.group('iPad');

/** The page's own text field behind an editor: off the screen, it takes the keyboard and holds the true text. */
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

  /** Only a shown input can be focused. */
  set shown(value: boolean) {
    this.element.style.visibility = value ? 'visible' : 'hidden';
    if (value) document.addEventListener('mousedown', this.keepFocus, true);
    else document.removeEventListener('mousedown', this.keepFocus, true);
  }

  get text(): string {
    return this.element.value.replaceAll('\r', '');
  }

  /** Writing ends a composition, so the same text isn't written. */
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

  /** Whether the selection grows at its start. */
  get backward(): boolean {
    return this.element.selectionDirection === 'backward';
  }

  select(start: number, end = start, backward = this.backward): void {
    if (start === this.start && end === this.end && backward === this.backward) return;
    this.element.setSelectionRange(start, end, backward ? 'backward' : 'forward');
  }

  /** In a browser on iOS the stage stays where it is, and the page must scroll to the input. */
  focus(): void {
    this.element.focus({ preventScroll: !isIOS() || AppInfo.isContainer });
  }

  /** On phones it lies at the height of the control, which the stage then keeps above the keyboard. */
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

  /** The page would give the focus to a pressed canvas; whether a press ends the typing is the editor's to say. */
  private readonly keepFocus = (event: Event): void => {
    if (event.target instanceof HTMLCanvasElement) event.preventDefault();
  };
}
