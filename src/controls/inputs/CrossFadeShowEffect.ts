import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';

/** The axis for each direction of movement, and the side from which the element comes. */
const COMES_FROM: Partial<Record<string, readonly ['x' | 'y', number]>> = {
  top: ['y', 1],
  bottom: ['y', -1],
  left: ['x', 1],
  right: ['x', -1],
};

/** Fades an element in while it slides into its position. Times are in seconds. */
export class CrossFadeShowEffect {
  private readonly _tweens = new Map<Container, gsap.core.Tween>();

  constructor(
    private readonly _time = 0.1,
    private readonly _direction = '',
    private readonly _distance = 0,
    private readonly _delay = 0,
  ) {}

  destructor(): void {}

  show(element: Container): void {
    this.interrupt(element);
    element.alpha = 0;
    element.visible = true;
    const values: gsap.TweenVars = { alpha: 1, duration: this._time, delay: this._delay, ease: 'none' };
    const [axis, side = 0] = COMES_FROM[this._direction] ?? [];
    if (axis) {
      values[axis] = element[axis];
      element[axis] += side * this._distance;
    }
    this._tweens.set(element, gsap.to(element, { ...values, onComplete: () => this.interrupt(element) }));
  }

  hide(element: Container): void {
    this.interrupt(element);
    element.visible = false;
  }

  /** Stops the effect and makes the element opaque. With `finish`, also moves it to its final position. */
  interrupt(element: Container, finish = false): void {
    const tween = this._tweens.get(element);
    if (!tween) return;
    this._tweens.delete(element);
    if (finish) tween.progress(1);
    tween.kill();
    element.alpha = 1;
  }
}

Interfaces.mark(CrossFadeShowEffect, 'IDestructor');
