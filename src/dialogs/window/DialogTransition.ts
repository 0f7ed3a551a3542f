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

/** Brings a dialog into view and out of it. One wait or one animation runs at a time: the latest request wins. */
export class DialogTransition {
  private _wait: Frame | undefined;

  constructor(private readonly _dialog: Window) {}

  cancel(): void {
    this._wait?.destructor();
    this._wait = undefined;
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
    // Drawn once outside the screen, its textures are uploaded before the animation needs its frames.
    const left = dialog.x;
    const outside = (dialog.x = Math.round(-2 * Resolution.width));
    this.after(2, () => {
      // A new size of the stage has placed it anew.
      if (dialog.x === outside) dialog.x = left;
      this.takeTaps();
      animation.open(dialog, () => dialog.onOpenComplete());
    });
  }

  /** Makes the dialog take taps from the moment at which the player can see it. */
  private takeTaps(): void {
    this._dialog.clickable = true;
    letTapPass(this._dialog);
  }

  private after(frames: number, step: () => void): void {
    this.cancel();
    this._wait = Frame.wait(frames, step);
  }
}
