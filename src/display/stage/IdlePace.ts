import { Interfaces } from '../../core/events/Interfaces';
import type { CanvasStage } from './CanvasStage';

/** A tween or timeline of the tween engine. */
export interface PacedTween {
  data?: unknown;
  totalProgress(): number;
  totalDuration(): number;
  delay(): number;
}

/** A clip that tells whether it still moves (`IIsPlaying`). */
export interface PacedClip {
  isPlaying(): boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IIsPlaying: PacedClip;
  }
}

/** With several windows open, one that nobody looks at is drawn on a few frames only. */
export class IdlePace {
  private _counter = 0;
  private _maxCounterValue = 30;
  private readonly _animations: (PacedTween | PacedClip)[] = [];

  /** Keeps the window drawing while the tween or clip runs. */
  register(animation: PacedTween | PacedClip): void {
    if (!Interfaces.check(animation, 'IIsPlaying')) {
      animation.data ??= Date.now() + (animation.delay() + animation.totalDuration()) * 1500;
    }
    if (!this._animations.includes(animation)) this._animations.push(animation);
  }

  /** Has the next frame drawn. */
  wake(): void {
    this._counter = 0;
  }

  setFPS(value: number): void {
    this._maxCounterValue = Math.max(1, Math.trunc(60 / value));
  }

  /** Whether this frame is left out. */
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
