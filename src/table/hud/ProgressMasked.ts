import { Interfaces } from '../../core/events/Interfaces';
import type { SkinObject } from '../../display/skins/SkinObject';
import { StyledQVComponent } from '../../framework/components/StyledQVComponent';
import { MaskProgress } from './MaskProgress';

interface Scale {
  minimum: number;
  maximum: number;
  value: number;
  /** "inc" fills as the value grows, "dec" empties. */
  fill: string;
  type: string;
  direction: string;
  side: string;
}

/** A progress bar of two skins: "…Used" is the track, "…Active" is seen through a mask. */
export class ProgressMasked extends StyledQVComponent {
  declare minimum: number;
  declare maximum: number;
  declare value: number;
  declare fill: string;
  declare type: string;
  declare direction: string;
  declare side: string;

  private readonly _range: Scale = {
    minimum: 0,
    maximum: 1,
    value: 0,
    fill: 'inc',
    type: MaskProgress.DRAW_TYPE_SQUARE,
    direction: '',
    side: '',
  };
  private readonly _maskEntity = new MaskProgress();
  private _skin = '';
  private _track: SkinObject | undefined;
  private _bar: SkinObject | undefined;

  static {
    for (const key of ['minimum', 'maximum', 'value', 'fill', 'type', 'direction', 'side'] as const) {
      Object.defineProperty(this.prototype, key, {
        get(this: ProgressMasked) {
          return this._range[key];
        },
        set(this: ProgressMasked, value: never) {
          if (value === this._range[key]) return;
          this._range[key] = value;
          this.invalidateSize();
        },
      });
    }
  }

  override destructor(): void {
    this.releaseSkins();
    this._maskEntity.destructor();
    super.destructor();
  }

  override configurate(): void {
    this.addChild(this._maskEntity);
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

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    if (value === this._skin) return;
    this._skin = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  override drawStyles(): void {
    if (!this._skin) return;
    this.releaseSkins();
    this._track = this.getSkin(`${this._skin}Used`);
    this._bar = this.getSkin(`${this._skin}Active`);
    if (this._track) this.addChild(this._track);
    if (this._bar) this.addChild(this._bar).mask = this._maskEntity;
  }

  override drawLayout(): void {
    const { _bar: bar, _maskEntity: mask, width, height } = this;
    if (!bar) return;
    const { minimum, maximum, value, fill } = this._range;
    const reached = Math.min(1, Math.max(0, (value - minimum) / (maximum - minimum)));
    const share = (fill === 'dec' ? 1 - reached : reached) || 0;
    this.layoutIt(this._track, width, height);
    this.layoutIt(bar, width, height);
    mask.setSize(width, height);
    mask.type = this.type;
    mask.direction = this.direction;
    mask.side = this.side;
    mask.progress = share;
    bar.visible = share > 0;
  }

  private releaseSkins(): void {
    if (this._bar) Object.assign(this._bar, { mask: null, visible: true });
    this.storeSkin(this._track);
    this.storeSkin(this._bar);
    this._track = this._bar = undefined;
  }
}

Interfaces.mark(ProgressMasked, 'IProgress', 'ISkinned');
