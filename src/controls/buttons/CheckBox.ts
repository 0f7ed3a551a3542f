import { PixelPoint } from '../../core/geometry/PixelPoint';
import { DOUBLE_TAP, letTapPass } from '../../display/input/letTapPass';
import type { ClickData } from '../../display/objects/ClickData';
import type { StateOffsets } from './Button';
import { TButton } from './TButton';

/** A toggle whose icon is the box, or the radio button; its skin and its text format are named after that icon. */
export class CheckBox extends TButton {
  protected override _toggle = true;

  override configurate(): void {
    const skin = `${this._icon}Bg`;
    if (this._icon && this.hasSource(skin)) this._skin = skin;
    if (!this._skin) throw new Error('Set skin for checkbox!');
    super.configurate();
  }

  override eventListenerActionClick(type?: string, target?: unknown, data?: ClickData): void {
    // The second half of a double tap would take it back.
    letTapPass(this, DOUBLE_TAP);
    super.eventListenerActionClick(type, target, data);
  }

  override getEmptyFormat(): string {
    return `${this._icon}Text`;
  }

  override getOffsets(prefix: string): StateOffsets {
    return super.getOffsets(prefix, PixelPoint.ZERO, PixelPoint.ZERO);
  }
}
