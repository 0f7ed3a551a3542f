import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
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

  constructor(
    private readonly _stage: CanvasStage,
    private readonly _state: SizingState,
  ) {}

  show(input: KeyboardInput): void {
    const state = this._state;
    this._input = input;
    state.focused = true;
    QVLog.info(`[window] Event show keyboard ${input.name}`, this);
    if (isIOSShell(readPlatform())) state.waitingForSafariResize = 10;
    state.waitingForScrollFix = -1;
  }

  /** Answers whether there was a keyboard to hide. */
  hide(): boolean {
    if (!this._input) return false;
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
    this._state.focused = false;
  }

  /** Lifts the stage until the input shows above the keyboard. */
  lift(reason: string): void {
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

  private readonly eventListenerViewportScroll = (): void => this.lift('viewport scroll');
}

const pixels = (text: string) => Number.parseFloat(text) || 0;
