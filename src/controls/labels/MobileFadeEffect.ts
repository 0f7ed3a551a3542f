import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from '../../display/stage/Resolution';

/** Fades a display object in, or fades it out and hides it. Raises "complete". */
export class MobileFadeEffect extends EventCaller {
  private _target: Container | undefined;
  private _tween: gsap.core.Tween | undefined;

  /** `duration` is in seconds. */
  constructor(
    public visible = true,
    public duration = 0.2,
  ) {
    super();
  }

  execute(target: Container | null | undefined): void {
    this.interrupt();
    this._target = target ?? undefined;
    if (target) gsap.killTweensOf(target, 'alpha');
    if (!target?.width || !target.height) {
      this.onComplete();
      return;
    }
    target.visible = true;
    target.alpha = this.visible ? 0 : 1;
    const onComplete = () => this.onComplete();
    this._tween = gsap.to(target, {
      alpha: this.visible ? 1 : 0,
      duration: this.duration,
      ease: 'none',
      onComplete,
    });
    Resolution.registerAnimation(this._tween);
  }

  /** Stops the fade and keeps the current look of the target. */
  interrupt(): void {
    this._tween?.kill();
    this._tween = this._target = undefined;
  }

  applyStartState(target: Container): void {
    target.visible = !this.visible;
  }

  applyEndState(target: Container): void {
    target.visible = this.visible;
  }

  onComplete(): void {
    const target = this._target;
    this.interrupt();
    if (target) {
      this.applyEndState(target);
      // If the object has no size, there is no fade. It may still be transparent from an earlier one.
      if (this.visible) target.alpha = 1;
    }
    this.callEvent(SimpleCall.COMPLETE);
  }
}
