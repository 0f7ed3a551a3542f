/*
 * Places a second skin over the button's icon and moves it up and down in an endless cycle.
 * configurate starts the cycle: a Delay runs out, a tween drives the lift setter, and the end of
 * the tween starts the next Delay. The arrow follows the icon: it is drawn after it, gets its size
 * and position in drawLayout, and is stored together with it.
 */
import { gsap } from 'gsap';
import { TButton } from '../../controls/buttons/TButton';
import { Delay } from '../../core/time/Delay';
import type { SkinObject } from '../../display/skins/SkinObject';

const LEG_SECONDS = 0.4;

/** Button with an arrow over its icon, which bounces from time to time. */
export class InstallButton extends TButton {
  static readonly INITIAL_ANIMATION_DELAY = 2000;
  static readonly ANIMATION_INTERVAL = 5000;

  private _arrow = '';
  private _arrowEntity: SkinObject | undefined;
  private _lift = 0;
  private _bounce: gsap.core.Tween | undefined;
  private _pause: Delay | undefined;

  override destructor(): void {
    this._bounce?.kill();
    this._pause?.destructor();
    this.storeArrow();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this.bounceAfter(InstallButton.INITIAL_ANIMATION_DELAY);
  }

  /** Name of the arrow's skin. */
  get arrow(): string {
    return this._arrow;
  }

  set arrow(value: string) {
    if (value === this._arrow) return;
    this._arrow = value;
    this.invalidateLook();
  }

  /** Distance of the arrow above the icon. */
  get lift(): number {
    return this._lift;
  }

  set lift(value: number) {
    this._lift = value;
    const icon = this._iconEntity;
    if (icon) this._arrowEntity?.setPosition(icon.x, icon.y - value);
  }

  override storeIcon(drawsStates: boolean): void {
    super.storeIcon(drawsStates);
    this.storeArrow();
  }

  override drawStylesIcon(): void {
    super.drawStylesIcon();
    if (!this._arrow || !this._iconVisible) return;
    const arrow = (this._arrowEntity = this.getSkin(this._arrow, this.getStateToDraw()));
    if (!arrow) return;
    arrow.clickable = false;
    this._container.addElement(arrow);
  }

  override drawLayout(): void {
    super.drawLayout();
    const icon = this._iconEntity;
    if (icon) this._arrowEntity?.setSize(icon.width, icon.height);
    // The value doesn't change here, but the setter must run: it moves the arrow to the position
    // that the icon has just received.
    this.lift = this._lift;
  }

  private storeArrow(): void {
    this.storeSkin(this._arrowEntity);
    this._arrowEntity = undefined;
  }

  private bounceAfter(pause: number): void {
    this._pause = Delay.wait(pause, () => {
      const lift = this._configurator?.number('animationShift', 4) ?? 0;
      // A hidden button calls this directly, so the cycle goes on and the arrow bounces once the
      // button is visible again.
      const onComplete = () => this.bounceAfter(InstallButton.ANIMATION_INTERVAL);
      // If the client can't be installed, the button is hidden. Then skip the animation, so that the stage
      // isn't drawn for it.
      if (!this.visible) return onComplete();
      // With yoyo and three repeats, a shift of 4 gives the legs 0 to 4, 4 to 0, 0 to 4 and 4 to
      // 0. The arrow ends where it started, after 1.6 seconds.
      this._bounce = gsap.to(this, {
        lift,
        duration: LEG_SECONDS,
        ease: 'none',
        yoyo: true,
        repeat: 3,
        onComplete,
      });
    });
  }
}
