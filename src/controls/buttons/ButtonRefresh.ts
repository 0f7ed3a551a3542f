/*
 * Spins the icon with an endless tween as long as the button is disabled. The wish to spin is kept
 * in `_animated` apart from the tween, so drawStyles can start a new tween for an icon that was
 * replaced. The old tween is always killed and the rotation reset before another one starts.
 */
import { gsap } from 'gsap';
import { Resolution } from '../../display/stage/Resolution';
import { TButton } from './TButton';

/** Button with an icon that spins while the button is disabled. */
export class ButtonRefresh extends TButton {
  private _animated = false;
  private _spin: gsap.core.Tween | undefined;

  override destructor(): void {
    this.stop();
    super.destructor();
  }

  override get enabled(): boolean {
    return super.enabled;
  }

  override set enabled(value: boolean) {
    if (value === this._enabledState) return;
    super.enabled = value;
    if (value) this.stop();
    else this.start();
  }

  start(): void {
    this._animated = true;
    this.rest();
    // Without an icon `_animated` stays true, and the next drawStyles tries again.
    if (!this._iconEntity) return;
    const turn = { rotation: 2 * Math.PI, duration: 0.4, ease: 'sine.inOut', repeat: -1, repeatDelay: 0.1 };
    this._spin = gsap.to(this._iconEntity, turn);
    Resolution.registerAnimation(this._spin);
  }

  stop(): void {
    this._animated = false;
    this.rest();
  }

  override storeIcon(drawsStates: boolean): void {
    this.rest();
    this._iconEntity?.pivot.set(0);
    super.storeIcon(drawsStates);
  }

  override drawStyles(): void {
    super.drawStyles();
    if (this._animated) this.start();
  }

  /** Sets the pivot to the centre of the icon, so that it spins in place. */
  override drawLayout(): void {
    const icon = this._iconEntity;
    icon?.setPosition(0, 0);
    super.drawLayout();
    if (!icon?.width || !icon.height) return;
    const x = Math.round(icon.width / 2);
    const y = Math.round(icon.height / 2);
    // The pivot is measured before scaling.
    icon.pivot.set(x / icon.scale.x, y / icon.scale.y);
    // Moving the icon by its pivot keeps it in place: a 40 by 40 icon at 100, 10 goes to 120, 30.
    icon.setPosition(icon.x + x, icon.y + y);
  }

  private rest(): void {
    this._spin?.kill();
    this._spin = undefined;
    if (this._iconEntity) this._iconEntity.rotation = 0;
  }
}
