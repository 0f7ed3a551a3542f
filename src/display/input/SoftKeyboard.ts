import { AppInfo } from '../../core/environment/AppInfo';
import { EventCallPriority } from '../../core/events/EventCallPriority';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import { MouseCall } from '../objects/MouseCall';
import type { CanvasStage } from '../stage/CanvasStage';
import { isIOSShell } from '../stage/Platform';
import { readPlatform } from '../stage/readPlatform';
import type { SizingState } from '../stage/sizing';

/** The hidden page input that holds the soft keyboard. */
export interface KeyboardInput {
  readonly name: string;
  /** Top and height in page pixels. */
  readonly style: { readonly top: string; readonly height: string };
}

/** Keeps the focused input visible while a soft keyboard covers a part of the page. */
export class SoftKeyboard {
  /** Room kept free below a focused input, in page pixels. */
  static readonly ADDITION_KEYBOARD_OFFSET = 45;

  private _input: KeyboardInput | undefined;
  private _pressed = false;
  private _closing = false;
  private readonly _presses = new Subscriptions(this);

  constructor(
    private readonly _stage: CanvasStage,
    private readonly _state: SizingState,
  ) {}

  /** The press that ends the typing must find under the finger what it has begun on: `hide` waits for its end. */
  get closing(): boolean {
    return this._closing;
  }

  show(input: KeyboardInput): void {
    const state = this._state;
    this._input = input;
    this._closing = false;
    state.focused = true;
    this.followPresses();
    QVLog.info(`[window] Event show keyboard ${input.name}`, this);
    if (isIOSShell(readPlatform())) state.waitingForSafariResize = 10;
    state.waitingForScrollFix = -1;
  }

  /** Answers whether there was a keyboard to hide. */
  hide(): boolean {
    this._closing = !!this._input && this._pressed;
    if (!this._input || this._closing) return false;
    const state = this._state;
    const platform = readPlatform();
    this.forget();
    QVLog.info('[window] Event hide keyboard', this);
    if (isIOSShell(platform) || platform.safari) state.waitingForSafariResize = 20;
    else if (platform.handheld) state.waitingForScrollFix = 10;
    if (platform.android) state.waitingForAndroidResize = 10;
    return true;
  }

  forget(): void {
    this._input = undefined;
    this._state.focused = this._closing = this._pressed = false;
    this._presses.clear();
  }

  /** Lifts the stage until the input shows above the keyboard. */
  lift(reason: string): void {
    if (this._closing) return;
    const stage = this._stage;
    const input = this._input;
    if (!input) {
      this.watchScroll(false);
      stage.y = 0;
      return;
    }
    const { currentHeight, coreWidth, coreHeight } = this._state;
    const inputBottom = Math.min(
      SoftKeyboard.ADDITION_KEYBOARD_OFFSET + pixels(input.style.top) + pixels(input.style.height),
      currentHeight * stage.scaleY,
    );
    const viewport = AppInfo.isContainer ? null : window.visualViewport;
    const visibleBottom = viewport ? viewport.height + viewport.offsetTop : coreHeight;
    stage.y = Math.min(0, visibleBottom - inputBottom);
    const areas =
      `stage: ${stage.y}\nappVisibleArea: ${visibleBottom}\n` +
      `inputVisibleArea: ${inputBottom}\nnative: ${coreWidth}x${coreHeight}`;
    const title = `[window] Focused input resize locked '${reason}'`;
    QVLog.info(StringUtils.blockComments(title, areas), this);
  }

  /** The browser scrolls the visible part of the page to what has the focus. */
  watchScroll(on: boolean): void {
    const viewport = window.visualViewport;
    if (on) viewport?.addEventListener('scroll', this.eventListenerViewportScroll);
    else viewport?.removeEventListener('scroll', this.eventListenerViewportScroll);
  }

  /** Before the editor hears of them. */
  private followPresses(): void {
    const stage = this._stage;
    const press = () => void (this._pressed = true);
    const release = () => void (this._pressed = false);
    this._presses.clear();
    stage.addEvent(MouseCall.DOWN, press, this, EventCallPriority.FIRST_CALL);
    this._presses.add(() => stage.removeEvent(MouseCall.DOWN, press, this));
    this._presses.on(stage, { [MouseCall.UP]: release, [MouseCall.LEAVE]: release });
  }

  private readonly eventListenerViewportScroll = (): void => this.lift('viewport scroll');
}

const pixels = (text: string) => Number.parseFloat(text) || 0;
