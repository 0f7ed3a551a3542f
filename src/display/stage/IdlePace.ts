import { Interfaces } from '../../core/events/Interfaces';
import type { CanvasStage } from './CanvasStage';

/** Tween or timeline of the animation library. */
export interface PacedTween {
  data?: unknown;
  totalProgress(): number;
  totalDuration(): number;
  delay(): number;
}

/** Clip that reports whether it is playing (`IIsPlaying`). */
export interface PacedClip {
  isPlaying(): boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IIsPlaying: PacedClip;
  }
}

/** Reduces the frame rate of idle windows if several windows are open. */
export class IdlePace {
  private _counter = 0;
  private _maxCounterValue = 30;
  private readonly _animations: (PacedTween | PacedClip)[] = [];

  /** Keeps the normal frame rate while the tween or clip is playing. */
  register(animation: PacedTween | PacedClip): void {
    if (!Interfaces.check(animation, 'IIsPlaying')) {
      animation.data ??= Date.now() + (animation.delay() + animation.totalDuration()) * 1500;
    }
    if (!this._animations.includes(animation)) this._animations.push(animation);
  }

  /** Makes sure that the next frame is drawn. */
  wake(): void {
    this._counter = 0;
  }

  setFPS(value: number): void {
    this._maxCounterValue = Math.max(1, Math.trunc(60 / value));
  }

  /** Returns true if this frame isn't drawn. */
  skips(stage: CanvasStage): boolean {
    if (!stage.multiWindowRender) return false;
    const animations = this._animations;
    for (let i = animations.length - 1; i >= 0; i--) if (finished(animations[i]!)) animations.splice(i, 1);
    if (stage.animationEnabled || animations.length) return false;
    if (--this._counter > 0) return true;
    this._counter = this._maxCounterValue;
    return false;
  }
}

function finished(animation: PacedTween | PacedClip): boolean {
  if (Interfaces.check(animation, 'IIsPlaying')) return !animation.isPlaying();
  const tween = animation as PacedTween;
  return tween.totalProgress() === 1 || (typeof tween.data === 'number' && tween.data < Date.now());
}
