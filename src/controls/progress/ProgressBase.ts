/*
 * Holds the range, the value and the two skins of a progress display, and leaves the shape of the
 * mask to its subclasses. Setters that receive a new number mark the size as invalid. Skins are
 * borrowed: they are given back before new ones are fetched and when the display is stored, and
 * restoring marks styles and size as invalid so that both are set up again.
 */
import type { Container } from 'pixi.js';
import type { SkinObject } from '../../display/skins/SkinObject';
import { skinned } from '../../framework/components/skinned';
import { StyledQVComponent } from '../../framework/components/StyledQVComponent';

/**
 * Base of progress displays: a track (skin "…Used") and a fill (skin "…Active"). A mask shows the fill up to
 * the current value.
 */
export abstract class ProgressBase<Mask extends Container> extends skinned(StyledQVComponent) {
  static readonly PROGRESS_USED = 'Used';
  static readonly PROGRESS_ACTIVE = 'Active';

  protected _minimum = 0;
  protected _maximum = 1;
  protected _value = 0;
  protected _maskEntity: Mask | undefined;
  protected _skinUsedEntity: SkinObject | undefined;
  protected _skinActiveEntity: SkinObject | undefined;

  protected abstract createMask(): Mask;

  override destructor(): void {
    super.destructor();
    this._maskEntity = undefined;
  }

  override configurate(): void {
    // The mask has to exist before the styles are drawn, because the fill receives it there.
    this._maskEntity = this.addChild(this.createMask());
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

  override drawStyles(): void {
    if (!this._skin) return;
    // Both old skins go back first, as their fields are overwritten below.
    this.releaseSkins();
    const used = (this._skinUsedEntity = this.getSkin(this._skin + ProgressBase.PROGRESS_USED));
    const active = (this._skinActiveEntity = this.getSkin(this._skin + ProgressBase.PROGRESS_ACTIVE));
    if (used) this.addElement(used);
    // Added after the track, so that the fill is drawn above it.
    if (active) this.addChild(active).mask = this._maskEntity ?? null;
  }

  /** The progress from 0 to 1. NaN if minimum, maximum and value are equal. */
  protected get reached(): number {
    // With a range from 1000 to 5000, a value of 2000 gives 0.25. Values outside the range end at
    // 0 or 1.
    return Math.min(Math.max((this._value - this._minimum) / (this._maximum - this._minimum), 0), 1);
  }

  private releaseSkins(): void {
    // Resets what was set on the fill here and in the layout, so the skin goes back unmasked and
    // visible.
    if (this._skinActiveEntity) Object.assign(this._skinActiveEntity, { mask: null, visible: true });
    this.storeSkin(this._skinUsedEntity);
    this.storeSkin(this._skinActiveEntity);
    this._skinUsedEntity = this._skinActiveEntity = undefined;
  }
}
