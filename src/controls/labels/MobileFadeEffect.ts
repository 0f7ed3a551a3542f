import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from '../../display/stage/Resolution';

/** Fades a display object in, or out and hides it; raises "complete". */
export class MobileFadeEffect extends EventCaller {
  private _target: Container | undefined;
  private _tween: gsap.core.Tween | undefined;

  /** The duration is in seconds. */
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

  /** Leaves the target as it is. */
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
      // One that was too small to fade may still be transparent from the last time.
      if (this.visible) target.alpha = 1;
    }
    this.callEvent(SimpleCall.COMPLETE);
  }
}
