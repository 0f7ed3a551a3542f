/*
 * Centres a caption inside a ring and animates the ring when its value changes. Values set before
 * configuration are only remembered, and configurate() hands the latest one to the ring without
 * animation. Later values go through a tween, while caption changes only request a new layout.
 */
import { gsap } from 'gsap';
import { ValueLabelV } from '../../controls/labels/ValueLabelV';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { Resolution } from '../../display/stage/Resolution';
import { HudPart } from './HudPart';
import { MaskProgress } from './MaskProgress';
import { ProgressMasked } from './ProgressMasked';

const ANIMATION_TIME = 0.3;

/** Ring for a value from 0 to 100, with the name and value of a statistic inside. */
export class HudProgress extends HudPart {
  private readonly _caption = new ValueLabelV();
  private readonly _progress = new ProgressMasked();
  private _progressValue = 0;

  override destructor(): void {
    // Stops the tween first, or it would go on setting the value of a destroyed ring.
    gsap.killTweensOf(this._progress);
    this._progress.destructor();
    this._caption.destructor();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    const { style, skin, format, _progressValue: value } = this;
    const formats = { labelFormat: `${format}Name`, valueFormat: `${format}Value` };
    const scale = { maximum: 100, type: MaskProgress.DRAW_TYPE_ROUND, side: 'right', value };
    this.addChild(Object.assign(this._caption, { isAutoSize: true, style, ...formats }));
    this.addChild(Object.assign(this._progress, { style, skin, ...scale }));
    this.drawLayout();
  }

  get labelData(): string {
    return this._caption.labelData;
  }

  set labelData(value: string) {
    this._caption.labelData = value;
    this.invalidateSize();
  }

  get valueData(): string {
    return this._caption.valueData;
  }

  set valueData(value: string) {
    this._caption.valueData = value;
    this.invalidateSize();
  }

  /**
   * Returns the target value, even while the ring is still moving towards it.
   */
  get progressValue(): number {
    return this._progressValue;
  }

  set progressValue(value: number) {
    if (value === this._progressValue) return;
    this._progressValue = value;
    if (!this._configured) return;
    // Ends the previous tween so that two don't compete. The new one starts from the value the
    // ring has reached.
    gsap.killTweensOf(this._progress);
    Resolution.registerAnimation(
      gsap.to(this._progress, { value, duration: ANIMATION_TIME, ease: 'sine.out' }),
    );
  }

  override drawLayout(): void {
    const { width, height, _caption: caption, _configurator: style } = this;
    if (!width || !height || !style) return;
    const { left, right } = this.paddingOf();
    const offset = style.point('labelOffset', PixelPoint.ZERO).convert(this.conv, this);
    this._progress.setSize(width, height);
    Object.assign(caption, { maxWidth: width - left - right, maxHeight: height });
    // The caption must have its final size before it is centred. With a width of 100 and a caption
    // of 61, x is round(19.5) = 20 plus the offset. The padding limits the caption's width but
    // doesn't move its centre.
    caption.invalidateSize();
    caption.redraw();
    caption.setPosition(
      Math.round((width - caption.width) / 2) + offset.x,
      Math.round((height - caption.height) / 2) + offset.y,
    );
  }
}
