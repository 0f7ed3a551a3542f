import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import type { AnimatedWindow, IDialogAnimation } from './IDialog';

interface Run {
  readonly dialog: AnimatedWindow;
  readonly complete: (() => void) | undefined;
}

/** Manages one running animation for each dialog. Only the latest animation of a dialog calls back. */
export abstract class TweenedDialogAnimation implements IDialogAnimation {
  private readonly _runs = new Map<string, Run>();

  destructor(): void {
    for (const name of this._runs.keys()) this.stop(name);
  }

  abstract open(dialog: AnimatedWindow, complete?: () => void): void;

  abstract close(dialog: AnimatedWindow, complete?: () => void): void;

  stop(name: string): void {
    const run = this._runs.get(name);
    if (!run) return;
    this._runs.delete(name);
    gsap.killTweensOf(run.dialog);
  }

  /** Animates the dialog to the given values. `visible` is its state at the end. */
  protected play(run: Run, visible: boolean, values: gsap.TweenVars): gsap.core.Tween {
    const { dialog } = run;
    this._runs.set(dialog.name, run);
    gsap.killTweensOf(dialog);
    return gsap.to(dialog, { ...values, onComplete: () => this.finish(dialog.name, visible) });
  }

  private finish(name: string, visible: boolean): void {
    const run = this._runs.get(name);
    if (!run) return;
    // Stop first, because the callback may start the next animation.
    this.stop(name);
    run.dialog.visible = visible;
    run.complete?.();
  }
}

Interfaces.mark(TweenedDialogAnimation, 'IDialogAnimation', 'IDestructor');
