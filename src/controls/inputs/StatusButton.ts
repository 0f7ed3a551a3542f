/*
 * Draws a badge on top of a keyboard button. Setting the badge's skin or state only invalidates
 * the look; drawStyles then fetches a new badge, and drawLayout places the one that drawStyles
 * left in the shared field. Each badge taken with getSkin goes back through storeSkin, before the
 * next one is fetched and when the button itself is stored.
 */
import { PixelPoint } from '../../core/geometry/PixelPoint';
import type { SkinObject } from '../../display/skins/SkinObject';
import { KeyboardTButton } from './KeyboardTButton';

/** Keyboard button with a badge. `statusSkin` is the skin of the badge and `status` its state. */
export class StatusButton extends KeyboardTButton {
  private _status = '0';
  private _statusSkin = '';
  private _statusEntity: SkinObject | undefined;

  override store(): void {
    this.releaseStatus();
    super.store();
  }

  get status(): string {
    return this._status;
  }

  /**
   * Compared as text, so setting the number 3 while the state is "3" redraws nothing.
   */
  set status(value: string | number) {
    if (String(value) === this._status) return;
    this._status = String(value);
    this.invalidateLook();
  }

  get statusSkin(): string {
    return this._statusSkin;
  }

  set statusSkin(value: string) {
    if (value === this._statusSkin) return;
    this._statusSkin = value;
    this.invalidateLook();
  }

  override drawStyles(): void {
    super.drawStyles();
    this.releaseStatus();
    const badge = (this._statusEntity = this._statusSkin
      ? this.getSkin(this._statusSkin, this._status)
      : undefined);
    if (!badge) return;
    badge.clickable = false;
    this.addChild(badge);
  }

  override drawLayout(): void {
    super.drawLayout();
    const { _statusEntity: badge, _configurator: style } = this;
    if (!badge || !style) return;
    const { x, y } = style.point('statusPosition', PixelPoint.ZERO);
    const offset = this.offsetIn(this._offsetsText);
    this.layoutIt(badge, ...this.sizeOf('statusSize'));
    // The style's point goes through conv, while the offset is added as offsetIn returns it.
    this.moveIt(badge, this.conv(x) + offset.x, this.conv(y) + offset.y);
  }

  private releaseStatus(): void {
    this.storeSkin(this._statusEntity);
    this._statusEntity = undefined;
  }
}
