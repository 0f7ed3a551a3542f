/*
 * Animates the scale of a display object with a GSAP timeline that has one tween per step. The
 * constructor fixes the start scale, the steps and the easing; `execute` builds a new timeline
 * from them and keeps it in `_tween`, where `interrupt` finds it. The start and end states are set
 * at once, without animation.
 */
import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from '../../display/stage/Resolution';

/** Animation of a display object. Raises "start" and "complete". */
export interface IAnimationEffect {
  applyStartState(target: Container): void;
  applyEndState(target: Container): void;
  execute(target: Container): void;
  interrupt(target?: Container): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IAnimationEffect: IAnimationEffect;
  }
}

type ScaleStep = readonly [scale: number, seconds: number];

/** Scales its target in several steps. */
export abstract class ScaleEffect extends EventCaller implements IAnimationEffect {
  private _tween: gsap.core.Timeline | undefined;

  constructor(
    private readonly _from: number,
    private readonly _steps: readonly ScaleStep[],
    private readonly _ease: string,
  ) {
    super();
  }

  applyStartState(target: Container): void {
    target.scale.set(this._from);
  }

  applyEndState(target: Container): void {
    // The last step decides the end scale: the steps [[1.2, 0.1], [1, 0.2]] end at 1.
    target.scale.set(this._steps.at(-1)?.[0]);
  }

  execute({ scale }: Container): void {
    // This stops just the timeline of this instance. Another effect may animate the same scale
    // object, which is why its tweens are killed separately.
    this.interrupt();
    // After a quick tap, the animation of the press may still run. It would set the final scale.
    gsap.killTweensOf(scale);
    const tween = (this._tween = gsap.timeline({ onComplete: () => this.callEvent(SimpleCall.COMPLETE) }));
    // A timeline plays appended tweens one after another, so the steps run in their array order.
    for (const [to, duration] of this._steps) tween.to(scale, { x: to, y: to, duration, ease: this._ease });
    Resolution.registerAnimation(tween);
    this.callEvent(SimpleCall.START);
  }

  interrupt(): void {
    this._tween?.kill();
    this._tween = undefined;
  }
}

Interfaces.mark(ScaleEffect, 'IAnimationEffect');
