/*
 * Draws a progress bar by masking its active skin. The accessors for the look store a value and
 * request a layout, and drawLayout() passes the look and the reached share to the mask.
 */
import { ProgressBase } from '../../controls/progress/ProgressBase';
import { Interfaces } from '../../core/events/Interfaces';
import { MaskProgress } from './MaskProgress';

interface Look {
  /** With "inc", a higher value fills the bar. With "dec", it empties the bar. */
  fill: string;
  type: string;
  direction: string;
  side: string;
}

/** Progress bar that can also be a ring. */
export class ProgressMasked extends ProgressBase<MaskProgress> {
  /**
   * These only declare types. Real fields would hide the accessors that the static block defines
   * on the prototype.
   */
  declare fill: string;
  declare type: string;
  declare direction: string;
  declare side: string;

  private readonly _look: Look = {
    fill: 'inc',
    type: MaskProgress.DRAW_TYPE_SQUARE,
    direction: '',
    side: '',
  };

  static {
    for (const key of ['fill', 'type', 'direction', 'side'] as const) {
      Object.defineProperty(this.prototype, key, {
        get(this: ProgressMasked) {
          return this._look[key];
        },
        set(this: ProgressMasked, value: string) {
          if (value === this._look[key]) return;
          this._look[key] = value;
          this.invalidateSize();
        },
      });
    }
  }

  protected createMask(): MaskProgress {
    return new MaskProgress();
  }

  override drawLayout(): void {
    const { _skinActiveEntity: bar, _maskEntity: mask, width, height, reached } = this;
    if (!bar || !mask) return;
    // The mask knows no "fill", so that is turned into the share here. With "dec", a reached share
    // of 0.3 covers 0.7. NaN becomes 0.
    const { fill, ...look } = this._look;
    const progress = (fill === 'dec' ? 1 - reached : reached) || 0;
    this.layoutIt(this._skinUsedEntity, width, height);
    this.layoutIt(bar, width, height);
    mask.setSize(width, height);
    Object.assign(mask, look, { progress });
    bar.visible = progress > 0;
  }
}

Interfaces.mark(ProgressMasked, 'IProgress');
