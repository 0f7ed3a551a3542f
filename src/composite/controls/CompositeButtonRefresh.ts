/*
 * Spins the icon of a button for as long as it is disabled. State changes start and stop the
 * animation, and without an icon both do nothing.
 */
import { gsap } from 'gsap';
import { Container } from 'pixi.js';
import { ButtonState } from '../../display/objects/ButtonState';
import { Resolution } from '../../display/stage/Resolution';
import { CompositeButton } from './CompositeButton';

/**
 * One turn takes 0.4 s with a pause of 0.1 s, repeated without end until the tween is killed.
 */
const SPIN = { rotation: 2 * Math.PI, duration: 0.4, ease: 'sine.inOut', repeat: -1, repeatDelay: 0.1 };

/** Refresh button. It is disabled during the refresh, and its element "icon" spins meanwhile. */
export class CompositeButtonRefresh extends CompositeButton {
  override destructor(): void {
    // The endless tween must be ended while the icon can still be found.
    this.stop();
    super.destructor();
  }

  override drawState(current: string, previous?: string): void {
    if (previous === ButtonState.DISABLED) this.stop();
    if (current === ButtonState.DISABLED) this.start();
  }

  start(): void {
    const { icon } = this;
    if (!icon) return;
    // Prevents two spins on the same icon if start is called twice.
    gsap.killTweensOf(icon);
    Resolution.registerAnimation(gsap.to(icon, { ...SPIN }));
  }

  stop(): void {
    const { icon } = this;
    if (!icon) return;
    gsap.killTweensOf(icon);
    icon.rotation = 0;
  }

  get icon(): Container | undefined {
    return this.element('icon', Container);
  }
}
