import { Interfaces } from '../../core/events/Interfaces';
import type { PixelPadding } from '../../core/geometry/PixelPadding';
import { MaskSkin } from '../../display/objects/MaskSkin';
import type { SkinObject } from '../../display/skins/SkinObject';
import { StyledQVComponent } from '../../framework/components/StyledQVComponent';

const HORIZONTAL = 'horizontal';
const SIDES = ['top', 'left', 'right', 'bottom'] as const;

/** A track, and a fill that shows as far as the value says: from the left, or from the bottom. */
export class ProgressBar extends StyledQVComponent {
  static readonly PROGRESS_USED = 'Used';
  static readonly PROGRESS_ACTIVE = 'Active';
  static readonly DECREASE = 'dec';
  static readonly INCREASE = 'inc';

  protected _skin = '';
  protected _minimum = 0;
  protected _maximum = 1;
  protected _value = 0;
  protected _direction = HORIZONTAL;
  protected _type: string = ProgressBar.DECREASE;
  protected _padding: PixelPadding | undefined;
  protected _maskEntity: MaskSkin | undefined;
  protected _skinUsedEntity: SkinObject | undefined;
  protected _skinActiveEntity: SkinObject | undefined;

  override destructor(): void {
    super.destructor();
    this._maskEntity = undefined;
  }

  override configurate(): void {
    this._maskEntity = this.addChild(new MaskSkin());
    super.configurate();
    this.drawStyles();
    this.drawLayout();
  }

  override store(): void {
    this.releaseSkins();
    super.store();
  }

  override restore(): void {
    super.restore();
    this.invalidateStyles();
    this.invalidateSize();
  }

  /** The skins are this name with "Used" and with "Active". */
  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    if (value === this._skin) return;
    this._skin = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  get minimum(): number {
    return this._minimum;
  }

  set minimum(value: number) {
    if (value === this._minimum) return;
    this._minimum = value;
    this.invalidateSize();
  }

  get maximum(): number {
    return this._maximum;
  }

  set maximum(value: number) {
    if (value === this._maximum) return;
    this._maximum = value;
    this.invalidateSize();
  }

  get value(): number {
    return this._value;
  }

  set value(value: number) {
    if (value === this._value) return;
    this._value = value;
    this.invalidateSize();
  }

  get direction(): string {
    return this._direction;
  }

  set direction(value: string) {
    if (value === this._direction) return;
    this._direction = value;
    this.invalidateSize();
  }

  /** "dec" shows what is left, "inc" what is reached. */
  get type(): string {
    return this._type;
  }

  set type(value: string) {
    if (value === this._type) return;
    this._type = value;
    this.invalidateSize();
  }

  /** Where the fill begins and ends. */
  setPadding(padding: PixelPadding | undefined): void {
    if (SIDES.every(side => this.conv(padding?.[side]) === this.conv(this._padding?.[side]))) return;
    this._padding = padding;
    this.invalidateSize();
  }

  override drawStyles(): void {
    if (!this._skin) return;
    this.releaseSkins();
    if (this._maskEntity) this._maskEntity.config = this._configurator?.string('maskConfig') ?? '';
    const used = (this._skinUsedEntity = this.getSkin(this._skin + ProgressBar.PROGRESS_USED));
    const active = (this._skinActiveEntity = this.getSkin(this._skin + ProgressBar.PROGRESS_ACTIVE));
    if (used) this.addElement(used);
    if (active) this.addChild(active).mask = this._maskEntity ?? null;
  }

  override drawLayout(): void {
    const { width, height, _padding: padding, _skinActiveEntity: active, _maskEntity: mask } = this;
    if (!active || !mask) return;
    this.layoutWithOutside(this._skinUsedEntity, width, height);
    this.layoutWithOutside(active, width, height);
    // An empty range has nothing reached.
    const reached = Math.min(
      Math.max((this._value - this._minimum) / (this._maximum - this._minimum) || 0, 0),
      1,
    );
    const part = this._type === ProgressBar.DECREASE ? 1 - reached : reached;
    const horizontal = this._direction === HORIZONTAL;
    const before = this.conv(horizontal ? padding?.left : padding?.top);
    const after = this.conv(horizontal ? padding?.right : padding?.bottom);
    const length = before + ((horizontal ? width : height) - before - after) * part;
    if (horizontal) this.setMaskSize(Math.round(length), height);
    else this.setMaskSize(width, Math.round(length));
    mask.y = horizontal ? 0 : height - length;
    // A mask without a size would keep its last figure.
    active.visible = part > 0 && Math.round(length) > 0;
  }

  setMaskSize(width: number, height: number): void {
    this._maskEntity?.setSize(width, height);
  }

  private releaseSkins(): void {
    if (this._skinActiveEntity) Object.assign(this._skinActiveEntity, { mask: null, visible: true });
    this.storeSkin(this._skinUsedEntity);
    this.storeSkin(this._skinActiveEntity);
    this._skinUsedEntity = this._skinActiveEntity = undefined;
  }
}

Interfaces.mark(ProgressBar, 'IProgress', 'ISkinned');
