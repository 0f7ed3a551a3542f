/*
 * Draws progress as a straight bar by resizing the mask over the fill. The base class supplies the
 * progress from 0 to 1, and the type decides whether that part or the rest is shown. Direction,
 * type and padding just mark the size as invalid when they change, and the layout then works out
 * the mask from all of them.
 */
import { Interfaces } from '../../core/events/Interfaces';
import type { PixelPadding } from '../../core/geometry/PixelPadding';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { ProgressBase } from './ProgressBase';

const HORIZONTAL = 'horizontal';
const SIDES = ['top', 'left', 'right', 'bottom'] as const;

/** Progress bar that fills from the left or from the bottom. */
export class ProgressBar extends ProgressBase<MaskSkin> {
  static readonly DECREASE = 'dec';
  static readonly INCREASE = 'inc';

  protected _direction = HORIZONTAL;
  protected _type: string = ProgressBar.DECREASE;
  protected _padding: PixelPadding | undefined;

  protected createMask(): MaskSkin {
    return new MaskSkin();
  }

  get direction(): string {
    return this._direction;
  }

  set direction(value: string) {
    if (value === this._direction) return;
    this._direction = value;
    this.invalidateSize();
  }

  /** "dec" shows the remaining part, "inc" the completed part. */
  get type(): string {
    return this._type;
  }

  set type(value: string) {
    if (value === this._type) return;
    this._type = value;
    this.invalidateSize();
  }

  /** Sets the space around the fill. */
  setPadding(padding: PixelPadding | undefined): void {
    // Compares the converted sides, so another object with equal lengths causes no new layout.
    if (SIDES.every(side => this.conv(padding?.[side]) === this.conv(this._padding?.[side]))) return;
    this._padding = padding;
    this.invalidateSize();
  }

  override drawStyles(): void {
    // The mask is configured before the base class assigns it to the new fill.
    if (this._maskEntity) this._maskEntity.config = this._configurator?.string('maskConfig') ?? '';
    super.drawStyles();
  }

  override drawLayout(): void {
    const { width, height, _padding: padding, _skinActiveEntity: active, _maskEntity: mask } = this;
    if (!active || !mask) return;
    this.layoutWithOutside(this._skinUsedEntity, width, height);
    this.layoutWithOutside(active, width, height);
    // Turns NaN from an empty range into 0, so "dec" shows a full bar and "inc" an empty one.
    const reached = this.reached || 0;
    const part = this._type === ProgressBar.DECREASE ? 1 - reached : reached;
    const horizontal = this._direction === HORIZONTAL;
    const before = this.conv(horizontal ? padding?.left : padding?.top);
    const after = this.conv(horizontal ? padding?.right : padding?.bottom);
    // The padding before the fill is always included. A width of 200 with 10 on both sides gives
    // 10 + 180 * 0.5 = 100 at half.
    const length = before + ((horizontal ? width : height) - before - after) * part;
    if (horizontal) this.setMaskSize(Math.round(length), height);
    else this.setMaskSize(width, Math.round(length));
    // A vertical mask moves down by the hidden length, so its lower edge stays at the bottom.
    mask.y = horizontal ? 0 : height - length;
    // Without a size, the mask would keep its last drawing.
    active.visible = part > 0 && Math.round(length) > 0;
  }

  setMaskSize(width: number, height: number): void {
    this._maskEntity?.setSize(width, height);
  }
}

Interfaces.mark(ProgressBar, 'IProgress');
