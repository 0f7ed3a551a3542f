import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { TimeTracer } from '../../core/log/TimeTracer';
import { StringUtils } from '../../core/utils/StringUtils';
import { letTapPass } from '../../display/input/letTapPass';
import { Frame } from '../../display/stage/Frame';
import { Resolution } from '../../display/stage/Resolution';
import type { AnimatedWindow, IDialogAnimation } from './IDialog';

export const OPEN_TRACE = 'Dialog Open';

interface Window extends AnimatedWindow {
  readonly id: string;
  readonly animation: IDialogAnimation | undefined;
  readonly parent: unknown;
  clickable: boolean;
  centerPosition(): void;
  onOpenComplete(): void;
  onCloseComplete(): void;
}

/** Shows and hides a dialog. Only one wait or animation runs at a time, and the latest request wins. */
export class DialogTransition {
  private _wait: Frame | undefined;

  constructor(private readonly _dialog: Window) {}

  cancel(): void {
    this._wait?.destructor();
    this._wait = undefined;
    this._dialog.animation?.stop(this._dialog.name);
  }

  /** Waits two frames, so that the content can be drawn and measured. */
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

  private startOpen(instantly: boolean): void {
    const dialog = this._dialog;
    const { animation } = dialog;
    TimeTracer.cut(OPEN_TRACE, 'Frames redraw');
    const times = TimeTracer.stop(OPEN_TRACE);
    if (AppInfo.debugLaunch) QVLog.info(StringUtils.blockComments(dialog.id, times), dialog);
    dialog.centerPosition();
    dialog.visible = true;
    if (instantly || !animation) {
      dialog.alpha = dialog.scaleX = dialog.scaleY = 1;
      this.takeTaps();
      dialog.onOpenComplete();
      return;
    }
    // Draw the dialog once outside the screen. This uploads its textures before the animation starts.
    const left = dialog.x;
    const outside = (dialog.x = Math.round(-2 * Resolution.width));
    this.after(2, () => {
      // Don't move the dialog if a change of the stage's size has already done so.
      if (dialog.x === outside) dialog.x = left;
      this.takeTaps();
      animation.open(dialog, () => dialog.onOpenComplete());
    });
  }

  /** Accepts taps from now on, because the player can see the dialog. */
  private takeTaps(): void {
    this._dialog.clickable = true;
    letTapPass(this._dialog);
  }

  private after(frames: number, step: () => void): void {
    this.cancel();
    this._wait = Frame.wait(frames, step);
  }
}
