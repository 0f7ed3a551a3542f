/*
 * Replaces the fixed wait of the simple clip with a timeline of 1.5 seconds (0.3 in, 0.9 hold, 0.3
 * out) that ends by hiding the clip.
 */
import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { Resolution } from '../../display/stage/Resolution';
import { BallonClipSimple } from './BallonClipSimple';

const FADE = 0.3;
const HOLD = 0.9;

/** Fades in a text at a seat and fades it out after a while. */
export class BallonClipAnimated extends BallonClipSimple {
  private timeline: gsap.core.Timeline | undefined;

  override hide(): void {
    // Kill the timeline first, so that its completion can't hide a later text.
    this.timeline?.kill();
    this.timeline = undefined;
    super.hide();
  }

  protected override play(fields: readonly Container[]): void {
    for (const field of fields) field.alpha = 0;
    this.timeline = gsap
      .timeline({ defaults: { duration: FADE, ease: 'none' }, onComplete: () => this.hide() })
      .to([...fields], { alpha: 1 })
      .to([...fields], { alpha: 0, delay: HOLD });
    Resolution.registerAnimation(this.timeline);
  }
}
