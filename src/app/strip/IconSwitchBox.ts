/*
 * Puts an optional icon in front of a switch row. A new icon name only invalidates the look;
 * `drawStyles` stores the old skin and gets one for the current state, and `drawLayout` makes room
 * for it.
 */
import { SwitchBox } from '../../controls/buttons/SwitchBox';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelSize } from '../../core/geometry/PixelSize';
import type { SkinObject } from '../../display/skins/SkinObject';

/** Switch with an extra icon at the start of its row. */
export class IconSwitchBox extends SwitchBox {
  private _innerIcon = '';
  private _innerEntity: SkinObject | undefined;

  get innerIcon(): string {
    return this._innerIcon;
  }

  set innerIcon(value: string) {
    if (value === this._innerIcon) return;
    this._innerIcon = value;
    this.invalidateLook();
  }

  override store(): void {
    this.storeInnerIcon();
    super.store();
  }

  override drawStyles(): void {
    super.drawStyles();
    this.storeInnerIcon();
    this._innerEntity = this._innerIcon ? this.getSkin(this._innerIcon, this.getStateToDraw()) : undefined;
    if (!this._innerEntity) return;
    this._innerEntity.clickable = false;
    this.addElement(this._innerEntity);
  }

  /** Adds the icon's width to the left padding, and lays out the label and the switch as usual. */
  override drawLayout(): void {
    const icon = this._innerEntity;
    if (!icon) return super.drawLayout();
    const padding = this._padding;
    const { top, left, right, bottom, gap } = padding.convert(this.conv, this);
    const styled = (this._configurator?.size('innerIconSize') ?? PixelSize.ZERO).convert(this.conv, this);
    // A configured size wins for each dimension; zero falls back to the skin's core size, or to 0
    // if it has none.
    const width = styled.width || (icon.getCoreSize()?.width ?? 0);
    const height = styled.height || (icon.getCoreSize()?.height ?? 0);
    // The base class sees a wider left padding: left 10, icon 24 and gap 6 give 40.
    this._padding = new PixelPadding(...[top, left + width + gap, right, bottom, gap].map(String));
    super.drawLayout();
    // Without this, the next layout would start from the widened padding and add the icon's width
    // again.
    this._padding = padding;
    this.layoutIt(icon, width, height);
    icon.setPosition(left, Math.floor((this.height - height) / 2 + top));
  }

  private storeInnerIcon(): void {
    this.storeSkin(this._innerEntity);
    this._innerEntity = undefined;
  }
}
