/*
 * Scales a design box to the available area and centres it. The box is chosen by orientation, and
 * a new box or position starts the calculation again. The result is also published in
 * `tableBounds`, which describes the whole area in the coordinates of the scaled content, so that
 * elements inside can reach the edges of the screen.
 */
import { BoundsRect } from '../../controls/content/BoundsRect';
import { AppInfo } from '../../core/environment/AppInfo';
import { DeviceType } from '../../core/environment/DeviceType';
import { Interfaces } from '../../core/events/Interfaces';
import { MathQV } from '../../core/utils/MathQV';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';

/** Scale factors. On larger devices, the table doesn't need the full height. */
const DEVICE_SCALE: Readonly<Record<string, number>> = { [DeviceType.TAB]: 1.18, [DeviceType.PAD]: 1.3 };

/** Content with a fixed design size. It is scaled to fit into its area and centred there. */
export class TableContent extends Content {
  /** The whole area, in scene units. */
  readonly tableBounds = new BoundsRect();
  private _boxPortrait = '';
  private _boxLandscape = '';

  override destructor(): void {
    // A second call must not destroy the content and its bounds again.
    if (this.destroyed) return;
    super.destructor();
    this.tableBounds.destructor();
  }

  /** Width and height, separated by "x". */
  get boxPortrait(): string {
    return this._boxPortrait;
  }

  set boxPortrait(value: string) {
    if (value === this._boxPortrait) return;
    this._boxPortrait = value;
    this.drawLayout();
  }

  get boxLandscape(): string {
    return this._boxLandscape;
  }

  set boxLandscape(value: string) {
    if (value === this._boxLandscape) return;
    this._boxLandscape = value;
    this.drawLayout();
  }

  override drawPosition(horizontal: boolean, vertical: boolean): void {
    this.drawLayout();
    super.drawPosition(horizontal, vertical);
  }

  override drawLayout(): void {
    const { width, height } = this;
    const [boxWidth, boxHeight] = (Resolution.isPortrait() ? this._boxPortrait : this._boxLandscape)
      .split('x')
      .map(Number);
    // Without a valid box or area, the last scale and bounds stay in effect. This also prevents a
    // division by zero.
    if (!boxWidth || !boxHeight || !width || !height) return;
    // The smaller ratio wins, so the box fits both ways. For an area of 1300 x 780 and a box of
    // 1000 x 600, the scale is 1.3. The factor for PAD lowers it to 1, which leaves 150 at the
    // left and 90 at the top.
    const scale = Math.min(width / boxWidth, height / boxHeight / (DEVICE_SCALE[AppInfo.device.type] ?? 1));
    const left = Math.round((width - boxWidth * scale) / 2);
    const top = Math.round((height - boxHeight * scale) / 2);
    this.position.set(this.x + left, this.y + top);
    this.scale.set(scale);
    // Dividing by the scale converts to the content's units. At scale 0.6 with 20 free above the
    // box, y is -33.3, and an area height of 400 becomes 666.67.
    Object.assign(this.tableBounds, {
      x: -left / scale,
      y: -top / scale,
      width: MathQV.round(width / scale, 2),
      height: MathQV.round(height / scale, 2),
      scale,
    });
    // Called once all the values are set, so that they take effect together.
    this.tableBounds.refresh();
    super.drawLayout();
  }
}

Interfaces.mark(TableContent, 'ITableContent');
