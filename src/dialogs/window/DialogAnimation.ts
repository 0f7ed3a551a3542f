/*
 * Computes the start and end values for a dialog that grows or shrinks around its centre, and
 * leaves running the tween and calling `complete` to the inherited `play`. Both directions
 * register the result with `Resolution`.
 */
import { Resolution } from '../../display/stage/Resolution';
import type { AnimatedWindow } from './IDialog';
import { TweenedDialogAnimation } from './TweenedDialogAnimation';

const SMALL = 0.8;

/** Opens a dialog by scaling it up from its centre while it fades in. Closing reverses this. */
export class DialogAnimation extends TweenedDialogAnimation {
  /** In seconds. */
  static readonly TIME_OPEN = 0.36;
  static readonly TIME_CLOSE = 0.15;

  open(dialog: AnimatedWindow, complete?: () => void): void {
    // Read before the shift below, because the tween must end at this position.
    const { x, y, width, height } = dialog;
    dialog.visible = true;
    dialog.alpha = 0;
    // Scaling works from the top left corner, so the corner moves inwards: 80 for a width of 800.
    dialog.x += (width / 2) * (1 - SMALL);
    dialog.y += (height / 2) * (1 - SMALL);
    dialog.scaleX = dialog.scaleY = SMALL;
    const values = { alpha: 1, x, y, scaleX: 1, scaleY: 1 };
    const pace = { duration: DialogAnimation.TIME_OPEN, ease: 'power2.out' };
    Resolution.registerAnimation(this.play({ dialog, complete }, true, { ...values, ...pace }));
  }

  close(dialog: AnimatedWindow, complete?: () => void): void {
    const { width, height, scaleX, scaleY } = dialog;
    // From full scale this is the same shift as in `open`.
    const x = dialog.x + ((width * scaleX) / 2) * (scaleX - SMALL);
    const y = dialog.y + ((height * scaleY) / 2) * (scaleY - SMALL);
    const values = { alpha: 0, x, y, scaleX: SMALL, scaleY: SMALL };
    const pace = { duration: DialogAnimation.TIME_CLOSE, ease: 'power2.in' };
    Resolution.registerAnimation(this.play({ dialog, complete }, false, { ...values, ...pace }));
  }
}
