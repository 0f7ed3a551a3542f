/*
 * Shows a signed amount under a plate, fading in and, on request, out again. Each call of play
 * ends the previous run, sets the text, measures and places the label, and then starts a new
 * timeline. That timeline is the one piece of state, and it has to be killed before the label is
 * reused or destroyed.
 */
import { gsap } from 'gsap';
import type { Container } from 'pixi.js';
import { Resolution } from '../../display/stage/Resolution';
import { FormatService } from '../../format/FormatService';
import { GroundLabel } from '../../framework/components/GroundLabel';
import type { Spot } from '../contracts';

const [FADE, STAY] = [0.2, 0.4];

/** Briefly shows the amount that a seat has won or paid, below the player's plate. */
export class CapChangeLabel extends GroundLabel {
  static readonly BALLON_LABEL_FORMAT = 'ballonFontsStyle.balanceChange';
  static readonly LABEL_OFFSET_TO_TOP = 2;

  private timeline: gsap.core.Timeline | undefined;

  constructor() {
    super();
    this.format = CapChangeLabel.BALLON_LABEL_FORMAT;
    // Needs a background, because it is above cards.
    this.skin = 'capChange';
    this.style = 'ballon';
    this.isAutoSize = true;
    this.clickable = false;
  }

  /**
   * Kill the timeline first, so that no tween changes the alpha of a destroyed label.
   */
  override destructor(): void {
    this.timeline?.kill();
    super.destructor();
  }

  /** Shows an amount. Stays visible without `onGone`. */
  play(layer: Container, plate: Spot, amount: number, mode: string, onGone?: () => void): void {
    // The amount is formatted without its sign, so the sign is added here. Zero gets none.
    const sign = amount > 0 ? '+' : amount < 0 ? '-' : '';
    this.stop();
    this.label = sign + FormatService.format('currency', Math.abs(amount), mode);
    this.alpha = 0;
    layer.addChild(this);
    // Draw the new text before placing the label, because placeUnder reads its width and height.
    this.redraw();
    this.placeUnder(plate);
    this.timeline = gsap.timeline({ defaults: { duration: FADE, ease: 'none' } }).to(this, { alpha: 1 });
    // The whole run takes 0.8 seconds: 0.2 to fade in, 0.4 to stay and 0.2 to fade out.
    if (onGone) this.timeline.to(this, { alpha: 0, delay: STAY, onComplete: onGone });
    Resolution.registerAnimation(this.timeline);
  }

  /**
   * A killed timeline does not complete, so onGone is not called for a run that is stopped early.
   */
  stop(): void {
    this.timeline?.kill();
    this.removeFromParent();
  }

  placeUnder({ x, y, width, height }: Spot): void {
    // With the pivot in the middle, the position below is the label's centre. For a plate at y 20
    // with height 30 and a label 16 high, the centre is at 56 and the top at 48, so the label
    // overlaps the plate by 2.
    this.pivot.set(Math.round(this.width / 2), Math.round(this.height / 2));
    this.setPosition(
      Math.round(x + width / 2),
      Math.round(y + height + this.height / 2 - CapChangeLabel.LABEL_OFFSET_TO_TOP),
    );
  }
}
