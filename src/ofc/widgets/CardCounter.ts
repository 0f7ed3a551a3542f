/*
 * Rolls a number over two containers when the `count` param changes: "current" sinks and fades out
 * while "previous" drops in from above with the new value. A roll ends in rest(), which copies
 * `count` to `currentCount` and puts both containers back, so that the next roll starts from the
 * same positions.
 */
import { gsap } from 'gsap';
import { CompositeComponent } from '../../composite/component/CompositeComponent';
import { Resolution } from '../../display/stage/Resolution';

const HIDDEN = -1;

/** Number of cards. Animates the change from the old value to the new one. */
export class CardCounter extends CompositeComponent {
  private timeline: gsap.core.Timeline | undefined;

  override destructor(): void {
    this.timeline?.kill();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.rest();
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    if (keys.has('count')) this.roll();
  }

  private roll(): void {
    const { params } = this;
    const [current, previous] = [this.containers.get('current'), this.containers.get('previous')];
    // A killed timeline doesn't call onComplete, so after an interrupted roll `currentCount` still
    // has the value from before it.
    this.timeline?.kill();
    if (params.count === HIDDEN || params.currentCount === HIDDEN || !current || !previous)
      return this.rest();
    // A height of 50 gives a shift of 30: "previous" starts at -30, and "current" leaves towards
    // 15.
    const shift = (this.height * 3) / 5;
    params.previousCount = params.count;
    Object.assign(current, { y: 0, alpha: 1 });
    Object.assign(previous, { y: -shift, alpha: 0 });
    this.timeline = gsap
      .timeline({ onComplete: () => this.rest() })
      .to(current, { y: shift / 2, alpha: 0, duration: 0.18, ease: 'power2.in' }, 0)
      .to(previous, { y: 0, alpha: 1, duration: 0.22, ease: 'back.out(1.4)' }, 0.02);
    Resolution.registerAnimation(this.timeline);
  }

  private rest(): void {
    const { params, containers } = this;
    params.currentCount = params.count;
    Object.assign(containers.get('current') ?? {}, { y: 0, alpha: Number(params.count !== HIDDEN) });
    Object.assign(containers.get('previous') ?? {}, { y: 0, alpha: 0 });
  }
}
