/*
 * Tweens only the alpha of a dialog, to 1 for opening and to 0 for closing, through the inherited
 * `play`, which also receives the `complete` callback. Opening starts from alpha 0, whatever the
 * value was before.
 */
import type { AnimatedWindow } from './IDialog';
import { TweenedDialogAnimation } from './TweenedDialogAnimation';

/** Fades a dialog in and out without moving it. */
export class DialogAnimationFade extends TweenedDialogAnimation {
  /** In seconds. */
  static readonly TIME_OPEN = 0.2;
  static readonly TIME_CLOSE = 0.12;

  open(dialog: AnimatedWindow, complete?: () => void): void {
    dialog.visible = true;
    dialog.alpha = 0;
    const duration = DialogAnimationFade.TIME_OPEN;
    this.play({ dialog, complete }, true, { alpha: 1, duration, ease: 'sine.out' });
  }

  close(dialog: AnimatedWindow, complete?: () => void): void {
    const duration = DialogAnimationFade.TIME_CLOSE;
    this.play({ dialog, complete }, false, { alpha: 0, duration, ease: 'sine.in' });
  }
}
