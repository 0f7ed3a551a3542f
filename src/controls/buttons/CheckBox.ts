import { PixelPoint } from '../../core/geometry/PixelPoint';
import type { StateOffsets } from './Button';
import { TButton } from './TButton';

/**
 * Check box or radio button, which is drawn as an icon. The skin and the text format are named after the
 * icon.
 */
export class CheckBox extends TButton {
  protected override _toggle = true;

  override configurate(): void {
    const skin = `${this._icon}Bg`;
    if (this._icon && this.hasSource(skin)) this._skin = skin;
    if (!this._skin) throw new Error('Set skin for checkbox!');
    super.configurate();
  }

  override getEmptyFormat(): string {
    return `${this._icon}Text`;
  }

  override getOffsets(prefix: string): StateOffsets {
    return super.getOffsets(prefix, PixelPoint.ZERO, PixelPoint.ZERO);
  }
}
