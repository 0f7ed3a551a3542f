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

/** Hidden input of the page that has the on-screen keyboard. */
export interface KeyboardInput {
  readonly name: string;
  /** In page pixels. */
  readonly style: { readonly top: string; readonly height: string };
}

/** Keeps the focused input visible while an on-screen keyboard covers a part of the page. */
export class SoftKeyboard {
  /** Space below a focused input, in page pixels. */
  static readonly ADDITION_KEYBOARD_OFFSET = 45;

  private _input: KeyboardInput | undefined;
  private _pressed = false;
  private _closing = false;
  private readonly _presses = new Subscriptions(this);

  constructor(
    private readonly _stage: CanvasStage,
    private readonly _state: SizingState,
  ) {}

  /**
   * True while `hide` waits for the end of a press. The stage must not move before that, because the press
   * would end on another element.
   */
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

  /** Returns true if there was a keyboard to hide. */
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

  /** Moves the stage up until the input is visible above the keyboard. */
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

  /** Tracks the visible part of the page, because the browser scrolls it to the focused element. */
  watchScroll(on: boolean): void {
    const viewport = window.visualViewport;
    if (on) viewport?.addEventListener('scroll', this.eventListenerViewportScroll);
    else viewport?.removeEventListener('scroll', this.eventListenerViewportScroll);
  }

  /** Tracks presses. Its listeners run before those of the editor. */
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
