/*
 * Loops a gsap timeline that moves the "animated" part up and back while the "hand" part grows and
 * shrinks, then lets "animated" pulse. The screen starts hidden; `show` builds the timeline, and
 * `hide` undoes it. `_loop` holds the timeline and also tells whether it is running.
 */
import { gsap } from 'gsap';
import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { AutoLocaleMixin } from '../../controls/labels/AutoLocaleMixin';
import { RootContainer } from '../../display/objects/RootContainer';

/** Shows how to hide the browser's bars with a swipe, in browsers that have no other full-screen mode. */
export class SafariFSScreen extends AutoLocaleMixin(CompositeComponent) {
  private _loop: gsap.core.Timeline | undefined;

  constructor() {
    super();
    this.visible = false;
  }

  show(): void {
    // A second timeline would move the same objects at the same time.
    if (this._loop) return;
    const animated = this.containers.get('animated')!;
    const hand = this.element('hand', RootContainer)!;
    const glow = (alpha: number, ease: string) => ({ alpha, duration: 0.7, ease });
    Object.assign(animated, { y: 0, alpha: 1 });
    // One round takes 5.6 seconds: a pause until 1.2, up until 1.9, down from 2.1 to 2.5, then
    // four pulses of 0.7 from 2.8. "<" starts a tween together with the previous one.
    this._loop = gsap
      .timeline({ repeat: -1 })
      .to(animated, { y: -120, duration: 0.7, ease: 'sine.in' }, 1.2)
      .to(hand, { scaleX: 1.2, scaleY: 1.2, duration: 0.7, ease: 'sine.in' }, '<')
      .to(animated, { y: 0, duration: 0.4, ease: 'power1.out' }, '+=0.2')
      .to(hand, { scaleX: 1, scaleY: 1, duration: 0.4, ease: 'power1.out' }, '<')
      .to(animated, glow(0.7, 'sine.in'), '+=0.3')
      .to(animated, glow(1, 'sine.out'))
      .to(animated, glow(0.7, 'sine.in'))
      .to(animated, glow(1, 'sine.out'));
    this.visible = true;
  }

  hide(): void {
    this._loop?.revert();
    this._loop = undefined;
    this.visible = false;
  }

  override destructor(): void {
    // The timeline repeats forever, so stop it before its targets are destroyed.
    this._loop?.kill();
    super.destructor();
  }
}
