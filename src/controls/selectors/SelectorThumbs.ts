/*
 * Moves a marker to the selected icon by a jump, a slide, or a cross-fade between two thumbs. Each
 * of these starts with `killTweens`, so a new movement replaces the running one. In a cross-fade
 * the spare thumb appears at the new place while the current one fades out, and the two swap roles
 * at the end.
 */
import { gsap } from 'gsap';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { Content } from '../../framework/components/Content';
import type { Extent } from './iconGrid';

const SMALL = 0.3;

/** Frame with a badge in its lower right corner. */
class Thumb extends Content {
  readonly frame = this.addChild(new Background());
  readonly badge = new Background();
  private _badgeScale = 1;

  get badgeScale(): number {
    return this._badgeScale;
  }

  /**
   * One property for both axes, so that a tween can animate them together.
   */
  set badgeScale(value: number) {
    this.badge.scaleX = this.badge.scaleY = this._badgeScale = value;
  }
}

/**
 * Marker for the selected icon of a selector. There are two, so that one can fade in while the other fades
 * out.
 */
export class SelectorThumbs {
  tweenTime = 0.2;
  private _thumb = new Thumb();
  private _spare = Object.assign(new Thumb(), { visible: false });
  /** True while the second marker replaces the first one. */
  private _fading = false;

  get both(): readonly Thumb[] {
    return [this._thumb, this._spare];
  }

  setSkins(frame: string, badge: string): void {
    for (const thumb of this.both) {
      thumb.clickable = false;
      thumb.frame.skin = frame;
      thumb.badge.skin = badge;
      if (badge) thumb.addChild(thumb.badge);
    }
  }

  setSize({ width, height }: Extent, badge: Extent): void {
    for (const thumb of this.both) {
      thumb.frame.setSize(width, height);
      thumb.badge.setSize(badge.width, badge.height);
      // The pivot in the centre makes the badge scale around its middle. With a frame of 100 and a
      // badge of 22, the centre lies at 89 and the badge ends at 100.
      thumb.badge.pivot.set(badge.width / 2, badge.height / 2);
      thumb.badge.setPosition(width - badge.width / 2, height - badge.height / 2);
    }
  }

  jump(x: number, y: number): void {
    this.killTweens();
    Object.assign(this._thumb, { x, y, visible: true, alpha: 1, badgeScale: 1 });
  }

  /** Updates the position after the icons have moved. */
  follow(x: number, y: number): void {
    // During a fade the new place belongs to the spare thumb. A running slide is cut short by the
    // jump.
    if (this._fading) this._spare.setPosition(x, y);
    else if (this._thumb.x !== x || this._thumb.y !== y) this.jump(x, y);
  }

  hide(): void {
    this.killTweens();
    this._thumb.visible = false;
  }

  appear(x: number, y: number): void {
    this.killTweens();
    this.fadeIn(this._thumb, x, y);
  }

  shift(x: number, y: number): void {
    this.killTweens();
    // Opacity and scale are included because a stopped fade may have left them halfway.
    this.tween(this._thumb, { x, y, alpha: 1, badgeScale: 1 });
  }

  fade(x: number, y: number): void {
    this.killTweens();
    // Must follow `killTweens`, which clears the flag.
    this._fading = true;
    this.fadeIn(this._spare, x, y);
    this.tween(this._thumb, {
      alpha: 0,
      badgeScale: SMALL,
      onComplete: () => this.onFadeAnimationComplete(),
    });
  }

  killTweens(): void {
    // Killed tweens don't run `onComplete`, so an interrupted fade doesn't swap the thumbs.
    gsap.killTweensOf(this.both);
    this._fading = this._spare.visible = false;
  }

  private onFadeAnimationComplete(): void {
    [this._thumb, this._spare] = [this._spare, this._thumb];
    this._fading = this._spare.visible = false;
  }

  private fadeIn(thumb: Thumb, x: number, y: number): void {
    Object.assign(thumb, { x, y, visible: true, alpha: 0, badgeScale: SMALL });
    this.tween(thumb, { alpha: 1, badgeScale: 1 });
  }

  private tween(thumb: Thumb, goal: gsap.TweenVars): void {
    Resolution.registerAnimation(gsap.to(thumb, { ...goal, duration: this.tweenTime, ease: 'sine.out' }));
  }
}
