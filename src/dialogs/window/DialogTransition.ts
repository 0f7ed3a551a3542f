import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { TimeTracer } from '../../core/log/TimeTracer';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { Frame } from '../../display/stage/Frame';
import { Resolution } from '../../display/stage/Resolution';
import type { AnimatedWindow, IDialogAnimation } from './IDialog';

/** From when it can be read. */
export const ARMING_MS = 300;
export const OPEN_TRACE = 'Dialog Open';

interface Window extends AnimatedWindow {
  readonly id: string;
  readonly animation: IDialogAnimation | undefined;
  readonly parent: unknown;
  readonly answersForGood: boolean;
  readonly clickable: boolean;
  /** Whether it takes touches, and looks so. */
  setReady(ready: boolean): void;
  centerPosition(): void;
  onOpenComplete(): void;
  onCloseComplete(): void;
}

/** Brings a dialog into view and out of it. One wait or one animation runs at a time: the latest request wins. */
export class DialogTransition {
  private _wait: Frame | undefined;
  private _arming: Delay | undefined;

  constructor(private readonly _dialog: Window) {}

  cancel(): void {
    this._wait?.destructor();
    this._wait = undefined;
    this._arming?.destructor();
    this._arming = undefined;
    this._dialog.animation?.stop(this._dialog.name);
  }

  /** The two frames let the content draw and measure itself. */
  open(instantly: boolean): void {
    this.after(2, () => this.startOpen(instantly));
  }

  close(instantly: boolean): void {
    const dialog = this._dialog;
    const { animation } = dialog;
    const complete = () => dialog.onCloseComplete();
    if (animation && !instantly && dialog.visible && dialog.parent) {
      this.after(2, () => animation.close(dialog, complete));
    } else {
      this.after(1, complete);
      dialog.visible = false;
    }
  }

  /** Takes no touch until what it says now can be read. */
  arm(): void {
    const dialog = this._dialog;
    dialog.setReady(false);
    this._arming?.destructor();
    this._arming = Delay.wait(ARMING_MS, () => dialog.setReady(true));
  }

  private startOpen(instantly: boolean): void {
    const dialog = this._dialog;
    const { animation } = dialog;
    TimeTracer.cut(OPEN_TRACE, 'Frames redraw');
    const times = TimeTracer.stop(OPEN_TRACE);
    if (AppInfo.debugLaunch) QVLog.info(StringUtils.blockComments(dialog.id, times), dialog);
    dialog.centerPosition();
    dialog.visible = true;
    // It comes by itself: a touch that was meant for what lies under it must not answer it.
    dialog.setReady(!dialog.answersForGood);
    const complete = () => {
      dialog.onOpenComplete();
      if (!dialog.clickable) this.arm();
    };
    if (instantly || !animation) {
      dialog.alpha = dialog.scaleX = dialog.scaleY = 1;
      complete();
      return;
    }
    // Drawn once outside the screen, its textures are uploaded before the animation needs its frames.
    const left = dialog.x;
    const outside = (dialog.x = Math.round(-2 * Resolution.width));
    this.after(2, () => {
      // A new size of the stage has placed it anew.
      if (dialog.x === outside) dialog.x = left;
      animation.open(dialog, complete);
    });
  }

  private after(frames: number, step: () => void): void {
    this.cancel();
    this._wait = Frame.wait(frames, step);
  }
}
